import { LoaderRes } from '../../core/LoaderRes';
import { Sprite, Texture } from '../../engine';

/** A picture of the scene that comes when it has loaded, unless another is wanted by then. */
export class ImageSprite extends Sprite {
  private wanted = '';

  constructor() {
    super(Texture.EMPTY);
    this.touchable = false;
  }

  /** `placed` runs when the picture is there and its size is known. */
  load(path: string, placed?: (image: ImageSprite) => void): void {
    this.wanted = path;
    void LoaderRes.loadAsync<Texture>([{ url: path, type: 'image' }]).then((texture) => {
      if (!texture || this.wanted !== path || this.destroyed) return;
      this.texture = texture;
      placed?.(this);
    });
  }

  clear(): void {
    this.wanted = '';
    this.texture = Texture.EMPTY;
  }
}
