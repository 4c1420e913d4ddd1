// Draws the preview pictures of the marketing tools. They hold no words, so that one set serves every language.
import { chromium as browsers } from '@playwright/test'
import { renderSVG } from 'uqr'
import { chromium } from './prepare.mjs'

const FOLDER = 'widget/public/assets/images/overseas/marketing-preview'
/**
 * The page is filled with PALE and the cards on it with WHITE; THEME is also the stroke that
 * shapes inherit from the outer SVG.
 */
const [THEME, TINT, PALE, WHITE] = ['#8945c3', '#e6d6f6', '#f4edfa', '#fff']

/**
 * The stroke is always written out, even as `none`, because the outer SVG sets a THEME stroke that
 * every box would otherwise inherit as an outline.
 */
const box = (x, y, width, height, fill, round = 10, stroke = 'none') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" stroke="${stroke}"/>`
/**
 * The field is 240 wide, so 16 + 208 leaves a margin of 16 on both sides and puts the middle at
 * 120.
 */
const card = (y, height, fill = WHITE) => box(16, y, 208, height, fill, 14)
/**
 * A bar stands in for a line of text. The radius is half the height of 7, which makes its ends
 * round.
 */
const words = (x, y, width, fill = TINT) => box(x, y, width, 7, fill, 3.5)
/**
 * `x` is the middle of the text, but `y` is its baseline, so callers who want it centred on a
 * height add about a third of the size.
 */
const figure = (x, y, size, text, fill = THEME) =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" stroke="none" text-anchor="middle">${text}</text>`
/**
 * The bar is centred in the button: 308 + (36 − 7) / 2 = 322.5, and 90 + 60 / 2 = 120. Cards have
 * to end above 308.
 */
const button = () => box(16, 308, 208, 36, THEME, 18) + words(90, 322.5, 60, WHITE)
/**
 * `share` runs from 0 to 1: 0.75 fills 126 of the 168. The filled part comes second, since SVG
 * paints later shapes over earlier ones.
 */
const progress = (y, share) => box(36, y, 168, 10, TINT, 5) + box(36, y, 168 * share, 10, THEME, 5)

/** On a field of 48 by 48, like the icons of the workbench. */
const ICONS = {
  person: `<circle cx="24" cy="16" r="8" fill="${TINT}"/><path fill="${TINT}" d="M9 41c0-15 30-15 30 0z"/>`,
  invite: '<circle cx="24" cy="24" r="17" stroke-dasharray="4 6"/><path d="M24 17v14m-7-7h14"/>',
  bag: `<path fill="${TINT}" d="M10 16h28l3 26H7z"/><path d="M17 22v-9a7 7 0 0 1 14 0v9"/>`,
  cup: `<path fill="${TINT}" d="M8 19h26v13c0 13-26 13-26 0z"/><path d="M34 22c11-1 11 12-1 11M16 7v6m10-6v6"/>`,
  gift: `<path fill="${TINT}" d="M9 23h30v19H9zM6 15h36v8H6z"/><path d="M24 15v27m0-27C10 15 14 0 24 15 34 0 38 15 24 15"/>`,
  tag: `<path fill="${TINT}" d="M6 6h18l19 19-18 18L6 24z"/><circle cx="15" cy="15" r="3"/><path d="M26 20v12m-5-5 5 5 5-5"/>`,
  shop: `<path fill="${WHITE}" d="M9 20h30v21H9z"/><path fill="${TINT}" d="M9 7h30l4 11c0 6-9.5 6-9.5 0 0 6-9.5 6-9.5 0 0 6-9.5 6-9.5 0C14.5 24 5 24 5 18zM19 29h10v12H19z"/>`,
  table: `<circle cx="24" cy="24" r="11" fill="${TINT}"/><path d="M18 6h12M18 42h12M6 18v12m36-12v12"/>`,
  clock: `<circle cx="24" cy="24" r="17" fill="${TINT}"/><path d="M24 14v10l7 5"/>`,
  done: `<circle cx="24" cy="24" r="18" fill="${THEME}"/><path stroke="${WHITE}" d="m16 24 6 6 11-12"/>`,
  coins: `<circle cx="30" cy="19" r="13" fill="${WHITE}"/><circle cx="19" cy="29" r="13" fill="${TINT}"/><path d="M19 23v12m-6-6h12"/>`,
  share: `<path d="m12 24 24-13M12 24l24 13"/><g fill="${TINT}"><circle cx="12" cy="24" r="6"/><circle cx="36" cy="11" r="6"/><circle cx="36" cy="37" r="6"/></g>`,
  pie: `<path fill="${TINT}" d="M22 9a17 17 0 1 0 17 17H22z"/><path fill="${THEME}" d="M28 4a16 16 0 0 1 16 16H28z"/>`,
}

/** Centred on `x` and `y`. */
const icon = (name, x, y, size) =>
  `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 48})">${ICONS[name]}</g>`

/**
 * A string pattern replaces only the first match, so just the opening tag gets the position and
 * size. `stroke="none"` keeps the inherited outline off the modules, which would blur them
 * together.
 */
const code = (x, y, size) =>
  renderSVG('preview', { blackColor: THEME, border: 0 }).replace(
    '<svg',
    `<svg x="${x}" y="${y}" width="${size}" height="${size}" stroke="none" shape-rendering="crispEdges"`,
  )

