/**
 * What the hosts put on the page before the client loads: the phone wrapper its core object, the desktop shell one object
 * per task. A shell may be older than the client, so every operation can be missing. A test opens the client "in" a host
 * by putting the same objects there.
 */
declare global {
  interface Window {
    Capacitor?: PhoneCore
    /** General bridge of the desktop shell. */
    shellBridge?: ShellBridge
    /** Printers, scales and the workstation itself. */
    hardwareIPC?: HardwareIPC
    fileAPI?: FileAPI
    updateAPI?: UpdateAPI
    deepLinkAPI?: DeepLinkAPI
    /** Secure storage of the desktop shell and of the phone wrapper (keystore or keychain). */
    credentialStore?: HostCredentials
    /** What a shell page sees of its runtime. */
    process?: { platform?: string; versions?: Record<string, string> }
  }
}

interface PhoneCore {
  isNativePlatform?(): boolean
  getPlatform?(): string
}

interface ShellBridge {
  /** A named request, such as "system:getMachineId". */
  hardwareInvoke?(channel: string, ...values: unknown[]): Promise<unknown>
  /** A message without an answer, such as "change-locale". */
  send?(channel: string, ...values: unknown[]): void
  /** A question answered at once, such as "get-locale". */
  sendSync?(channel: string, ...values: unknown[]): unknown
  /** Opens an address with the operating system. */
  openExternal?(address: string): Promise<unknown>
  /** Opens an address in the system's browser, with these fields posted to it. */
  openExternalPostForm?(
    address: string,
    fields: Record<string, string>,
  ): Promise<{ ok?: boolean; error?: string } | undefined>
  printTest?(printer: string): Promise<unknown>
  notify?(notice: { title: string; body: string; icon: string }): Promise<unknown>
}

export interface HardwareIPC {
  getCapabilities?(): Promise<HardwareCapabilities>
  getPrinters?(): Promise<unknown>
  getDefaultPosPrinter?(): Promise<string | null>
  setDefaultPosPrinter?(printer: string): Promise<unknown>
  diagnosePrinter?(printer: string): Promise<PrinterDiagnosis>
  printBase64?(request: object): Promise<unknown>
  printPdf?(request: object): Promise<unknown>
  getPcData?(): Promise<object | null>
  getPcName?(): Promise<string | { hostname?: string } | null>
  /** The store database that the shell remembers. */
  getStoreDB?(): Promise<string | null>
  setStoreDB?(database: string): Promise<unknown>
  printLabel?(printer: string, labels: object, profile: object | null): Promise<LabelPrintOutcome>
  scaleSaveProduct?(request: {
    items: object[]
    storeDB: string | null
    serverApi?: string
  }): Promise<{ ok?: boolean; error?: string }>
}

/** What the workstation can print with. */
export interface HardwareCapabilities {
  /** "web" outside the shell, else the operating system's name, such as "linux". */
  platform: string
  isWindows: boolean
  isLinux: boolean
  printerModuleAvailable: boolean
  printerServiceAvailable: boolean
  linuxCupsCommandAvailable: boolean
  supportedOperations: { labelPrintRaster: boolean; printerDiagnostics: boolean; testZpl: boolean }
  diagnostics?: { printerLoadError?: string }
}

export interface PrinterDiagnosis {
  success: boolean
  /** The shell's own report on the printer. */
  diagnostics?: Record<string, unknown>
  error?: string
}

export interface LabelPrintOutcome {
  success?: boolean
  summary?: { successful?: number; method?: string; error?: string }
  method?: string
  /** To be shown, also after a successful print. */
  warning?: string
  error?: string
  code?: string
}

interface FileAPI {
  /** One of the client's own files, by its path without a leading slash. */
  readFile?(request: {
    path: string
    encoding: 'base64'
  }): Promise<{ success?: boolean; content?: string; error?: string }>
  showSaveDialog?(request: SaveDialog): Promise<{ canceled?: boolean; filePath?: string } | null>
  saveFile?(request: { filePath: string; content: Uint8Array; options: { binary: true } }): Promise<unknown>
}

export interface SaveDialog {
  title: string
  defaultPath: string
  /** File kinds to choose from, each with its endings without the dot. */
  filters: { name: string; extensions: string[] }[]
}

interface HostCredentials {
  set(email: string, password: string): Promise<void>
  get(email: string): Promise<string | null>
  /** Clears the named credential, or all of them when no name is given. */
  clear(name?: string): Promise<void>
}

/** What the shell knows about its release channel. */
export interface UpdateInfo {
  /** False when the shell has no answer. */
  ok?: boolean
  currentVersion?: string
  latestVersion?: string
  isNewer?: boolean
  lastCheckedAt?: string | number
  meta?: { notes?: string }
}

export interface UpdateAPI {
  check(): Promise<UpdateInfo | undefined>
  getCachedUpdate(): Promise<UpdateInfo | undefined>
  getCurrentVersion(): Promise<{ currentVersion?: string }>
  download(): Promise<UpdateResult | undefined>
  install(): Promise<UpdateResult | undefined>
  onAvailable: Subscription<UpdateInfo>
  onNotAvailable: Subscription<UpdateInfo>
  onProgress: Subscription<{ percent: number }>
  onDownloaded: Subscription<{ path?: string; sha256Ok?: boolean }>
  onError: Subscription<{ code?: string; message?: string }>
}

export interface UpdateResult {
  ok: boolean
  code?: string
  message?: string
}

/** Returns a function that unsubscribes. */
type Subscription<Event> = (listener: (event?: Event) => void) => () => void

interface DeepLinkAPI {
  /** The page is ready for links. */
  signalReady?(): unknown
  /** The link that opened the client before it could listen. */
  getPendingDeepLink?(): Promise<DeepLinkEventData | null | undefined>
  markDeepLinkProcessed?(): unknown
  onDeepLinkAuth?(listener: (data: DeepLinkEventData) => void): void
  onDeepLinkSession?(listener: (data: DeepLinkEventData) => void): void
  onDeepLinkError?(listener: (data?: DeepLinkEventData) => void): void
  onDeepLink?(listener: (data: DeepLinkEventData) => void): void
  removeAllListeners?(): void
}

/** A link as the shell read it: a sign-in, a session of a companion app, a page to open, or what was wrong with it. */
export interface DeepLinkEventData {
  hasAuth?: boolean
  auth?: unknown
  hasSession?: boolean
  sessionId?: string
  store?: unknown
  device?: unknown
  page?: unknown
  originalUrl?: string
  timestamp?: number
  error?: string
}
