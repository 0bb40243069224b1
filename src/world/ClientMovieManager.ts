import { BaseClass } from '../core/BaseClass';
import { ConfigData, type Table } from '../core/ConfigData';
import { GameEvent } from '../core/events/GameEvent';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { AnimaType } from '../core/kinds';
import { notices } from '../core/notices';
import { Observer } from '../core/Observer';
import { TimerManager } from '../core/TimerManager';
import { WindowManager } from '../core/windows/WindowManager';
import type { Rect } from '../engine';
import { PoolAnimation } from '../figures/PoolAnimation';
import {
  type SceneBasePro,
  SceneCollectPro,
  SceneEffectPro,
  SceneNpcPro,
  SScenePortInfo,
} from '../figures/records';
import type { Cell } from '../grid/AStar';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { WorldBossModel } from '../model/boss/WorldBossModel';
import { isPKLootMap } from '../model/map/mapKinds';
import { PKLootModel, type SPKRefreshBox } from '../model/map/PKLootModel';
import { TreasuryModel } from '../model/map/TreasuryModel';
import { RoleModel } from '../model/role/RoleModel';
import { rankFor } from '../model/role/ranks';
import { TaskTraceModel } from '../model/task/TaskTraceModel';
import { SiegeWarModel } from '../model/war/SiegeWarModel';
import { BaseSceneManager } from './BaseSceneManager';
import { lead } from './lead';
import { ObjetManager } from './ObjetManager';
import { SceneService, STAGE_EXIT } from './SceneService';

declare module '../core/ConfigData' {
  interface ConfigTables {
    /**
     * Effects that belong to a map. For the lights of a spring, `num` says how much more the player gains
     * there.
     */
    SceneEffect: Table<{ uid: number; effid: number; x: number; y: number; mapId: number; num?: number }>;
    PkActivity: Table<{
      type: number;
      clientType: number;
      monsterId: number;
      name: string;
      x: number;
      y: number;
    }>;
  }
}

/** Milliseconds after which the id of the new map is known. */
const FLAGS_MS = 100;
/** Added to the id of a box to get the id of its tombstone. */
const TOMBSTONES = 10_000_000;
/** `clientType` of the boxes that get a tombstone until they come back. */
const REFRESHING_BOX = 3;
/** Page of the bag's window that shows the storage. */
const STORE_PAGE = 2;
const FIRST_ESCORT_NPC = 19_001;
const LAST_ESCORT_NPC = 19_004;
const isEscortNpc = (id: number) =>
  id === GConst.YaBiaoTaskNPC || (id >= FIRST_ESCORT_NPC && id <= LAST_ESCORT_NPC);

/**
 * The objects that a table describes, by map and by id. The table is read once, when an object is first asked
 * for.
 */
class ByScene<T extends { id: number }> {
  private scenes: Map<number, T[]> | undefined;
  private readonly ids = new Map<number, T>();

  /** `read` makes a record of every row of the table. */
  constructor(private readonly read: () => Iterable<[scene: number, record: T]>) {}

  onScene(scene: number): readonly T[] | undefined {
    return this.build().get(scene);
  }

  get(id: number): T | undefined {
    this.build();
    return this.ids.get(id);
  }

  private build(): Map<number, T[]> {
    if (this.scenes) return this.scenes;
    this.scenes = new Map();
    for (const [scene, record] of this.read()) {
      const list = this.scenes.get(scene);
      if (list) list.push(record);
      else this.scenes.set(scene, [record]);
      this.ids.set(record.id, record);
    }
    return this.scenes;
  }
}

const isInView = ({ x, y, width, height }: Rect, cell: Readonly<Cell>) =>
  cell.x >= x && cell.y >= y && cell.x < x + width && cell.y < y + height;

/**
 * Places the objects that the server never sends: NPCs, portals and effects of the map, which are listed in
 * tables, and tombstones for boxes that will come back.
 */
export class ClientMovieManager extends BaseClass {
  private readonly npcs = new ByScene(() =>
    Object.values(ConfigData.ins().CreatureNpc).map((row) => [row.map, new SceneNpcPro(row)]),
  );
  private readonly ports = new ByScene(() =>
    Object.values(ConfigData.ins().WorldMapJump).map((row) => [row.screenId, new SScenePortInfo(row)]),
  );
  private readonly effects = new ByScene(() =>
    Object.values(ConfigData.ins().SceneEffect).map((row) => {
      const { uid: id, effid: resID, x, y } = row;
      return [
        row.mapId,
        Object.assign(new SceneEffectPro(AnimaType.Effect), { id, resID, x, y, isAt0: true }),
      ];
    }),
  );
  /** Ids of the tombstones that are placed. */
  private readonly tombstones = new Set<number>();

