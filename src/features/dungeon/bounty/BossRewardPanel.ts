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
import { flyListitemToPackage, requireRoomFor, showRewards } from '../../../ui/rewards';
import { BattleBossModel, BossTab } from '../bosses/BattleBossModel';
import { BossRewardService } from './BossRewardService';

/** Pages of the reward of a group, and of that of the day. */
const Page = { open: 0, claimable: 1, taken: 2 } as const;
const CLAIMABLE = 1;
/** Until the server has told what a claim changed. */
const LOOK_MS = 500;

/** What killing bosses pays: today's number, and each group whose bosses have all fallen once. */
export class BossRewardPanel extends Panel(UI_BossRewardView) {
  private readonly model = BossRewardModel.ins();
  private groups: readonly BossRewardRow[] = [];
  /** The group that is seen, also when the panel opens again. */
  private shownType = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_bossbtnlist.itemRenderer = (i, cell) => this.showGroup(this.groups[i], cell as UI_TabButton002);
    this.m_bossAni.itemRenderer = (i, cell) => this.showBoss(i, cell as UI_BossModel);
    this.m_bossbtnlist.listen('clickItem', this, () => {
      this.shownType = this.groups[this.m_bossbtnlist.selectedIndex]?.type ?? 0;
      this.showShown();
    });
    this.m_firstKill.m_getReward.onClick(this, this.getFirstReward);
    this.m_Normal.m_dailyReward.onClick(this, this.onClickReward);
  }

  override onShown(data?: unknown): void {
    this.scope.on(BossRewardEvent.UPDATE_BOSS_REWARD, this.updatePanel);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.updatePanel);
    const asked = (data as { subTab?: number } | null | undefined)?.subTab;
    const { ConBossList: groups } = this.model;
    if (asked !== undefined) this.shownType = groups.find(({ sort }) => sort === asked + 1)?.type ?? 0;
    this.updatePanel();
    this.m_bossbtnlist.scrollTo(Math.max(this.m_bossbtnlist.selectedIndex, 0));
  }

  private get shown(): BossRewardRow | undefined {
    return this.groups.find(({ type }) => type === this.shownType) ?? this.groups[0];
  }

  private updatePanel(): void {
    this.showDay();
    this.groups = this.model.ConBossList;
    this.m_bossbtnlist.numItems = this.groups.length;
    this.showShown();
  }

  private showDay(): void {
    const { model } = this;
    const { m_bossPGB, m_progress, m_dailyReward, m_c1, m_list } = this.m_Normal;
    const { number = 0, normalRewards = [] } = model.getNormalReward() ?? {};
    m_bossPGB.max = number;
    m_bossPGB.value = Math.min(model.normalReward, number);
    m_progress.text = `${Math.min(model.normalReward, number)}/${number}`;
    m_c1.selectedIndex = model.isNormalRed()
      ? Page.claimable
      : model.hasNormalReward
        ? Page.taken
        : Page.open;
    m_dailyReward.enabled = model.isNormalRed();
    showRewards(m_list, normalRewards);
  }

  private showGroup({ type, name, creatureIds }: BossRewardRow, cell: UI_TabButton002): void {
    const killed = this.model.firstKillBoss.get(type)?.killed.length ?? 0;
    cell.title = `${name}(${killed}/${creatureIds.length})`;
    cell.m_isred.selectedIndex = this.model.getAwardBossRewardState(type) === GroupState.claimable ? 1 : 0;
  }

  /** The bosses and the reward of the group that is seen. */
  private showShown(): void {
    const { shown } = this;
    this.m_bossbtnlist.selectedIndex = shown ? this.groups.indexOf(shown) : -1;
    this.m_bossAni.numItems = shown?.creatureIds.length ?? 0;
    const { m_c1, m_list3, m_effModel, m_getReward } = this.m_firstKill;
    showRewards(m_list3, shown?.firstRewards ?? []);
    const state = shown ? this.model.getAwardBossRewardState(shown.type) : GroupState.open;
    const isClaimable = state === GroupState.claimable;
    m_c1.selectedIndex = isClaimable ? Page.claimable : state === GroupState.taken ? Page.taken : Page.open;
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
    const [scaleX = 1, scaleY = scaleX] = boss?.modleScale.split(',').map(Number) ?? [];
    if (boss) figure.show(bossLook(boss), { scaleX, scaleY });
    else figure.clear();
  }

  private getFirstReward(): void {
    const { shown } = this;
    if (!shown) return;
    const { m_c1, m_list3 } = this.m_firstKill;
    if (m_c1.selectedIndex === Page.open) {
      this.onGoKillMonster(shown);
    } else if (m_c1.selectedIndex === Page.claimable && requireRoomFor(shown.firstRewards)) {
      if (!BossRewardService.ins().claimGroup(shown.type)) return;
      m_c1.selectedIndex = Page.taken;
      flyListitemToPackage(m_list3, shown.firstRewards);
      this.scope.once(LOOK_MS, this.goOn);
    }
  }

  /** Turns to the next group that pays, or else to one where nobody has fallen. */
  private goOn(): void {
    const { model, groups } = this;
    const next =
      groups.find(({ type }) => model.getAwardBossRewardState(type) === GroupState.claimable) ??
      groups.find(({ type }) => !model.firstKillBoss.has(type));
    if (next) this.shownType = next.type;
    this.updatePanel();
    this.m_bossbtnlist.scrollTo(Math.max(this.m_bossbtnlist.selectedIndex, 0));
  }

  /** Shows the first boss of the group that still lives, in the hall of bosses. */
  private onGoKillMonster({ type, creatureIds }: BossRewardRow): void {
    const creature = creatureIds.find((id) => !this.model.isBossKilled(type, id)) ?? creatureIds.at(-1) ?? 0;
    const boss = this.model.getMonsterInfo(creature);
    if (!boss) return;
    const tab = boss.tab - 1;
    const group = tab === BossTab.elite ? boss.subTab : brandedGroup(creature);
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT, [tab, group, creature, boss.mapId[0]]);
  }

  private onClickReward(): void {
    const { m_dailyReward, m_c1, m_list } = this.m_Normal;
    const { normalRewards = [] } = this.model.getNormalReward() ?? {};
    if (m_c1.selectedIndex !== Page.claimable || !requireRoomFor(normalRewards)) return;
    if (!BossRewardService.ins().claimDay()) return;
    flyListitemToPackage(m_list, normalRewards);
    m_dailyReward.enabled = false;
    m_c1.selectedIndex = Page.taken;
    this.scope.once(LOOK_MS, this.updatePanel);
  }
}

/** The place of a boss's group among the branded, counted from 1. */
function brandedGroup(creature: number): number {
  const groups = BattleBossModel.ins().ysBoss;
  return groups.findIndex((bosses) => bosses.some(({ creatureId }) => creatureId === creature)) + 1 || 1;
}
