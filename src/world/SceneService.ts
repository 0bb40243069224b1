import { ConfigData, type Table } from '../core/ConfigData';
import { MoveType } from '../core/enums';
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

/** A flight that windows offer, or a portal with several exits. */
interface PlayerPanelTransRow {
  transId: number;
  mapId: number;
  /** The cells where the player may arrive. One of them is chosen at random. */
  randomPos: [x: number, y: number][];
  /** NPC that the player talks to on arrival. */
  npcId?: number;
}

declare module '../core/ConfigData' {
  interface ConfigTables {
    PlayerPanelTrans: Table<PlayerPanelTransRow>;
  }
}

/**
 * A monster on the small map. The server sends the list for a whole map, also for monsters that the player
 * can't see yet.
 */
export interface SMiniMapMonster extends Cell {
  Level: number;
  Name: string;
}

/** Receives what the server reports about the objects on the map, and shows it. `ObjetManager` sets itself here. */
interface Receiver {
  getObjAppear(record: SceneBasePro): void;
  getUpdatePlayerPro(update: PropertyUpdate): void;
  /** Shows changes of an object at once that would otherwise be shown a few frames later. */
  catchUp(id: number): void;
  getItemAppear(drop: SceneDropItem): void;
  getItemDisAppear(id: number): void;
  getItemPicked(id: number, isGranted: boolean): void;
  setBuffList(payload: GameByteArray): void;
  addBuff(payload: GameByteArray): void;
  removeBuff(payload: GameByteArray): void;
}

/** Messages for results of `C1505` that mean a refusal. */
const TRANSFER_REFUSED: Record<number, string> = {
  2: '当前等级不够，无法传送',
  3: ' 当前正在运镖，无法切换地图',
  4: '目标地图位置不可传送',
};

/**
 * Id of the portal that leads out of a stage of the secret realm. It opens a window in which the player
 * chooses the next stage.
 */
export const STAGE_EXIT = 246;

/** Delay between the arrival of a collectable and the event for it. By then its figure is on the map. */
const COLLECT_MS = 200;

/**
 * Receives the server's messages about the map and the objects on it, and sends the own player's requests
 * there.
 */
export class SceneService extends BaseService {
  /** The own player's data on the map. It is always the same object; new data is written into it. */
  readonly mySceneInfo = new ScenePlayerPro();

  receiver: Receiver | null = null;
  // These hooks run before the event about the same message, so that its listeners find everything up to date.
  /** The own player's data for this map has arrived. */
  readonly ownRecord = new Hook();
  /** The server has moved the player to another map. */
  readonly transferred = new Hook<[scene: number, x: number, y: number]>();
  /** The server has put the player on another cell of this map. */
  readonly forced = new Hook<[x: number, y: number]>();
  /** The server has answered a request for a drop. */
  readonly picked = new Hook<[drop: number, isGranted: boolean]>();

  private readonly miniMapMonsters = new Map<number, SMiniMapMonster[]>();
  /** How often the own player's data was asked for. */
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
      // Reports a player who is far away. The client doesn't show such players.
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

  /** Asks for the own player's data on a new map. The server then also sends everything around him. */
  reqMySceneInfo(): void {
    this.sendToServer(Commands.C1500);
    this.requests++;
    if (this.requests > 1) return;
    registries.firstMap.run();
    this.notify(GameEvent.INPUT_GAME_OK);
  }

  /** Asks for data that is needed only once, at the start of the game. */
  reqGlobalData(): void {
    M2666Server.ins().ask(31, 1);
    M2666Server.ins().ask(32, 1);
    FurnaceService.ins().askForMuted();
  }

  /** Reports a step of the own player. `type` is a `MoveType`. */
  sendMove(x: number, y: number, type: number): void {
    this.sendToServer(Commands.C1503, this.getBytes().writeInt16(x).writeInt16(y).writeByte(type));
  }

  /** Asks for a transfer to another map. Returns false when the player doesn't meet the map's conditions. */
  goOtherMap(scene: number, x: number, y: number): boolean {
    if (!canTransMap(scene, true)) return false;
    this.travel(Commands.C1505, scene, x, y);
    return true;
  }

  /** Asks for a drop on a cell. */
  reqPickItem(id: number, x: number, y: number): void {
    this.sendToServer(Commands.C1508, this.getBytes().writeUint32(id).writeUint32(x).writeUint32(y));
  }

  /** Asks for a flight to a cell on any map. */
  reqInfoTran(scene: number, x: number, y: number): void {
    this.travel(Commands.C1510, scene, x, y);
  }

  /** Asks for a revival. `kind` is 0 for the safe place, and 1 for the place where the player died. */
  sendRevive(kind: number, param = 0): void {
    const isAutoFight = lead.isRunning ? 1 : 0;
    const payload = this.getBytes().writeUint8(kind).writeInt32(param).writeUint8(isAutoFight);
    this.sendToServer(Commands.C1614, payload);
  }

  /** Asks for the own player's buffs. */
  askForBuffs(): void {
    this.sendToServer(Commands.C1618);
  }