  constructor() {
    super();
    Observer.ins().register(GameEvent.COLLECTION_BOX_UPDATE, this, this.upShowMubei);
  }

  getNpcsBySceneId(scene = 0): readonly SceneNpcPro[] | undefined {
    return this.npcs.onScene(scene || GConst.curSceneId);
  }

  getPortsBySceneId(scene = 0): readonly SScenePortInfo[] | undefined {
    return this.ports.onScene(scene || GConst.curSceneId);
  }

  getSceneEffsBySceneId(scene = 0): readonly SceneEffectPro[] | undefined {
    return this.effects.onScene(scene || GConst.curSceneId);
  }

  getNpcInfo(id: number): SceneNpcPro | undefined {
    return this.npcs.get(id);
  }

  getPortInfo(id: number): SScenePortInfo | undefined {
    return this.ports.get(id);
  }

  hasNpcAt(x: number, y: number): boolean {
    return this.getNpcsBySceneId()?.some((npc) => npc.x === x && npc.y === y) ?? false;
  }

  getPortByToSceneId(scene: number): SScenePortInfo | undefined {
    return this.getPortsBySceneId()?.find(({ toSceneid }) => toSceneid === scene);
  }

  getSceneTransit(scene: number): readonly SScenePortInfo[] | undefined {
    return this.ports.onScene(scene);
  }

  getSceneName(scene: number): string {
    return ConfigData.ins().WorldMapInfo[scene]?.areaName ?? '';
  }

  /**
   * Takes the player through the portal on the cell where he has stopped. Returns the portal; nothing when
   * there is none or it is closed.
   */
  getPortInfoByXY(x: number, y: number): SScenePortInfo | undefined {
    const port = this.getPortsBySceneId()?.find((record) => record.x === x && record.y === y);
    if (!port) return undefined;
    const isHidden = port.id === STAGE_EXIT && !BaseSceneManager.isshowPort;
    if (isHidden) return undefined;
    const refusal = SiegeWarModel.ins().refusalOfPort(port.id);
    if (refusal !== undefined) {
      notices.tip(refusal);
      return undefined;
    }
    SceneService.ins().clickPort(port.id);
    return port;
  }

  /** The camera shows other cells: adds the objects on them, and removes the objects on all other cells. */
  onRectChange(view: Rect): void {
    this.mgrNpc(view);
    this.mgrPort(view);
    this.mgrSceneEffect(view);
    this.upShowMubei(view);
  }

  mgrNpc(view: Rect): void {
    const npcs = this.getNpcsBySceneId();
    // On a treasury map the NPCs appear when the guard of the layer is dead.
    if (!npcs || TreasuryModel.ins().isInTreasuryMapAndCurLayerNotPass()) return;
    this.place(npcs, view, (record) => {
      const npc = PoolAnimation.createNPC();
      record.hasTagTask = record.id === TaskTraceModel.ins().currTagNpdId;
      npc.setInfo(record);
      BaseSceneManager.assets.addObj(npc);
    });
    if (TaskTraceModel.ins().theNpcId > 0) this.checkTalk(view);
  }

  /** Shows a tombstone for every box in view that will come back. There are such boxes on the loot maps only. */
  upShowMubei(view: Rect = BaseSceneManager.cells): void {
    const { refreshData } = PKLootModel.ins();
    for (const id of [...this.tombstones]) {
      if (!isPKLootMap() || !refreshData.has(id - TOMBSTONES)) this.removeTombstone(id);
    }
    if (!isPKLootMap()) return;
    for (const box of refreshData.values()) this.updateTombstone(box, view);
  }

  /** Shows or removes the tombstone of one box. The box comes back at the server time `times`. */
  private updateTombstone({ id: boxId, times, x, y }: SPKRefreshBox, view: Rect): void {
    const id = TOMBSTONES + boxId;
    const row = ConfigData.ins().PkActivity[boxId];
    if (!isInView(view, { x, y })) {
      this.removeTombstone(id);
      return;
    }
    if (row?.clientType !== REFRESHING_BOX) return;
    const isBoxBack = times <= GConst.MY_LOGIN_INFO.serverTime;
    if (isBoxBack) {
      this.removeTombstone(id);
      return;
    }
    const { monsterId: entry, name } = row;
    const record = Object.assign(new SceneCollectPro(), { id, x, y, entry, name, isDeadState: true });
    record.digtime = times;
    this.tombstones.add(id);
    ObjetManager.ins().getObjAppear(record);
  }

