import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { GConst } from '../../../../core/GConst';
import { TimerManager } from '../../../../core/TimerManager';
import { BaseView } from '../../../../core/windows/BaseView';
import { type DisplayNode, Stage } from '../../../../engine';
import { BossFightBinder, UI_FightView } from '../../../../gen/BossFight';
import { PersonalBossModel } from '../../../../model/boss/PersonalBossModel';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import type { List } from '../../../../toolkit';
import { GameMessage } from '../../../messages/GameMessage';
import { GuideIDEnum } from '../../../task/guide/guideTables';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';
import { BattleBossModel, BossTab } from '../BattleBossModel';
import { mustGoToBrandedBoss } from '../brandedHunt';
import { WorldBossService } from '../world/WorldBossService';
import type { BossFightListBar } from './BossFightListBar';
import type { BossFightTabBar } from './BossFightTabBar';
import type { BossFightView } from './BossFightView';
import type { BrandedBossShowPanel } from './BrandedBossShowPanel';
import type { BrandedBossSubTabBar } from './BrandedBossSubTabBar';
import { bindBossFight } from './bindBossFight';
import type { EliteBossShowPanel } from './EliteBossShowPanel';
import type { LoneBossShowPanel } from './LoneBossShowPanel';
import type { PersonalBossPage } from './PersonalBossPage';
import type { RaleEntryItem } from './RaleEntryItem';
import type { WorldBossPage } from './WorldBossPage';
import { hideArrow, placeOfTaskBoss, pointToTaskBoss } from './wayToTaskBoss';

const CHOOSE_MS = 100;
const GUIDE_MS = 1000;

const firstWay = (maps: List): DisplayNode | null =>
  (maps.getItem(0) as RaleEntryItem | null)?.m_GoNpc ?? null;

/** Tab, group counted from 1, and the boss and map that are asked for. */
type Wanted = readonly [tab?: number, group?: number, boss?: number, map?: number];

/** What a window is opened with, as a list; the values of a record keep their order. */
const listOf = (data: unknown): Wanted =>
  data && typeof data === 'object' ? (Object.values(data).map(Number) as unknown as Wanted) : [];

/** The hall of bosses: who there is, what each may leave, and where it lives. */
export class BossFightWin extends BaseView<UI_FightView> {
  private wanted: Wanted = [];

  constructor() {
    super(UI_FightView);
    BossFightBinder.bindAll();
    bindBossFight();
  }

  override get isBeingRead(): boolean {
    return true;
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_closeButton);
    WorldBossModel.ins().trimWorldBossList();
    this.onResize();
  }

  override onResize(): void {
    const { notchWidth } = GameMessage.ins();
    this.setSize(Stage.width - notchWidth, Stage.height);
    this.setXY(notchWidth / 2, 0);
  }

  override onShown(): void {
    this.onResize();
    const { scope } = this;
    scope.on(BattleBossEvent.CHANGE_TAB, (tab) => this.changeTab(tab));
    for (const page of this.pages) page.show();
    const [own, together] = [this.view.m_perAni, this.view.m_wbAmi] as LoneBossShowPanel[];
    scope.on(BattleBossEvent.CHANGE_PERSECOND_TAB, () => own.showBoss(PersonalBossModel.ins().selected));
    scope.on(BattleBossEvent.CHANGE_WORLDSECOND_TAB, () => {
      together.showBoss(WorldBossModel.ins().selected);
      pointToTaskBoss(this.view);
    });
    WorldBossService.ins().askWhoLives();
    this.wanted = listOf(this.data);
    const [guided] = placeOfTaskBoss() ?? [];
    if (guided !== undefined) [this.wanted, WorldBossModel.ins().worldBossIndex] = [[guided], 0];
    const [tab = BattleBossModel.ins().tab] = this.wanted;
    this.NewTab3Panel.asked = this.wanted[2] ?? 0;
    this.changeTab(tab);
    if (this.wanted.length > 1) TimerManager.once(CHOOSE_MS, this, this.chooseWanted);
    this.view.m_t0.play();
    if (mustGoToBrandedBoss()) TimerManager.once(GUIDE_MS, this, this.guide, [GuideIDEnum.yaoshuangBtn]);
    else TaskGuideManager.ins().openWinNextGuild(GConst.WINDOW_MODULE_BOSSFIGHT);
  }

  override onHide(): void {
    TimerManager.clearAll(this);
    BattleBossModel.ins().bossId = 0;
    for (const page of this.pages) page.hide();
    hideArrow();
  }

  // Where guides point.

  taskyaoshuangtat(): DisplayNode {
    return this.NewTabPanel.m_btn2;
  }

  taskyaoshuangBtn(): DisplayNode | null {
    return firstWay(this.NewTab3Panel.m_list4);
  }

  taskxuanshangBtn(): DisplayNode | null {
    return firstWay(this.NewTab3Panel.m_list2);
  }

  private guide(id: GuideIDEnum): void {
    TaskGuideManager.ins().showGuideId(id, 0, true);
  }

  private get NewTabPanel(): BossFightTabBar {
    return this.view.m_chooseTab as BossFightTabBar;
  }

  private get NewTab2Panel(): BossFightListBar {
    return this.view.m_choooseTab2 as BossFightListBar;
  }

  private get NewTab3Panel(): BossFightView {
    return this.view.m_mapPanel as BossFightView;
  }

  /** Parts that work only while the window is seen. */
  private get pages() {
    const { m_fButton, m_jyAni, m_ysAni, m_perAni, m_wbAmi, m_mapPanel } = this.view;
    return [
      this.NewTab2Panel,
      this.NewTab3Panel,
      m_fButton as BrandedBossSubTabBar,
      m_jyAni as EliteBossShowPanel,
      m_ysAni as BrandedBossShowPanel,
      m_perAni as LoneBossShowPanel,
      m_wbAmi as LoneBossShowPanel,
      m_mapPanel.m_personal as PersonalBossPage,
      m_mapPanel.m_world as WorldBossPage,
    ];
  }

  /** A tab that isn't there shows the first one. */
  private changeTab(wanted: number): void {
    const tab = Object.values<number>(BossTab).includes(wanted) ? wanted : BossTab.elite;
    BattleBossModel.ins().tab = tab;
    this.NewTabPanel.updateBtnState(tab);
    for (const part of [this.view, this.view.m_frame, this.view.m_mapPanel, this.view.m_choooseTab2])
      part.m_c1.selectedIndex = tab;
    this.NewTab2Panel.updatePanel(tab);
    pointToTaskBoss(this.view);
  }

  private chooseWanted(): void {
    const [tab, group, boss = 0] = this.wanted;
    if (tab === BossTab.elite && boss) {
      BattleBossModel.ins().bossId = boss;
      TimerManager.once(GUIDE_MS, this, this.guide, [GuideIDEnum.xuanshangMap]);
    }
    const index = Math.max((group || 1) - 1, 0);
    // Who asks for a group sees its first boss, not the one that was looked at last.
    if (tab === BossTab.branded) BattleBossModel.ins().selectChildState[index] = 0;
    if (tab === BossTab.elite || tab === BossTab.branded) this.NewTab2Panel.choose(tab, index);
  }
}
