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

/** Data about a picture that flies across the screen. */
interface Flight {
  url: string;
  from: Spot;
  startScale: number;
  /** The position and the size that the picture has at the end. */
  to: Spot & { scaleX: number; scaleY: number };
  duration: number;
  onEnd?: () => void;
}

const FLY_MS = 600;
/** Icons land this many pixels inside the bag's button. */
const BUTTON_INSET = 10;

/** The layer above all windows in which pictures of new items and money fly to the bag. */
export class FlyLayer extends DisplayNode {
  /** Pictures that aren't used at the moment, and can be used for the next flight. */
  private readonly loaderPools: PictureLoader[] = [];
  private readonly money = new CurrencyFlights(this);

  /** Shows how the icon of an item flies to `end`. Without an `end`, it flies into the bag. */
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
    const corner = end ?? GConst.PACK_POS;
    const to = {
      x: corner.x + BUTTON_INSET,
      y: corner.y + BUTTON_INSET,
      scaleX: endScale,
      scaleY: endScale,
    };
    this.fly({ url: ResUrl.getItemIconUrl(row.displayId), from: { x, y }, startScale, to, duration, onEnd });
  }

  /** Shows how a picture flies to `end`. Without an `end`, nothing happens. */
  playOtherEff(
    url: string,
    x: number,
    y: number,
    end: Spot | null | undefined,
    scaleX = 1,
    scaleY = 1,
  ): void {
    if (!end) return;
    const to = { x: end.x, y: end.y, scaleX, scaleY };
    this.fly({ url, from: { x, y }, startScale: 1, to, duration: FLY_MS });
  }

  /** Shows how coins fly into the bag, for one kind of money after the other. */
  playFlyArr(currencies: readonly number[]): void {
    this.money.playFlyArr(currencies);
  }

  playCurrencyFlyEff(currency: number, onEnd?: () => void): void {
    this.money.playCurrencyFlyEff(currency, onEnd);
  }

  clearFlyArr(): void {
    this.money.clearFlyArr();
  }

  /** Adds an object to this layer. The caller must move it himself. */
  addBezierNode(node: DisplayNode): void {
    this.addChild(node);
  }

  /** Shows a new skill on the skill bar after `delay` milliseconds. Its icon flies to the bar in this time. */
  timeOutUp(skill: number, delay = 600): void {
    if (delay === 0) this.showOnSkillBar(skill);
    else TimerManager.once(delay, this, this.showOnSkillBar, [skill], false);
  }

  private showOnSkillBar(skill: number): void {
    const { noShowSkill } = SkillModel.ins().learned;
    const index = noShowSkill.indexOf(skill);
    if (index >= 0) noShowSkill.splice(index, 1);
    Observer.ins().notify(operationEvents.QUICK_SKILL_KEY);
  }

  private fly({ url, from, startScale, to, duration, onEnd }: Flight): void {
    const picture = this.loaderPools.pop() ?? new PictureLoader();
    picture.touchable = false;
    picture.url = url;
    picture.setXY(from.x, from.y);
    picture.scaleX = startScale;
    picture.scaleY = startScale;
    this.addChild(picture);
    const land = () => {
      picture.removeSelf();
      this.loaderPools.push(picture);
      onEnd?.();
    };
    Tween.to(picture, to, duration, { wholePixels: true, onEnd: land });
  }
}
