/*
 * Turns a `GeneratorForm` into the request for the page generator. `buildRequest` joins a prompt
 * for the design, a prompt for locating the drawn cards and a plain summary of the form. These all
 * take their modules from `enabledItems`, so names, order and counts agree between them.
 * `getCanvasSpec` supplies the counts and layout rules that the prompts quote. `buildRequest` does
 * not validate anything itself; `findMissing` is the separate check for that.
 */
import type { Area, GeneratorForm } from './generatorForm'

// The generator takes its instructions in Chinese, whatever the language of the app.

const RATIO = '2:5'
const AREA_NAMES = { main: '主入口区', dynamic: '动态功能区' }
const UNEVEN = '不对称布局'

/**
 * A display name of only spaces counts as blank and gives way to the original name, so `name` is
 * not empty as long as the table's is not.
 */
const enabledItems = (form: GeneratorForm, area: Area) =>
  form.modules[area]
    .filter(({ enabled }) => enabled)
    .map(({ displayName, name, link }) => ({ name: displayName.trim() || name, originalName: name, link }))

type Item = ReturnType<typeof enabledItems>[number]

/**
 * Maps original names to shown names for changed modules only. With `Pickup` typed for `自取 / PICK
 * UP` it yields that single pair, and without renames an empty object.
 */
const renamesOf = (items: Item[]) =>
  Object.fromEntries(
    items.filter((item) => item.name !== item.originalName).map((item) => [item.originalName, item.name]),
  )

/** The enabled modules, main ones first. The generator reports where it has drawn each of these anchors. */
const selectedModules = (form: GeneratorForm) =>
  [...enabledItems(form, 'main'), ...enabledItems(form, 'dynamic')].map((item, index) => ({
    id: `anchor_${index + 1}`,
    ...item,
  }))

/**
 * Recognises the count by the wording in `LAYOUTS`. Two is the fallback, which also catches the
 * uneven layouts because their texts contain no `每行`.
 */
function getLayoutColumns(layout: string) {
  if (layout.includes('每行 1')) return 1
  return layout.includes('每行 3') ? 3 : 2
}

export function getCardSize(layout: string, area: Area) {
  const usualHeight = area === 'main' ? 112 : 104
  const columns = getLayoutColumns(layout)
  if (columns === 1) return { desc: '单列卡片占满内容区整行，高度适中', rowHeight: usualHeight }
  if (columns === 3) return { desc: '三列卡片等宽排列，列间距一致', rowHeight: 104 }
  // Has to come before the two-column result, since `getLayoutColumns` returns 2 for uneven
  // layouts as well.
  if (layout.includes(UNEVEN)) {
    return { desc: '不对称卡片使用同一双列网格，大卡片纵向更高，小卡片上下排列，列间距和上下间距一致', rowHeight: 114 }
  }
  return { desc: '双列卡片等宽排列，列间距一致', rowHeight: usualHeight }
}

/** Left to itself, the generator fills a short last row with cards that lead nowhere. */
function lastRowRule(layout: string, count: number, area: Area) {
  const name = AREA_NAMES[area]
  // Without this exit, 0 cards would leave a remainder of 0 and be described as full rows.
  if (!count) return `不要绘制${name}。`
  // An uneven group holds three cards, one large and two small, although it has two columns. Four
  // cards thus leave 1 over in an uneven layout, but 0 with two per row.
  const left = count % (layout.includes(UNEVEN) ? 3 : getLayoutColumns(layout))
  return left
    ? `${name}最后一行只有 ${left} 张卡片，等宽铺满整行，不要补充卡片。`
    : `${name}每一行都排满，不要补充卡片。`
}

export function getCanvasSpec(form: GeneratorForm) {
  const mainCount = enabledItems(form, 'main').length
  const dynamicCount = enabledItems(form, 'dynamic').length
  return {
    mainCount,
    dynamicCount,
    ratio: RATIO,
    mainCardDesc: getCardSize(form.mainLayout, 'main').desc,
    dynamicCardDesc: getCardSize(form.dynamicStructure, 'dynamic').desc,
    mainLastRowRule: lastRowRule(form.mainLayout, mainCount, 'main'),
    dynamicLastRowRule: lastRowRule(form.dynamicStructure, dynamicCount, 'dynamic'),
    promptPrefix: `生成微信小程序首页竖版设计稿，画面比例使用 ${RATIO}。`,
  }
}

const getEnabledNames = (form: GeneratorForm, area: Area) => enabledItems(form, area).map(({ name }) => name)

