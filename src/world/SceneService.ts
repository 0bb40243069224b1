import { ConfigData, type Table } from '../core/ConfigData';
import { GameEvent } from '../core/events/GameEvent';
import { HeroCopyEvent } from '../core/events/HeroCopyEvent';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { Hook } from '../core/Hook';
import { AnimaType } from '../core/kinds';
import { Logger } from '../core/Logger';
import { firstBy } from '../core/lookups';
import { notices } from '../core/notices';
import { ObjectPool } from '../core/ObjectPool';
import { parseList, parseObject } from '../core/parseJson';
import { randomItem } from '../core/random';
import { registries } from '../core/registries';
import { TimerManager } from '../core/TimerManager';
import { WindowManager } from '../core/windows/WindowManager';
import { type SceneBasePro, SceneDropItem, ScenePlayerPro, type WorldMapJumpRow } from '../figures/records';
import type { Cell } from '../grid/AStar';
import { FurnaceService } from '../model/equipment/FurnaceService';
import { canTransMap } from '../model/map/entryRules';
import { journey } from '../model/map/journey';
import { isFlagFightMode, isPKLootMap } from '../model/map/mapKinds';
import { MyDetailService } from '../model/role/MyDetailService';
import { RoleModel } from '../model/role/RoleModel';
import { ServerGroups } from '../model/war/ServerGroups';
import { BaseService } from '../net/BaseService';
import { Commands } from '../net/Commands';
import { readFields } from '../net/fields';
import type { GameByteArray } from '../net/GameByteArray';
import { M2666Server } from '../net/M2666Server';
import { type PropertyUpdate, teamLook } from './appearance';
import { DROP } from './appearFields';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneEvent, SceneObjEvent } from './events';
import { lead } from './lead';
import { PkModeService } from './PkModeService';
import { readAppear } from './readAppear';

interface PlayerPanelTransRow {
  transId: number;
  mapId: number;
  randomPos: [x: number, y: number][];
  npcId?: number;
}

declare module '../core/ConfigData' {
  interface ConfigTables {
    PlayerPanelTrans: Table<PlayerPanelTransRow>;
  }
}

/** A monster that the small map shows before it is near. */
export interface SMiniMapMonster extends Cell {
  Level: number;
  Name: string;
}

/** Brings onto the map what the server tells of those on it. */
interface Receiver {
  getObjAppear(record: SceneBasePro): void;
  getUpdatePlayerPro(update: PropertyUpdate): void;
  /** Applies at once what of somebody still waits for its turn. */
  catchUp(id: number): void;
  getItemAppear(drop: SceneDropItem): void;
  getItemDisAppear(id: number): void;
  getItemPicked(id: number, isGranted: boolean): void;
  setBuffList(payload: GameByteArray): void;
  addBuff(payload: GameByteArray): void;
  removeBuff(payload: GameByteArray): void;
}

const TRANSFER_REFUSED: Record<number, string> = {
  2: '当前等级不够，无法传送',
  3: ' 当前正在运镖，无法切换地图',
  4: '目标地图位置不可传送',
};

/** The exit of a stage of the secret realm: it opens a choice instead of leading through. */
export const STAGE_EXIT = 246;

const COLLECT_MS = 200;

/** What the server says of the map and those on it, and what the own player asks there. */
export class SceneService extends BaseService {
  /** The own player's record on the map; it is refilled, never replaced. */
  readonly mySceneInfo = new ScenePlayerPro();

  receiver: Receiver | null = null;
  /** What must be done before anybody hears of it: the own record has come, … */
  readonly ownRecord = new Hook();
  /** … the player is on another scene, … */
  readonly transferred = new Hook<[scene: number, x: number, y: number]>();
  /** … was put on another cell, … */
  readonly forced = new Hook<[x: number, y: number]>();
  /** … or has picked up a drop, or was refused it. */
  readonly picked = new Hook<[drop: number, isGranted: boolean]>();

  private readonly miniMapMonsters = new Map<number, SMiniMapMonster[]>();
  private requests = 0;

