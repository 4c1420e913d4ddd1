/**
 * What a page may ask of the shell that shows it. The browser-hosted shell in this folder is one implementation, a
 * native one may take its place.
 */
export interface Shell {
  page: ShellPage
  windows: Windows
  bar: {
    set(options: { title?: string; navigationBar?: Partial<NavigationBar> }): void
    /** Returns the title that the page's window has now. */
    title(): string | undefined
  }
  frames: Frames
  groups: FrameGroups
  pages: PageCalls
  events: Events
  prefs: Preferences
  ui: Dialogs
  refresh: PullToRefresh
  device: Device
  permissions: Permissions
  media: Media
  files: Files
  modules: {
    get<Name extends string>(name: Name): Name extends keyof ShellModules ? ShellModules[Name] | undefined : undefined
  }
}

/** The page's own component, as far as others may reach it. */
export interface PageApplication {
  /** Calls a method that the page exposes; false when it has none of that name. */
  call(method: string, ...values: unknown[]): boolean
}

export type PageParameters = Record<string, unknown>

export interface ShellPage {
  /** Runs once, when the document is loaded and knows which page it is. */
  ready(fn: () => void): void
  registerApp(application: PageApplication): void
  readonly pageParam: PageParameters
  readonly windowName: string
  readonly frameName: string
  readonly windowWidth: number
  readonly windowHeight: number
  readonly frameWidth: number
  readonly frameHeight: number
  readonly safeArea: { top: number; right: number; bottom: number; left: number }
  /**
   * Browser host only: calls back when a document that was started ahead learns which page it becomes. It does so before
   * the shell draws the window, so that the page's files are under way by then.
   */
  onAssigned?(load: (files: { script: string; imports: string[]; styles: string[] }) => void): void
  /** Browser host only: the scripts of the pages opened last, for a document that was started ahead. */
  recentScripts?(): string[]
  /** Browser host only: the page cannot start. The shell says so and offers to load it again. */
  fail?(): void
}

export interface WindowOptions {
  name: string
  /** A page name, a page name with ".html", or a full web address. */
  url: string
  title?: string
  pageParam?: object
  slidBackEnabled?: boolean
  /** An open window of that name loads afresh even when nothing else differs. */
  reload?: boolean
  background?: string
  useWKWebView?: boolean
  allowEdit?: boolean
  softInputBarEnabled?: boolean
  overScrollMode?: string
  bounces?: boolean
  animation?: Animation
  resizeOnKeyboard?: boolean
}

export interface BarButton {
  text?: string
  iconPath?: string
  /** What screen readers call a button that shows only a picture. */
  label?: string
  color?: string
  fontSize?: number
}

export type BarButtons = BarButton[] | Record<string, BarButton>

export interface NavigationBar {
  background?: string
  shadow?: string
  color?: string
  leftButtons?: BarButtons
  rightButtons?: BarButtons
}

export interface BarWindowOptions extends WindowOptions {
  hideNavigationBar?: boolean
  navigationBar?: NavigationBar
}

export interface Windows {
  open(options: WindowOptions): void
  openWithBar(options: BarWindowOptions): void
  /** Without a name: the caller's own window. */
  close(name?: string): void
  backTo(name: string): void
}

export interface Animation {
  type: 'none' | 'push'
  subType?: 'from_right' | 'from_bottom'
  duration?: number
}

export interface Rectangle {
  x: number
  y: number
  w: number
  h: number
}

export interface FrameOptions {
  name: string
  url: string
  pageParam?: object
  title?: string
  hideNavigationBar?: boolean
  rect?: Rectangle
  background?: string
  animation?: Animation
  useWKWebView?: boolean
  allowEdit?: boolean
  softInputBarEnabled?: boolean
  overScrollMode?: string
}

export interface Frames {
  /** An open frame is shown again and raised; it is never loaded again. */
  open(options: FrameOptions): void
  show(name: string): void
  hide(name?: string, animation?: Animation): void
  toFront(name: string): void
  close(name?: string): void
}

