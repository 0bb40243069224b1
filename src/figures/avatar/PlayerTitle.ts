import { ConfigData } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { ResUrl } from '../../core/ResUrl';
import type { DisplayNode } from '../../engine';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { ImageSprite } from '../parts/ImageSprite';

/** `resourceType` of titles that are drawn from a sprite sheet. The others are single pictures. */
const ANIMATED = 1;
/** Height of the middle of an animated title, in pixels from the top of its place. */
const MIDDLE = 30;

/** The row of a title in the table `Fashion`. */
const getTileVoById = (id: number) => firstBy(ConfigData.ins().Fashion, { avatar: id });

/** The title above a player's name. It is a picture or an effect. */
export class PlayerTitle {
  private titleEff: UIMovie | null = null;
  private image: ImageSprite | null = null;

  /** Shows a title in `place`. Does nothing for an unknown title. */
  show(id: number, place: DisplayNode | undefined): void {
    const row = getTileVoById(id);
    if (!row || !place) return;
    if (row.resourceType === ANIMATED) this.play(row.avatar, place);
    else this.load(row.avatar, place);
  }

  hide(): void {
    this.image?.clear();
    this.image?.removeSelf();
    this.titleEff?.recycle();
    this.titleEff = null;
  }

  private play(id: number, place: DisplayNode): void {
    this.image?.removeSelf();
    this.titleEff ??= PoolAnimation.createUIMovie();
    const { titleEff } = this;
    const onEffTitleBack = () => {
      titleEff.y = MIDDLE - Math.floor(titleEff.mainBody.reCallSize().height / 2);
      place.addChild(titleEff);
    };
    titleEff.playUrl(ResUrl.getSceneTitleEff(id), true, null, false, onEffTitleBack);
  }

  private load(id: number, place: DisplayNode): void {
    this.titleEff?.recycle();
    this.titleEff = null;
    this.image ??= new ImageSprite();
    place.addChild(this.image);
    this.image.load(ResUrl.getPlayerTitleUrl(id), (image) =>
      image.position.set(Math.floor(-image.width / 2), -image.height),
    );
  }
}