  constructor() {
    super();
    const replies: [command: number, handler: (payload: GameByteArray) => void][] = [
      [Commands.C1500, this.onOwnInfo],
      [Commands.C1501, this.onAppear],
      [Commands.C1502, this.onDisappear],
      [Commands.C1503, this.onMove],
      [Commands.C1504, this.onForced],
      [Commands.C1505, this.onTransfer],
      [Commands.C1506, this.onDrop],
      [Commands.C1507, (payload) => this.receiver?.getItemDisAppear(payload.readUint32())],
      [Commands.C1508, this.onPicked],
      [Commands.C1509, this.onProperties],
      [Commands.C1511, this.onBossDrops],
      [Commands.C1531, this.onMapMonsters],
      [Commands.C1533, this.onBlocks],
      // A sight of somebody far away that nothing shows.
      [Commands.C1540, () => {}],
      [Commands.C1614, this.onRevived],
      [Commands.C1617, this.onOwnDeath],
      [Commands.C1618, (payload) => this.receiver?.setBuffList(payload)],
      [Commands.C1619, (payload) => this.receiver?.addBuff(payload)],
      [Commands.C1620, (payload) => this.receiver?.removeBuff(payload)],
      [Commands.C1622, this.onShield],
    ];
    for (const [command, handler] of replies)
      this.regNetMsg(command, (_command, payload) => handler.call(this, payload));
  }

  // Requests

  /** Asks for the own record, and by that for everybody around. */
  reqMySceneInfo(): void {
    this.sendToServer(Commands.C1500);
    if (this.requests++ > 0) return;
    registries.firstMap.run();
    this.notify(GameEvent.INPUT_GAME_OK);
  }

  /** What is asked for once, when the game begins. */
  reqGlobalData(): void {
    M2666Server.ins().ask(31, 1);
    M2666Server.ins().ask(32, 1);
    FurnaceService.ins().askForMuted();
  }

  sendMove(x: number, y: number, type: number): void {
    this.sendToServer(Commands.C1503, this.getBytes().writeInt16(x).writeInt16(y).writeByte(type));
  }

  /** Goes to another map; false when the player doesn't meet its condition. */
  goOtherMap(scene: number, x: number, y: number): boolean {
    if (!canTransMap(scene, true)) return false;
    this.travel(Commands.C1505, scene, x, y);
    return true;
  }

  reqPickItem(id: number, x: number, y: number): void {
    this.sendToServer(Commands.C1508, this.getBytes().writeUint32(id).writeUint32(x).writeUint32(y));
  }

  /** Flies to a place. */
  reqInfoTran(scene: number, x: number, y: number): void {
    this.travel(Commands.C1510, scene, x, y);
  }

  /** 0 revives at the safe point, 1 on the spot. */
  sendRevive(kind: number, param = 0): void {
    const payload = this.getBytes().writeUint8(kind).writeInt32(param);
    this.sendToServer(Commands.C1614, payload.writeUint8(lead.isRunning ? 1 : 0));
  }

  askForBuffs(): void {
    this.sendToServer(Commands.C1618);
  }

  /** Goes through a portal. */
  clickPort(id: number): void {
    const port = firstBy(ConfigData.ins().WorldMapJump, { entry: id });
    if (!port) {
      Logger.log('缺少ID为', id, '的传送点信息，不执行传送');
      return;
    }
    if (id === STAGE_EXIT) {
      if (BaseSceneManager.isshowPort) this.notify(HeroCopyEvent.SHOW_NEXT_MAP);
      BaseSceneManager.isshowPort = false;
      return;
    }
    const { jScreenId, jRepopX, jRepopY } = port;
    const [x, y] = landing(port) ?? [jRepopX, jRepopY];
    journey.continueBy(() => this.goOtherMap(jScreenId, x, y));
  }

  getMonsters(map: number): readonly SMiniMapMonster[] | undefined {
    return this.miniMapMonsters.get(map);
  }

