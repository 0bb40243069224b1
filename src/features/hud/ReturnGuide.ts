import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { ownItems } from '../../model/item/ownItems';
import { goHome } from '../../world/travel';
import { GuideIDEnum } from '../task/guide/guideTables';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';

const WAITS_MS = 10_000;

/** Shows once, after a hunt, how a scroll leads home; who doesn't follow is taken there. */
export class ReturnGuide {
  private guide = 0;
  private map = 0;

  constructor(private readonly scroll: () => number) {
    Observer.ins().register(GameEvent.GUIDE_ITEM_HUICHENG, this, this.start);
    Observer.ins().register(GameEvent.CHANGE_MAP, this, this.leave);
  }

  private start(): void {
    Observer.ins().off(GameEvent.GUIDE_ITEM_HUICHENG, this, this.start);
    this.map = GConst.curSceneId;
    if (this.map !== GConst.SCENE_MAIN_CITY) TaskGuideManager.ins().whenCalm(this, () => this.point());
  }

  /** Whoever comes back later isn't sent home for an earlier hunt. */
  private leave(): void {
    this.map = 0;
    TimerManager.clear(this, this.goHome);
    this.goOn();
  }

  /** Whoever has read something meanwhile may have left the map since. */
  private point(): void {
    if (GConst.curSceneId !== this.map) return;
    this.guide = GuideIDEnum.huichengitem;
    TaskGuideManager.ins().showGuideId(this.guide);
    TimerManager.once(WAITS_MS, this, this.goHome);
  }

  private goHome(): void {
    this.goOn();
    if (GConst.curSceneId !== this.map) return;
    const itemId = this.scroll();
    if (ownItems.hasItem(itemId)) ownItems.useItem(itemId);
    else goHome();
  }

  /** A forced guide goes on to its next step. */
  goOn(): void {
    if (TaskGuideManager.ins().isForceGuide())
      Observer.ins().notify(GameEvent.GUIDE_UPDATA_NEXT_SETP, [this.guide]);
  }
}
