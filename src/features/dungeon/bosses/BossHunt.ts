/*
 * Carries a journey to a boss across changes of map, by means of stored targets, events and
 * timers. goTo stores the target and then attacks at once, walks on from the main city, or first
 * returns to that city. Frame loops then look for the expected map until it has loaded, and a
 * short delay precedes the next step. Each attack takes its target out of the fields before it
 * starts, so one target leads to one attack. The boss of the window has its own pair of fields,
 * which a change of map checks.
 */
import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { BattleBossEvent } from '../../../core/events/BattleBossEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import type { Cell } from '../../../grid/AStar';
import type { BossFightMapRow, BossRow } from '../../../model/boss/records';
import { bossVisit } from '../../../model/task/bossVisit';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { MapManager } from '../../../play/MapManager';
import { BattleBossModel, BossTab } from './BattleBossModel';

const LOOK_FRAMES = 2;
/**
 * Milliseconds between seeing that a map has loaded and acting on it, both in the main city and on
 * the boss's map.
 */
const SET_OFF_MS = 300;
const ARRIVED_MS = 500;

const { KILL_MONSTER_ENTRYID, TEXTLINK_TRACE_NPC, EXECUTE_ACTION_TRANSIT } = EnumPlayerAction;
const act = (...action: Parameters<ActMyseflManager['executeAction']>) =>
  ActMyseflManager.ins().executeAction(...action);