  private travel(command: Commands, scene: number, x: number, y: number): void {
    journey.leave(() => {
      this.sendToServer(command, this.getBytes().writeInt16(scene).writeInt16(x).writeInt16(y));
    }, scene);
  }

  // Replies

  private onOwnInfo(payload: GameByteArray): void {
    const [record] = parseList(payload.readUTFString()) ?? [];
    if (!record) return;
    const { mySceneInfo: me } = this;
    me.parse(record as Record<string, unknown>);
    if (!isFlagFightMode()) me.flagteam = 0;
    ServerGroups.ins().setOwn(me.serverId);
    GConst.MYID = me.id;
    GConst.MYJOB = me.job;
    GConst.MY_SEX = me.sex;
    me.zsLevel = RoleModel.ins().info.zslevel;
    if (isNamelessScene()) me.faction = '';
    this.ownRecord.run();
    this.notify(SceneEvent.SCENE_OBJECT_LOAD, me);
    this.askForBuffs();
  }

  private onAppear(payload: GameByteArray): void {
    const record = readAppear(payload);
    if (!record) return;
    if (record instanceof ScenePlayerPro) {
      if (isNamelessScene()) record.faction = '';
      [record.clothtid, record.swordid] = teamLook(record.flagteam) ?? [record.clothtid, record.swordid];
    }
    this.receiver?.getObjAppear(record);
    this.notify(SceneEvent.GET_OBJ_APPEAR, record);
    if (record.type === AnimaType.Collection) TimerManager.once(COLLECT_MS, this, this.tellCollection);
  }

  private tellCollection(): void {
    this.notify(SceneEvent.ADD_COLLECTION_APPEAR);
  }

  private onDisappear(payload: GameByteArray): void {
    const id = payload.readUint32();
    this.notify(operationEvents.REMOVE_MONSTER, [payload.readUint8(), id]);
  }

  private onMove(payload: GameByteArray): void {
    const [id, x, y] = [payload.readUint32(), payload.readUint16(), payload.readUint16()];
    const [type, isPlaced] = [payload.readByte(), payload.readByte()];
    if (id !== RoleModel.ins().info.id) {
      this.notify(SceneObjEvent.SECENE_MOVE_OTHER, id, x, y, type);
      this.notify(SceneObjEvent.SECENE_OBJECT_MOVE, id, x, y, type);
      return;
    }
    const moved = isPlaced === 1 ? 4 : type;
    const { myPlayer } = BaseSceneManager;
    if (moved >= 3) {
      myPlayer.logicPos.x = x;
      myPlayer.logicPos.y = y;
      myPlayer.updatePos();
      myPlayer.playTransferEff();
    }
    this.notify(SceneObjEvent.SECENE_MOVE_ME, id, x, y, moved);
    this.notify(SceneObjEvent.SECENE_OBJECT_MOVE, id, x, y, moved);
  }

  private onForced(payload: GameByteArray): void {
    const [x, y] = [payload.readUint16(), payload.readUint16()];
    this.forced.run(x, y);
    this.notify(SceneEvent.GET_FORCE_POS, x, y);
  }

  private onTransfer(payload: GameByteArray): void {
    const result = payload.readByte();
    if (result !== 0) {
      if (TRANSFER_REFUSED[result]) notices.tip(TRANSFER_REFUSED[result]);
      journey.cancel();
      return;
    }
    const [scene, x, y] = [payload.readUint16(), payload.readUint16(), payload.readUint16()];
    if (!MyDetailService.ins().isLoadScene) return;
    GConst.IS_FASTTRAN = true;
    this.transferred.run(scene, x, y);
    this.notify(SceneEvent.GET_FLY_RESULT, scene, x, y);
    GConst.IS_FASTTRAN = false;
  }

  private onDrop(payload: GameByteArray): void {
    const drop = readFields(payload, DROP, ObjectPool.createByClass(SceneDropItem));
    this.receiver?.getItemAppear(drop);
  }

  private onPicked(payload: GameByteArray): void {
    const isGranted = payload.readByte() === 0;
    const drop = payload.readUint32();
    this.receiver?.getItemPicked(drop, isGranted);
    this.picked.run(drop, isGranted);
  }

