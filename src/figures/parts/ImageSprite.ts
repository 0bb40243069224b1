import { LoaderRes } from '../../core/LoaderRes';
import { Loader, Sprite, Texture } from '../../engine';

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
    const isWanted = () => this.wanted === path && !this.destroyed;
    const show = (texture: Texture) => {
      this.texture = texture;
      placed?.(this);
    };
    Loader.loadPicture({ url: LoaderRes.getResVar(path), isWanted, show });
  }

  clear(): void {
    this.wanted = '';
    this.texture = Texture.EMPTY;
  }
}
