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
import type { MapLayer, MiniMap2 } from '../../play/minimap/MiniMap2';
import { BOSS_NAME, ICONS, MarkKind, TYPE_COLLECTBOX_ICON2_1 } from '../../play/minimap/marks';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { BattleBossModel } from './bosses/BattleBossModel';
import { BattleBossService } from './bosses/BattleBossService';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** Bosses (`type` 1) and places to fight by itself (2). */
    BossMark: Table<{ mapid: number; type: number; entry: number; x: number; y: number }>;
    BossHome: Table<{ index: number; id: number; monX: number; monY: number }>;
    KuaFuAFKMonster: Table<{ positionX: number; positionY: number }>;
  }
}

const {
  TYPE_YSBOSS_ICON: ALIVE,
  TYPE_DEAD_YSBOSS_ICON: DEAD,
  TYPE_GUAJI_ICON: HANG_UP,
  TYPE_COLLECTBOX_ICON2: BOX,
} = MarkKind;

const BOSS = 1;
const BOSS_BOX = 1;
/** Kinds of bosses that wear a brand. */
const [FIRST_BRANDED, LAST_BRANDED] = [3, 14];
const PLAIN_BOXES = [19_010, 19_014];
const UNSEEN_BOX = 19_011;
const REFRESHING_BOX = 3;
const BOX_RETRY_MS = 1000;
const HOME_RETRY_MS = 100;
const NAME_COLOUR = '#ddccaa';
const NAME_Y = 12;

interface HangUpEntry {
  id: number;
  /** 1 a boss, 2 a place to fight by itself. */
  type: number;
  /** 1 when the boss is dead. */
  state: number;
  time: number;
}

const atHome = ({ monX: x, monY: y }: { monX: number; monY: number }): Cell => ({ x, y });

/** The bosses and boxes on a small map, and how long they stay away. */
export class BossMarks implements MapLayer {
  /** Of the table, by entry. */
  private readonly fixed = new Map<number, MapMark>();
  /** Branded bosses of the scene by entry, and the entries still to be drawn. */
  private branded = new Map<number, BrandedBoss[]>();
  /** For which scene they were told; its picture may come later. */
  private brandedScene = 0;
  private toDraw: number[] = [];
  private readonly brandedMarks = new Map<number, MapMark>();
  /** Of the boss home, by index. */
  private readonly homeAlive = new Map<number, MapMark>();
  private readonly homeDead = new Map<number, MapMark>();
  private readonly crossServer = new Map<string, MapMark>();
  private readonly countdowns = new Countdowns(() => this.showStates());

  constructor(private readonly map: MiniMap2) {
    map.onEvent(operationEvents.BOSS_MAP_UPDATE, () => this.takeBranded());
    map.onEvent(operationEvents.BOSSFIGHT_BOSSBORN_UPDATE, () => this.showStates());
    map.onEvent(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE, () => this.showStates());
    map.onEvent(GameEvent.COLLECTION_BOX_UPDATE, () => this.showBoxes());
    map.onEvent(GameEvent.BOSS_HOME_DATA, (text) => this.showHome(text));
    map.onEvent(SceneEvent.CROSS_GUAJI_DATA, (text) => this.showCrossServer(text));
  }

  /** Draws the table's bosses and places of a scene, and the boxes that are known. */
  enter(): void {
    const scene = GConst.curSceneId;
    if (this.brandedScene === scene) this.takeBranded();
    else this.brandedScene = 0;
    if (scene === GConst.SCENE_BOSS_HOME || GConst.SCENE_CROSS_GUAJI_ARR.includes(scene)) return;
    this.showBoxes();
    const { marks } = this.map;
    // Whoever has left before the picture came takes nothing along.
    const isHere = () => GConst.curSceneId === scene;
    for (const row of Object.values(ConfigData.ins().BossMark)) {
      if (row.mapid !== scene) continue;
      if (row.type !== BOSS) {
        this.map.request(
          'hangUp',
          () => void (isHere() && marks.add(HANG_UP, row.entry, row, { onTop: true })),
        );
        continue;
      }
      this.map.request('bossMark', () => {
        const mark = isHere() && marks.add(ALIVE, row.entry, row, { onTop: true });
        if (!mark) return;
        this.fixed.set(row.entry, mark);
        BattleBossService.ins().askForFalls(row.entry);
      });
    }
  }

  /** It is known of some bosses whether they live. */
  showStates(): void {
    const now = serverNow();
    for (const [entry, mark] of this.fixed) {
      for (const { map, birth } of BattleBossModel.ins().getBossKills(entry)) {
        if (map !== GConst.curSceneId) continue;
        mark.show(ICONS[birth > now ? DEAD : ALIVE]);
        if (birth > now) this.count(mark, birth);
      }
    }
  }

