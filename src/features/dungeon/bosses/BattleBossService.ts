import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { Observer } from '../../../core/Observer';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { BattleBossModel } from './BattleBossModel';

/** The first page of the items that players have got from bosses. */
const FIRST_PAGE = 1;
/** Stands for maps of bosses in the message which says that the player wants to enter a map. */
const BOSS_MAP = 4;

/** Asks the server for the bosses on open maps: how many are alive, where they are, and when dead ones revive. */
export class BattleBossService extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C2128, this.onBranded);
    this.regNetMsg(Commands.C2130, this.onCounts);
    this.regNetMsg(Commands.C2131, this.onKills);
    this.regNetMsg(Commands.C2132, this.onLoot);
    this.ignoreReplies(Commands.C2129);
    Observer.ins().register(GameEvent.XUNLU_KILL_BOSS, this, (boss) => {
      BattleBossModel.ins().killBoss = boss;
    });
  }

  reqGlobalData(): void {
    this.askForCounts();
    this.askForDrops(FIRST_PAGE);
  }

  /** Asks where the branded bosses of the present map are. */
  askForBosses(): void {
    this.sendToServer(Commands.C2128);
  }

  /** Tells the server that the player wants to enter a map of bosses. */
  announceEntry(map: number): void {
    this.sendToServer(Commands.C2129, this.getBytes().writeInt32(BOSS_MAP).writeInt32(map));
  }

  /** Asks for the numbers of living bosses on all maps. */
  askForCounts(): void {
    this.sendToServer(Commands.C2130);
  }

  /** Asks for the last death of a boss on each map, and for the time at which it revives. */
  askForKills(entry: number): void {
    this.sendToServer(Commands.C2131, this.getBytes().writeInt32(entry));
  }

  /** Asks for a page of the items that players have got from bosses. */
  askForDrops(page: number): void {
    this.sendToServer(Commands.C2132, this.getBytes().writeInt32(page));
  }

  private onBranded(_command: number, payload: GameByteArray): void {
    const maps = payload.readList(payload.readUint16(), () => {
      const map = payload.readUint32();
      const bosses = payload.readList(payload.readUint16(), () => ({
        entryId: payload.readUint32(),
        px: payload.readUint32(),
        py: payload.readUint32(),
        revivalTime: payload.readUint32(),
        id: payload.readUint32(),
        owner: payload.readUTFString(),
      }));
      return [map, bosses] as const;
    });
    BattleBossModel.ins().setServerBossYSInMap(new Map(maps));
    this.notify(operationEvents.BOSS_MAP_UPDATE);
  }

  private onCounts(_command: number, payload: GameByteArray): void {
    const maps = payload.readList(payload.readUint16(), () => ({
      mapId: payload.readUint32(),
      bossInfo: payload.readList(payload.readUint16(), () => ({
        entryId: payload.readUint32(),
        bossNum: payload.readUint32(),
        type: payload.readUint32(),
      })),
    }));
    BattleBossModel.ins().setServerBossnumData(maps);
    this.notify(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE);
  }

  private onKills(_command: number, payload: GameByteArray): void {
    const entry = payload.readUint32();
    const kills = payload.readList(payload.readUint16(), () => ({
      map: payload.readUint32(),
      time: payload.readUint32(),
      birth: payload.readUint32(),
      killer: payload.readUTFString(),
    }));
    BattleBossModel.ins().setServerBossbornData(entry, kills);
    this.notify(operationEvents.BOSSFIGHT_BOSSBORN_UPDATE);
  }

  private onLoot(_command: number, payload: GameByteArray): void {
    const page = payload.readUint32();
    const pagemax = payload.readUint32();
    const list = payload.readList(payload.readUint16(), () => ({
      loottime: payload.readUint32(),
      playerid: payload.readUint32(),
      playername: payload.readUTFString(),
      creatureid: payload.readUint32(),
      creaturename: payload.readUTFString(),
      itemId: payload.readUint32(),
      istop: payload.readByte(),
      index: payload.readUint32(),
      mapId: payload.readUint32(),
    }));
    BattleBossModel.ins().loot = { page, pagemax, list };
    this.notify(operationEvents.BOSSFIGHT_LOOTITEMS_UPDATE);
  }
}
