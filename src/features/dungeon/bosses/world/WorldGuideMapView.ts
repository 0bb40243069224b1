import { BaseView } from '../../../../core/windows/BaseView';
import { Stage } from '../../../../engine';
import { BossFightBinder, UI_WorldMapView } from '../../../../gen/BossFight';
import { BossBloodEvent } from '../../../../play/battle/BossBloodEvent';
import { GuideIDEnum } from '../../../task/guide/guideTables';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';

const TOP = 150;
const [OWNER_MS, LIST_MS] = [5000, 10_000];

const point = (guide: GuideIDEnum) =>
  TaskGuideManager.ins().whenCalm(WorldGuideMapView, () => TaskGuideManager.ins().showGuideId(guide));

/** On the map of a task's world boss: says how its owner is challenged, and goes once the player has done so. */
export class WorldGuideMapView extends BaseView<UI_WorldMapView> {
  constructor() {
    super(UI_WorldMapView);
    BossFightBinder.bindAll();
    this.isEsc = this.isClearRes = false;
    this.touchable = false;
  }

  override onShown(): void {
    this.onResize();
    this.scope.once(OWNER_MS, this.showOwner);
    this.scope.on(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER, () => this.scope.once(LIST_MS, this.showList));
  }

  override onResize(): void {
    this.setXY(Math.round((Stage.width - this.width) / 2), TOP);
  }

  private showOwner(): void {
    point(GuideIDEnum.guishuType);
  }

  private showList(): void {
    point(GuideIDEnum.attList3);
    this.hide();
  }
}