  private removeTombstone(id: number): void {
    const wasPlaced = this.tombstones.delete(id);
    // An object of another kind may have the same id: it must not be removed in place of a missing tombstone.
    if (wasPlaced && BaseSceneManager.assets.getCollectObj(id))
      Observer.ins().notify(operationEvents.REMOVE_MONSTER, [[AnimaType.Collection, id]]);
  }

  /** The player leaves the map: closes the windows that belong to it. */
  closeWindow(): void {
    const windows = WindowManager.ins();
    const closeIfOpen = (id: number) => {
      if (windows.isShow(id)) windows.closeWindow(id);
    };
    const { viplevel } = RoleModel.ins().info;
    windows.closeWindow(GConst.WINDOW_MODULE_NPC_TALK);
    // From these VIP levels on, the player may use the recycler and the storage anywhere.
    const canUseAnywhere = viplevel >= Math.max(rankFor('recycler'), rankFor('storekeeper'));
    if (!canUseAnywhere) closeIfOpen(GConst.WINDOW_MODULE_BAG);
    closeIfOpen(GConst.WINDOW_MODULE_BIAOCHE);
    if (GConst.curSceneId === GConst.SCENE_MAIN_CITY) {
      closeIfOpen(GConst.WINDOW_MODULE_BOSSFIGHTNPC);
      if (windows.isShow(GConst.WINDOW_COUNT_TIME)) {
        windows.closeWindow(GConst.WINDOW_COUNT_TIME);
        Observer.ins().notify(GameEvent.QUIT_EXP_COPY, [false]);
      }
      BaseSceneManager.OnWorldBossMap = false;
    }
    TaskTraceModel.ins().theNpcId = -1;
  }

  /** Updates `OnWorldBossMap` when the new map is known. */
  delayUp(): void {
    TimerManager.once(FLAGS_MS, this, this.updateBossMapFlag);
  }

  private updateBossMapFlag(): void {
    BaseSceneManager.OnWorldBossMap = WorldBossModel.ins().isWorldBossMap();
  }

  private mgrPort(view: Rect): void {
    // The siege map has no portals.
    if (GConst.curSceneId === GConst.SCENE_GC_W) return;
    this.place(this.getPortsBySceneId(), view, (record) => {
      const port = PoolAnimation.createPort();
      port.setInfo(record);
      BaseSceneManager.assets.addObj(port);
    });
    if (!BaseSceneManager.isshowPort) BaseSceneManager.assets.removeObj(STAGE_EXIT, AnimaType.Port);
  }

  private mgrSceneEffect(view: Rect): void {
    this.place(this.getSceneEffsBySceneId(), view, (record) => ObjetManager.ins().getObjAppear(record));
  }

  /** Calls `show` for records that have come into view, and removes the objects of all others. */
  private place<T extends SceneBasePro>(
    records: readonly T[] | undefined,
    view: Rect,
    show: (record: T) => void,
  ): void {
    const { assets } = BaseSceneManager;
    for (const record of records ?? []) {
      const { id, type } = record;
      if (!isInView(view, record)) assets.removeObj(id, type);
      else if (!assets.getObj(id, type)) show(record);
    }
  }

  /** Ends the talk with an NPC when the player has walked away from it. */
  private checkTalk(view: Rect): void {
    const { theNpcId, theNpcDis } = TaskTraceModel.ins();
    const npc = this.getNpcsBySceneId()?.find(({ id }) => id === theNpcId);
    const reach = npc?.info.npcDis || theNpcDis;
    const { logicPos } = BaseSceneManager.myPlayer;
    if (npc && isInView(view, npc) && ZelMapUtil.getDistance(logicPos, npc) <= reach) return;
    closeWindowOf(theNpcId);
    if (!lead.isRunning) WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_NPC_TALK);
    TaskTraceModel.ins().theNpcId = -1;
  }
}

/** Closes the window that an NPC has opened. From some VIP levels on, the recycler's and the storage's stay open. */
function closeWindowOf(npc: number): void {
  const windows = WindowManager.ins();
  const { viplevel } = RoleModel.ins().info;
  if (npc === GConst.huiShouNpc && viplevel < rankFor('recycler'))
    windows.closeWindow(GConst.WINDOW_MODULE_EQUIP_RECYCLE);
  else if (npc === GConst.canKuNpc && viplevel < rankFor('storekeeper'))
    windows.closeWindow(GConst.WINDOW_MODULE_BAG, STORE_PAGE);
  else if (isEscortNpc(npc)) windows.closeWindow(GConst.WINDOW_MODULE_BIAOCHE);
}
