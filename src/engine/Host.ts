/** A class of the native shell, whose methods are called by name. */
export interface NativeClass {
  call(method: string, argument?: string | number): unknown;
  callWithBack(answered: (text: string) => void, method: string, argument?: string | number): void;
}

/** The native app that shows the page on a phone. */
export interface NativeShell {
  /** Returns a class by its full name. */
  classOf(name: string): NativeClass;
  /** Calls `run` with the network's state, as a code, whenever it changes. */
  onNetwork(run: (code: number) => void): void;
  onBackKey(run: () => void): void;
  /** A JSON text with "uuid" and "model". */
  deviceInfo(): string;
}

/** Global values that the page around the client may set before the client starts. */
interface HostGlobals {
  /** Version of the client. It is added to the addresses of the files that are loaded first. */
  CDN_VERSION?: string;
  /** Path of the folder with the layouts of this release. The build writes it into the page. */
  layoutFolder?: string;
  /** Path of the script with the features, from the main script. The build writes it into the page. */
  featureScript?: string;
  isOnline?: boolean;
  /** Address of the folder that contains `res`, with a "/" at its end, if `res` isn't beside the page. */
  resRoot?: string;
  /** Name of the game server, if the native shell has already chosen one. */
  currSeverName?: string;
  nativeShell?: NativeShell;
  /** Objects whose methods the native shell calls by name. */
  JsJavaInterface?: object;
  SDKManager?: object;
}

/** The page or native shell in which the client runs. */
class HostService {
  readonly globals = globalThis as HostGlobals;

  // Computed once, because these are needed for every address that is loaded.
  private readonly agent = globalThis.navigator?.userAgent ?? '';
  private readonly onAndroid = /Android/i.test(this.agent);
  private readonly onIOS = /iPhone|iPad|iPod/i.test(this.agent);

  get isAndroid(): boolean {
    return this.onAndroid;
  }

  get isIOS(): boolean {
    return this.onIOS;
  }

  get isApple(): boolean {
    return this.onIOS || /Macintosh/i.test(this.agent);
  }

  get isDesktop(): boolean {
    return !this.isAndroid && !this.isIOS;
  }

  /** Whether the player uses fingers, not a mouse. */
  get isTouch(): boolean {
    return globalThis.matchMedia?.('(pointer: coarse)').matches ?? false;
  }

  /** Size of the page's visible area, in pixels of the page. */
  get screenSize(): { width: number; height: number } {
    return { width: globalThis.innerWidth ?? 1280, height: globalThis.innerHeight ?? 720 };
  }

  /** Host name of the server that sent the page; empty under Node. */
  get pageHost(): string {
    return globalThis.location?.hostname ?? '';
  }

  /** Whether the page came over HTTPS. Browsers then allow only encrypted connections. */
  get isSecure(): boolean {
    return globalThis.location?.protocol === 'https:';
  }

  reload(): void {
    globalThis.location?.reload();
  }

  /** Reloads the page under a new address, so that the shell can't use its cached copy. */
  reloadUncached(): void {
    const address = new URL(globalThis.location.href);
    address.searchParams.set('id', `${10_000 * Math.random()}`);
    globalThis.location.replace(address);
  }

  /**
   * Shows a line of text on the page itself, for the time when the stage can't show any. It appears after some seconds, so
   * that players don't see it when everything loads quickly. Null removes it.
   */
  showNotice(text: string | null): void {
    const notice = globalThis.document?.getElementById('notice');
    if (!notice) return;
    notice.hidden = text === null;
    if (text && notice.firstElementChild) notice.firstElementChild.textContent = text;
  }

  /** Tells the player at once, on the page itself, that he can't go on. */
  showFailure(text: string): void {
    this.showNotice(text);
    const notice = globalThis.document?.getElementById('notice');
    if (notice) notice.style.animation = 'none';
  }

  /** Opens an address in a new tab. Returns false for addresses that aren't http or https. */
  openWeb(address: string): boolean {
    if (!/^https?:\/\//i.test(address)) return false;
    globalThis.open?.(address, '_blank', 'noopener,noreferrer');
    return true;
  }

  /** Downloads a text as a file. */
  saveFile(name: string, text: string): void {
    const link = globalThis.document?.createElement('a');
    if (!link) return;
    link.href = URL.createObjectURL(new Blob([text]));
    link.download = name;
    link.click();
    URL.revokeObjectURL(link.href);
  }

  copyText(text: string): void {
    // Browsers offer the clipboard only to pages that came over HTTPS.
    const copying = globalThis.navigator?.clipboard?.writeText(text) ?? Promise.reject();
    copying.catch(() => copyBySelection(text));
  }

  /** Calls `run` with the stack of every script error that nothing has caught. */
  onScriptError(run: (stack: string) => void): void {
    globalThis.addEventListener?.('error', (event) => {
      const error = (event as ErrorEvent).error as Error | undefined;
      if (error?.stack) run(error.stack);
    });
  }
}

/** Copies a text without the clipboard: selects it in a field and runs the browser's copy command. */
function copyBySelection(text: string): void {
  const field = globalThis.document?.createElement('textarea');
  if (!field) return;
  field.value = text;
  document.body.append(field);
  field.select();
  if (!document.execCommand('copy')) console.warn('the browser refused to copy a text');
  field.remove();
}

export const Host = new HostService();
