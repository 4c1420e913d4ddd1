// The Chinese texts in this file are what the generator reads. The screen shows their translated labels.

const TABLE_SELECT = '/packageA/pages/my/miniGoods/table_select'

/**
 * The order within each `type` is the order in which a new form lists the modules. `name` is the
 * text sent to the generator, and `enabled` is the initial choice: pickup and delivery in the main
 * area, and member, charge, coupon and store in the dynamic one.
 */
const MODULES = [
  { key: 'scanCode_table', type: 'main', name: '扫码点餐 / TABLE CODE', link: 'scanCode_table', enabled: false },
  { key: 'pickup', type: 'main', name: '自取 / PICK UP', link: `${TABLE_SELECT}?Type=2`, enabled: true },
  { key: 'delivery', type: 'main', name: '外卖 / DELIVERY', link: `${TABLE_SELECT}?Type=1`, enabled: true },
  { key: 'dine_in', type: 'main', name: '堂食 / DINE IN', link: `${TABLE_SELECT}?Type=3`, enabled: false },
  { key: 'member', type: 'dynamic', name: '会员中心', link: '/packageA/pages/memberGrade/index', enabled: true },
  { key: 'charge', type: 'dynamic', name: '充值有礼', link: '/packageAct/charge/index', enabled: true },
  { key: 'coupon', type: 'dynamic', name: '优惠券', link: '/packageA/pages/my/coupon/receive', enabled: true },
  { key: 'store', type: 'dynamic', name: '门店列表', link: '/pages/reserve/store_list?showNav=1', enabled: true },
  { key: 'integral', type: 'dynamic', name: '积分商城', link: '/packageAct/points/goods_list', enabled: false },
  { key: 'promoter', type: 'dynamic', name: '推广员', link: '/packageA/pages/my/promoter/index', enabled: false },
  { key: 'gift_card', type: 'dynamic', name: '礼品卡', link: '/packageAct/giftcard/detail/index', enabled: false },
  { key: 'store_wifi', type: 'dynamic', name: '门店WIFI', link: '/packageA/pages/wifi/index', enabled: false },
  { key: 'book_table', type: 'dynamic', name: '桌台预定', link: '/packageA/pages/bookTable/list', enabled: false },
] as const

/**
 * `as const` on the table keeps the keys as literals. Without it this type would widen to
 * `string`.
 */
export type ModuleKey = (typeof MODULES)[number]['key']
export type Area = 'main' | 'dynamic'

/** An entry at the top of the home page (`main`), or a feature below those (`dynamic`). */
export interface HomeModule {
  key: ModuleKey
  type: Area
  name: string
  link: string
  /**
   * Modules that are switched off stay in the form, but are filtered out of the prompts and the
   * request.
   */
  enabled: boolean
  /**
   * May be blank: the request then uses `name` instead.
   */
  displayName: string
}

export type Colors = Record<'main' | 'pageBg' | 'card' | 'accent', string>

/**
 * Derives `value` from the camel-case label by putting an underscore before each capital and
 * lowering it, so `seaSaltOrange` becomes `sea_salt_orange`. The arguments run main, page
 * background, accent, card, with the card last so that it can default to white. Swapping two of
 * them still compiles, since they are all strings.
 */
