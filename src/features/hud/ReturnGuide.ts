import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { ownItems } from '../../model/item/ownItems';
import { goHome } from '../../world/travel';
import { GuideIDEnum } from '../task/guide/guideTables';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';

/** If the player doesn't click the scroll within this number of milliseconds, he is moved to the city anyway. */
const WAIT_MS = 10_000;

/**
 * Shows a new player how to return to the city with a scroll. It is needed only once, after the first task in which
 * he kills monsters.
 */
export class ReturnGuide {
  private guide = 0;
  /** The map on which the player has killed the monsters; 0 after he has left it. */
  private map = 0;

  /** `getScroll` returns the item id of the scroll that takes players to the city. */
  constructor(private readonly getScroll: () => number) {
    Observer.ins().register(GameEvent.GUIDE_ITEM_HUICHENG, this, this.start);
    Observer.ins().register(GameEvent.CHANGE_MAP, this, this.onChangeMap);
  }

  /** Shows the next step of the guide, if a guide is running that the player must follow. */
  showNextStep(): void {
    if (TaskGuideManager.ins().isForceGuide())
      Observer.ins().notify(GameEvent.GUIDE_UPDATA_NEXT_SETP, [this.guide]);
  }

  private start(): void {
    Observer.ins().off(GameEvent.GUIDE_ITEM_HUICHENG, this, this.start);
    this.map = GConst.curSceneId;
    if (this.map !== GConst.SCENE_MAIN_CITY) TaskGuideManager.ins().whenCalm(this, () => this.showGuide());
  }

  private onChangeMap(): void {
    this.map = 0;
    TimerManager.clear(this, this.returnToCity);
    this.showNextStep();
  }

  private showGuide(): void {
    // The guide had to wait for an open window. The player may have left the map in the meantime.
    if (GConst.curSceneId !== this.map) return;
    this.guide = GuideIDEnum.huichengitem;
    TaskGuideManager.ins().showGuideId(this.guide);
    TimerManager.once(WAIT_MS, this, this.returnToCity);
  }

  private returnToCity(): void {
    this.showNextStep();
    if (GConst.curSceneId !== this.map) return;
    const scroll = this.getScroll();
    if (ownItems.hasItem(scroll)) ownItems.useItem(scroll);
    else goHome();
  }
}
