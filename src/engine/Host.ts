/** A class of the native shell. */
export interface NativeClass {
  call(method: string, argument?: string | number): unknown;
  callWithBack(answered: (text: string) => void, method: string, argument?: string | number): void;
}

/** What the shell that shows the page on a phone offers it. */
export interface NativeShell {
  /** A handle on a class, by its full name. */
  classOf(name: string): NativeClass;
  /** Hears the network's state whenever it changes, as a code. */
  onNetwork(run: (code: number) => void): void;
  onBackKey(run: () => void): void;
  /** A JSON text with "uuid" and "model". */
  deviceInfo(): string;
}

/** Values that the page around the client may set before it starts. */
interface HostGlobals {
  /** Build stamp; the version of the lists that are loaded first. */
  CDN_VERSION?: string;
  isOnline?: boolean;
  /** Root of the resource tree when it lies elsewhere. */
  resRoot?: string;
  /** The native shell has chosen this server already. */
  currSeverName?: string;
  nativeShell?: NativeShell;
  /** What the shell calls by name. */
  JsJavaInterface?: object;
  SDKManager?: object;
}

/** The page or shell that the client runs in. */
class HostService {
  readonly globals = globalThis as HostGlobals;

  // Asked with every address that is loaded.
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

  /** Fingers, not a mouse, are what the player has. */
  get isTouch(): boolean {
    return globalThis.matchMedia?.('(pointer: coarse)').matches ?? false;
  }

  /** The room that the client fills, in the page's pixels. */
  get screenSize(): { width: number; height: number } {
    return { width: globalThis.innerWidth ?? 1280, height: globalThis.innerHeight ?? 720 };
  }

  /** The machine that the page came from. */
  get pageHost(): string {
    return globalThis.location?.hostname ?? '';
  }

  /** The page came over an encrypted connection, so the rest must too. */
  get isSecure(): boolean {
    return globalThis.location?.protocol === 'https:';
  }

  reload(): void {
    globalThis.location?.reload();
  }

  /** Loads the page anew, past what the shell keeps of it. */
  reloadAfresh(): void {
    const address = new URL(globalThis.location.href);
    address.searchParams.set('id', `${10_000 * Math.random()}`);
    globalThis.location.replace(address);
  }

  /** A line of the page itself, for as long as the stage can't speak; nothing takes it away. */
  say(text: string | null): void {
    const notice = globalThis.document?.getElementById('notice');
    if (!notice) return;
    notice.hidden = text === null;
    if (text && notice.firstElementChild) notice.firstElementChild.textContent = text;
  }

  /** Opens an address in a new page; anything but http and https is refused. */
  openWeb(address: string): boolean {
    if (!/^https?:\/\//i.test(address)) return false;
    globalThis.open?.(address, '_blank', 'noopener,noreferrer');
    return true;
  }

  /** Gives the player a file. */
  saveFile(name: string, text: string): void {
    const link = globalThis.document?.createElement('a');
    if (!link) return;
    link.href = URL.createObjectURL(new Blob([text]));
    link.download = name;
    link.click();
    URL.revokeObjectURL(link.href);
  }

  copyText(text: string): void {
    // Pages that came over an open line have no clipboard of their own.
    const copying = globalThis.navigator?.clipboard?.writeText(text) ?? Promise.reject();
    copying.catch(() => copySelected(text));
  }

  /** Hears the stack of every script error that nobody caught. */
  onScriptError(run: (stack: string) => void): void {
    globalThis.addEventListener?.('error', (event) => {
      const error = (event as ErrorEvent).error as Error | undefined;
      if (error?.stack) run(error.stack);
    });
  }
}

/** Copies as a player does who selects a text and presses the keys. */
function copySelected(text: string): void {
  const field = globalThis.document?.createElement('textarea');
  if (!field) return;
  field.value = text;
  document.body.append(field);
  field.select();
  if (!document.execCommand('copy')) console.warn('the browser lets nothing be copied');
  field.remove();
}

export const Host = new HostService();
