import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, Tween } from '../../engine';
import { SkillModel } from '../../model/skill/SkillModel';
import { PictureLoader } from '../../toolkit';
import { CurrencyFlights } from './CurrencyFlights';

interface Spot {
  x: number;
  y: number;
}

const FLY_MS = 600;
/** Item icons land inside the bag's button, not on its corner. */
const INTO_BAG = 10;

/** Pictures that fly over everything to where a gain went. */
export class FlyLayer extends DisplayNode {
  private readonly loaderPools: PictureLoader[] = [];
  private readonly money = new CurrencyFlights(this);

  /** An item's icon flies to the bag, or to another place. */
  playFlyEff(
    itemId: number,
    x: number,
    y: number,
    end: Spot | null = null,
    startScale = 1,
    endScale = 1,
    duration = 800,
    onEnd?: () => void,
  ): void {
    const row = ConfigData.ins().ItemCfg[itemId];
    if (!row) {
      Logger.info('飞行item缺少数据：', itemId);
      return;
    }
    const to = end ?? GConst.PACK_POS;
    const goal = { x: to.x + INTO_BAG, y: to.y + INTO_BAG, scaleX: endScale, scaleY: endScale };
    this.fly(ResUrl.getItemIconUrl(row.displayId), { x, y }, startScale, goal, duration, onEnd);
  }

  /** Any picture flies to its button or slot; without one nothing does. */
  playOtherEff(
    url: string,
    x: number,
    y: number,
    end: Spot | null | undefined,
    scaleX = 1,
    scaleY = 1,
  ): void {
    if (end) this.fly(url, { x, y }, 1, { x: end.x, y: end.y, scaleX, scaleY }, FLY_MS);
  }

  /** Money that came in flies into the bag, one kind after the other. */
  playFlyArr(currencies: readonly number[]): void {
    this.money.playFlyArr(currencies);
  }

  playCurrencyFlyEff(currency: number, onEnd?: () => void): void {
    this.money.playCurrencyFlyEff(currency, onEnd);
  }

  clearFlyArr(): void {
    this.money.clearFlyArr();
  }

  /** Takes in something that another feature moves over everything. */
  addBezierNode(node: DisplayNode): void {
    this.addChild(node);
  }

  /** A new skill takes its place on the skill bar, once its icon has flown there. */
  timeOutUp(skill: number, delay = 600): void {
    if (delay === 0) this.release(skill);
    else TimerManager.once(delay, this, this.release, [skill], false);
  }

  private release(skill: number): void {
    const { noShowSkill } = SkillModel.ins().learned;
    const at = noShowSkill.indexOf(skill);
    if (at >= 0) noShowSkill.splice(at, 1);
    Observer.ins().notify(operationEvents.QUICK_SKILL_KEY);
  }

  private fly(
    url: string,
    from: Spot,
    scale: number,
    to: Record<string, number>,
    duration: number,
    onEnd?: () => void,
  ): void {
    const picture = this.loaderPools.pop() ?? new PictureLoader();
    picture.touchable = false;
    picture.url = url;
    picture.setXY(from.x, from.y);
    picture.scaleX = picture.scaleY = scale;
    this.addChild(picture);
    const land = () => {
      picture.removeSelf();
      this.loaderPools.push(picture);
      onEnd?.();
    };
    Tween.to(picture, to, duration, { wholePixels: true, onEnd: land });
  }
}
