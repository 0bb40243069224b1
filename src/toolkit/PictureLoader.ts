import { type DisplayNode, Loader, NinePart, Sprite } from '../engine';
import { SHARE } from './align';
import { childKinds } from './childKinds';
import { FillMask } from './fill';
import type { FillKind, LoaderChild } from './format';
import { isAddress, Packages } from './Packages';
import { type ClassMap, UiObject } from './UiObject';

/**
 * Shows a picture or component by address, or a picture file by path, whatever comes to stand there.
 * Raises 'loaded' when the picture is there; a late one never replaces a newer one.
 */
export class PictureLoader extends UiObject {
  fit: NonNullable<LoaderChild['fit']> = 'none';
  align: NonNullable<LoaderChild['align']> = 'left';
  valign: NonNullable<LoaderChild['valign']> = 'top';
  /** The object takes the size of its picture. */
  auto = false;
  /** Classes of the window around it, for a component that shows here. */
  classes: ClassMap | undefined;

  private address = '';
  /** Number of the latest wish: an older one that arrives late is ignored. */
  private wish = 0;
  private shown: DisplayNode | null = null;
  private natural = { width: 0, height: 0 };
  private tint_ = '#ffffff';
  private fill: FillMask | null = null;
  private amount = 1;

  get url(): string {
    return this.address;
  }

  /** `ui://Package/name` or the path of a file; nothing clears the picture. */
  set url(url: string) {
    const wanted = url ?? '';
    if (wanted === this.address) return;
    this.address = wanted;
    this.wish++;
    this.clearShown();
    if (!wanted) return;
    if (isAddress(wanted)) this.showAddress(wanted);
    else this.loadFile(wanted);
  }

  override get icon(): string {
    return this.address;
  }

  override set icon(url: string) {
    this.url = url;
  }

  /** What shows now: a sprite, or the component that was named. */
  get shownNode(): DisplayNode | null {
    return this.shown;
  }

  get naturalWidth(): number {
    return this.natural.width;
  }

  override get color(): string {
    return this.tint_;
  }

  override set color(value: string) {
    this.tint_ = value;
    if (this.shown) this.shown.tint = value;
  }

  get fillAmount(): number {
    return this.amount;
  }

  set fillAmount(value: number) {
    this.amount = value;
    this.fill?.draw(value, this.width, this.height);
  }

  setFill(kind: FillKind | undefined): void {
    this.fill?.remove();
    this.fill = kind ? new FillMask(this, kind) : null;
    this.fillAmount = this.amount;
  }

  take(def: LoaderChild): void {
    if (def.fit) this.fit = def.fit;
    if (def.align) this.align = def.align;
    if (def.valign) this.valign = def.valign;
    this.auto = def.auto ?? false;
    if (def.color) this.color = def.color;
    if (def.fill) this.setFill(def.fill);
    this.url = def.src ?? '';
  }

  /** Changes file paths to the addresses they are loaded from; the client puts versions in. */
  static address: (path: string) => string = (path) => path;

  override markGray(value: boolean): void {
    super.markGray(value);
    if (this.shown instanceof UiObject) this.shown.markGray(value);
  }

  protected override onResized(): void {
    this.place();
    this.fill?.draw(this.amount, this.width, this.height);
  }

  private showAddress(url: string): void {
    if (Packages.component(url)) {
      const object = Packages.create(url, this.classes);
      if (object) this.show(object, object.width, object.height);
      return;
    }
    const texture = Packages.texture(url);
    const slice = Packages.image(url)?.slice;
    this.show(slice ? new NinePart(texture, slice) : new Sprite(texture), texture.width, texture.height);
  }

  private loadFile(path: string): void {
    const { wish } = this;
    const isWanted = () => this.wish === wish && !this.destroyed;
    Loader.loadPicture(PictureLoader.address(path), isWanted, (texture) =>
      this.show(new Sprite(texture), texture.width, texture.height),
    );
  }

  private show(node: DisplayNode, width: number, height: number): void {
    this.shown = this.addChildAt(node, 0);
    node.tint = this.tint_;
    if (this.isGray && node instanceof UiObject) node.markGray(true);
    this.natural = { width, height };
    if (this.auto) this.resizeTo(width, height);
    this.place();
    this.raise('loaded');
  }

  private clearShown(): void {
    this.natural = { width: 0, height: 0 };
    if (this.shown instanceof UiObject) this.shown.dispose();
    else this.shown?.destroy();
    this.shown = null;
  }

  private place(): void {
    const { shown, natural, width, height } = this;
    if (!shown || natural.width === 0 || natural.height === 0) return;
    const byX = width / natural.width;
    const byY = height / natural.height;
    const even = this.fit === 'contain' ? Math.min(byX, byY) : this.fit === 'cover' ? Math.max(byX, byY) : 1;
    const [scaleX, scaleY] = this.fit === 'stretch' ? [byX, byY] : [even, even];
    if (this.fit === 'stretch' && !(shown instanceof Sprite))
      (shown as NinePart | UiObject).setSize(width, height);
    else shown.scale.set(scaleX, scaleY);
    shown.x = (width - natural.width * scaleX) * SHARE[this.align];
    shown.y = (height - natural.height * scaleY) * SHARE[this.valign];
    // What covers the whole room stands out on two sides, over whatever is beside it.
    if (this.fit === 'cover') this.scrollRect = { x: 0, y: 0, width, height };
  }
}

childKinds.loader = (def, context) => {
  const loader = new PictureLoader();
  loader.classes = context.classes;
  loader.take(def);
  return loader;
};
