import { ConfigData, type Table } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { parseList } from '../../core/parseJson';
import { serverNow } from '../../core/serverDate';
import { TimerManager } from '../../core/TimerManager';
import type { Cell } from '../../grid/AStar';
import type { BrandedBoss } from '../../model/boss/records';
import { isPKLootMap } from '../../model/map/mapKinds';
import { PKLootModel } from '../../model/map/PKLootModel';
import { Countdowns } from '../../play/minimap/Countdowns';
import { MapMark } from '../../play/minimap/MapMark';
import type { MapMarks } from '../../play/minimap/MapMarks';
import type { MapLayer, MiniMap2 } from '../../play/minimap/MiniMap2';
import { BOSS_NAME, ICONS, MarkKind, TYPE_COLLECTBOX_ICON2_1 } from '../../play/minimap/marks';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { BattleBossModel } from './bosses/BattleBossModel';
import { BattleBossService } from './bosses/BattleBossService';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** Places that small maps mark: bosses (`type` 1), and places for automatic fights (`type` 2). */
    BossMark: Table<{ mapid: number; type: number; entry: number; x: number; y: number }>;
    /** The bosses of the boss home. `monX` and `monY` are their cells. */
    BossHome: Table<BossHomeRow>;
    /** Bosses and places for automatic fights on the maps that several servers share. */
    KuaFuAFKMonster: Table<{ positionX: number; positionY: number }>;
  }
}

interface BossHomeRow {
  index: number;
  id: number;
  monX: number;
  monY: number;
}

const {
  TYPE_YSBOSS_ICON: ALIVE,
  TYPE_DEAD_YSBOSS_ICON: DEAD,
  TYPE_GUAJI_ICON: AUTO_FIGHT,
  TYPE_COLLECTBOX_ICON2: BOX,
} = MarkKind;

/** The `type` of a boss, both in the table `BossMark` and in the server's list of a shared map. */
const BOSS = 1;
/** The `type` of a boss in the table `PkActivity`. */
const LOOT_BOSS = 1;
/** The lowest `type` of a branded boss. */
const FIRST_BRANDED = 3;
/** The highest `type` of a branded boss. */
const LAST_BRANDED = 14;
/** Ids of the boxes that are marked with the picture of a box. */
const PLAIN_BOXES = [19_010, 19_014];
/** Id of a box that isn't marked. */
const HIDDEN_BOX = 19_011;
/** The `clientType` of a box that is marked even before it appears. */
const ANNOUNCED_BOX = 3;
/** Milliseconds until the next try to draw the boxes if the map isn't ready. */
const BOX_RETRY_MS = 1000;
/** Milliseconds until the next try to draw the bosses of the boss home if the map isn't ready. */
const HOME_RETRY_MS = 100;
const NAME_COLOUR = '#ddccaa';
/** Pixels between a mark and the boss's name. */
const NAME_Y = 12;

/** An entry of the server's list for a map that several servers share. */
interface SharedMapEntry {
  /** Id of the row in `KuaFuAFKMonster`. */
  id: number;
  /** 1 for a boss, 2 for a place for automatic fights. */
  type: number;
  /** 1 if the boss is dead. */
  state: number;
  /** Server second at which a dead boss revives. */
  time: number;
}

const cellOf = ({ monX: x, monY: y }: BossHomeRow): Cell => ({ x, y });

/** Marks bosses, boxes and places for automatic fights on a small map, and shows when dead bosses revive. */
export class BossMarks implements MapLayer {
  /** The marks of bosses from the table `BossMark`, by the boss's id. */
  private readonly tableMarks = new Map<number, MapMark>();
  /** The branded bosses of the map, by the id of their kind. */
  private branded = new Map<number, BrandedBoss[]>();
  /** The map for which the server has sent the branded bosses; 0 for none. They may arrive before the map's picture. */
  private brandedScene = 0;
  /** The kinds of branded bosses that aren't drawn yet. */
  private undrawn: number[] = [];
  /** The marks of branded bosses, by the id of the single boss. */
  private readonly brandedMarks = new Map<number, MapMark>();
  /** The marks of living bosses in the boss home, by their index in the table. */
  private readonly homeAlive = new Map<number, MapMark>();
  /** The marks of dead bosses in the boss home, by their index in the table. */
  private readonly homeDead = new Map<number, MapMark>();
  /** The marks of a map that several servers share. */
  private readonly sharedMarks = new Map<string, MapMark>();
  private readonly countdowns = new Countdowns(() => this.showStates());

