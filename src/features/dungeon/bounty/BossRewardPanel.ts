import { BossRewardEvent } from '../../../core/events/BossRewardEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Panel } from '../../../core/windows/Panel';
import type { UI_TabButton002 } from '../../../gen/Common1';
import { type UI_BossModel, UI_BossRewardView } from '../../../gen/OfferReward';
import { BossRewardModel, GroupState } from '../../../model/boss/BossRewardModel';
import type { BossRewardRow } from '../../../model/role/turnTasks';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { bossLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { followLevel } from '../../../ui/followLevel';
import { flyListitemToPackage, requireRoomFor, showRewards } from '../../../ui/rewards';
import { BattleBossModel, BossTab } from '../bosses/BattleBossModel';
import { BossRewardService } from './BossRewardService';

/** Pages of a reward: it can't be claimed yet, it can be claimed, or the player has claimed it. */
const Page = { open: 0, claimable: 1, claimed: 2 } as const;
/** The effect on a reward that can be claimed. */
const CLAIMABLE = 1;
/** Milliseconds after a claim until the server has sent the new data. */
const REFRESH_MS = 500;

/**
 * The page with the bounties: a daily reward for the number of killed bosses, and a reward for each group of bosses
 * when the player has killed all of them.
 */
export class BossRewardPanel extends Panel(UI_BossRewardView) {
  private readonly model = BossRewardModel.ins();
  private groups: readonly BossRewardRow[] = [];
  /** Id of the selected group. It stays selected when the page opens again; 0 for the first one. */
  private shownType = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_bossbtnlist.itemRenderer = (i, cell) => this.showGroup(this.groups[i], cell);
    this.m_bossAni.itemRenderer = (i, cell) => this.showBoss(i, cell);
    this.m_bossbtnlist.listen('clickItem', this, this.selectGroup);
    this.m_firstKill.m_getReward.onClick(this, this.getFirstReward);
    this.m_Normal.m_dailyReward.onClick(this, this.onClickReward);
  }

  override onShown(data?: unknown): void {
    this.scope.on(BossRewardEvent.UPDATE_BOSS_REWARD, this.updatePanel);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.updatePanel);
    followLevel(this.scope, this.updatePanel);
    // The opening data count the groups from 0.
    const index = (data as { subTab?: number } | null | undefined)?.subTab;
    const groups = this.model.ConBossList;
    if (index !== undefined) this.shownType = groups.find(({ sort }) => sort === index + 1)?.type ?? 0;
    this.updatePanel();
    this.scrollToGroup();
  }

  private selectGroup(): void {
    this.shownType = this.groups[this.m_bossbtnlist.selectedIndex]?.type ?? 0;
    this.showSelected();
  }

  private scrollToGroup(): void {
    this.m_bossbtnlist.scrollTo(Math.max(this.m_bossbtnlist.selectedIndex, 0));
  }

  /** The selected group. */
  private get shown(): BossRewardRow | undefined {
    return this.groups.find(({ type }) => type === this.shownType) ?? this.groups[0];
  }

  private updatePanel(): void {
    this.showDay();
    this.groups = this.model.ConBossList;
    this.m_bossbtnlist.numItems = this.groups.length;
    this.showSelected();
  }

  /** Shows the daily reward, and how many bosses the player has killed for it. */
  private showDay(): void {
    const { model } = this;
    const { m_bossPGB, m_progress, m_dailyReward, m_c1, m_list } = this.m_Normal;
    const { number: needed = 0, normalRewards = [] } = model.getNormalReward() ?? {};
    const killed = Math.min(model.normalReward, needed);
    m_bossPGB.max = needed;
    m_bossPGB.value = killed;
    m_progress.text = `${killed}/${needed}`;
    if (model.isNormalRed()) m_c1.selectedIndex = Page.claimable;
    else m_c1.selectedIndex = model.hasNormalReward ? Page.claimed : Page.open;
    m_dailyReward.enabled = model.isNormalRed();
    showRewards(m_list, normalRewards);
  }

  private showGroup({ type, name, creatureIds }: BossRewardRow, cell: UI_TabButton002): void {
    const killed = this.model.firstKillBoss.get(type)?.killed.length ?? 0;
    cell.title = `${name}(${killed}/${creatureIds.length})`;
    cell.m_isred.selectedIndex = this.model.getAwardBossRewardState(type) === GroupState.claimable ? 1 : 0;
  }

  /** Shows the bosses and the reward of the selected group. */
  private showSelected(): void {
    const { shown } = this;
    this.m_bossbtnlist.selectedIndex = shown ? this.groups.indexOf(shown) : -1;
    this.m_bossAni.numItems = shown?.creatureIds.length ?? 0;
    const { m_c1, m_list3, m_effModel, m_getReward } = this.m_firstKill;
    showRewards(m_list3, shown?.firstRewards ?? []);
    const state = shown ? this.model.getAwardBossRewardState(shown.type) : GroupState.open;
    const isClaimable = state === GroupState.claimable;
    if (isClaimable) m_c1.selectedIndex = Page.claimable;
    else m_c1.selectedIndex = state === GroupState.taken ? Page.claimed : Page.open;
    m_getReward.title = isClaimable ? '领 取' : '前 往';
    if (isClaimable) UiEffect.at(m_effModel).loop(CLAIMABLE);
    else UiEffect.at(m_effModel).clear();
  }

  private showBoss(i: number, cell: UI_BossModel): void {
    const { shown } = this;
    const creature = shown?.creatureIds[i] ?? 0;
    const boss = this.model.getMonsterInfo(creature);
    cell.m_name.text = boss?.name ?? '';
    cell.m_level.text = boss ? `${boss.level}级` : '';
    cell.m_c1.selectedIndex = shown && this.model.isBossKilled(shown.type, creature) ? 1 : 0;
    const figure = UiFigure.at(cell.m_model);
    if (!boss) {
      figure.clear();
      return;
    }
    const [scaleX = 1, scaleY = scaleX] = boss.modleScale.split(',').map(Number);
    figure.show(bossLook(boss), { scaleX, scaleY });
  }

  /** The player has clicked the button of the group: claims its reward, or shows where the next boss is. */
  private getFirstReward(): void {
    const { shown } = this;
    if (!shown) return;
    const page = this.m_firstKill.m_c1.selectedIndex;
    if (page === Page.open) this.onGoKillMonster(shown);
    else if (page === Page.claimable) this.claimGroup(shown);
  }

  private claimGroup({ type, firstRewards }: BossRewardRow): void {
    if (!requireRoomFor(firstRewards) || !BossRewardService.ins().claimGroup(type)) return;
    const { m_c1, m_list3 } = this.m_firstKill;
    m_c1.selectedIndex = Page.claimed;
    flyListitemToPackage(m_list3, firstRewards);
    this.scope.once(REFRESH_MS, this.selectNextGroup);
  }

  /** Selects the next group whose reward can be claimed, or else the next one of which no boss was killed. */
  private selectNextGroup(): void {
    const { model, groups } = this;
    const next =
      groups.find(({ type }) => model.getAwardBossRewardState(type) === GroupState.claimable) ??
      groups.find(({ type }) => !model.firstKillBoss.has(type));
    if (next) this.shownType = next.type;
    this.updatePanel();
    this.scrollToGroup();
  }

  /** Opens the window of bosses at the first boss of the group that the player hasn't killed. */
  private onGoKillMonster({ type, creatureIds }: BossRewardRow): void {
    const creature = creatureIds.find((id) => !this.model.isBossKilled(type, id)) ?? creatureIds.at(-1) ?? 0;
    const boss = this.model.getMonsterInfo(creature);
    if (!boss) return;
    const tab = boss.tab - 1;
    const isElite = tab === BossTab.elite;
    const group = isElite ? boss.subTab : BattleBossModel.ins().findBrandedGroup(creature) + 1;
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT, [tab, group, creature, boss.mapId[0]]);
  }

  /** Claims the daily reward. */
  private onClickReward(): void {
    const { m_dailyReward, m_c1, m_list } = this.m_Normal;
    const normalRewards = this.model.getNormalReward()?.normalRewards ?? [];
    if (m_c1.selectedIndex !== Page.claimable || !requireRoomFor(normalRewards)) return;
    if (!BossRewardService.ins().claimDay()) return;
    flyListitemToPackage(m_list, normalRewards);
    m_dailyReward.enabled = false;
    m_c1.selectedIndex = Page.claimed;
    this.scope.once(REFRESH_MS, this.updatePanel);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_BossRewardView.URL]: BossRewardPanel;
  }
}