  /** It is known where the branded bosses are. */
  takeBranded(): void {
    this.brandedScene = GConst.curSceneId;
    this.branded = new Map();
    for (const boss of BattleBossModel.ins().getBrandedBosses(GConst.curSceneId)) {
      const type = BattleBossModel.ins().getBossDataByBossID(boss.entryId)?.type ?? 0;
      if (type < FIRST_BRANDED || type > LAST_BRANDED) continue;
      const others = this.branded.get(boss.entryId);
      if (others) others.push(boss);
      else this.branded.set(boss.entryId, [boss]);
    }
    this.toDraw = [...this.branded.keys()];
  }

  /** Draws the bosses of one entry; each frame takes one. */
  drawNext(): void {
    const entry = this.toDraw.shift();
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
      this.count(mark, Math.max(revivalTime, serverNow()), true);
    }
  }

  /** The boxes of the map on which players rob each other. */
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
    const kept = [...boxes.map(({ uid }) => uid), ...this.fixed.keys()];
    map.marks.keepOnly([BOX, ALIVE, DEAD], new Set(kept.map(String)));
    const draw = (...mark: Parameters<typeof map.marks.add>) =>
      map.request('box', () => void map.marks.add(...mark));
    const rows = Object.values(ConfigData.ins().PkActivity);
    for (const box of boxes) {
      const isBoss = rows.find(({ monsterId }) => monsterId === box.entry)?.type === BOSS_BOX;
      if (PLAIN_BOXES.includes(box.entry)) draw(BOX, box.uid, box);
      else if (isBoss && box.entry !== UNSEEN_BOX) draw(ALIVE, box.uid, box, { onTop: true });
    }
    for (const { id } of refreshData.values()) {
      const row = ConfigData.ins().PkActivity[id];
      if (row?.type === BOSS_BOX) draw(DEAD, id, row, { onTop: true });
      else if (row?.clientType === REFRESHING_BOX)
        draw(BOX, id, row, { onTop: true, icon: TYPE_COLLECTBOX_ICON2_1 });
    }
  }

  /** Which bosses of the boss home live: a list of the table's keys. */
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

  /** The bosses and places of a map that several servers share; a new list replaces the old one. */
  showCrossServer(text: string): void {
    if (!text) return;
    this.clearCrossServer();
    this.map.clearWaiting('crossHangUp');
    for (const entry of parseList(text) ?? [])
      this.map.wait('crossHangUp', () => this.drawCrossServer(entry as unknown as HangUpEntry));
  }

  /** Another map begins. */
  clear(): void {
    TimerManager.clearAll(this);
    this.countdowns.clear();
    this.fixed.clear();
    this.branded.clear();
    this.toDraw = [];
    for (const list of [this.brandedMarks, this.homeAlive, this.homeDead]) {
      for (const mark of list.values()) mark.recycle();
      list.clear();
    }
    this.clearCrossServer();
  }

  private drawHomeAlive(row: { index: number; monX: number; monY: number }): void {
    if (this.homeAlive.has(row.index)) return;
    const mark = MapMark.take().show(ICONS[ALIVE]);
    this.homeAlive.set(row.index, this.map.marks.put(mark, atHome(row), true));
  }

  /** One that was seen alive changes its picture; when it lives again, a new mark covers that one. */
  private drawHomeDead(row: { index: number; monX: number; monY: number }): void {
    const alive = this.homeAlive.get(row.index);
    this.homeAlive.delete(row.index);
    const before = this.homeDead.get(row.index);
    if (before && alive) before.recycle();
    else if (before) return;
    const mark = alive ?? this.map.marks.put(MapMark.take(), atHome(row), true);
    this.homeDead.set(row.index, mark.show(ICONS[DEAD]));
  }

  private drawCrossServer({ id, type, state, time }: HangUpEntry): void {
    const row = ConfigData.ins().KuaFuAFKMonster[id];
    if (!row) return;
    const cell = { x: row.positionX, y: row.positionY };
    const isDead = type === BOSS && state === 1;
    const icon = ICONS[type === BOSS ? (isDead ? DEAD : ALIVE) : HANG_UP];
    const mark = this.map.marks.put(MapMark.take().show(icon), cell, true);
    this.crossServer.set(`${id}_${cell.x}_${cell.y}`, mark);
    if (isDead && Math.floor(time - serverNow()) > 0) this.count(mark, time);
  }

  private clearCrossServer(): void {
    for (const mark of this.crossServer.values()) {
      this.countdowns.forget(mark);
      mark.recycle();
    }
    this.crossServer.clear();
  }

  private count(mark: MapMark, ends: number, isBranded = false): void {
    if (this.map.hasTexts) this.countdowns.add(mark, ends, isBranded);
  }
}