  constructor(private readonly map: MiniMap2) {
    map.onEvent(operationEvents.BOSS_MAP_UPDATE, () => this.collectBranded());
    map.onEvent(operationEvents.BOSSFIGHT_BOSSBORN_UPDATE, () => this.showStates());
    map.onEvent(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE, () => this.showStates());
    map.onEvent(GameEvent.COLLECTION_BOX_UPDATE, () => this.showBoxes());
    map.onEvent(GameEvent.BOSS_HOME_DATA, (text) => this.showHome(text));
    map.onEvent(SceneEvent.CROSS_GUAJI_DATA, (text) => this.showSharedMap(text));
  }

  /** The player comes to a map: draws the bosses and places from the table, and the boxes that are known. */
  enter(): void {
    const scene = GConst.curSceneId;
    if (this.brandedScene === scene) this.collectBranded();
    else this.brandedScene = 0;
    // The marks of the boss home and of shared maps come from the server, not from the table.
    if (scene === GConst.SCENE_BOSS_HOME || GConst.SCENE_CROSS_GUAJI_ARR.includes(scene)) return;
    this.showBoxes();
    for (const row of Object.values(ConfigData.ins().BossMark)) {
      if (row.mapid !== scene) continue;
      if (row.type === BOSS) this.map.request('bossMark', () => this.drawBoss(row));
      else this.map.request('hangUp', () => this.drawAutoFightPlace(row));
    }
  }

  /** Shows which bosses of the table are dead, and when they revive. */
  showStates(): void {
    const now = serverNow();
    for (const [entry, mark] of this.tableMarks) {
      for (const { map, birth } of BattleBossModel.ins().getBossKills(entry)) {
        if (map !== GConst.curSceneId) continue;
        const isDead = birth > now;
        mark.show(ICONS[isDead ? DEAD : ALIVE]);
        if (isDead) this.countDown(mark, birth);
      }
    }
  }

  /** The server has sent where the branded bosses are. `drawNext` draws them. */
  collectBranded(): void {
    this.brandedScene = GConst.curSceneId;
    this.branded = new Map();
    for (const boss of BattleBossModel.ins().getBrandedBosses(GConst.curSceneId)) {
      const type = BattleBossModel.ins().getBossDataByBossID(boss.entryId)?.type ?? 0;
      if (type < FIRST_BRANDED || type > LAST_BRANDED) continue;
      const sameKind = this.branded.get(boss.entryId);
      if (sameKind) sameKind.push(boss);
      else this.branded.set(boss.entryId, [boss]);
    }
    this.undrawn = [...this.branded.keys()];
  }

  /** Runs for every frame. Draws the branded bosses of one kind. */
  drawNext(): void {
    const entry = this.undrawn.shift();
    if (entry === undefined) return;
    const { marks, hasTexts } = this.map;
    const name = BattleBossModel.ins().getBossDataByBossID(entry)?.listName ?? '';
    for (const { id, px: x, py: y, revivalTime } of this.branded.get(entry) ?? []) {
      let mark = this.brandedMarks.get(id);
      if (!mark) {
        mark = marks.put(MapMark.take().show(ICONS[ALIVE]), { x, y }, true);
        this.brandedMarks.set(id, mark);
      }
      if (hasTexts) mark.write(BOSS_NAME, name, NAME_COLOUR, NAME_Y);
      this.countDown(mark, Math.max(revivalTime, serverNow()), true);
    }
  }

  /** Draws the boxes and bosses of a loot map, also those that haven't appeared yet. */
  showBoxes(): void {
    if (!isPKLootMap()) return;
    const { map } = this;
    if (!map.isMyDataOver || !BaseSceneManager.isLoaded) {
      TimerManager.once(BOX_RETRY_MS, this, this.showBoxes);
      return;
    }
    const { mapBox, refreshData } = PKLootModel.ins();
    const boxes = [...mapBox.values()];
    map.clearWaiting('box');
    const keys = [...boxes.map(({ uid }) => uid), ...this.tableMarks.keys()];
    map.marks.keepOnly([BOX, ALIVE, DEAD], new Set(keys.map(String)));
    for (const box of boxes) this.drawBox(box);
    for (const { id } of refreshData.values()) this.drawExpected(id);
  }

  /**
   * Draws the bosses of the boss home. `text` is the server's list of those that are alive, by their keys in the table.
   */
  showHome(text: string): void {
    if (!this.map.isMyDataOver) {
      TimerManager.once(HOME_RETRY_MS, this, this.showHome, [text]);
      return;
    }
    const living = new Set(parseList(text)?.map(Number));
    for (const [key, row] of Object.entries(ConfigData.ins().BossHome)) {
      if (living.has(Number(key))) this.map.request('homeAlive', () => this.drawHomeAlive(row));
      else this.map.request('homeDead', () => this.drawHomeDead(row));
    }
  }

