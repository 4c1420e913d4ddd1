/** Of navigation bars, the pull-to-refresh header and coloured controls. */
export const THEME_COLOR = '#8945c3'
