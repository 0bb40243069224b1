import { type DisplayNode, Loader, type Sheet, SheetMovie, type Texture } from '../../engine';

/** How many parts hold a sheet, and since when nobody does. */
interface SheetUse {
  count: number;
  idleSince: number;
}

/**
 * One animated layer of a figure or effect. It counts the sheets that it shows, so that those nobody
 * shows for a while can be freed.
 */
export class AtlasPart extends SheetMovie {
  /** Sheets in use by their address; the map's sweep frees idle ones. */
  static readonly RES_DIC = new Map<string, SheetUse>();

  /** Address that is being loaded, and the one that shows. */
  urlLoading = '';
  urlLoaded = '';
  /** Direction asked for; −1 for none. */
  dir = -1;
  /** Whether the part's sheets are counted. */
  recycleRes = true;

  private isEnabled = true;
  private pace = 1;
  private baseInterval = 120;
  private readonly counted = new Set<string>();

  constructor(owner: DisplayNode) {
    super();
    this.touchable = false;
    owner.addChild(this);
  }

  /** Playing speed; 1 is the sheet's own. */
  get speed(): number {
    return this.pace;
  }

  set speed(value: number) {
    this.pace = value > 0 ? value : 1;
    this.interval = this.baseInterval / this.pace;
  }

  /** A disabled part shows nothing and takes no sheet. */
  get enable(): boolean {
    return this.isEnabled;
  }

  set enable(value: boolean) {
    if (this.isEnabled === value) return;
    this.isEnabled = value;
    if (value) return;
    this.clear();
    this.dir = -1;
    this.urlLoading = this.urlLoaded = '';
  }

  /** Address of the sheet whose frames it holds. */
  get actionName(): string {
    return this.count > 0 ? this.urlLoaded : '';
  }

  getCurrFrameTexture(): Texture | undefined {
    return this.frame;
  }

  /** Size of what the frame draws, without the empty room around it. */
  reCallSize(): { width: number; height: number } {
    const drawn = this.texture.trim ?? this.texture.frame;
    return { width: drawn.width, height: drawn.height };
  }

  /**
   * Asks for a sheet; `ready` runs when it is there and still wanted. A failed one is forgotten, so that it
   * can be asked for again, and `ready` hears of it.
   */
  request(url: string, ready: (ok: boolean) => void): void {
    this.urlLoading = url;
    const done = (ok: boolean) => {
      if (this.urlLoading !== url || this.destroyed) return;
      this.urlLoading = '';
      const sheet = ok ? Loader.get<Sheet>(url) : undefined;
      if (sheet && this.isEnabled) this.loaded(url, sheet);
      ready(sheet !== undefined && this.isEnabled);
    };
    Loader.load(url, { type: 'sheet', done });
  }

  /** Gives everything back: the next owner finds a new part. */
  recycle(): void {
    this.clear();
    this.dir = -1;
    this.speed = 1;
    this.isEnabled = true;
    this.scaleX = 1;
    this.urlLoading = this.urlLoaded = '';
    for (const url of this.counted) {
      const use = AtlasPart.RES_DIC.get(url);
      if (use) use.count--;
    }
    this.counted.clear();
  }

  private loaded(url: string, sheet: Sheet): void {
    this.urlLoaded = url;
    const { index } = this;
    this.setSheet(sheet);
    this.gotoAndStop(index);
    this.baseInterval = sheet.interval;
    this.speed = this.pace;
    const use = AtlasPart.RES_DIC.get(url) ?? { count: 0, idleSince: 0 };
    AtlasPart.RES_DIC.set(url, use);
    if (!this.recycleRes || this.counted.has(url)) return;
    this.counted.add(url);
    use.count++;
  }
}
