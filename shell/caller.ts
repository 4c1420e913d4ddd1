/** The page that asks something of the shell. */
export interface Caller {
  iframe: HTMLIFrameElement
  /** The page's own document and globals, of the same origin as the shell. */
  readonly document: Document
  readonly window: Window
  readonly windowName: string
  readonly frameName: string
  /** Runs once, when the page is taken away. */
  onClose(fn: () => void): void
  /** Sends an event of the shell's own to this page alone. */
  emit(name: string, fields?: { type?: 'left' | 'right'; index?: number }): void
}