/** Brings the player to a boss: over the main city if need be, and through whoever leads to its map. */
export class BossHunt extends BaseClass {
  /** The boss to be attacked when the player comes to its map; 0 for none. */
  targetId = 0;
  /**
   * goTo sets this together with targetId and forget clears both; isOn needs both to be above 0.
   */
  targetMap = 0;
  /** The same for the boss that the window was opened for. */
  targetBoss = 0;
  targetBossMap = 0;
  /** Whose way leads through the main city. */
  private boundFor = 0;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(GameEvent.TO_KILL_BOSS, this, this.awaitMap);
    bus.register(BattleBossEvent.TO_NPC_IN_MAP, this, this.awaitCity);
    bus.register(BattleBossEvent.TO_PORT_IN_MAP, this, this.awaitCity);
    bus.register(GameEvent.CHANGE_MAP, this, this.onMap);
    bus.register(GameEvent.XUNLU_KILL_BOSS, this, (target) => {
      BattleBossModel.ins().killBoss = target[0];
    });
  }

  get isOn(): boolean {
    return this.targetId > 0 && this.targetMap > 0;
  }

  /** Sets off to a boss on one of its maps. */
  goTo(boss: BossRow, { mapId, transId }: Pick<BossFightMapRow, 'mapId' | 'transId'>): void {
    this.targetId = boss.creatureId;
    this.targetMap = mapId;
    bossVisit.targetMap = mapId;
    if (GConst.curSceneId === mapId) {
      this.attack(boss);
      return;
    }
    if (GConst.curSceneId === GConst.SCENE_MAIN_CITY) {
      bossVisit.clickTab = true;
      // A transId of [3] starts the walk. An empty list counts as 0, and the player stays where he
      // is with the target still stored.
      if ((transId[0] ?? 0) > 0) this.walkFromCity(mapId);
      return;
    }
    MapManager.ins().returnHome();
    // Kept apart from targetMap because walkOn uses it up in the city, while the target must last
    // until the attack.
    this.boundFor = mapId;
    const event = this.guideTo(mapId) ? BattleBossEvent.TO_NPC_IN_MAP : BattleBossEvent.TO_PORT_IN_MAP;
    Observer.ins().notify(event);
  }

  /** The townsperson who leads to a map has the number of the first map of its group. */
  private guideTo(map: number) {
    return ConfigData.ins.CreatureNpc[this.firstOf(map)];
  }

  /**
   * Maps with the same sign form a group, and the first one in the table's order stands for it. A
   * map without a row stands for itself.
   */
  private firstOf(map: number): number {
    return BattleBossModel.ins().getMapList(map)[0]?.mapId ?? map;
  }

  /**
   * Prefers the NPC who leads to the map. Without one, it takes the last portal in the table that
   * goes from the city to the group's first map, and does nothing if there is no such portal.
   */
  private walkFromCity(map: number): void {
    const city = GConst.SCENE_MAIN_CITY;
    const boss = [BattleBossModel.ins().isGotoBoss(map)];
    const npc = this.guideTo(map);
    if (npc) {
      act(TEXTLINK_TRACE_NPC, city, npc.x, npc.y, npc.id, 0, null, boss);
      return;
    }
    const ports = Object.values(ConfigData.ins.WorldMapJump);
    const port = ports.findLast(
      ({ screenId, jScreenId }) => screenId === city && jScreenId === this.firstOf(map),
    );
    if (port) act(EXECUTE_ACTION_TRANSIT, city, port.repopX, port.repopY, port.entry, 0, null, boss);
  }

  private attack({ tab, creatureId }: BossRow): void {
    const model = BattleBossModel.ins();
    const map = this.targetMap;
    // Rows count tabs from 1 and the window from 0: a branded row has tab 2, and 2 − 1 equals
    // BossTab.branded. Branded bosses are looked up among the living ones, others by the nearest
    // spawn.
    const cell =
      tab - 1 === BossTab.branded
        ? model.getYaoShuangPosById(map, creatureId)
        : model.getMonsterPosById(map, creatureId);
    this.forget();
    if (cell) this.strike(map, cell, creatureId);
  }

  private strike(map: number, { x, y }: Cell, entry: number): void {
    OnHookManager.ins.stop();
    act(KILL_MONSTER_ENTRYID, map, x, y, entry);
  }

  private forget(): void {
    this.targetId = this.targetMap = 0;
  }

  private awaitMap(): void {
    TimerManager.frameLoop(LOOK_FRAMES, this, this.lookForMap);
  }

  private lookForMap(): void {
    if (!this.isOn) TimerManager.clear(this, this.lookForMap);
    // The id alone isn't enough: the map must also have finished loading. Until then the loop goes
    // on, unless the target has been cleared.
    if (!this.isOn || GConst.curSceneId !== this.targetMap || !MapManager.ins().loadOver) return;
    TimerManager.clear(this, this.lookForMap);
    OnHookManager.ins.stop();
    Observer.ins().notify(GameEvent.XUNLU_KILL_BOSS, [[this.targetId]]);
    TimerManager.once(SET_OFF_MS, this, this.strikeTarget);
  }

  private strikeTarget(): void {
    // Both values are copied first because forget sets the fields to 0. If the target was dropped
    // during the delay, the id is 0 and no attack follows.
    const { targetId, targetMap } = this;
    this.forget();
    if (targetId)
      this.strike(targetMap, BattleBossModel.ins().getMonsterPosById(targetMap, targetId), targetId);
  }

  private awaitCity(): void {
    TimerManager.frameLoop(LOOK_FRAMES, this, this.lookForCity);
  }

  private lookForCity(): void {
    if (GConst.curSceneId !== GConst.SCENE_MAIN_CITY || !MapManager.ins().loadOver) return;
    TimerManager.clear(this, this.lookForCity);
    TimerManager.once(SET_OFF_MS, this, this.walkOn);
  }

  private walkOn(): void {
    const map = this.boundFor;
    this.boundFor = 0;
    if (!map) return;
    bossVisit.clickTab = true;
    this.walkFromCity(map);
  }

  private onMap(): void {
    if (this.targetBoss && this.targetBossMap === GConst.curSceneId)
      TimerManager.once(ARRIVED_MS, this, this.strikeAsked);
  }

  private strikeAsked(): void {
    const { targetBoss, targetBossMap } = this;
    this.targetBoss = this.targetBossMap = 0;
    // Drops the target of goTo too, so that a waiting lookForMap or strikeTarget finds none and
    // doesn't start a second attack.
    this.forget();
    if (targetBoss)
      this.strike(
        targetBossMap,
        BattleBossModel.ins().getMonsterPosById(targetBossMap, targetBoss),
        targetBoss,
      );
  }
}
