import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { BaseView } from '../../../core/windows/BaseView';
import type { DisplayNode } from '../../../engine';
import { HeroFubenBinder, type UI_FightView, UI_HeroFubenView } from '../../../gen/HeroFuben';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { linkToWindow } from '../../../ui/linkToWindow';
import { flyFrom, requireRoomFor, showRewards } from '../../../ui/rewards';
import { GuideIDEnum } from '../../task/guide/guideTables';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { enterRealm, gateText, powerText } from './challenge';
import { HeroCopyService } from './HeroCopyService';
import { type HeroLayerVo, MiJingTowerModel, StageState } from './MiJingTowerModel';
import { type HeroTowerRow, MonsterCell } from './towerTables';

const CLAIMABLE = { id: 18, x: 36, y: 36 };
/** The floor whose reward the player is shown how to take. */
const GUIDED_FLOOR = 9;

/** The door of the secret realm: the floor that comes next, and the reward towards which it leads. */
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
    this.scope.on(HeroCopyEvent.UPDATE_HANG_AWARD, this.showMarks);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.fill);
    this.fill();
    HeroCopyService.ins().checkAllInfo();
    if (this.isGuided) TaskGuideManager.ins().showGuideId(GuideIDEnum.huanshengReward, 0, true);
    else TaskGuideManager.ins().openWinNextGuild(GConst.WINDOW_HUANSHEN_MIJING);
  }

  override onHide(): void {
    const guides = TaskGuideManager.ins();
    if (guides.mGuideId === GuideIDEnum.huanshengReward) guides.showGuideId(GuideIDEnum.afterHuansheng);
  }

  // What guides point at

  getenterGoMap(): DisplayNode {
    return this.page.m_enterGoMap;
  }

  getReward(): DisplayNode {
    return this.page.m_stageReward;
  }

  private get page(): UI_FightView {
    return this.view.m_outLine as UI_FightView;
  }

  private get stage(): HeroLayerVo | undefined {
    return this.model.getAllStageReaward()[0];
  }

  private get isGuided(): boolean {
    return this.model
      .getAllStageReaward()
      .some(
        ({ layers, hasStageReward }) => layers === GUIDED_FLOOR && hasStageReward === StageState.claimable,
      );
  }

  private fill(): void {
    const row = this.model.getShowLayers();
    this.page.visible = row !== undefined;
    if (row) this.showFloor(row);
    this.showStage();
    this.showMarks();
  }

  private showFloor(row: HeroTowerRow): void {
    const { view, page } = this;
    const monster = row.firstMonster[0] ?? [];
    view.m_bossName.text = `${monster[MonsterCell.name] ?? ''}`;
    const look = { cloth: Number(monster[MonsterCell.look]), kind: MovieUIType.MonsterUI };
    if (look.cloth) UiFigure.at(view.m_monsterAni).show(look, { scaleX: 1.8 });
    page.m_name.text = `${row.floor}`;
    page.m_FIGHT.text = powerText(row);
    page.m_context.text = gateText(row);
    showRewards(page.m_rewardList, row.reward);
  }

  private showStage(): void {
    const { page, stage } = this;
    const cell = page.m_stageReward as ItemBigGrid;
    const isClaimable = stage?.hasStageReward === StageState.claimable;
    const [reward] = stage?.isStageReward ?? [];
    page.m_tarText.text = stage && !this.model.isAllPass ? `通关第${stage.layers}层可额外领取` : '';
    // A click takes what can be taken, and else tells about it.
    cell.touchable = true;
    cell.isShowClickTips = !isClaimable;
    cell.setData(reward && itemOf(...reward));
    cell.setGetedImg(stage?.hasStageReward === StageState.taken);
    const effect = UiEffect.at(cell.m_modelEff);
    if (isClaimable) effect.loop(CLAIMABLE.id, CLAIMABLE);
    else effect.clear();
  }

  private showMarks(): void {
    const { m_guaji, m_MainAward } = this.view;
    m_guaji.m_isred.selectedIndex = this.model.hangHasRed() ? 1 : 0;
    m_MainAward.m_isred.selectedIndex = this.model.isRed() ? 1 : 0;
  }

  private claim(): void {
    const { stage, page } = this;
    if (stage?.hasStageReward !== StageState.claimable || !requireRoomFor(stage.isStageReward)) return;
    if (HeroCopyService.ins().receiveAward(stage.layers))
      flyFrom(page.m_stageReward, stage.isStageReward?.[0]?.[0] ?? 0);
  }
}
