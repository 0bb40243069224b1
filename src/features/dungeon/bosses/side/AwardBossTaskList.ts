import { ConfigData } from '../../../../core/ConfigData';
import { BossRewardEvent } from '../../../../core/events/BossRewardEvent';
import { GameEvent } from '../../../../core/events/GameEvent';
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { Panel } from '../../../../core/windows/Panel';
import { type UI_OfferTask, UI_OfferTaskList } from '../../../../gen/Main';
import { BossRewardModel } from '../../../../model/boss/BossRewardModel';
import { BattleBossModel } from '../BattleBossModel';
import { huntBoss } from '../huntBoss';

/** Lists the bosses of a bounty. A click on a boss that isn't killed yet takes the player to it. */
export class AwardBossTaskList extends Panel(UI_OfferTaskList) {
  /** Id of the bounty in the table `BossRewardView`. */
  type = 0;
  /** Id of the boss to which the player is going; 0 for none. */
  private hunted = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => this.showBoss(this.bosses[i], cell);
    this.m_list.listen('clickItem', this, ({ index }) => this.hunt(this.bosses[index]));
    this.m_closeBtn.onClick(this, this.hide);
  }

  override onShown(): void {
    this.visible = this.bosses.length > 0;
    this.hunted = BattleBossModel.ins().killBoss;
    this.scope.on(BossRewardEvent.UPDATE_BOSS_REWARD, this.fill);
    this.scope.on(GameEvent.XUNLU_KILL_BOSS, this.onHunt);
    this.fill();
  }

  override onHide(): void {
    this.visible = false;
  }

  private onHunt(boss: number): void {
    this.hunted = boss;
    this.fill();
  }

  /** Ids of the bosses that the player must kill for the bounty. */
  private get bosses(): readonly number[] {
    return ConfigData.ins().BossRewardView[this.type]?.creatureIds ?? [];
  }

  private isKilled(boss: number): boolean {
    return BossRewardModel.ins().isBossKilled(this.type, boss);
  }

  private fill(): void {
    if (this.bosses.every((boss) => this.isKilled(boss))) this.hide();
    else this.m_list.numItems = this.bosses.length;
  }

  private showBoss(boss: number, row: UI_OfferTask): void {
    row.m_bossName.text = ConfigData.ins().Boss[boss]?.name ?? '';
    row.m_c1.selectedIndex = this.isKilled(boss) ? 1 : 0;
    row.m_select.selectedIndex = boss === this.hunted ? 1 : 0;
  }

  /** Attacks a boss on the present map. For other bosses, opens the window that shows their maps. */
  private hunt(id: number): void {
    const boss = ConfigData.ins().Boss[id];
    if (!boss || this.isKilled(id)) return;
    const { curSceneId, WINDOW_MODULE_BOSSFIGHT } = GConst;
    const [map = 0] = boss.mapId;
    if (boss.mapId.includes(curSceneId)) huntBoss(boss, curSceneId);
    else ViewOpenManager.ins().openWindow(WINDOW_MODULE_BOSSFIGHT, [boss.tab - 1, boss.subTab, id, map]);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_OfferTaskList.URL]: AwardBossTaskList;
  }
}
