import { EnumPlayerAction } from '../../../../core/enums';
import { operationEvents } from '../../../../core/events/operationEvents';
import { TaskEvent } from '../../../../core/events/TaskEvent';
import { GConst } from '../../../../core/GConst';
import { serverNow } from '../../../../core/serverDate';
import { Panel } from '../../../../core/windows/Panel';
import { UI_BossList } from '../../../../gen/Main';
import type { Cell } from '../../../../grid/AStar';
import { type BossRow, spawnRows } from '../../../../model/boss/records';
import { ActMyseflManager } from '../../../../play/actions/ActMyseflManager';
import { BattleBossModel } from '../BattleBossModel';
import { BattleBossService } from '../BattleBossService';
import { isBrandedHuntOn } from '../brandedHunt';

/** The first branded boss of the main task. Each player fights it on a map of his own. */
const OWN_BOSS = { entry: 10_101_002, name: '1转勋章', x: 68, y: 137 };
/** If a boss revives later than announced, the panel waits so long before it asks the server again. */
const RETRY_SECONDS = 2;
const isOwnMap = () => GConst.curSceneId === GConst.PERSON_YAOSHUANG_BOSS;

const { KILL_MONSTER_ENTRYID } = EnumPlayerAction;
const attack = ({ x, y }: Cell, entry: number) =>
  ActMyseflManager.ins().executeAction(KILL_MONSTER_ENTRYID, GConst.curSceneId, x, y, entry);

/**
 * Lists the branded bosses of the map: how many are alive, and when the dead ones revive. A click on one attacks it.
 */
export class BossListPanel extends Panel(UI_BossList) {
  /** The kinds of bosses on the map. Those with the most living bosses come first. */
  private bossArr: readonly BossRow[] = [];
  /** Server second at which the player's own boss revives; 0 while it is alive. */
  private ownRevival = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, row) => {
      if (isOwnMap()) row.setOwn(OWN_BOSS.name, this.ownSecondsLeft);
      else row.setData(this.bossArr[i]);
    };
    this.m_list.listen('clickItem', this, ({ index }) => {
      if (isOwnMap()) attack(OWN_BOSS, OWN_BOSS.entry);
      else this.goTo(this.bossArr[index]);
    });
  }

  override onShown(): void {
    if (isOwnMap()) {
      this.showOwn();
      this.scope.on(TaskEvent.TASK_CAN_SUBMIT, this.showOwn);
      this.scope.loop(1000, this.showOwn);
      return;
    }
    const model = BattleBossModel.ins();
    BattleBossService.ins().askForBosses();
    this.bossArr = model.getYSBossInfo().filter(({ mapId }) => mapId.includes(GConst.curSceneId));
    this.scope.on(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE, this.onCounts);
    this.scope.on(operationEvents.BOSSFIGHT_BOSSBORN_UPDATE, this.fill);
    this.onCounts();
  }

  /** The server has sent the numbers of living bosses. Asks when dead bosses revive, unless that is known already. */
  private onCounts(): void {
    for (const { creatureId } of this.dead) {
      // A time in the past belongs to an earlier death.
      const isKnown = BattleBossModel.ins()
        .getBossKills(creatureId)
        .some(({ birth }) => birth > serverNow());
      if (!isKnown) BattleBossService.ins().askForKills(creatureId);
    }
    this.fill();
  }

  /** The kinds of bosses of which none is alive. Empty until the server has sent the numbers. */
  private get dead(): readonly BossRow[] {
    const isKnown = BattleBossModel.ins().hasCounts(GConst.curSceneId);
    return isKnown ? this.bossArr.filter((boss) => countOf(boss) === 0) : [];
  }

  private fill(): void {
    this.bossArr = [...this.bossArr].sort((a, b) => countOf(b) - countOf(a));
    this.m_list.numItems = this.bossArr.length;
    this.countDown();
  }

  /**
   * Counts down to the next revival, and then asks for the numbers of living bosses. The server sends them by itself
   * only to the player who has killed the boss. Asks again as long as a boss is still dead after its time.
   */
  private countDown(): void {
    const now = serverNow();
    const revivals = this.dead
      .flatMap(({ creatureId }) => BattleBossModel.ins().getBossKills(creatureId))
      .filter(({ map, birth }) => map === GConst.curSceneId && birth > 0)
      .map(({ birth }) => (birth > now ? birth : now + RETRY_SECONDS));
    if (revivals.length === 0) return;
    this.scope.countdown(Math.min(...revivals), this.showTimes, () => BattleBossService.ins().askForCounts());
  }

  private showTimes(): void {
    this.m_list.refresh();
  }

  private goTo({ creatureId }: BossRow): void {
    const map = GConst.curSceneId;
    const cell = BattleBossModel.ins().getYaoShuangPosById(map, creatureId);
    if (cell) attack(cell, creatureId);
  }

  /** Seconds until the player's own boss revives; −1 while it is alive. */
  private get ownSecondsLeft(): number {
    if (isBrandedHuntOn()) return -1;
    return Math.max(this.ownRevival - GConst.MY_LOGIN_INFO.serverTime, 0);
  }

  /** Shows the player's own boss. It is alive until the task is fulfilled, and revives after its usual time. */
  private showOwn(): void {
    if (isBrandedHuntOn()) this.ownRevival = 0;
    else if (this.ownRevival === 0) {
      const spawn = spawnRows().find(
        ({ map, entry }) => map === GConst.curSceneId && entry === OWN_BOSS.entry,
      );
      const seconds = Math.floor((spawn?.refreshTime ?? 0) / 1000);
      this.ownRevival = GConst.MY_LOGIN_INFO.serverTime + seconds;
    }
    this.m_list.numItems = 1;
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_BossList.URL]: BossListPanel;
  }
}

/** How many bosses of a kind are alive on the present map. */
const countOf = (boss: BossRow): number => BattleBossModel.ins().countOn(GConst.curSceneId, boss);
