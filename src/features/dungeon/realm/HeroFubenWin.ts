/*
 * Shows the floor row and first stage reward that the model holds, and lets the player enter the
 * realm or claim that reward. On opening, it draws the model's present data, then asks the server
 * for news and chooses a guide. Events redraw the window while it is shown, either fully or just
 * its red dots. Drawing and claiming both read the stage through the same getter, so nothing is
 * cached here between them.
 */
import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { BaseView } from '../../../core/windows/BaseView';
import type { DisplayNode } from '../../../engine';
import { HeroFubenBinder, type UI_FightView, UI_HeroFubenView } from '../../../gen/HeroFuben';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { linkToWindow } from '../../../ui/linkToWindow';
import { flyFrom, requireRoomFor, showRewards } from '../../../ui/rewards';
import { GuideIDEnum } from '../../task/guide/guideTables';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { enterRealm, missingLevelText, powerText } from './challenge';
import { HeroCopyService } from './HeroCopyService';
import { type HeroLayerVo, MiJingTowerModel, StageState } from './MiJingTowerModel';
import { type HeroTowerRow, MonsterCell } from './realmFloors';

/** The effect around a reward that can be claimed, and its place in the cell. */
const CLAIMABLE = { id: 18, x: 36, y: 36 };
/** When the player can claim the reward of this floor, a guide points at it. */
const GUIDED_FLOOR = 9;

/** The window of the secret realm: the player's next floor, and the next additional reward. */
export class HeroFubenWin extends BaseView<UI_HeroFubenView> {
  private readonly model = MiJingTowerModel.ins();

  constructor() {
    super(UI_HeroFubenView);
    HeroFubenBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { m_guaji, m_MainAward, m_rank } = this.view;
    linkToWindow(m_guaji, GConst.WIDOW_HUANSHEN_GUAJI);
    linkToWindow(m_MainAward, GConst.WINDOW_HUANSHEN_MIJING_ALLAWARD);
    linkToWindow(m_rank, GConst.WINDOW_HUANSHEN_RANK);
    this.page.m_enterGoMap.onClick(this, enterRealm);
    this.page.m_stageReward.onClick(this, this.claim);
  }

  override onShown(): void {
    this.scope.on(HeroCopyEvent.UPDATE_FACE_INFO, this.fill);
    // The income affects just a red dot here, so this event doesn't redraw the floor and its
    // reward.
    this.scope.on(HeroCopyEvent.UPDATE_HANG_AWARD, this.showRedDots);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.fill);
    this.fill();
    HeroCopyService.ins().checkAllInfo();
    // Decided once per opening, from the model as it stands at this moment; later redraws don't
    // start a guide.
    if (this.isGuided) TaskGuideManager.ins().showGuideId(GuideIDEnum.huanshengReward, 0, true);
    else TaskGuideManager.ins().openWinNextGuild(GConst.WINDOW_HUANSHEN_MIJING);
  }

  override onHide(): void {
    const guides = TaskGuideManager.ins();
    // Follows up only if the reward guide is still the current one, so closing the window doesn't
    // replace another guide.
    if (guides.mGuideId === GuideIDEnum.huanshengReward) guides.showGuideId(GuideIDEnum.afterHuansheng);
  }

  /** The button at which a guide points. */
  getenterGoMap(): DisplayNode {
    return this.page.m_enterGoMap;
  }

  /** The reward at which a guide points. */
  getReward(): DisplayNode {
    return this.page.m_stageReward;
  }

  private get page(): UI_FightView {
    return this.view.m_outLine;
  }

  /** The floor whose additional reward is shown. */
  private get stage(): HeroLayerVo | undefined {
    // Undefined when the list is empty, hence the optional access wherever the stage is read.
    return this.model.getAllStageReaward()[0];
  }

  private get isGuided(): boolean {
    const floor = this.model.getAllStageReaward().find(({ layers }) => layers === GUIDED_FLOOR);
    return floor?.hasStageReward === StageState.claimable;
  }

  private fill(): void {
    const row = this.model.getShowLayers();
    // Hiding the page also hides the reward cell, which lies inside it. The red dots belong to the
    // outer view and are updated in either case.
    this.page.visible = row !== undefined;
    if (row) this.showFloor(row);
    this.showStage();
    this.showRedDots();
  }

  private showFloor(row: HeroTowerRow): void {
    const { view, page } = this;
    // Without a first monster, the empty array gives an empty name, and the look becomes NaN. NaN
    // is falsy like 0, so the figure below isn't touched.
    const monster = row.firstMonster[0] ?? [];
    view.m_bossName.text = `${monster[MonsterCell.name] ?? ''}`;
    const look = { cloth: Number(monster[MonsterCell.look]), kind: MovieUIType.MonsterUI };
    if (look.cloth) UiFigure.at(view.m_monsterAni).show(look, { scaleX: 1.8 });
    page.m_name.text = `${row.floor}`;
    page.m_FIGHT.text = powerText(row);
    page.m_context.text = missingLevelText(row);
    showRewards(page.m_rewardList, row.reward);
  }

  private showStage(): void {
    const { page, stage } = this;
    const cell = page.m_stageReward;
    const isClaimable = stage?.hasStageReward === StageState.claimable;
    // Just the first reward is displayed, although claiming requires room for the whole list.
    const [reward] = stage?.isStageReward ?? [];
    page.m_tarText.text = stage && !this.model.isAllPass ? `通关第${stage.layers}层可额外领取` : '';
    // A click claims the reward. If that isn't possible, it shows the description of the item.
    cell.touchable = true;
    cell.isShowClickTips = !isClaimable;
    cell.setData(reward && itemOf(...reward));
    cell.setGetedImg(stage?.hasStageReward === StageState.claimed);
    const effect = UiEffect.at(cell.m_modelEff);
    // Both branches are needed because the same cell is redrawn: after a claim, the effect from
    // the earlier drawing has to go.
    if (isClaimable) effect.loop(CLAIMABLE.id, CLAIMABLE);
    else effect.clear();
  }

  private showRedDots(): void {
    const { m_guaji, m_MainAward } = this.view;
    m_guaji.m_isred.selectedIndex = this.model.hangHasRed() ? 1 : 0;
    m_MainAward.m_isred.selectedIndex = this.model.isRed() ? 1 : 0;
  }

  private claim(): void {
    const { stage, page } = this;
    // The state is tested before the room, so a click on a reward that can't be claimed never
    // reaches the room check. A missing stage yields undefined, which also ends here.
    if (stage?.hasStageReward !== StageState.claimable || !requireRoomFor(stage.isStageReward)) return;
    // The item flies only if the service accepts the request; an empty reward list would give id
    // 0.
    if (HeroCopyService.ins().receiveAward(stage.layers))
      flyFrom(page.m_stageReward, stage.isStageReward?.[0]?.[0] ?? 0);
  }
}
