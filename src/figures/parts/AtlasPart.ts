import { TimerManager } from '../../core/TimerManager';
import { type DisplayNode, Loader, LoadPriority, type Sheet, SheetMovie, type Texture } from '../../engine';
import { SceneUnit } from '../SceneUnit';

/** Pause before a sheet that couldn't be loaded is requested again. It doubles each time. */
const RETRY_MS = 4000;

/** Tells whether a sprite sheet is still used. */
interface SheetUse {
  /** Number of layers of figures that use the sheet. */
  count: number;
  /** When no part showed it any more, in milliseconds of the clock; 0 while it is shown. `releaseAtlases` sets it. */
  idleSince: number;
}

/**
 * An animated layer of a figure or effect. Counts the sprite sheets that it has shown, so that unused ones
 * can be freed.
 */
export class AtlasPart extends SheetMovie {
  /**
   * The sprite sheets that parts have loaded, by address. `releaseAtlases` frees those that nothing shows any more.
   */
  static readonly RES_DIC = new Map<string, SheetUse>();

  /** Address of the sheet that is loading; empty for none. */
  urlLoading = '';
  /** Address of the sheet that is shown; empty for none. */
  urlLoaded = '';
  /** Direction of the figure; −1 for none yet. */
  dir = -1;
  /**
   * Whether the part counts the sprite sheets that it shows. A counted sheet stays in memory until the part goes back
   * to the pool.
   */
  recycleRes = true;

  private isEnabled = true;
  private speedFactor = 1;
  /** Milliseconds per frame at the sheet's own speed. */
  private baseInterval = 120;
  /** Addresses of the sheets that this part has counted. */
  private readonly counted = new Set<string>();

  constructor(owner: DisplayNode) {
    super();
    this.touchable = false;
    owner.addChild(this);
  }

  /** How fast the sheet plays; 1 is its own speed. */
  get speed(): number {
    return this.speedFactor;
  }

  set speed(value: number) {
    this.speedFactor = value > 0 ? value : 1;
    this.interval = this.baseInterval / this.speedFactor;
  }

  /** A disabled part shows nothing, and doesn't take over sheets that finish loading. */
  get enable(): boolean {
    return this.isEnabled;
  }

  set enable(value: boolean) {
    if (this.isEnabled === value) return;
    this.isEnabled = value;
    if (value) return;
    this.clear();
    this.dir = -1;
    this.urlLoading = '';
    this.urlLoaded = '';
  }

  /** Address of the sheet that is shown; empty for none. */
  get actionName(): string {
    return this.count > 0 ? this.urlLoaded : '';
  }

  getCurrFrameTexture(): Texture | undefined {
    return this.frame;
  }

  /** Size of the picture in the present frame, without the transparent border. */
  reCallSize(): { width: number; height: number } {
    const drawn = this.texture.trim ?? this.texture.frame;
    return { width: drawn.width, height: drawn.height };
  }

  /**
   * Loads a sheet and shows its current frame. `ready` runs at the end, with `false` if it couldn't be
   * loaded. It doesn't run if another sheet was requested meanwhile. After a failure, the sheet is requested again at
   * growing intervals until somebody calls `stopRetrying`. `ready` then runs after each try.
   */
  request(url: string, ready: (ok: boolean) => void, retryMs = RETRY_MS): void {
    this.stopRetrying();
    this.urlLoading = url;
    const isWanted = () => this.urlLoading === url && !this.destroyed;
    const done = (ok: boolean) => {
      // Also a sheet that arrives too late to be shown must be freed some time.
      if (ok) useOf(url);
      if (!isWanted()) return;
      // A sheet that has failed can be requested again.
      this.urlLoading = '';
      const sheet = ok ? Loader.get<Sheet>(url) : undefined;
      if (sheet && this.isEnabled) this.showSheet(url, sheet);
      if (!sheet) TimerManager.once(retryMs, this, this.request, [url, ready, 2 * retryMs]);
      ready(sheet !== undefined && this.isEnabled);
    };
    const priority = this.isOfStranger() ? LoadPriority.strangers : LoadPriority.usual;
    Loader.load(url, { type: 'sheet', done, isWanted, priority });
  }

  /** Gives up a sheet that couldn't be loaded: it isn't requested again. */
  stopRetrying(): void {
    TimerManager.clear(this, this.request);
  }

  override clear(): void {
    super.clear();
    this.stopRetrying();
  }

  /** Resets the part for its next use, and gives up the sheets that it has counted. */
  recycle(): void {
    this.clear();
    this.dir = -1;
    this.speed = 1;
    this.isEnabled = true;
    this.scaleX = 1;
    this.urlLoading = '';
    this.urlLoaded = '';
    for (const url of this.counted) {
      const use = AtlasPart.RES_DIC.get(url);
      if (use) use.count--;
    }
    this.counted.clear();
  }

  /** Whether the part belongs to a monster or another player, for example as the mount under him. */
  private isOfStranger(): boolean {
    let node = this.parent;
    while (node && !(node instanceof SceneUnit && node.isStranger)) node = node.parent;
    return node !== null;
  }

  private showSheet(url: string, sheet: Sheet): void {
    this.urlLoaded = url;
    const { index } = this;
    this.setSheet(sheet);
    this.gotoAndStop(index);
    this.baseInterval = sheet.interval;
    this.speed = this.speedFactor;
    const use = useOf(url);
    if (!this.recycleRes || this.counted.has(url)) return;
    this.counted.add(url);
    use.count++;
  }
}

/** Returns the entry of a sheet in `RES_DIC`, and adds it first if it is missing. */
function useOf(url: string): SheetUse {
  const use = AtlasPart.RES_DIC.get(url) ?? { count: 0, idleSince: 0 };
  AtlasPart.RES_DIC.set(url, use);
  return use;
}