  /** Takes the player through a portal. */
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
    const [x, y] = randomExit(port) ?? [jRepopX, jRepopY];
    journey.continueBy(() => this.goOtherMap(jScreenId, x, y));
  }

  /** The monsters that the small map shows; nothing while the server hasn't sent them. */
  getMonsters(map: number): readonly SMiniMapMonster[] | undefined {
    return this.miniMapMonsters.get(map);
  }

  /** Sends a request that moves the player to a cell of a map, if he may leave his present map. */
  private travel(command: Commands, scene: number, x: number, y: number): void {
    journey.leave(() => {
      this.sendToServer(command, this.getBytes().writeInt16(scene).writeInt16(x).writeInt16(y));
    }, scene);
  }

  private onOwnInfo(payload: GameByteArray): void {
    const [record] = parseList(payload.readUTFString()) ?? [];
    if (!record) return;
    const me = this.mySceneInfo;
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
      const look = teamLook(record.flagteam);
      if (look) [record.clothtid, record.swordid] = look;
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
    const id = payload.readUint32();
    const x = payload.readUint16();
    const y = payload.readUint16();
    const type = payload.readByte();
    const isTransfer = payload.readByte() === 1;
    if (id === RoleModel.ins().info.id) {
      this.onOwnMove(id, x, y, isTransfer ? MoveType.Trans : type);
      return;
    }
    this.notify(SceneObjEvent.SECENE_MOVE_OTHER, id, x, y, type);
    this.notify(SceneObjEvent.SECENE_OBJECT_MOVE, id, x, y, type);
  }

  private onOwnMove(id: number, x: number, y: number, type: MoveType): void {
    const { myPlayer } = BaseSceneManager;
    const isStep = type < MoveType.Teleport;
    if (!isStep) {
      myPlayer.logicPos.x = x;
      myPlayer.logicPos.y = y;
      myPlayer.updatePos();
      myPlayer.playTransferEff();
    }
    this.notify(SceneObjEvent.SECENE_MOVE_ME, id, x, y, type);
    this.notify(SceneObjEvent.SECENE_OBJECT_MOVE, id, x, y, type);
  }

  private onForced(payload: GameByteArray): void {
    const x = payload.readUint16();
    const y = payload.readUint16();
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
    const scene = payload.readUint16();
    const x = payload.readUint16();
    const y = payload.readUint16();
    // `MyDetailService` loads the first map after the login.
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

  /** Some properties of a player, monster, pet or collectable have changed. */
  private onProperties(payload: GameByteArray): void {
    const update = parseObject(payload.readUTFString()) as PropertyUpdate | null;
    if (!update || typeof update.id !== 'number') return;
    this.wearTeamLook(update);
    this.receiver?.getUpdatePlayerPro(update);
    if (update.id === this.mySceneInfo.id) this.updateOwnRecord(update);
  }

  /** In a flag fight, puts the look of the team in place of the player's own, and hides the guild's name. */
  private wearTeamLook(update: PropertyUpdate): void {
    const me = this.mySceneInfo;
    const isFlagFight = isFlagFightMode();
    const team = Number(update.flagTeam ?? 0) || (isFlagFight ? me.flagteam : 0);
    if (team !== 0) {
      const look = teamLook(team);
      if (look && !BaseSceneManager.assets.getMonster(update.id)) [update.clothtid, update.swordid] = look;
      update.faction = '';
    } else if (!isFlagFight) {
      me.flagteam = 0;
    }
  }

  private updateOwnRecord(update: PropertyUpdate): void {
    const me = this.mySceneInfo;
    const { faction, group } = me;
    // The figure compares new values with those in the record, so it is updated before the record.
    this.receiver?.catchUp(me.id);
    me.parse(update);
    const hasLeftGuild = me.faction !== faction && me.faction === '';
    const hasLeftTeam = me.faction === faction && me.group !== group && me.group === 0;
    if ((hasLeftGuild || hasLeftTeam) && GConst.pkMode === GConst.PK_MODE2)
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
      const x = payload.readUint16();
      const y = payload.readUint16();
      const Level = payload.readUint16();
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
    const cost = payload.readUint32();
    const killer = payload.readUTFString();
    // Skips a value that the client doesn't use.
    payload.readUint32();
    // Older servers don't send the number of free revivals.
    const freeRevivals = payload.bytesAvailable >= 4 ? payload.readUint32() : 0;
    if (GConst.curSceneId === GConst.PERSON_COPY_BOSS) return;
    const windowData = [...counts, cost, killer, freeRevivals, 0];
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_REVIVEVIEW, windowData);
    if (isPKLootMap()) this.notify(operationEvents.USER_DEATH);
  }

  /**
   * Stores when the branded shield of a monster recovers. The shield was broken, or recovers at another time than
   * before.
   */
  private onShield(payload: GameByteArray): void {
    const monster = BaseSceneManager.assets.getMonster(payload.readInt32());
    if (!monster?.info) return;
    monster.info.yaoShuangDunTime = payload.readInt32();
    monster.checkShield(true);
  }
}

/** Whether this map hides the names of guilds. */
const isNamelessScene = () => GConst.curSceneId === GConst.SCENE_ACTIVITY4_TREASURE;

/** A random exit of a portal that has several; nothing for other portals. */
function randomExit({ PlayerPanel }: WorldMapJumpRow): [x: number, y: number] | undefined {
  if (!PlayerPanel) return undefined;
  return randomItem(ConfigData.ins().PlayerPanelTrans[PlayerPanel]?.randomPos ?? []);
}