/**
 * Joining an empty list gives an empty string, which is falsy, so the placeholder text takes its
 * place.
 */
const listLines = (items: string[]) => items.map((item) => `- ${item}`).join('\n') || '暂无选择'

function designPrompt(form: GeneratorForm) {
  const canvas = getCanvasSpec(form)
  const { main, pageBg, card, accent } = form.colors
  // The template keys such as `mainCount` and `dynamicCardDesc` are built from the area name, so
  // the fields of `getCanvasSpec` must keep this naming.
  const describeArea = (area: Area, layout: string) => [
    `${AREA_NAMES[area]}共 ${canvas[`${area}Count`]} 张卡片，按以下顺序排列，名称逐字使用：`,
    listLines(getEnabledNames(form, area)),
    `布局：${layout}。${canvas[`${area}CardDesc`]}，行高约 ${getCardSize(layout, area).rowHeight}。`,
    canvas[`${area}LastRowRule`],
  ]
  return [
    canvas.promptPrefix,
    `店铺名称：${form.shopName}。餐饮类型：${form.industry}。`,
    `风格：${form.styleDesc}。`,
    `配色：主色 ${main}，页面背景 ${pageBg}，卡片背景 ${card}，点缀色 ${accent}。`,
    `顶部主视觉：${form.heroDesc.trim() || '根据餐饮类型和店铺名称设计一款主推产品'}。`,
    ...(form.images.length ? ['主视觉优先使用产品参考图中的产品。'] : []),
    ...describeArea('main', form.mainLayout),
    ...describeArea('dynamic', form.dynamicStructure),
    '不要绘制手机外框、状态栏、底部导航栏或二维码。',
  ].join('\n')
}

function anchorPrompt(form: GeneratorForm) {
  const { mainCount } = getCanvasSpec(form)
  const lines = selectedModules(form).map(({ id, name, link }, index) => {
    // Relies on `selectedModules` putting the main modules first. With two of them, index 2 is
    // `anchor_3` and becomes card 1 of the dynamic area, because positions restart in each area.
    const [area, position] = index < mainCount ? [AREA_NAMES.main, index] : [AREA_NAMES.dynamic, index - mainCount]
    return `${id}：${area}第 ${position + 1} 张卡片，标题为“${name}”，链接 ${link}`
  })
  return [
    '在首页设计稿中找出以下每张卡片，返回其 id 和完整外框的坐标（x、y、宽、高）。',
    '卡片按从上到下、从左到右计数，各区域互不重叠，不要返回列表以外的区域。',
    listLines(lines),
  ].join('\n')
}

/**
 * `themeColor` here is the palette's value, such as `summer_blue`, whereas the field of the same
 * name in `buildRequest` is the main colour as a hex code.
 */
function getRequestForm(form: GeneratorForm) {
  const { shopName, industry, themeColor, styleDesc, heroDesc, mainLayout, dynamicStructure } = form
  const main = enabledItems(form, 'main')
  const dynamic = enabledItems(form, 'dynamic')
  return {
    shopName,
    industry,
    themeColor,
    styleDesc,
    heroDesc,
    mainLayout,
    dynamicStructure,
    colors: { ...form.colors },
    mainFns: main.map(({ originalName }) => originalName),
    mainFnNames: renamesOf(main),
    mainFnItems: main,
    dynamicFns: dynamic.map(({ originalName }) => originalName),
    dynamicFnNames: renamesOf(dynamic),
    dynamicFnItems: dynamic,
    productImageName: form.images.length ? '产品参考图' : '',
  }
}

/**
 * The same anchor text is sent under three keys, so it is built once.
 */
export function buildRequest(form: GeneratorForm) {
  const anchors = anchorPrompt(form)
  return {
    prompt: designPrompt(form),
    crop_prompt: anchors,
    anchor_prompt: anchors,
    coordinate_prompt: anchors,
    themeColor: form.colors.main,
    pageBgColor: form.colors.pageBg,
    form: getRequestForm(form),
    images: [...form.images],
  }
}
export type GeneratorRequest = ReturnType<typeof buildRequest>

/** Returns the name of the message that says what is missing, or `undefined` if the form can be sent. */
export function findMissing(form: GeneratorForm) {
  // The checks run in this order and stop at the first gap, so a form lacking several things
  // reports only one of them.
  if (!form.shopName.trim()) return 'shopNameRequired'
  if (!form.industry.trim()) return 'industryRequired'
  return selectedModules(form).length ? undefined : 'moduleRequired'
}
