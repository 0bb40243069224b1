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
import { bindBossFight } from './bindBossFight';
import type { RaleEntryItem } from './RaleEntryItem';
import { findTaskBoss, hideArrow, pointToTaskBoss } from './taskBossGuide';

/**
 * Milliseconds between the opening of the window and the selection of the wanted group. The lists must be filled first.
 */
const SELECT_MS = 100;
/** Milliseconds until a guide points at a button. */
const GUIDE_MS = 1000;

/** The button that takes the player to the first map of a list. */
const firstMapButton = (maps: List<RaleEntryItem>): DisplayNode | null => maps.getItem(0)?.m_GoNpc ?? null;

/** The opening data: index of the tab, number of the group (from 1), and the ids of the boss and of its map. */
type Wanted = readonly [tab?: number, group?: number, boss?: number, map?: number];

/** Reads the opening data: a list, or a record whose values are in the order of `Wanted`. */
const readWanted = (data: unknown): Wanted =>
  data && typeof data === 'object' ? (Object.values(data).map(Number) as unknown as Wanted) : [];

/** The window of bosses: their possible drops, the maps on which they appear, and the way there. */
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

  /** The window fills the stage, except for the notch of a phone. */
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
    scope.on(BattleBossEvent.CHANGE_PERSECOND_TAB, this.showOwnBoss);
    scope.on(BattleBossEvent.CHANGE_WORLDSECOND_TAB, this.showWorldBoss);
    WorldBossService.ins().askWhoLives();
    this.openWanted();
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

  /** The tab of branded bosses, at which a guide points. */
  taskyaoshuangtat(): DisplayNode {
    return this.view.m_chooseTab.m_btn2;
  }

  /** The button for the first map of a branded boss, at which a guide points. */
  taskyaoshuangBtn(): DisplayNode | null {
    return firstMapButton(this.view.m_mapPanel.m_list4);
  }

  /** The button for the first map of an elite boss, at which a guide points. */
  taskxuanshangBtn(): DisplayNode | null {
    return firstMapButton(this.view.m_mapPanel.m_list2);
  }

  private guide(id: GuideIDEnum): void {
    TaskGuideManager.ins().showGuideId(id, 0, true);
  }

  /** The parts of the window that do something when it opens or closes. */
  private get pages() {
    const { m_choooseTab2, m_mapPanel, m_fButton, m_jyAni, m_ysAni, m_perAni, m_wbAmi } = this.view;
    return [
      m_choooseTab2,
      m_mapPanel,
      m_fButton,
      m_jyAni,
      m_ysAni,
      m_perAni,
      m_wbAmi,
      m_mapPanel.m_personal,
      m_mapPanel.m_world,
    ];
  }

  private showOwnBoss(): void {
    this.view.m_perAni.showBoss(PersonalBossModel.ins().selected);
  }

  private showWorldBoss(): void {
    this.view.m_wbAmi.showBoss(WorldBossModel.ins().selected);
    pointToTaskBoss(this.view);
  }

  /** Opens the tab that the opening data name. If the main task asks for a world boss, opens the boss's tab instead. */
  private openWanted(): void {
    this.wanted = readWanted(this.data);
    const [taskTab] = findTaskBoss() ?? [];
    if (taskTab !== undefined) {
      this.wanted = [taskTab];
      WorldBossModel.ins().worldBossIndex = 0;
    }
    const [tab = BattleBossModel.ins().tab, , boss = 0] = this.wanted;
    this.view.m_mapPanel.asked = boss;
    this.changeTab(tab);
    if (this.wanted.length > 1) TimerManager.once(SELECT_MS, this, this.selectWanted);
  }

  /** Opens a tab. If there is no tab with this index, opens the one for elite bosses. */
  private changeTab(wanted: number): void {
    const tab = Object.values<number>(BossTab).includes(wanted) ? wanted : BossTab.elite;
    BattleBossModel.ins().tab = tab;
    this.view.m_chooseTab.updateBtnState(tab);
    for (const part of [this.view, this.view.m_frame, this.view.m_mapPanel, this.view.m_choooseTab2])
      part.m_c1.selectedIndex = tab;
    this.view.m_choooseTab2.updatePanel(tab);
    pointToTaskBoss(this.view);
  }

  /** Selects the group that the opening data name. For a branded boss, it is the group with this boss. */
  private selectWanted(): void {
    const [tab, group, boss = 0] = this.wanted;
    if (tab === BossTab.elite && boss) {
      BattleBossModel.ins().bossId = boss;
      TimerManager.once(GUIDE_MS, this, this.guide, [GuideIDEnum.xuanshangMap]);
    }
    // The table can leave out numbers of branded groups. Then the number isn't the group's place in the list.
    const groupOfBoss = tab === BossTab.branded ? BattleBossModel.ins().findBrandedGroup(boss) : -1;
    const index = groupOfBoss >= 0 ? groupOfBoss : Math.max((group || 1) - 1, 0);
    // Of the wanted group, the first boss is selected, not the one that the player selected last.
    if (tab === BossTab.branded) BattleBossModel.ins().selectChildState[index] = 0;
    if (tab === BossTab.elite || tab === BossTab.branded) this.view.m_choooseTab2.choose(tab, index);
  }
}
