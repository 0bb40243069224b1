import { BaseView } from '../../../../core/windows/BaseView';
import { Stage } from '../../../../engine';
import { BossFightBinder, UI_WorldMapView } from '../../../../gen/BossFight';
import { RoleModel } from '../../../../model/role/RoleModel';
import { BossBloodEvent } from '../../../../play/battle/BossBloodEvent';
import { GuideIDEnum } from '../../../task/guide/guideTables';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';
import { MainTaskManager } from '../../../task/MainTaskManager';

const TOP = 150;
/** Milliseconds until a guide points at the boss's owner. */
const OWNER_MS = 5000;
/** Milliseconds from the change of the owner until a guide points at the list of targets. */
const LIST_MS = 10_000;

/** Whether the boss belongs to the own player. */
const isOwner = () => MainTaskManager.ins().OwnerName === RoleModel.ins().info.name;

/**
 * Explains how the player becomes the owner of the main task's world boss. When he is the owner, the text disappears.
 * The window closes some time later, with a guide to the other targets.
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
    this.view.visible = true;
    this.scope.once(OWNER_MS, this.showOwner);
    this.scope.on(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER, this.onOwner);
    // The boss may have become the player's while the window was loading.
    if (isOwner()) this.onOwner();
  }

  override onResize(): void {
    this.setXY(Math.round((Stage.width - this.width) / 2), TOP);
  }

  /** The player owns the boss now. */
  private onOwner(): void {
    const guides = TaskGuideManager.ins();
    this.view.visible = false;
    if (guides.mGuideId === GuideIDEnum.guishuType) guides.onCloseHander();
    this.scope.once(LIST_MS, this.showList);
  }

  /** Points at the player or computer player who owns the boss, as soon as the own player isn't busy. */
  private showOwner(): void {
    const guides = TaskGuideManager.ins();
    guides.whenCalm(WorldGuideMapView, () => {
      if (!isOwner()) guides.showGuideId(GuideIDEnum.guishuType);
    });
  }

  private showList(): void {
    const guides = TaskGuideManager.ins();
    guides.whenCalm(WorldGuideMapView, () => guides.showGuideId(GuideIDEnum.attList3));
    this.hide();
  }
}
