import { ObjectPool } from '../../core/ObjectPool';
import { DisplayNode, Sprite, Texture } from '../../engine';
import { Packages, TextField } from '../../toolkit';
import { iconUrl } from './marks';

/** A mark on the small map: a picture, with texts above or below it. */
export class MapMark extends DisplayNode {
  private readonly picture = this.addChild(new Sprite(Texture.EMPTY));
  private readonly texts = new Map<string, TextField>();

  constructor() {
    super();
    this.touchable = false;
  }

  /** Returns a mark from the pool. */
  static take(): MapMark {
    return ObjectPool.createByClass(MapMark);
  }

  /**
   * Sets the picture by its name. With `stands`, the place of the mark is the lower edge of the picture instead of
   * its middle.
   */
  show(icon: string, stands = false): this {
    return this.draw(Packages.texture(iconUrl(icon)), stands);
  }

  /** Sets the picture. */
  draw(texture: Texture, stands = false): this {
    this.picture.texture = texture;
    this.picture.anchor.set(0.5, stands ? 1 : 0.5);
    return this;
  }

  /** Whether the picture covers a point of the stage. The texts don't count. */
  covers(stageX: number, stageY: number): boolean {
    return this.picture.hitTestPoint(stageX, stageY);
  }

  hasText(name: string): boolean {
    return this.texts.has(name);
  }

  /**
   * Sets the text called `name`. `y` is its distance from the mark in pixels of the screen; negative values are above
   * it.
   */
  write(name: string, text: string, color: string, y: number, size = 12): void {
    let field = this.texts.get(name);
    if (!field) {
      field = this.addChild(ObjectPool.createByClass(TextField));
      field.outline = '#000000';
      field.bold = true;
      this.texts.set(name, field);
    }
    field.fontSize = size;
    field.color = color;
    field.text = text;
    field.setXY(-Math.round(field.width / 2), y);
  }

  erase(name: string): void {
    const field = this.texts.get(name);
    if (!field) return;
    this.texts.delete(name);
    field.removeSelf();
    field.text = '';
    ObjectPool.recycle(field);
  }

  recycle(): void {
    this.removeSelf();
    for (const name of [...this.texts.keys()]) this.erase(name);
    this.angle = 0;
    ObjectPool.recycle(this);
  }
}
