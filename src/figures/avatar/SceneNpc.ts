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

export const TASK_EFFECT = 131;
/** Guards of an event: a sign floats over them. */
const SIGN_NPCS = [87_101, 87_102];
const SIGN = 'bg_tmzz_img9';
const SIGN_MS = 500;
const SIGN_REACH = 20;
/** Those of a camp are named after its server, and nobody can talk to them. */
const isOfCamp = (id: number) => id >= 19_005 && id <= 19_007;

/** Somebody who stands in the world, and may have something to say. */
export class SceneNpc extends SceneAvatar {
  declare info: SceneNpcPro | null;
  private taskEff: UIMovie | null = null;
  private sign: ImageSprite | null = null;

  constructor() {
    super(AnimaType.NPC);
    this.showHpAndName();
  }

  static getNpcCfg(id: number): CreatureNpcRow | undefined {
    return ConfigData.ins().CreatureNpc[id];
  }

  override setInfo(record: SceneNpcPro): void {
    this.top = -record.info.topY;
    super.setInfo(record);
    if (record.hasTagTask) this.updateTaskEffect(TASK_EFFECT);
    if (SIGN_NPCS.includes(record.id)) this.showSign();
    if (!isOfCamp(record.id)) return;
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
    taskEff.y = hasTitle
      ? imgTitle.y - taskEff.mainBody.reCallSize().height
      : (bar?.y ?? this.getTopY()) - 30;
  }

  /** The mark over whom the task leads to; 0 takes it away. */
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

  private showSign(): void {
    const sign = new ImageSprite();
    this.sign = sign;
    sign.load(ResUrl.getNpcTitleUrl(SIGN), (image) => {
      image.position.set(-image.width / 2, -image.height + (3 * this.getTopY()) / 2);
      this.addChild(image);
      const rest = image.y;
      const rise = () => float(rest - SIGN_REACH, sink);
      const sink = () => float(rest, rise);
      const float = (y: number, onEnd: () => void) =>
        Tween.to<ImageSprite>(image, { y }, SIGN_MS, { ease: 'sineInOut', onEnd });
      rise();
    });
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    SceneNpc: SceneNpc;
  }
}

PoolAnimation.register('SceneNpc', SceneNpc);
