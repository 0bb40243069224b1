import { LoaderRes } from '../../core/LoaderRes';
import { Loader, Sprite, Texture } from '../../engine';

/** A single picture on the map. It appears when it has loaded. */
export class ImageSprite extends Sprite {
  /** Address of the picture that was requested last; empty for none. */
  private wanted = '';

  constructor() {
    super(Texture.EMPTY);
    this.touchable = false;
  }

  /**
   * Loads a picture. `onShown` runs when it is shown and its size is known. A picture that was requested
   * before doesn't appear any more.
   */
  load(path: string, onShown?: (image: ImageSprite) => void): void {
    this.wanted = path;
    const isWanted = () => this.wanted === path && !this.destroyed;
    const show = (texture: Texture) => {
      this.texture = texture;
      onShown?.(this);
    };
    Loader.loadPicture({ url: LoaderRes.getResVar(path), isWanted, show });
  }

  clear(): void {
    this.wanted = '';
    this.texture = Texture.EMPTY;
  }
}