  /** Draws the server's list for a map that several servers share. It replaces the marks of an older list. */
  showSharedMap(text: string): void {
    if (!text) return;
    this.clearSharedMap();
    this.map.clearWaiting('crossHangUp');
    for (const entry of parseList(text) ?? [])
      this.map.wait('crossHangUp', () => this.drawSharedEntry(entry as unknown as SharedMapEntry));
  }

  /** The player leaves the map: removes all marks. */
  clear(): void {
    TimerManager.clearAll(this);
    this.countdowns.clear();
    this.tableMarks.clear();
    this.branded.clear();
    this.undrawn = [];
    for (const list of [this.brandedMarks, this.homeAlive, this.homeDead]) {
      for (const mark of list.values()) mark.recycle();
      list.clear();
    }
    this.clearSharedMap();
  }

  /** Draws a boss of the table, and asks the server whether it is alive. */
  private drawBoss(row: { entry: number; x: number; y: number }): void {
    const mark = this.map.marks.add(ALIVE, row.entry, row, { onTop: true });
    if (!mark) return;
    this.tableMarks.set(row.entry, mark);
    BattleBossService.ins().askForKills(row.entry);
  }

  private drawAutoFightPlace(row: { entry: number; x: number; y: number }): void {
    this.map.marks.add(AUTO_FIGHT, row.entry, row, { onTop: true });
  }

  /** Draws a box or boss that is on the loot map. */
  private drawBox(box: { entry: number; uid: number; x: number; y: number }): void {
    const row = Object.values(ConfigData.ins().PkActivity).find(({ monsterId }) => monsterId === box.entry);
    if (PLAIN_BOXES.includes(box.entry)) this.requestBox(BOX, box.uid, box);
    else if (row?.type === LOOT_BOSS && box.entry !== HIDDEN_BOX)
      this.requestBox(ALIVE, box.uid, box, { onTop: true });
  }

  /** Draws a box or boss that will appear on the loot map. `id` is its row in `PkActivity`. */
  private drawExpected(id: number): void {
    const row = ConfigData.ins().PkActivity[id];
    if (row?.type === LOOT_BOSS) this.requestBox(DEAD, id, row, { onTop: true });
    else if (row?.clientType === ANNOUNCED_BOX)
      this.requestBox(BOX, id, row, { onTop: true, icon: TYPE_COLLECTBOX_ICON2_1 });
  }

  private requestBox(...mark: Parameters<MapMarks['add']>): void {
    this.map.request('box', () => void this.map.marks.add(...mark));
  }

  private drawHomeAlive(row: BossHomeRow): void {
    if (this.homeAlive.has(row.index)) return;
    const mark = MapMark.take().show(ICONS[ALIVE]);
    this.homeAlive.set(row.index, this.map.marks.put(mark, cellOf(row), true));
  }

  /** Marks a boss of the boss home as dead. The mark that it had while it was alive gets another picture. */
  private drawHomeDead(row: BossHomeRow): void {
    const aliveMark = this.homeAlive.get(row.index);
    this.homeAlive.delete(row.index);
    const oldDeadMark = this.homeDead.get(row.index);
    if (oldDeadMark && !aliveMark) return;
    oldDeadMark?.recycle();
    const mark = aliveMark ?? this.map.marks.put(MapMark.take(), cellOf(row), true);
    this.homeDead.set(row.index, mark.show(ICONS[DEAD]));
  }

  private drawSharedEntry({ id, type, state, time }: SharedMapEntry): void {
    const row = ConfigData.ins().KuaFuAFKMonster[id];
    if (!row) return;
    const cell = { x: row.positionX, y: row.positionY };
    const isBoss = type === BOSS;
    const isDead = isBoss && state === 1;
    const bossIcon = ICONS[isDead ? DEAD : ALIVE];
    const icon = isBoss ? bossIcon : ICONS[AUTO_FIGHT];
    const mark = this.map.marks.put(MapMark.take().show(icon), cell, true);
    this.sharedMarks.set(`${id}_${cell.x}_${cell.y}`, mark);
    if (isDead && Math.floor(time - serverNow()) > 0) this.countDown(mark, time);
  }

  private clearSharedMap(): void {
    for (const mark of this.sharedMarks.values()) {
      this.countdowns.forget(mark);
      mark.recycle();
    }
    this.sharedMarks.clear();
  }

  /** Shows at a mark how long it takes until the boss revives. `ends` is in the server's seconds. */
  private countDown(mark: MapMark, ends: number, isBranded = false): void {
    if (this.map.hasTexts) this.countdowns.add(mark, ends, isBranded);
  }
}