/**
 * It ends at 152, so what follows starts at 162.
 */
const hero = (name) => card(16, 136) + icon(name, 120, 70, 84) + words(70, 126, 100, THEME)

/** Cards with an icon, two lines and a figure, from `top` downwards. */
const rows = (top, entries, height = 40) =>
  entries
    .map(([name, text], index) => {
      // `y` is the middle of the row, with gaps of 6 between rows. From 162 with a height of 40,
      // the second row has 162 + 46 + 20 = 228, and three rows end at 294, just above the button.
      const y = top + index * (height + 6) + height / 2
      const lines = words(68, y - 10, 70, THEME) + words(68, y + 3, 48)
      // The card comes first, or it would cover the rest. The 5 is a third of the font size, which
      // centres the figure on `y`.
      return card(y - height / 2, height) + icon(name, 42, y, height * 0.6) + lines + figure(186, y + 5, 15, text)
    })
    .join('')

/**
 * Places items 48 apart around the middle at 120: four of them stand at 48, 96, 144 and 192.
 */
const spread = (items, draw) =>
  items.map((item, index) => draw(item, 120 + (index - (items.length - 1) / 2) * 48, index)).join('')

/**
 * The second item is drawn as the selected one, in inverted colours. Boxes of 42 at steps of 48
 * leave gaps of 6.
 */
const choices = (y, items, size) =>
  spread(
    items,
    (text, x, index) =>
      box(x - 21, y, 42, 32, index === 1 ? THEME : PALE, 8) +
      figure(x, y + 16 + size / 3, size, text, index === 1 ? WHITE : THEME),
  )

// prettier-ignore
const PICTURES = {
  'groupon-joining': [hero('bag'), card(162, 134), figure(120, 196, 24, '3 / 4'),
    spread(['person', 'person', 'person', 'invite'], (name, x) => icon(name, x, 232, 40)), progress(268, 0.75)],
  'groupon-cards': [rows(16, [['bag', '−30%'], ['cup', '−20%'], ['gift', '−25%'], ['bag', '−15%']], 65)],
  'bargain-progress': [hero('tag'), card(162, 134), figure(120, 212, 36, '−35%'), progress(232, 0.7),
    figure(48, 270, 15, '100'), figure(194, 270, 15, '50')],
  'bargain-friend': [hero('share'), rows(162, [['person', '−12'], ['person', '−8'], ['person', '−15']])],
  'gift-card-claim': [card(16, 280), icon('gift', 120, 106, 130), figure(120, 220, 40, '100'), words(60, 244, 120), words(80, 260, 80)],
  'gift-card-voucher': [card(16, 116, THEME), box(32, 42, 64, 64, WHITE, 32), icon('gift', 64, 74, 42),
    figure(160, 82, 38, '100', WHITE), words(128, 94, 64), card(142, 154), code(68, 158, 104), words(80, 274, 80)],
  'table-booking': [card(16, 104), choices(30, [12, 13, 14, 15], 15), choices(74, ['18:00', '18:30', '19:00', '19:30'], 11),
    card(130, 166), box(89, 144, 62, 62, PALE, 12, THEME), ...[175, 251].flatMap((y) => [54, 120, 186].map((x) => icon('table', x, y, 52)))],
  'table-booking-review': [hero('done'), rows(162, [['clock', '18:30'], ['person', '4'], ['table', '2']])],
  'promoter-store': [hero('shop'), card(162, 134), icon('person', 64, 214, 52), words(36, 252, 56, THEME), code(116, 183, 92)],
  'promoter-offer': [hero('coins'), rows(162, [['bag', '+10%'], ['cup', '+5%'], ['gift', '+8%']])],
  'shareholder-store': [hero('pie'), card(162, 134), figure(62, 196, 20, '+860'),
    ...[24, 38, 32, 56, 72, 96].map((height, index) => box(36 + index * 29, 280 - height, 22, height, index === 5 ? THEME : TINT, 5))],
  'shareholder-sharing': [card(16, 182), '<path stroke-dasharray="3 6" d="M120 88v34M98 82l-36 40m80-40 36 40"/>', icon('shop', 120, 56, 56),
    ...[56, 120, 184].map((x) => icon('person', x, 154, 48)), rows(208, [['person', '+120'], ['person', '+85']])],
}

/**
 * `chromium()` gives the path of an installed browser, after trying to install one if need be, and
 * throws if there is none.
 */
const browser = await browsers.launch({ executablePath: chromium() })
/**
 * The viewport matches the viewBox, so one unit is one CSS pixel; the factor 3 makes pictures of
 * 720 by 1080.
 */
const page = await browser.newPage({ viewport: { width: 240, height: 360 }, deviceScaleFactor: 3 })
for (const [name, parts] of Object.entries(PICTURES)) {
  // Each call replaces the whole document, so one page serves all pictures. Without `margin: 0`
  // the drawing would be shifted and cut off. The stroke and fill set here are the defaults that
  // the icons rely on.
  await page.setContent(`<body style="margin: 0; background: ${PALE}; font: bold 1em sans-serif">
    <svg viewBox="0 0 240 360" display="block" fill="none" stroke="${THEME}" stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round">
      ${parts.join('')}${button()}
    </svg>`)
  // The extension selects JPEG, the format that `quality` applies to.
  await page.screenshot({ path: `${FOLDER}/${name}.jpg`, quality: 85 })
}
await browser.close()
