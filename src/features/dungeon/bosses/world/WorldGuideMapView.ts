import { BaseView } from '../../../../core/windows/BaseView';
import { Stage } from '../../../../engine';
import { BossFightBinder, UI_WorldMapView } from '../../../../gen/BossFight';
import { BossBloodEvent } from '../../../../play/battle/BossBloodEvent';
import { GuideIDEnum } from '../../../task/guide/guideTables';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';

const TOP = 150;
/** Milliseconds until a guide points at the boss's owner. */
const OWNER_MS = 5000;
/** Milliseconds from the change of the owner until a guide points at the list of targets. */
const LIST_MS = 10_000;

/** Shows a guide as soon as the player isn't busy. */
const showGuide = (guide: GuideIDEnum) =>
  TaskGuideManager.ins().whenCalm(WorldGuideMapView, () => TaskGuideManager.ins().showGuideId(guide));

/**
 * Explains how the player becomes the owner of the main task's world boss. The window closes some time after he has
 * become the owner.
 */
export class WorldGuideMapView extends BaseView<UI_WorldMapView> {
  constructor() {
    super(UI_WorldMapView);
    BossFightBinder.bindAll();
    this.isEsc = false;
    this.isClearRes = false;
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
    showGuide(GuideIDEnum.guishuType);
  }

  private showList(): void {
    showGuide(GuideIDEnum.attList3);
    this.hide();
  }
}
