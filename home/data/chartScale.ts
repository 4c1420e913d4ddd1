/** The end of a value axis that starts at 0: the next 1, 2, 2.5 or 5 with zeros behind it. */
export function axisEnd(values: number[]) {
  const highest = Math.max(0, ...values)
  if (!highest) return 1
  const power = 10 ** Math.floor(Math.log10(highest))
  return [1, 2, 2.5, 5, 10].map((step) => step * power).find((end) => end >= highest)!
}

/** A soft line through points one step apart, for the `d` of a path. It never swings beyond them. */
export function smoothPath(heights: number[], firstX: number) {
  return heights
    .map((y, index) => {
      const x = firstX + index
      return index ? `C${x - 0.5} ${heights[index - 1]} ${x - 0.5} ${y} ${x} ${y}` : `M${x} ${y}`
    })
    .join('')
}
