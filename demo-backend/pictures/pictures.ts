import { answerOpenPath, answerPath, RawReply, Refusal } from '../server'
import { draw, isDrawing, pictureUrl, type Drawing } from './drawings'

answerOpenPath('GET', '/demo/pictures/*', ({ file }) => {
  const [, drawing = '', hue] = /^([a-z]+)-(\d{1,3})\.svg$/.exec(file) ?? []
  if (!isDrawing(drawing)) throw new Refusal('There is no such picture.')
  return new RawReply(draw(drawing, Number(hue)), 'image/svg+xml', { 'Cache-Control': 'max-age=86400' })
})

const subjects: [words: RegExp, drawing: Drawing][] = [
  [/入库单|delivery note/i, 'note'],
  [/面|粉|noodle/i, 'noodles'],
  [/饭|rice/i, 'rice'],
  [/饺|包|dumpling/i, 'dumplings'],
  [/茶|奶|咖啡|汁|tea|coffee|juice/i, 'cup'],
  [/汤|锅|soup/i, 'pot'],
  [/鸡|肉|鱼|菜|蛋|chicken|fish|salad/i, 'plate'],
  [/霜|膜|jar|cream/i, 'jar'],
  [/洗|液|soap|wash/i, 'pump'],
  [/水|酒|water|wine|oil/i, 'bottle'],
  [/书|本|book/i, 'book'],
  [/轮胎|tyre|tire/i, 'tyre'],
]

/** Pictures for the name of some goods; without a better idea, a box. */
answerPath('GET', '/apiUtils/get_images', 'staff', ({ parameters }) => {
  const drawing = subjects.find(([words]) => words.test(parameters.keywords ?? ''))?.[1] ?? 'box'
  return Array.from({ length: 12 }, (_, index) => pictureUrl(drawing, index * 30))
})