export interface FrameGroupOptions {
  name: string
  rect: Rectangle
  background?: string
  swipe: boolean
  preload: number
  animation?: Animation
  frames: Array<{ name: string; url: string; background?: string; animation?: Animation; pageParam?: object }>
}

export interface FrameGroups {
  /** Settles when the first frame is in place. */
  open(options: FrameGroupOptions): Promise<void>
  select(name: string, index: number, options?: { reload?: boolean; url?: string }): void
  close(name: string): void
}

export interface PageCalls {
  /** Calls a method of the page in a frame or window of that name; false when there is none. */
  call(target: string, method: string): boolean
}

export interface ShellEvent<Value = unknown> {
  name: string
  value?: Value
  type?: 'left' | 'right'
  index?: number
}

export interface ListenOptions {
  interceptSwipeBack?: boolean
  /** While this one listens, nobody else hears the event: an open popup has the back key for itself. */
  alone?: boolean
  threshold?: number
}

export interface Events {
  send(name: string, extra?: unknown): void
  /** Answers the function that ends the listening. */
  on<Value = unknown>(name: string, fn: (event: ShellEvent<Value>) => void, options?: ListenOptions): () => void
  off(name: string, fn?: (event: ShellEvent<never>) => void): void
}

export interface Preferences {
  get(key: string): string | undefined
  getAsync(key: string): Promise<string | undefined>
  /** Written when the call returns; the promise reports a refusal. */
  set(key: string, text: string): Promise<void>
  remove(key: string): void
}

export interface Dialogs {
  toast(options: { msg: string; duration: number; place: 'middle' | 'bottom' }): void
  /** Takes away a toast that still shows. */
  endToast(): void
  alert(options: { title?: string; msg: string; buttons?: string[] }): Promise<void>
  /** Buttons count from 1. `leading` is the button that goes ahead; it is stressed, and red with `danger`. */
  confirm(options: {
    title?: string
    msg?: string
    buttons: string[]
    leading?: number
    danger?: boolean
    /** The page still hears what a scan gun types while the question is open. */
    hearsScans?: boolean
  }): Promise<{ button: number }>
  prompt(options: {
    title: string
    text?: string
    type?: 'text' | 'number'
    buttons: string[]
  }): Promise<{ button: number; text: string }>
  actionSheet(options: { title: string; cancel: string; buttons: string[] }): Promise<{ button: number }>
  progress(options: { text: string; modal: boolean } | null): void
}

export interface PullToRefresh {
  enable(onPull: () => void, options: { background: string }): void
  done(): void
}

export interface Device {
  readonly systemType: string
  readonly systemVersion: string
  readonly appVersion: string
  readonly deviceId: string
  readonly systemLanguage: string
  info(): Promise<{ windowWidth: number; windowHeight: number; screenHeight: number; statusBarHeight: number }>
  /** The user has accepted the privacy policy. */
  recordConsent(): Promise<void>
  restart(): void
  exit(): void
  setOrientation(orientation: 'auto'): void
  setStatusBar(style: 'light'): void
  setFullScreen(on: boolean): void
  hideLaunchView(): void
  applyTapFeedback(): void
  vibrate(ms?: number): void
  copyText(text: string): Promise<void>
  call(number: string): void
  openOutside(options: { ios: string; android: string }): Promise<void>
}

export type PermissionName = 'photos' | 'camera' | 'phone-call'

export interface Permissions {
  check(name: PermissionName): Promise<boolean>
  request(names: PermissionName[]): Promise<Array<{ name: string; granted: boolean }>>
}

export interface PictureOptions {
  source: 'camera' | 'album'
  media: 'pic'
  destinationType: 'base64'
  quality: number
  maxWidth: number
  maxHeight: number
  keepInAlbum: false
}

export interface Media {
  /** Nothing, or empty `data`, means that the user cancelled. `base64Data` is a full data address. */
  takePicture(options: PictureOptions): Promise<{ data: string; base64Data: string } | undefined>
  play(url: string): Promise<void>
}

