import { Button, Cell, CellGroup, Field } from 'vant'
import { createApp, h } from 'vue'

const ROWS = 8

/**
 * Draws a small form where nobody sees it. The browser prepares code and styles when a document first uses them, so the
 * page that comes later opens faster.
 */
export function rehearse() {
  const place = document.body.appendChild(document.createElement('div'))
  const rows = Array.from({ length: ROWS }, (_, index) => [
    h(Field, { label: '0', modelValue: '' }),
    h(Cell, { title: String(index), value: '0', isLink: true }),
  ])
  const app = createApp({ render: () => [h(CellGroup, () => rows), h(Button, { type: 'primary' }, () => '0')] })
  app.mount(place)
  void place.offsetHeight // lays it out
  app.unmount()
  place.remove()
}
