import { type DisplayNode, Loader, NinePart, Sprite, type Texture } from '../engine';
import { SPACE_BEFORE } from './align';
import { childKinds } from './childKinds';
import { FillMask } from './fill';
import type { FillKind, LoaderChild } from './format';
import { isAddress, Packages } from './Packages';
import { type ClassMap, UiObject } from './UiObject';

/**
 * Shows a picture or component of a package, or a picture file. Raises 'loaded' when it is shown. If the address
 * changes while a file is loading, that file isn't shown any more.
 */
export class PictureLoader extends UiObject {
  /** How the picture is fitted into the object's size. */
  fit: NonNullable<LoaderChild['fit']> = 'none';
  align: NonNullable<LoaderChild['align']> = 'left';
  valign: NonNullable<LoaderChild['valign']> = 'top';
  /** Whether the object takes the size of its picture. */
  auto = false;
  /** Classes of the window that contains the loader, for components that it shows. */
  classes: ClassMap | undefined;

  private address = '';
  /** Counts the changes of the address, in order to recognise files that arrive too late. */
  private requestId = 0;
  private shown: DisplayNode | null = null;
  /** Size of the picture itself; 0 while there is none. */
  private natural = { width: 0, height: 0 };
  private tintColor = '#ffffff';
  private fill: FillMask | null = null;
  private amount = 1;

  get url(): string {
    return this.address;
  }

  /** `ui://Package/name` or the path of a file; '' shows nothing. */
  set url(url: string) {
    const address = url ?? '';
    if (address === this.address) return;
    this.address = address;
    this.requestId++;
    this.removeShown();
    if (!address) return;
    if (isAddress(address)) this.showAddress(address);
    else this.loadFile(address);
  }

  override get icon(): string {
    return this.address;
  }

  override set icon(url: string) {
    this.url = url;
  }

  /** A sprite or component; null while nothing is shown. */
  get shownNode(): DisplayNode | null {
    return this.shown;
  }

  get naturalWidth(): number {
    return this.natural.width;
  }

  override get color(): string {
    return this.tintColor;
  }

  override set color(value: string) {
    this.tintColor = value;
    if (this.shown) this.shown.tint = value;
  }

  /** The visible share of the picture, from 0 to 1. Without `setFill` it has no effect. */
  get fillAmount(): number {
    return this.amount;
  }

  set fillAmount(value: number) {
    this.amount = value;
    this.fill?.draw(value, this.width, this.height);
  }

  /** Sets from which side `fillAmount` uncovers the picture. */
  setFill(kind: FillKind | undefined): void {
    this.fill?.remove();
    this.fill = kind ? new FillMask(this, kind) : null;
    this.fillAmount = this.amount;
  }

  applyLayout(def: LoaderChild): void {
    if (def.fit) this.fit = def.fit;
    if (def.align) this.align = def.align;
    if (def.valign) this.valign = def.valign;
    this.auto = def.auto ?? false;
    if (def.color) this.color = def.color;
    if (def.fill) this.setFill(def.fill);
    this.url = def.src ?? '';
  }

  /** Returns the address from which a file is loaded. The client replaces this, in order to add versions. */
  static address: (path: string) => string = (path) => path;

  override markGray(value: boolean): void {
    super.markGray(value);
    if (this.shown instanceof UiObject) this.shown.markGray(value);
  }

  protected override onResized(): void {
    this.placeShown();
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
    const { requestId } = this;
    Loader.loadPicture({
      url: PictureLoader.address(path),
      isWanted: () => this.requestId === requestId && !this.destroyed,
      show: (texture: Texture) => this.show(new Sprite(texture), texture.width, texture.height),
    });
  }

  private show(node: DisplayNode, width: number, height: number): void {
    this.shown = this.addChildAt(node, 0);
    node.tint = this.tintColor;
    if (this.isGray && node instanceof UiObject) node.markGray(true);
    this.natural = { width, height };
    if (this.auto) this.resizeTo(width, height);
    this.placeShown();
    this.raise('loaded');
  }

  private removeShown(): void {
    this.natural = { width: 0, height: 0 };
    if (this.shown instanceof UiObject) this.shown.dispose();
    else this.shown?.destroy();
    this.shown = null;
  }

  private placeShown(): void {
    const { shown, natural, width, height, fit } = this;
    if (!shown || natural.width === 0 || natural.height === 0) return;
    const [scaleX, scaleY] = this.computeScale();
    const isResizable = !(shown instanceof Sprite);
    if (fit === 'stretch' && isResizable) (shown as NinePart | UiObject).setSize(width, height);
    else shown.scale.set(scaleX, scaleY);
    shown.x = (width - natural.width * scaleX) * SPACE_BEFORE[this.align];
    shown.y = (height - natural.height * scaleY) * SPACE_BEFORE[this.valign];
    // A covering picture can be larger than the object: what lies outside is cut off.
    if (fit === 'cover') this.scrollRect = { x: 0, y: 0, width, height };
  }

  private computeScale(): [x: number, y: number] {
    const x = this.width / this.natural.width;
    const y = this.height / this.natural.height;
    switch (this.fit) {
      case 'stretch':
        return [x, y];
      case 'contain':
        return [Math.min(x, y), Math.min(x, y)];
      case 'cover':
        return [Math.max(x, y), Math.max(x, y)];
      default:
        return [1, 1];
    }
  }
}

childKinds.loader = (def, context) => {
  const loader = new PictureLoader();
  loader.classes = context.classes;
  loader.applyLayout(def);
  return loader;
};
