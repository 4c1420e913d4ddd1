/*
 * Follows the home page rules from category tabs to the finished generator request. The request
 * tests start from `defaultForm` and change one aspect at a time, so they also depend on which
 * modules, layouts and colours `getDefaultForm` preselects.
 */
import { expect, it } from 'vitest'
import { getDefaultForm, LAYOUTS } from './generatorForm'
import { buildRequest, findMissing, getCanvasSpec, getCardSize } from './generatorRequest'
import { categoriesInTabOrder } from './templateTabs'

/**
 * Only pickup gets a display name. The blank ones exercise the fallback to the original name.
 */
const defaultForm = () => getDefaultForm((key) => (key === 'pickup' ? 'Pickup' : ''))

it('puts children behind their parents, and leaves out other trades and deeper levels', () => {
  const categories = [
    { CateNO: 11, CateDesc: 'A1', PCateNO: '1' },
    { CateNO: 1, CateDesc: 'A', PCateNO: '0' },
    { CateNO: 2, CateDesc: 'B', PCateNO: null, SysVersion: 'canyin' },
    { CateNO: 12, CateDesc: 'A2', PCateNO: 1 },
    { CateNO: 111, CateDesc: 'Too deep', PCateNO: 11 },
    { CateNO: 3, CateDesc: 'Salon', PCateNO: '', SysVersion: 'mei' },
    { CateNO: 31, CateDesc: 'Child of salon', PCateNO: 3 },
  ]
  // Parent numbers appear as text and as numbers, and both must match. `Too deep` is dropped
  // because its parent is itself a child. `Child of salon` has no trade of its own and passes that
  // filter, but vanishes along with its parent.
  expect(categoriesInTabOrder(categories, 'canyin').map(({ CateDesc }) => CateDesc)).toEqual(['A', 'A1', 'A2', 'B'])
})

it('sends the enabled modules in their order, and only real renames', () => {
  const form = defaultForm()
  // Delivery stands after pickup by default, so reversing shows that the request follows the form
  // and not the module table.
  form.modules.main.reverse()
  const request = buildRequest(form)
  expect(request).toMatchObject({ themeColor: '#2668FF', pageBgColor: '#F5F8FC', images: [] })
  expect(request.form).toMatchObject({
    themeColor: 'summer_blue',
    mainFns: ['外卖 / DELIVERY', '自取 / PICK UP'],
    mainFnItems: [{ name: '外卖 / DELIVERY' }, { name: 'Pickup', link: expect.stringMatching(/Type=2$/) }],
    dynamicFns: ['会员中心', '充值有礼', '优惠券', '门店列表'],
    productImageName: '',
  })
  expect([request.form.mainFnNames, request.form.dynamicFnNames]).toEqual([{ '自取 / PICK UP': 'Pickup' }, {}])
  expect(request.prompt).toContain('- 外卖 / DELIVERY\n- Pickup')
  // The two enabled main modules take the first two anchors, so the third one starts the dynamic
  // area at position 1.
  expect(request.anchor_prompt).toContain('anchor_3：动态功能区第 1 张卡片，标题为“会员中心”')
})

it.each([
  { layout: 'onePerRow', card: '单列', heights: [112, 104], lastRow: '每一行都排满' },
  { layout: 'twoPerRow', card: '双列', heights: [112, 104], lastRow: '每一行都排满' },
  { layout: 'threePerRow', card: '三列', heights: [104, 104], lastRow: '只有 1 张' },
  { layout: 'oneLeftTwoRight', card: '不对称', heights: [114, 114], lastRow: '只有 1 张' },
  { layout: 'twoLeftOneRight', card: '不对称', heights: [114, 114], lastRow: '只有 1 张' },
] as const)('sizes four cards laid out $layout', ({ layout, card, heights, lastRow }) => {
  const sizes = (['main', 'dynamic'] as const).map((area) => getCardSize(LAYOUTS[area][layout], area))
  expect(sizes).toEqual(heights.map((rowHeight) => ({ desc: expect.stringMatching(`^${card}`), rowHeight })))
  // Four dynamic modules are enabled by default: 4 leaves no remainder with one or two per row,
  // and 1 with three per row or an uneven group of three.
  const canvas = getCanvasSpec({ ...defaultForm(), dynamicStructure: LAYOUTS.dynamic[layout] })
  expect(canvas.dynamicLastRowRule).toContain(lastRow)
})

it.each([
  { change: {}, missing: undefined },
  { change: { shopName: ' ', industry: '' }, missing: 'shopNameRequired' },
  { change: { industry: '' }, missing: 'industryRequired' },
  { change: { modules: { main: [], dynamic: [] } }, missing: 'moduleRequired' },
])('finds $missing after $change', ({ change, missing }) => {
  // The second case lacks both the name and the industry, which pins down that the shop name is
  // reported first.
  expect(findMissing({ ...defaultForm(), ...change })).toBe(missing)
})