const palette = <Label extends string>(
  label: Label,
  main: string,
  pageBg: string,
  accent: string,
  card = '#FFFFFF',
) => ({
  label,
  value: label.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`),
  colors: { main, pageBg, card, accent },
})

/**
 * Has a name of its own because `getDefaultForm` takes both its value and its colours.
 */
const SUMMER_BLUE = palette('summerBlue', '#2668FF', '#F5F8FC', '#7AB4FF')

export const PALETTES = [
  SUMMER_BLUE,
  palette('freshGreen', '#22A565', '#F3FAF5', '#8FD9A8'),
  palette('blackGold', '#1F1B16', '#F7F4EE', '#C9A55C'),
  palette('warmCream', '#C98B4B', '#FFF8EE', '#F0CFA0'),
  palette('berryPink', '#E6487F', '#FFF5F8', '#FFA6C4'),
  palette('lemonYellow', '#F2B705', '#FFFCEF', '#FFE27A'),
  palette('mintCyan', '#16B3A8', '#F1FBFA', '#8CE3DA'),
  palette('grapePurple', '#7B4FD6', '#F8F5FE', '#BFA5F5'),
  palette('cherryRed', '#D7263D', '#FFF5F5', '#FF9A9A'),
  palette('seaSaltOrange', '#F7792B', '#FFF8F2', '#8CCFE0'),
  palette('nightGold', '#D4AF62', '#12141C', '#F1DBA5', '#1E212D'),
  palette('neonBluePurple', '#5B5BFF', '#0E0F26', '#D05CFF', '#1A1C3D'),
  palette('matchaIvory', '#728C4A', '#FAF8EE', '#C5D3A0'),
  palette('caramelCocoa', '#7A4A2B', '#FAF3EB', '#D69A5B'),
]

/**
 * `value` is the text that goes into the prompt. The first style is the default, so reordering the
 * list changes what a new form starts with.
 */
export const STYLES = [
  { label: 'freshMinimal', value: '清爽、极简、高级、年轻化、中英混排、品牌感强、留白充足' },
  { label: 'freshNatural', value: '清新、自然、轻盈、年轻化、植物元素、柔和日光' },
  { label: 'urbanTrend', value: '都市、潮流、高级品牌感、大字排版、对比鲜明' },
  { label: 'gentleHealing', value: '温柔、治愈、生活感、低饱和、圆润柔和' },
  { label: 'retroModern', value: '复古、摩登、精致、胶片质感、衬线字体' },
  { label: 'sweetCool', value: '甜酷、大胆、年轻化、撞色、贴纸元素' },
  { label: 'japaneseMagazine', value: '日系杂志、安静、文艺、细线条、留白充足' },
  { label: 'luxuryDark', value: '暗色、轻奢、氛围感、金属点缀、聚光摄影' },
  { label: 'vibrant', value: '明亮、活力、促销感、高饱和、重点突出' },
  { label: 'handmade', value: '手作、温暖、松弛自然、纸张纹理、手绘插画' },
  { label: 'futuristic', value: '未来感、前卫、渐变光效、玻璃质感' },
  { label: 'chineseChic', value: '新中式、雅致、国潮品牌感、书法字体、传统纹样' },
] as const

/** `getCardSize` recognises a layout by a few words of its description. */
const layoutsOf = (things: string, twoPerRow: string) => ({
  onePerRow: `每行 1 个${things}，通栏排列，重点突出`,
  twoPerRow,
  threePerRow: `每行 3 个${things}，等宽排列，紧凑整齐`,
  oneLeftTwoRight: `不对称布局，左侧一个大${things}，右侧两个小${things}上下排列`,
  twoLeftOneRight: `不对称布局，左侧两个小${things}上下排列，右侧一个大${things}`,
})

/**
 * The form stores these texts themselves, not their keys. `getCardSize` looks in them for `每行 1`,
 * `每行 3` and `不对称布局`, including the space before the digit, and treats a text with none of these
 * as two per row. Rewording one of those phrases therefore changes the card sizes and the rule for
 * the last row.
 */
export const LAYOUTS = {
  main: layoutsOf('入口', '每行 2 个入口，并排排列，结构清晰'),
  dynamic: layoutsOf('功能模块', '每行 2 个功能模块，整体平衡，识别清晰'),
}

export interface GeneratorForm {
  shopName: string
  industry: string
  /** The `value` of the chosen palette. Empty after a colour was picked by hand. */
  themeColor: string
  /**
   * The prompt and the colours at the top of the request are read from here, not looked up through
   * `themeColor`, so both fields have to be set when a palette is chosen.
   */
  colors: Colors
  styleDesc: string
  /**
   * May be blank: the prompt then asks for a product that suits the industry and the shop name.
   */
  heroDesc: string
  mainLayout: string
  dynamicStructure: string
  images: string[]
  /** Each area in the merchant's order. */
  modules: Record<Area, HomeModule[]>
}

/**
 * Takes the display names from a callback, which keeps this module free of any language lookup.
 * Each call returns new module and colour objects.
 */
export function getDefaultForm(displayNameOf: (key: ModuleKey) => string): GeneratorForm {
  // Spreading each module makes a copy, so that renaming or switching one in a form does not alter
  // the shared table or other forms.
  const modulesOf = (area: Area) =>
    MODULES.filter(({ type }) => type === area).map((module) => ({ ...module, displayName: displayNameOf(module.key) }))
  return {
    shopName: '夏日咖啡',
    industry: '咖啡店',
    themeColor: SUMMER_BLUE.value,
    colors: { ...SUMMER_BLUE.colors },
    styleDesc: STYLES[0].value,
    heroDesc: '',
    mainLayout: LAYOUTS.main.twoPerRow,
    dynamicStructure: LAYOUTS.dynamic.twoPerRow,
    images: [],
    modules: { main: modulesOf('main'), dynamic: modulesOf('dynamic') },
  }
}
