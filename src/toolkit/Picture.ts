import { NinePart, Sprite, Texture, TiledSprite } from '../engine';
import { childKinds } from './childKinds';
import { FillMask } from './fill';
import type { FillKind, ImageChild } from './format';
import { Packages } from './Packages';
import { UiObject } from './UiObject';

type Drawn = Sprite | NinePart | TiledSprite;

/** A picture of a package, stretched to the object's size; one with borders keeps them. */
export class Picture extends UiObject {
  private drawn: Drawn = new Sprite(Texture.EMPTY);
  private address = '';
  private tint_ = '#ffffff';
  private tiled = false;
  private flip: ImageChild['flip'];
  private fill: FillMask | null = null;
  private amount = 1;

  constructor() {
    super();
    this.addChild(this.drawn);
  }

  /** Address of the picture. */
  get src(): string {
    return this.address;
  }

  set src(url: string) {
    if (this.address === url) return;
    this.address = url;
    this.redraw();
  }

  override get icon(): string {
    return this.address;
  }

  override set icon(url: string) {
    this.src = url;
  }

  override get color(): string {
    return this.tint_;
  }

  override set color(value: string) {
    this.tint_ = value;
    this.drawn.tint = value;
  }

  /** How much of the picture is uncovered, 0 to 1. */
  get fillAmount(): number {
    return this.amount;
  }

  set fillAmount(value: number) {
    this.amount = value;
    this.fill?.draw(value, this.width, this.height);
  }

  setFill(kind: FillKind | undefined, amount = 1): void {
    this.fill?.remove();
    this.fill = kind ? new FillMask(this, kind) : null;
    this.fillAmount = amount;
  }

  take(def: ImageChild): void {
    this.tiled = def.tile ?? false;
    this.flip = def.flip;
    this.src = def.src;
    if (def.color) this.color = def.color;
    if (def.fill) this.setFill(def.fill, def.amount);
  }

  protected override onResized(): void {
    this.fit();
    this.fill?.draw(this.amount, this.width, this.height);
  }

  private redraw(): void {
    const texture = this.address ? Packages.texture(this.address) : Texture.EMPTY;
    const slice = this.address ? Packages.image(this.address)?.slice : undefined;
    const next: Drawn = slice
      ? new NinePart(texture, slice)
      : this.tiled
        ? new TiledSprite(texture)
        : new Sprite(texture);
    next.tint = this.tint_;
    this.addChildAt(next, 0);
    this.drawn.destroy();
    this.drawn = next;
    this.fit();
  }

  private fit(): void {
    const { drawn, width, height, flip } = this;
    if (drawn instanceof Sprite) {
      const { orig } = drawn.texture;
      drawn.scale.set(orig.width ? width / orig.width : 1, orig.height ? height / orig.height : 1);
    } else {
      drawn.setSize(width, height);
    }
    if (!flip) return;
    const byX = flip !== 'y';
    const byY = flip !== 'x';
    drawn.scale.set(Math.abs(drawn.scaleX) * (byX ? -1 : 1), Math.abs(drawn.scaleY) * (byY ? -1 : 1));
    drawn.position.set(byX ? width : 0, byY ? height : 0);
  }
}

childKinds.image = (def) => {
  const picture = new Picture();
  picture.take(def);
  return picture;
};
