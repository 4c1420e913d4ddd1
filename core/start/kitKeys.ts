// Vant's buttons, cells and wheels react only to taps. This adds the keyboard to them: Enter and Space press
// what has the focus; a wheel is one stop for the Tab key, and the arrow keys turn it.

const OPTION = 'van-picker-column__item'

const closest = ({ target }: Event, selector: string) =>
  target instanceof Element ? target.closest<HTMLElement>(selector) : null

const PRESSED_BY: Record<string, string[]> = { Enter: ['button'], ' ': ['button', 'checkbox', 'radio', 'switch'] }

function press(event: KeyboardEvent) {
  const button = event.target as HTMLElement
  const role = button.getAttribute('role') ?? ''
  if (button instanceof HTMLButtonElement || !PRESSED_BY[event.key]?.includes(role)) return
  event.preventDefault()
  button.click()
}

function turn(event: KeyboardEvent) {
  const option = closest(event, `.${OPTION}`)
  if (!option) return
  event.preventDefault()
  const next = event.key === 'ArrowDown' ? option.nextElementSibling : option.previousElementSibling
  if (!(next instanceof HTMLElement)) return
  next.click()
  next.focus({ preventScroll: true })
}

const answers: Record<string, typeof press> = { Enter: press, ' ': press, ArrowDown: turn, ArrowUp: turn }
document.addEventListener('keydown', (event) => {
  if (!event.defaultPrevented) answers[event.key]?.(event)
})

document.addEventListener('focusin', (event) => {
  const option = closest(event, `.${OPTION}`)
  const wheel = option?.closest<HTMLElement>('.van-picker-column')
  if (!option || !wheel) return
  const isEntered = !(event.relatedTarget instanceof Node && wheel.contains(event.relatedTarget))
  const current = (isEntered && wheel.querySelector<HTMLElement>(`.${OPTION}--selected`)) || option
  for (const one of wheel.querySelectorAll<HTMLElement>(`.${OPTION}`)) one.tabIndex = one === current ? 0 : -1
  if (current !== option) current.focus({ preventScroll: true })
  wheel.scrollTop = 0 // the browser has scrolled to the focused option, which the wheel does by itself
})
