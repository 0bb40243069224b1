import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { ownItems } from '../../model/item/ownItems';
import { goHome } from '../../world/travel';
import { GuideIDEnum } from '../task/guide/guideTables';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';

/** If the player doesn't follow the guide, he is taken to the city after this time. */
const WAIT_MS = 10_000;

/** Shows the player how to return to the city with a scroll. It runs only once, after his first hunt for a task. */
export class ReturnGuide {
  private guide = 0;
  /** The map of the hunt; 0 when the player has left it. */
  private map = 0;

  /** `getScroll` returns the id of the scroll. */
  constructor(private readonly getScroll: () => number) {
    Observer.ins().register(GameEvent.GUIDE_ITEM_HUICHENG, this, this.start);
    Observer.ins().register(GameEvent.CHANGE_MAP, this, this.onChangeMap);
  }

  /** Shows the next step of the guide, if the player has to follow one at the moment. */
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
    // The player may have changed maps while an open window delayed the guide.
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