  private onProperties(payload: GameByteArray): void {
    const update = parseObject(payload.readUTFString()) as PropertyUpdate | null;
    if (!update || typeof update.id !== 'number') return;
    const { mySceneInfo: me } = this;
    const { faction, group } = me;
    const isMine = update.id === me.id;
    const isFlagFight = isFlagFightMode();
    const team = Number(update.flagTeam ?? 0) || (isFlagFight ? me.flagteam : 0);
    if (team !== 0) {
      const look = teamLook(team);
      if (look && !BaseSceneManager.assets.getMonster(update.id)) [update.clothtid, update.swordid] = look;
      update.faction = '';
    } else if (!isFlagFight) {
      me.flagteam = 0;
    }
    this.receiver?.getUpdatePlayerPro(update);
    if (!isMine) return;
    // What follows a change is told by the value before it, so it comes first.
    this.receiver?.catchUp(me.id);
    me.parse(update);
    const leftGuild = me.faction !== faction && me.faction === '';
    const leftTeam = me.faction === faction && me.group !== group && me.group === 0;
    if ((leftGuild || leftTeam) && GConst.pkMode === GConst.PK_MODE2)
      PkModeService.ins().change(GConst.PK_MODE0);
  }

  private onBossDrops(payload: GameByteArray): void {
    const id = payload.readInt32();
    const items = payload.readList(payload.readInt32(), () => ({
      itemId: payload.readInt32(),
      itemCount: payload.readInt32(),
    }));
    this.notify(operationEvents.BOSS_DROP_ITEMS_PREVIEW, id, items);
  }

  private onMapMonsters(payload: GameByteArray): void {
    const map = payload.readUint16();
    const monsters = payload.readList(payload.readUint16(), (): SMiniMapMonster => {
      const [x, y, Level] = [payload.readUint16(), payload.readUint16(), payload.readUint16()];
      return { x, y, Level, Name: `${payload.readUTFString()} (Lv: ${Level})` };
    });
    if (monsters.length > 0) this.miniMapMonsters.set(map, monsters);
    this.notify(SceneEvent.UPDAT_MONSTER, map);
  }

  private onBlocks(payload: GameByteArray): void {
    const blocks = payload.readList(payload.readUint16(), () => ({
      mapId: payload.readUint32(),
      x: payload.readUint16(),
      y: payload.readUint16(),
      flag: payload.readUint8(),
    }));
    BaseSceneManager.getDynamicBlockAry(blocks);
  }

  private onRevived(payload: GameByteArray): void {
    this.notify(operationEvents.GET_REVIVE, payload.readUint32(), payload.readUint16(), payload.readUint16());
  }

  private onOwnDeath(payload: GameByteArray): void {
    const counts = Array.from({ length: 5 }, () => payload.readByte());
    const [cost, killer] = [payload.readUint32(), payload.readUTFString()];
    payload.readUint32();
    const free = payload.bytesAvailable >= 4 ? payload.readUint32() : 0;
    if (GConst.curSceneId === GConst.PERSON_COPY_BOSS) return;
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_REVIVEVIEW, [...counts, cost, killer, free, 0]);
    if (isPKLootMap()) this.notify(operationEvents.USER_DEATH);
  }

  private onShield(payload: GameByteArray): void {
    const monster = BaseSceneManager.assets.getMonster(payload.readInt32());
    if (!monster?.info) return;
    monster.info.yaoShuangDunTime = payload.readInt32();
    monster.checkShield(true);
  }
}

const isNamelessScene = () => GConst.curSceneId === GConst.SCENE_ACTIVITY4_TREASURE;

/** Some portals lead to one of several places. */
function landing({ PlayerPanel }: WorldMapJumpRow): [x: number, y: number] | undefined {
  return PlayerPanel
    ? randomItem(ConfigData.ins().PlayerPanelTrans[PlayerPanel]?.randomPos ?? [])
    : undefined;
}