/** State 0 is running, 1 finished, 2 failed. */
export interface DownloadReport {
  state: 0 | 1 | 2
  percent?: number
  path?: string
}

export interface Files {
  readonly cacheFolder: string
  download(
    options: { url: string; path?: string; useCache: boolean; resumable: boolean },
    onReport: (report: DownloadReport) => void,
  ): void
  saveToAlbum(path: string): Promise<{ status: boolean; msg?: string }>
  install(pathOrAddress: string): void
}

type Callback<Result> = (result: Result, error?: { msg?: string }) => void

export interface ScannerOptions {
  formatType?: 'ALL'
  /** The calling page's own frame. */
  fixedOn?: string
  fixed?: boolean
  isShowClose?: boolean
  isShowLight?: boolean
  isShowScanDesc?: boolean
  scanUIStyle?: number
  maskColor?: string
  rect?: Rectangle
  sound?: string
}

export interface ScannerReport {
  /** With 'camera', `status` tells whether the camera shows a picture. Only the browser shell reports that. */
  eventType: 'scan' | 'close' | 'camera'
  status?: boolean
  result?: string
}

export interface NotificationReport {
  platform: string
  manufacturer: string
  vendor: string
  items: Array<{ id: string; status: string; action: string; detectable: boolean }>
}

/** Native modules by name. Callers test for a missing module and for each of its operations. */
export interface ShellModules {
  /** A scanner inside a rectangle of the calling page, which reports code after code. */
  hwScanner: {
    customizedScannerNew?(options: ScannerOptions, report: Callback<ScannerReport>): void
    customizedScanner?(options: ScannerOptions, report: Callback<ScannerReport>): void
    hideCustomizedScanner?(): void
    showCustomizedScanner?(): void
    closeCustomizedScanner?(): void
    switchLight?(options: { status: 'on' | 'off' }): void
  }
  /** A full-screen scanner for one code. */
  FNScanner: {
    openScanner(
      options: { autorotation?: boolean; isLight?: boolean; isAlbum?: boolean; sound?: string },
      report: Callback<{ eventType: string; content?: string }>,
    ): void
    onResume?(): void
    onPause?(): void
  }
  MNPopups: {
    open(
      options: { titles: string[]; x: number; y: number; width: number; height: number },
      report: Callback<{ eventType: string; index?: number }>,
    ): void
  }
  tsrMobPush: {
    submitPolicyGrantResult?(options: { granted: boolean }, done?: Callback<unknown>): void
    getRegistrationID?(options: object, done: Callback<{ regId?: string }>): void
    setAPNsForProduction?(options: { isPro: boolean }): void
    addpushReceiver?(options: object, report: Callback<{ action: number; [field: string]: unknown }>): void
    getNotificationSettings?(options: object, done: Callback<NotificationReport>): void
    openNotificationSetting?(options: { action: string }, done?: Callback<unknown>): void
  }
  csjSplashAd: AdvertisingModule
  zyGromoreAd: AdvertisingModule
  mam: {
    checkUpdate(options: object, done: Callback<{ update: boolean; closed: boolean; [field: string]: unknown }>): void
    checkSmartUpdate(options: object, done: Callback<{ packages?: unknown[] }>): void
    startSmartUpdate(options: object, done: Callback<unknown>): void
  }
  trans: {
    saveBase64(
      options: { data: string; folder: string; fileName: string },
      done: Callback<{ status: boolean; path?: string }>,
    ): void
  }
  softKeyboard: { show(options?: object): void }
  signatureInfo: { get(options: object, done: Callback<Record<string, unknown>>): void }
}

/** Advertising of an outside network; only phones have it. */
export type AdvertisingModule = Record<
  string,
  ((options: object, report: Callback<Record<string, unknown>>) => void) | undefined
>

/** How a page finds the browser-hosted shell: the document that frames it offers this function. */
export interface ShellHost {
  shellOf?(page: Window): Shell | undefined
}
