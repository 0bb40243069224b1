import { NinePart, Sprite, Texture, TiledSprite } from '../engine';
import { childKinds } from './childKinds';
import { FillMask } from './fill';
import type { FillKind, ImageChild } from './format';
import { Packages } from './Packages';
import { UiObject } from './UiObject';

type PictureNode = Sprite | NinePart | TiledSprite;

/**
 * Shows a picture of a package, stretched to the object's size. If the picture has borders, they keep their thickness.
 */
export class Picture extends UiObject {
  private node: PictureNode = new Sprite(Texture.EMPTY);
  private address = '';
  private tintColor = '#ffffff';
  private isTiled = false;
  /** The directions in which the picture is mirrored. */
  private flip: ImageChild['flip'];
  private fill: FillMask | null = null;
  private amount = 1;

  constructor() {
    super();
    this.addChild(this.node);
  }

  /** Address of the picture; '' for none. */
  get src(): string {
    return this.address;
  }

  set src(url: string) {
    if (this.address === url) return;
    this.address = url;
    this.updateNode();
  }

  override get icon(): string {
    return this.address;
  }

  override set icon(url: string) {
    this.src = url;
  }

  override get color(): string {
    return this.tintColor;
  }

  override set color(value: string) {
    this.tintColor = value;
    this.node.tint = value;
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
  setFill(kind: FillKind | undefined, amount = 1): void {
    this.fill?.remove();
    this.fill = kind ? new FillMask(this, kind) : null;
    this.fillAmount = amount;
  }

  applyLayout(def: ImageChild): void {
    this.isTiled = def.tile ?? false;
    this.flip = def.flip;
    this.src = def.src;
    if (def.color) this.color = def.color;
    if (def.fill) this.setFill(def.fill, def.amount);
  }

  protected override onResized(): void {
    this.fitNode();
    this.fill?.draw(this.amount, this.width, this.height);
  }

  private updateNode(): void {
    const node = this.makeNode();
    node.tint = this.tintColor;
    this.addChildAt(node, 0);
    this.node.destroy();
    this.node = node;
    this.fitNode();
  }

  private makeNode(): PictureNode {
    const { address } = this;
    const texture = address ? Packages.texture(address) : Texture.EMPTY;
    const slice = address ? Packages.image(address)?.slice : undefined;
    if (slice) return new NinePart(texture, slice);
    return this.isTiled ? new TiledSprite(texture) : new Sprite(texture);
  }

  private fitNode(): void {
    const { node, width, height, flip } = this;
    if (node instanceof Sprite) {
      const { orig } = node.texture;
      node.scale.set(orig.width ? width / orig.width : 1, orig.height ? height / orig.height : 1);
    } else {
      node.setSize(width, height);
    }
    if (!flip) return;
    const flipX = flip !== 'y';
    const flipY = flip !== 'x';
    node.scale.set(Math.abs(node.scaleX) * (flipX ? -1 : 1), Math.abs(node.scaleY) * (flipY ? -1 : 1));
    // A mirrored node extends to the left of its place, or above it.
    node.position.set(flipX ? width : 0, flipY ? height : 0);
  }
}

childKinds.image = (def) => {
  const picture = new Picture();
  picture.applyLayout(def);
  return picture;
};
