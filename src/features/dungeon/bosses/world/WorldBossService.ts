import { BattleBossEvent, BattleBossMapType } from '../../../../core/events/BattleBossEvent';
import { notices } from '../../../../core/notices';
import { numberOf, parseObject } from '../../../../core/parseJson';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { journey } from '../../../../model/map/journey';
import { RoleModel } from '../../../../model/role/RoleModel';
import { BaseService } from '../../../../net/BaseService';
import { Commands } from '../../../../net/Commands';
import type { GameByteArray } from '../../../../net/GameByteArray';

/** The server's code for a player who may enter. */
const ENTERED = 0;
/** The texts that say why the player can't go to a boss, by the server's code. */
const REFUSALS: Record<number, string> = {
  1: '等级不足,请继续努力',
  2: '转生不足,请继续努力',
  3: '该领主尚未复活，无法传送',
  4: '目前挑战次数不足',
  5: '已经地图里,请勿重复点击',
};
/** The texts that say why the player can't go to a guild member who has called for help, by the server's code. */
const HELP_REFUSALS: Record<number, string> = {
  4: '等级不足,无法进行协助',
  5: '转生不足,无法进行协助',
  6: '该玩家已退出地图，无法进行协助',
  7: 'boss已死亡，无法进行协助',
};
/** The server's codes for the death of a boss. After any other code, another player has owned the boss. */
const Outcome = { owned: 0, noResult: 2 } as const;

/** Sends the requests for world bosses and for help against them, and handles the answers. */
export class WorldBossService extends BaseService {
  constructor() {
    super();
    this.question([Commands.C2700, Commands.C2704], 'oneAtATime');
    this.regNetMsg(Commands.C2699, this.onDrops);
    this.regNetMsg(Commands.C2700, this.onEntryAnswer);
    this.regNetMsg(Commands.C2701, this.onEntries);
    this.regNetMsg(Commands.C2702, this.onRevivals);
    this.regNetMsg(Commands.C2703, this.onBossDead);
    this.regNetMsg(Commands.C2704, this.onHelpAnswer);
    this.regNetMsg(Commands.C2706, this.onLeft);
    this.regNetMsg(Commands.C2707, this.onCalls);
    this.regNetMsg(Commands.C2708, this.onPlayers);
  }

  /** Enters the map of a boss. */
  enter(index: number): void {
    journey.leave(() => this.sendToServer(Commands.C2700, this.getBytes().writeInt32(index)));
  }

  /** Asks how many entries the player has left today. */
  askForEntries(): void {
    this.sendToServer(Commands.C2701);
  }

  /** Asks which bosses are alive, and when the others revive. */
  askWhoLives(): void {
    this.sendToServer(Commands.C2702);
  }

  /** Goes to a guild member who has called for help. `boss` is the index of the boss that he fights. */
  goToHelp(player: number, boss: number): void {
    journey.leave(() => {
      this.sendToServer(Commands.C2704, this.getBytes().writeInt32(player).writeInt32(boss));
    });
  }

  /** Calls the player's guild for help. `x` and `y` are his cell. */
  callForHelp(x: number, y: number): void {
    if (RoleModel.ins().info.guildid)
      this.sendToServer(Commands.C2705, this.getBytes().writeInt32(x).writeInt32(y));
    else notices.tip('请先加入公会');
  }

  /** Leaves the map of the boss. */
  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2706));
  }

  /** Asks which guild members call for help. */
  askWhoCalls(): void {
    this.sendToServer(Commands.C2707);
  }

  /** The server has sent the player's rewards for the last boss. */
  private onDrops(_command: number, payload: GameByteArray): void {
    WorldBossModel.ins().wbDorpItemList = payload.readList(payload.readInt32(), () => [
      payload.readInt32(),
      payload.readInt32(),
    ]);
  }

  private onEntryAnswer(_command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    if (code !== ENTERED) {
      if (REFUSALS[code]) notices.tip(REFUSALS[code]);
      return;
    }
    this.askWhoCalls();
    this.notify(BattleBossEvent.GO_INTO_BOSS_MAP, BattleBossMapType.worldMap);
  }

  private onEntries(_command: number, payload: GameByteArray): void {
    const record = parseObject(payload.readUTFString());
    if (!record) return;
    WorldBossModel.ins().worldBossTime = {
      used: numberOf(record.enter_num),
      recoverAt: numberOf(record.recover_time),
      recovers: numberOf(record.recover_num),
    };
    this.notify(BattleBossEvent.UPDATE_WORLD_PANEL);
  }

  /** The server has sent when dead bosses revive. Bosses that aren't in the list keep their old times. */
  private onRevivals(_command: number, payload: GameByteArray): void {
    const model = WorldBossModel.ins();
    const times = payload.readList(
      payload.readInt32(),
      () => [payload.readInt32(), payload.readInt32()] as const,
    );
    model.bossAlivedata = new Map([...model.bossAlivedata, ...times]);
    this.notify(BattleBossEvent.UPDATE_ON_WB_FACE);
  }

  /** The boss is dead. If there is no result for the player, he leaves the map at once. */
  private onBossDead(_command: number, payload: GameByteArray): void {
    const map = payload.readInt32();
    const outcome = payload.readInt32();
    if (outcome === Outcome.noResult) this.leave();
    else this.notify(BattleBossEvent.WB_BOSS_SHOW_RESULT, map, outcome === Outcome.owned);
  }

  private onHelpAnswer(_command: number, payload: GameByteArray): void {
    const code = payload.readUint8();
    if (HELP_REFUSALS[code]) notices.tip(HELP_REFUSALS[code]);
    else if (code === ENTERED) this.notify(BattleBossEvent.GO_INTO_BOSS_MAP, BattleBossMapType.worldMap);
  }

  private onLeft(): void {
    this.notify(BattleBossEvent.WB_BOSS_QUIT_MAP);
  }

  private onCalls(_command: number, payload: GameByteArray): void {
    const calls = payload.readList(payload.readInt32(), () => ({
      id: payload.readInt32(),
      level: payload.readInt32(),
      job: payload.readInt32(),
      mapId: payload.readInt32(),
      x: payload.readInt32(),
      y: payload.readInt32(),
      name: payload.readUTFString(),
    }));
    // A list with an empty entry is broken. The old list stays.
    if (calls.some(({ id }) => id === 0)) return;
    WorldBossModel.ins().worldBossHelpList = calls;
    this.notify(BattleBossEvent.UPDATE_GUILD_SHOW);
  }

  /** The server has sent the list of players on the boss's map. */
  private onPlayers(_command: number, payload: GameByteArray): void {
    WorldBossModel.ins().OnWorldBossPeople = payload.readList(payload.readInt32(), () => ({
      id: payload.readInt32(),
      state: payload.readInt32(),
      level: payload.readInt32(),
      job: payload.readInt32(),
      name: payload.readUTFString(),
      flag: payload.readInt32(),
    }));
    this.notify(BattleBossEvent.UPDATE_ON_WBMAP_PEOPLE);
  }
}
