/** True in development and test builds only. */
declare const __DEVELOPMENT__: boolean

declare module 'virtual:texts' {
  const loaders: Record<string, () => Promise<{ default: import('@/i18n/merge').Catalogue }>>
  export default loaders
}
