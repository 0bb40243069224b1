import { ObjectPool } from '../../core/ObjectPool';
import { DisplayNode, Sprite, Texture } from '../../engine';
import { Packages, TextField } from '../../toolkit';
import { iconUrl, SCALE } from './marks';

/** A sign on the small map. It keeps its size however much the map is magnified, and can bear texts. */
export class MapMark extends DisplayNode {
  private readonly picture = this.addChild(new Sprite(Texture.EMPTY));
  private readonly texts = new Map<string, TextField>();

  constructor() {
    super();
    this.touchable = false;
    this.scale.set(1 / SCALE);
  }

  static take(): MapMark {
    return ObjectPool.createByClass(MapMark);
  }

  /** `stands`: the picture's lower edge, not its middle, is at the place. */
  show(icon: string, stands = false): this {
    return this.draw(Packages.texture(iconUrl(icon)), stands);
  }

  draw(texture: Texture, stands = false): this {
    this.picture.texture = texture;
    this.picture.anchor.set(0.5, stands ? 1 : 0.5);
    return this;
  }

  /** Whether its picture, not its texts, covers a point of the stage. */
  covers(stageX: number, stageY: number): boolean {
    return this.picture.hitTestPoint(stageX, stageY);
  }

  hasText(name: string): boolean {
    return this.texts.has(name);
  }

  /** Writes below or above the sign, in pixels of the screen. */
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
