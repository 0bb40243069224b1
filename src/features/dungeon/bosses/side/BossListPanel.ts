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
import type { ItemClick } from '../../../../toolkit';
import { BattleBossModel } from '../BattleBossModel';
import { BattleBossService } from '../BattleBossService';
import { isBrandedHuntOn } from '../brandedHunt';
import type { BossTargetItem } from './BossTargetItem';

/** The first branded boss, which everybody has for himself. */
const OWN_BOSS = { entry: 10_101_002, name: '1转勋章', x: 68, y: 137 };
/** A server that is late isn't asked more often. */
const LOOK_SECONDS = 2;
const isOwnMap = () => GConst.curSceneId === GConst.PERSON_YAOSHUANG_BOSS;

const { KILL_MONSTER_ENTRYID } = EnumPlayerAction;
const strike = ({ x, y }: Cell, entry: number) =>
  ActMyseflManager.ins().executeAction(KILL_MONSTER_ENTRYID, GConst.curSceneId, x, y, entry);

/** The branded bosses of the map: how many live, and when the others return. A click goes to one. */
export class BossListPanel extends Panel(UI_BossList) {
  private bossArr: readonly BossRow[] = [];
  /** When the own boss lives again; 0 while it does. */
  private ownReturns = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => {
      const row = cell as BossTargetItem;
      if (isOwnMap()) row.setOwn(OWN_BOSS.name, this.ownLeft);
      else row.setData(this.bossArr[i]);
    };
    this.m_list.listen<ItemClick>('clickItem', this, ({ index }) => {
      if (isOwnMap()) strike(OWN_BOSS, OWN_BOSS.entry);
      else this.goTo(this.bossArr[index]);
    });
  }

  override onShown(): void {
    const { scope } = this;
    if (isOwnMap()) {
      this.showOwn();
      scope.on(TaskEvent.TASK_CAN_SUBMIT, this.showOwn);
      scope.loop(1000, this.showOwn);
      return;
    }
    const model = BattleBossModel.ins();
    BattleBossService.ins().askForBosses();
    this.bossArr = model.getYSBossInfo().filter(({ mapId }) => mapId.includes(GConst.curSceneId));
    scope.on(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE, this.showCounts);
    scope.on(operationEvents.BOSSFIGHT_BOSSBORN_UPDATE, this.fill);
    this.showCounts();
  }

  /** When the dead return is asked for, and again for the next death: the time held for the last one is over. */
  private showCounts(): void {
    const model = BattleBossModel.ins();
    const dead = model.hasCounts(GConst.curSceneId) ? this.bossArr.filter((boss) => countOf(boss) === 0) : [];
    for (const boss of dead)
      if (!model.getBossKills(boss.creatureId).some(({ birth }) => birth > serverNow()))
        BattleBossService.ins().askForKills(boss.creatureId);
    this.fill();
  }

  private fill(): void {
    this.bossArr = [...this.bossArr].sort((a, b) => countOf(b) - countOf(a));
    this.m_list.numItems = this.bossArr.length;
    this.awaitReturns();
  }

  /** That one lives again is told to nobody who hasn't slain it: it is asked for, until it does. */
  private awaitReturns(): void {
    const model = BattleBossModel.ins();
    const births = this.bossArr
      .filter((boss) => countOf(boss) === 0)
      .flatMap(({ creatureId }) => model.getBossKills(creatureId))
      .flatMap(({ map, birth }) => (map === GConst.curSceneId && birth > 0 ? birth + 1 : []));
    if (births.length === 0) return;
    const next = Math.max(Math.min(...births), serverNow() + LOOK_SECONDS);
    this.scope.countdown(next, this.showTimes, () => BattleBossService.ins().askForCounts());
  }

  private showTimes(): void {
    this.m_list.refresh();
  }

  private goTo({ creatureId }: BossRow): void {
    const map = GConst.curSceneId;
    const cell = BattleBossModel.ins().getYaoShuangPosById(map, creatureId);
    if (cell) strike(cell, creatureId);
  }

  /** Seconds until the own boss returns; −1 while it lives. */
  private get ownLeft(): number {
    if (isBrandedHuntOn()) return -1;
    return Math.max(this.ownReturns - GConst.MY_LOGIN_INFO.serverTime, 0);
  }

  private showOwn(): void {
    if (isBrandedHuntOn()) this.ownReturns = 0;
    else if (!this.ownReturns) {
      const spawn = spawnRows().find(
        ({ map, entry }) => map === GConst.curSceneId && entry === OWN_BOSS.entry,
      );
      this.ownReturns = GConst.MY_LOGIN_INFO.serverTime + Math.floor((spawn?.refreshTime ?? 0) / 1000);
    }
    this.m_list.numItems = 1;
  }
}

const countOf = (boss: BossRow): number => BattleBossModel.ins().countOn(GConst.curSceneId, boss);
