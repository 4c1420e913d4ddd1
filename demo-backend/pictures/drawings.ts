interface Colours {
  main: string
  dark: string
  light: string
  /** The same in every picture: what is inside, on top or beside. */
  warm: string
  green: string
}

const rect = (x: number, y: number, width: number, height: number, round: number, fill: string) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`
const oval = (x: number, y: number, rx: number, ry: number, fill: string) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`
const path = (d: string, fill: string) => `<path d="${d}" fill="${fill}"/>`
const line = (d: string, stroke: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

const dish = ({ light, main }: Colours) => oval(60, 74, 40, 17, main) + oval(60, 71, 40, 17, light)
const bowl = ({ main, dark }: Colours) =>
  path('M24 62h72c0 20-14 32-26 34H50C38 94 24 82 24 62z', main) + rect(46, 94, 28, 5, 2, dark)
const label = (x: number, y: number, width: number, { light, dark }: Colours) =>
  rect(x, y, width, 18, 3, light) +
  rect(x + 5, y + 6, width - 10, 2.5, 1, dark) +
  rect(x + 5, y + 11, width - 16, 2.5, 1, dark)

/** What goods look like, on a field of 120 by 120 that stands on the line 98. */
const drawings = {
  bottle: (c: Colours) =>
    rect(53, 20, 14, 12, 3, c.dark) +
    path('M54 32h12v10c8 4 11 8 11 16v34c0 4-3 6-6 6H49c-3 0-6-2-6-6V58c0-8 3-12 11-16z', c.main) +
    label(43, 62, 34, c),
  tube: (c: Colours) =>
    rect(52, 84, 16, 14, 3, c.dark) +
    path('M40 22h40l-8 62H48z', c.main) +
    rect(40, 20, 40, 6, 1, c.dark) +
    label(46, 44, 28, c),
  dropper: (c: Colours) =>
    rect(54, 18, 12, 16, 6, c.dark) +
    rect(50, 34, 20, 12, 2, c.light) +
    rect(42, 46, 36, 52, 8, c.main) +
    label(42, 62, 36, c),
  jar: (c: Colours) => rect(36, 36, 48, 14, 4, c.dark) + rect(32, 50, 56, 48, 9, c.main) + label(32, 64, 56, c),
  pump: (c: Colours) =>
    line('M60 40V26H46', c.dark, 5) +
    rect(50, 38, 20, 10, 3, c.dark) +
    rect(40, 48, 40, 50, 8, c.main) +
    label(40, 64, 40, c),
  box: (c: Colours) =>
    path('M28 50l32-14 32 14-32 14z', c.light) +
    path('M28 50l32 14v36L28 86z', c.main) +
    path('M92 50L60 64v36l32-14z', c.dark),
  bag: (c: Colours) =>
    path('M36 30h48l6 64c0 3-2 4-4 4H34c-2 0-4-1-4-4z', c.main) + rect(34, 24, 52, 9, 2, c.dark) + label(40, 54, 40, c),
  can: (c: Colours) =>
    rect(36, 40, 48, 54, 4, c.main) +
    oval(60, 94, 24, 6, c.main) +
    oval(60, 40, 24, 7, c.light) +
    oval(60, 40, 18, 4, c.dark) +
    label(36, 58, 48, c),
  oil: (c: Colours) =>
    path('M36 46l16-14h28c4 0 6 2 6 6v54c0 4-2 6-6 6H42c-4 0-6-2-6-6z', c.main) +
    rect(38, 26, 14, 12, 3, c.dark) +
    rect(66, 40, 12, 8, 4, c.light) +
    label(40, 60, 42, c),
  candle: (c: Colours) =>
    path('M60 18c6 8 7 11 7 14a7 7 0 01-14 0c0-3 1-6 7-14z', c.warm) +
    rect(59, 36, 2, 8, 1, c.dark) +
    rect(38, 44, 44, 54, 7, c.main) +
    label(38, 62, 44, c),
  diffuser: (c: Colours) =>
    line('M56 56L44 20M60 56V16M64 56l12-36', c.warm, 2.5) +
    rect(52, 50, 16, 12, 2, c.dark) +
    path('M50 62h20l10 12v20c0 3-2 4-4 4H44c-2 0-4-1-4-4V74z', c.main) +
    label(42, 76, 36, c),
  brush: (c: Colours) =>
    rect(55, 54, 10, 44, 5, c.dark) +
    rect(52, 46, 16, 12, 2, c.light) +
    path('M60 18c14 8 16 20 8 28H52c-8-8-6-20 8-28z', c.main),
  stick: (c: Colours) =>
    line('M34 94l42-56', c.main, 8) + line('M76 38l10-14', c.dark, 5) + line('M34 94l-3 4', c.light, 5),
  shirt: (c: Colours) =>
    path('M47 30 22 44l9 18 10-5v41h38V57l10 5 9-18-25-14c-5 9-21 9-26 0z', c.main) +
    line('M47 31c5 9 21 9 26 0', c.dark, 3),
  trousers: (c: Colours) => path('M42 28h36l6 70H66l-6-46-6 46H36z', c.main) + rect(41, 24, 38, 8, 2, c.dark),
  towel: (c: Colours) =>
    rect(26, 78, 68, 18, 9, c.dark) +
    rect(26, 60, 68, 18, 9, c.main) +
    rect(26, 42, 68, 18, 9, c.light) +
    rect(74, 42, 6, 54, 0, c.main),
  plate: (c: Colours) =>
    dish(c) +
    oval(52, 64, 14, 9, c.warm) +
    oval(68, 65, 13, 8, c.dark) +
    oval(60, 58, 12, 7, c.warm) +
    oval(72, 57, 6, 3, c.green) +
    oval(46, 59, 5, 3, c.green),
  bowl: (c: Colours) =>
    oval(60, 62, 36, 12, c.light) +
    oval(60, 61, 30, 9, c.warm) +
    oval(52, 58, 8, 4, c.green) +
    oval(68, 60, 7, 3, c.green) +
    bowl(c),
  pot: (c: Colours) =>
    line('M40 34c-5-6 5-8 0-14M60 34c-5-6 5-8 0-14M80 34c-5-6 5-8 0-14', c.light, 3) +
    rect(16, 56, 88, 8, 4, c.dark) +
    path('M26 50h68v32c0 10-6 16-16 16H42c-10 0-16-6-16-16z', c.main) +
    oval(60, 50, 34, 9, c.warm) +
    oval(54, 49, 9, 3, c.green) +
    oval(72, 51, 7, 3, c.green),
  noodles: (c: Colours) =>
    line('M78 18L62 56M86 20L68 56', c.dark, 3) +
    oval(60, 62, 36, 12, c.light) +
    line('M34 60c8-8 10 6 18 0s10 6 18 0 8 4 14 0M40 65c8-6 10 4 18 0s10 4 16-1', c.warm, 3) +
    oval(76, 58, 7, 4, c.green) +
    bowl(c),
  rice: (c: Colours) =>
    path('M28 62c4-22 18-26 32-26s28 4 32 26z', '#fff') +
    oval(50, 48, 3, 1.5, c.green) +
    oval(66, 44, 3, 1.5, c.warm) +
    oval(72, 54, 3, 1.5, c.green) +
    bowl(c),
  dumplings: (c: Colours) =>
    dish(c) +
    ['M30 70c0-14 22-14 24 0z', 'M66 70c2-14 24-14 24 0z', 'M46 62c2-16 26-16 28 0z', 'M46 78c2-16 26-16 28 0z']
      .map((d) => path(d, '#fff6e4') + line(d, c.warm, 1.5))
      .join(''),
  skewers: (c: Colours) =>
    [36, 56, 76]
      .map(
        (x) =>
          line(`M${x} 98l12-80`, c.dark, 2.5) +
          [30, 44, 58, 72]
            .map((y) => rect(x + 2 + (72 - y) / 7, y, 13, 11, 3, y % 28 === 2 ? c.green : c.warm))
            .join(''),
      )
      .join(''),
  cup: (c: Colours) =>
    line('M66 44l8-28', c.dark, 4) +
    path('M36 44h48l-6 50c0 3-2 4-4 4H46c-2 0-4-1-4-4z', c.light) +
    path('M38 58h44l-4 36c0 3-2 4-4 4H46c-2 0-4-1-4-4z', c.main) +
    rect(33, 38, 54, 8, 4, c.dark) +
    oval(52, 88, 4, 4, c.dark) +
    oval(62, 90, 4, 4, c.dark) +
    oval(70, 84, 4, 4, c.dark),
  mug: (c: Colours) =>
    line('M78 54c18-4 18 28 0 24', c.dark, 7) +
    path('M32 42h48v44c0 8-5 12-12 12H44c-7 0-12-4-12-12z', c.main) +
    oval(56, 42, 24, 6, c.light) +
    [42, 54, 66].map((x, i) => oval(x, 60 + i * 9, 2.5, 2.5, c.dark)).join(''),
  teapot: (c: Colours) =>
    line('M84 58c20-8 18 24-2 22', c.dark, 5) +
    path('M36 66L16 52l6-4 18 8z', c.main) +
    oval(60, 74, 28, 24, c.main) +
    oval(60, 52, 16, 5, c.dark) +
    oval(60, 45, 4, 4, c.dark),
  cutlery: (c: Colours) =>
    rect(43, 50, 7, 48, 3.5, c.main) +
    oval(46.5, 36, 11, 16, c.main) +
    oval(46.5, 35, 7, 11, c.light) +
    rect(70, 50, 7, 48, 3.5, c.dark) +
    line('M66 22v18c0 10 15 10 15 0V22M73.5 22v26', c.dark, 3.5),
  pan: (c: Colours) =>
    line('M76 46l26-26', c.dark, 9) +
    oval(52, 68, 36, 30, c.dark) +
    oval(52, 68, 29, 23, c.main) +
    oval(48, 70, 14, 11, '#fff') +
    oval(49, 70, 6, 5, c.warm),
  board: (c: Colours) =>
    rect(30, 24, 60, 74, 10, c.warm) + oval(60, 34, 5, 5, c.light) + line('M42 52v34M56 48v40M72 54v32', c.main, 2),
  bone: (c: Colours) => {
    const ends = [
      [37, 71],
      [47, 83],
      [73, 37],
      [83, 49],
    ]
    const bone = (colour: string, edge: number) =>
      line('M43 75l34-30', colour, 13 + edge * 2) +
      ends.map(([x = 0, y = 0]) => oval(x, y, 9 + edge, 9 + edge, colour)).join('')
    return bone(c.main, 3) + bone('#fff8ec', 0)
  },
  ball: (c: Colours) =>
    oval(60, 66, 32, 32, c.main) +
    line('M34 48c14 10 38 10 52 0M34 84c14-10 38-10 52 0', c.light, 5) +
    oval(48, 52, 5, 4, '#fff'),
  ring: (c: Colours) =>
    `<circle cx="60" cy="66" r="25" fill="none" stroke="${c.main}" stroke-width="14"/><circle cx="60" cy="66" r="25" fill="none" stroke="${c.light}" stroke-width="3" stroke-dasharray="6 7"/>`,
  tyre: (c: Colours) =>
    oval(60, 62, 37, 37, '#3d434d') +
    oval(60, 62, 23, 23, c.light) +
    [0, 72, 144, 216, 288]
      .map(
        (turn) =>
          `<rect x="56" y="40" width="8" height="20" rx="3" fill="${c.main}" transform="rotate(${turn} 60 62)"/>`,
      )
      .join('') +
    oval(60, 62, 6, 6, c.dark),
  filter: (c: Colours) =>
    rect(26, 44, 68, 50, 5, c.dark) + [32, 41, 50, 59, 68, 77].map((x) => rect(x, 50, 5, 38, 2, c.light)).join(''),
  basket: (c: Colours) =>
    line('M36 56c0-38 48-38 48 0', c.dark, 5) +
    path('M26 54h68l-8 40c0 3-3 4-5 4H39c-2 0-5-1-5-4z', c.main) +
    line('M32 66h56M34 78h52M37 89h46M48 58l4 36M72 58l-4 36M60 58v36', c.light, 2),
  plant: (c: Colours) =>
    path('M60 62C44 58 34 44 36 26c16 4 24 16 24 36z', c.green) +
    path('M60 62c0-22 10-34 28-36 0 20-10 34-28 36z', c.green) +
    path('M40 62h40l-5 32c0 3-2 4-4 4H49c-2 0-4-1-4-4z', c.main) +
    rect(36, 58, 48, 9, 3, c.dark),
  frame: (c: Colours) =>
    rect(28, 26, 64, 72, 4, c.dark) +
    rect(35, 33, 50, 58, 2, c.light) +
    path('M35 82l16-22 12 14 8-8 14 16v9H35z', c.green) +
    oval(70, 48, 6, 6, c.warm),
  note: (c: Colours) =>
    rect(32, 20, 56, 78, 3, '#fff') +
    rect(39, 28, 26, 6, 2, c.main) +
    [44, 54, 64, 74].map((y) => rect(39, y, 28, 3, 1, c.light) + rect(72, y, 9, 3, 1, c.dark)).join(''),
  book: (c: Colours) =>
    rect(32, 24, 56, 74, 5, c.dark) +
    rect(38, 24, 50, 68, 4, c.main) +
    rect(40, 92, 46, 4, 1, '#fff') +
    label(46, 40, 34, c),
  soap: (c: Colours) =>
    rect(28, 58, 64, 38, 14, c.main) +
    rect(36, 64, 48, 24, 10, c.light) +
    [
      [40, 44, 8],
      [60, 36, 11],
      [78, 46, 6],
    ]
      .map(([x, y, r]) => oval(x!, y!, r!, r!, '#ffffffb0'))
      .join(''),
  toy: (c: Colours) =>
    rect(56, 24, 8, 60, 4, c.warm) +
    rect(46, 36, 28, 13, 6, c.green) +
    rect(40, 50, 40, 13, 6, c.light) +
    rect(34, 64, 52, 13, 6, c.main) +
    rect(26, 78, 68, 18, 6, c.dark),
  bunny: (c: Colours) =>
    oval(50, 34, 7, 18, c.main) +
    oval(70, 34, 7, 18, c.main) +
    oval(50, 36, 3, 12, c.light) +
    oval(70, 36, 3, 12, c.light) +
    oval(60, 84, 24, 16, c.main) +
    oval(60, 62, 21, 18, c.main) +
    oval(53, 60, 2.5, 3, '#3d434d') +
    oval(67, 60, 2.5, 3, '#3d434d') +
    oval(60, 67, 3, 2, c.warm),
  face: (c: Colours) =>
    path('M24 120c0-26 16-38 36-38s36 12 36 38z', c.dark) +
    rect(52, 68, 16, 20, 8, '#f3c9a5') +
    oval(60, 52, 23, 26, '#f9d8b8') +
    path('M35 54c-4-30 12-38 26-38s28 8 24 38c-4-14-10-18-18-20-10 4-24 6-32 20z', c.main) +
    oval(52, 54, 2.2, 2.8, '#3d434d') +
    oval(68, 54, 2.2, 2.8, '#3d434d') +
    line('M53 65c4 4 10 4 14 0', '#c2785c', 2.2),
  shop: (c: Colours) =>
    rect(24, 52, 72, 46, 3, c.light) +
    rect(54, 66, 18, 32, 2, c.dark) +
    rect(32, 64, 16, 14, 2, '#fff') +
    rect(78, 64, 12, 14, 2, '#fff') +
    [20, 36, 52, 68, 84].map((x, i) => path(`M${x} 36h16v18a8 8 0 01-16 0z`, i % 2 ? '#fff' : c.main)).join('') +
    rect(20, 30, 80, 8, 2, c.dark),
}

export type Drawing = keyof typeof drawings

export const isDrawing = (name: string): name is Drawing => Object.hasOwn(drawings, name)

/** Where the backend shows the drawing; the hue, from 0 to 359, makes one picture differ from the next. */
export const pictureUrl = (drawing: Drawing, hue: number) => `/demo/pictures/${drawing}-${hue}.svg`

export function draw(drawing: Drawing, hue: number) {
  const colours = {
    main: `hsl(${hue} 52% 58%)`,
    dark: `hsl(${hue} 40% 38%)`,
    light: `hsl(${hue} 62% 86%)`,
    warm: '#e9a05b',
    green: '#7fae62',
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" width="480" height="480">
<defs><linearGradient id="ground" x2="0" y2="1"><stop stop-color="hsl(${(hue + 30) % 360} 58% 95%)"/><stop offset="1" stop-color="hsl(${hue} 46% 87%)"/></linearGradient></defs>
<rect width="120" height="120" fill="url(#ground)"/><ellipse cx="60" cy="100" rx="40" ry="5" fill="hsl(${hue} 30% 40%)" opacity=".16"/>${drawings[drawing](colours)}</svg>`
}
