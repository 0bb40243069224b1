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
import { PKLootModel } from '../model/map/PKLootModel';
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
    /** A spring gives more where one of its lights stands: `num` says how much. */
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

/** The map flags wait until the new scene is known. */
const FLAGS_MS = 100;
const TOMBSTONES = 10_000_000;
const REFRESHING_BOX = 3;
/** Townspeople whose windows close when the player walks away, unless its rank lets it use them anywhere. */
const { huiShouNpc: RECYCLER, canKuNpc: STOREKEEPER, YaBiaoTaskNPC: ESCORT_GIVER } = GConst;
const STORE_PAGE = 2;
const isEscortNpc = (id: number) => id === ESCORT_GIVER || (id >= 19_001 && id <= 19_004);

/** A table's rows as records, by scene. Tables don't change, so it is built once, when first asked. */
class ByScene<T extends { id: number }> {
  private scenes: Map<number, T[]> | undefined;
  private readonly ids = new Map<number, T>();

  constructor(private readonly read: () => Iterable<[scene: number, record: T]>) {}

  of(scene: number): readonly T[] | undefined {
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

const holds = ({ x, y, width, height }: Rect, cell: Readonly<Cell>) =>
  cell.x >= x && cell.y >= y && cell.x < x + width && cell.y < y + height;

/** What stands on the maps from the start: the server never sends it, the tables tell. */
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
  /** Marks of boxes that will come back. */
  private readonly tombstones = new Set<number>();

  constructor() {
    super();
    Observer.ins().register(GameEvent.COLLECTION_BOX_UPDATE, this, this.upShowMubei);
  }

  getNpcsBySceneId(scene = 0): readonly SceneNpcPro[] | undefined {
    return this.npcs.of(scene || GConst.curSceneId);
  }

  getPortsBySceneId(scene = 0): readonly SScenePortInfo[] | undefined {
    return this.ports.of(scene || GConst.curSceneId);
  }

  getSceneEffsBySceneId(scene = 0): readonly SceneEffectPro[] | undefined {
    return this.effects.of(scene || GConst.curSceneId);
  }

  getNpcInfo(id: number): SceneNpcPro | undefined {
    return this.npcs.get(id);
  }

  getPortInfo(id: number): SScenePortInfo | undefined {
    return this.ports.get(id);
  }

  /** Whether a townsperson stands on a cell. */
  hasNpcAt(x: number, y: number): boolean {
    return this.getNpcsBySceneId()?.some((npc) => npc.x === x && npc.y === y) ?? false;
  }

  getPortByToSceneId(scene: number): SScenePortInfo | undefined {
    return this.getPortsBySceneId()?.find(({ toSceneid }) => toSceneid === scene);
  }

  getSceneTransit(scene: number): readonly SScenePortInfo[] | undefined {
    return this.ports.of(scene);
  }

  getSceneName(scene: number): string {
    return ConfigData.ins().WorldMapInfo[scene]?.areaName ?? '';
  }

  /** The portal on a cell where the player stops: it leads through. */
  getPortInfoByXY(x: number, y: number): SScenePortInfo | undefined {
    const port = this.getPortsBySceneId()?.find((one) => one.x === x && one.y === y);
    if (!port || (port.id === STAGE_EXIT && !BaseSceneManager.isshowPort)) return undefined;
    const refusal = SiegeWarModel.ins().refusalOfPort(port.id);
    if (refusal !== undefined) {
      notices.tip(refusal);
      return undefined;
    }
    SceneService.ins().clickPort(port.id);
    return port;
  }

  /** Places what lies in the view, in cells, and takes away what doesn't. */
  onRectChange(view: Rect): void {
    this.mgrNpc(view);
    this.mgrPort(view);
    this.mgrSceneEffect(view);
    this.upShowMubei(view);
  }

  mgrNpc(view: Rect): void {
    const npcs = this.getNpcsBySceneId();
    if (!npcs || TreasuryModel.ins().isInTreasuryMapAndCurLayerNotPass()) return;
    this.place(npcs, view, (record) => {
      const npc = PoolAnimation.createNPC();
      record.hasTagTask = record.id === TaskTraceModel.ins().currTagNpdId;
      npc.setInfo(record);
      BaseSceneManager.assets.addObj(npc);
    });
    if (TaskTraceModel.ins().theNpcId > 0) this.checkTalk(view);
  }

  /** Only on the maps of the loot hunts. */
  upShowMubei(view: Rect = BaseSceneManager.cells): void {
    const { refreshData } = PKLootModel.ins();
    for (const id of [...this.tombstones])
      if (!isPKLootMap() || !refreshData.has(id - TOMBSTONES)) this.removeTombstone(id);
    if (!isPKLootMap()) return;
    const { serverTime } = GConst.MY_LOGIN_INFO;
    for (const { id: box, times: time, x, y } of refreshData.values()) {
      const id = TOMBSTONES + box;
      const row = ConfigData.ins().PkActivity[box];
      const isSeen = holds(view, { x, y });
      if (isSeen && row?.clientType !== REFRESHING_BOX) continue;
      if (!isSeen || time <= serverTime) {
        this.removeTombstone(id);
        continue;
      }
      const { monsterId: entry, name } = row;
      const record = Object.assign(new SceneCollectPro(), { id, x, y, entry, name, isDeadState: true });
      record.digtime = time;
      this.tombstones.add(id);
      ObjetManager.ins().getObjAppear(record);
    }
  }

  /** Others may have the number of a mark that doesn't show. */
  private removeTombstone(id: number): void {
    if (this.tombstones.delete(id) && BaseSceneManager.assets.getCollectObj(id))
      Observer.ins().notify(operationEvents.REMOVE_MONSTER, [[AnimaType.Collection, id]]);
  }

  /** The scene is left, and with it the windows that belong to it. */
  closeWindow(): void {
    const windows = WindowManager.ins();
    const close = (id: number) => {
      if (windows.isShow(id)) windows.closeWindow(id);
    };
    const { viplevel } = RoleModel.ins().info;
    windows.closeWindow(GConst.WINDOW_MODULE_NPC_TALK);
    if (viplevel < Math.max(rankFor('recycler'), rankFor('storekeeper'))) close(GConst.WINDOW_MODULE_BAG);
    close(GConst.WINDOW_MODULE_BIAOCHE);
    if (GConst.curSceneId === GConst.SCENE_MAIN_CITY) {
      close(GConst.WINDOW_MODULE_BOSSFIGHTNPC);
      if (windows.isShow(GConst.WINDOW_COUNT_TIME)) {
        windows.closeWindow(GConst.WINDOW_COUNT_TIME);
        Observer.ins().notify(GameEvent.QUIT_EXP_COPY, [false]);
      }
      BaseSceneManager.OnWorldBossMap = false;
    }
    TaskTraceModel.ins().theNpcId = -1;
  }

  delayUp(): void {
    TimerManager.once(FLAGS_MS, this, this.isOnMap);
  }

  private isOnMap(): void {
    BaseSceneManager.OnWorldBossMap = WorldBossModel.ins().isWorldBossMap();
  }

  private mgrPort(view: Rect): void {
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

  private place<T extends SceneBasePro>(
    records: readonly T[] | undefined,
    view: Rect,
    show: (record: T) => void,
  ): void {
    const { assets } = BaseSceneManager;
    for (const record of records ?? []) {
      const { id, type } = record;
      if (!holds(view, record)) assets.removeObj(id, type);
      else if (!assets.getObj(id, type)) show(record);
    }
  }

  /** Walking away from somebody ends the talk. */
  private checkTalk(view: Rect): void {
    const { theNpcId: id } = TaskTraceModel.ins();
    const npc = this.getNpcsBySceneId()?.find((one) => one.id === id);
    const reach = npc?.info.npcDis || TaskTraceModel.ins().theNpcDis;
    const { logicPos } = BaseSceneManager.myPlayer;
    if (npc && holds(view, npc) && ZelMapUtil.getDistance(logicPos, npc) <= reach) return;
    const windows = WindowManager.ins();
    const { viplevel } = RoleModel.ins().info;
    if (id === RECYCLER && viplevel < rankFor('recycler'))
      windows.closeWindow(GConst.WINDOW_MODULE_EQUIP_RECYCLE);
    else if (id === STOREKEEPER && viplevel < rankFor('storekeeper'))
      windows.closeWindow(GConst.WINDOW_MODULE_BAG, STORE_PAGE);
    else if (isEscortNpc(id)) windows.closeWindow(GConst.WINDOW_MODULE_BIAOCHE);
    if (!lead.isRunning) windows.closeWindow(GConst.WINDOW_MODULE_NPC_TALK);
    TaskTraceModel.ins().theNpcId = -1;
  }
}
