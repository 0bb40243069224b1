import { ConfigData } from '../../core/ConfigData';
import { AnimaType, MovieUIType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import { Tween } from '../../engine';
import { ServerGroups } from '../../model/war/ServerGroups';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarFilters } from '../parts/AvatarFilters';
import { ImageSprite } from '../parts/ImageSprite';
import type { CreatureNpcRow, SceneNpcPro } from '../records';
import { SceneAvatar } from './SceneAvatar';

/** The effect of a task's mark over the head. */
export const TASK_EFFECT = 131;
/** Ids of the NPCs of an event. A sign floats over each of them. */
const SIGN_NPCS = [87_101, 87_102];
/** Pixels between a task's mark and the name. */
const MARK_GAP = 30;
const SIGN = 'bg_tmzz_img9';
/** Time in which the sign moves up, and again down. */
const SIGN_MS = 500;
/** How far the sign moves, in pixels. */
const SIGN_REACH = 20;
const FIRST_CAMP_NPC = 19_005;
const LAST_CAMP_NPC = 19_007;
/** Whether an NPC stands in the camp of a server. It has the name of the server, and players can't talk to it. */
const isOfCamp = (id: number) => id >= FIRST_CAMP_NPC && id <= LAST_CAMP_NPC;

/** A figure that stands on the map and may talk to the player. */
export class SceneNpc extends SceneAvatar {
  declare info: SceneNpcPro | null;
  /** The mark over the head of an NPC to which a task leads. */
  private taskEff: UIMovie | null = null;
  private sign: ImageSprite | null = null;

  constructor() {
    super(AnimaType.NPC);
    this.showHpAndName();
  }

  static getNpcCfg(id: number): CreatureNpcRow | undefined {
    return ConfigData.ins().CreatureNpc[id];
  }

  override get isStranger(): boolean {
    return false;
  }

  override setInfo(record: SceneNpcPro): void {
    this.top = -record.info.topY;
    super.setInfo(record);
    if (record.hasTagTask) this.updateTaskEffect(TASK_EFFECT);
    if (SIGN_NPCS.includes(record.id)) this.showSign();
    if (isOfCamp(record.id)) this.showCamp(record);
  }

  private showCamp(record: SceneNpcPro): void {
    record.cantouch = false;
    const server = ServerGroups.ins().getSerInfoByCamp(record.info.factionId ?? 0);
    if (!server) return;
    record.name = `S${server.serverid}`;
    this.updateTitle();
  }

  override updateTitle(): void {
    const { info } = this;
    if (info?.info.title) {
      this.imgTitle ??= this.addChild(new ImageSprite());
      this.imgTitle.load(ResUrl.getNpcTitleUrl(info.info.title), (image) => {
        image.x = Math.floor(-image.width / 2);
        this.updateTopPos();
      });
    }
    if (!info?.name) return;
    this.bar?.setNameVis(true);
    this.updateHead();
  }

  override updateHead(): boolean {
    if (!super.updateHead()) return false;
    this.updateTopPos();
    return true;
  }

  override onUpdateTopPos(): void {
    super.onUpdateTopPos();
    const { taskEff, imgTitle, bar } = this;
    if (!taskEff) return;
    const hasTitle = imgTitle !== null && imgTitle.height > 1;
    if (hasTitle) taskEff.y = imgTitle.y - taskEff.mainBody.reCallSize().height;
    else taskEff.y = (bar?.y ?? this.getTopY()) - MARK_GAP;
  }

  /** Shows the mark of a task over the NPC's head. 0 removes it. */
  updateTaskEffect(effect: number): void {
    if (effect <= 0) {
      this.taskEff?.recycle();
      this.taskEff = null;
      return;
    }
    this.taskEff ??= PoolAnimation.createUIMovie();
    this.taskEff.x = 1;
    this.taskEff.play(effect, MovieUIType.SceneEff, true);
    this.addChild(this.taskEff);
    this.updateTopPos();
  }

  override mouseOver(): void {
    this.parts.filters = AvatarFilters.FILTER_LIGHT_WHITE;
  }

  override recycle(): void {
    this.bar?.setNameVis(false);
    this.imgTitle?.clear();
    this.updateTaskEffect(0);
    if (this.sign) {
      Tween.kill(this.sign);
      this.sign.removeSelf();
      this.sign.clear();
      this.sign = null;
    }
    super.recycle();
  }

  /** Shows a sign that moves up and down over the NPC. */
  private showSign(): void {
    const sign = new ImageSprite();
    this.sign = sign;
    sign.load(ResUrl.getNpcTitleUrl(SIGN), (image) => {
      image.position.set(-image.width / 2, -image.height + (3 * this.getTopY()) / 2);
      this.addChild(image);
      floatForever(image, image.y - SIGN_REACH, image.y);
    });
  }
}

/** Moves a picture to the height `y`, then to `nextY`, and so on without an end. */
function floatForever(image: ImageSprite, y: number, nextY: number): void {
  const onEnd = () => floatForever(image, nextY, y);
  Tween.to<ImageSprite>(image, { y }, SIGN_MS, { ease: 'sineInOut', onEnd });
}

declare module '../PoolAnimation' {
  interface Pooled {
    SceneNpc: SceneNpc;
  }
}

PoolAnimation.register('SceneNpc', SceneNpc);
