import { journey } from '../../../../model/map/journey';
import { BaseService } from '../../../../net/BaseService';
import { Commands } from '../../../../net/Commands';
import { readFields } from '../../../../net/fields';
import type { GameByteArray } from '../../../../net/GameByteArray';
import { GuildBossEvent } from './GuildBossEvent';
import { GuildBossModel, type GuildDamageData } from './GuildBossModel';

/** Sends requests about the boss that the guilds fight, and stores the answers in `GuildBossModel`. */
export class GuildBossService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2332);
    this.regNetMsg(Commands.C2330, this.onResult);
    this.regNetMsg(Commands.C2331, this.onRanking);
    this.regNetMsg(Commands.C2332, this.onResult);
    this.regNetMsg(Commands.C2333, this.onBlessings);
    this.regNetMsg(Commands.C2335, this.onGuildBlessings);
    this.regNetMsg(Commands.C2336, this.onState);
  }

  /** Takes the player to the map of the guild boss. */
  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2330));
  }

  askForRanking(): void {
    this.sendToServer(Commands.C2331);
  }

  /** Buys a blessing, which makes the guild's attacks stronger. `kind` is 1 to pay with ingots, 2 for gold. */
  buyBlessing(kind: number): void {
    this.sendToServer(Commands.C2332, this.getBytes().writeUint32(kind));
  }

  /** Asks how many blessings the player and his guild have bought. */
  askForBlessings(): void {
    this.sendToServer(Commands.C2333);
  }

  /** Takes the player away from the boss's map. */
  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2334));
  }

  private onResult(command: number, payload: GameByteArray): void {
    const result = payload.readByte();
    if (result > 0) this.showCmdError(command, result);
  }

  private onRanking(_command: number, payload: GameByteArray): void {
    GuildBossModel.ins().setRanking(readRanking(payload));
  }

  private onBlessings(_command: number, payload: GameByteArray): void {
    readFields(payload, 'i32:vcoinCount i32:goldCount i32:guildCount', GuildBossModel.ins());
    this.notify(GuildBossEvent.GUILD_BOSS_GUWU);
  }

  /** The server sends how many blessings the members of the guild have bought. */
  private onGuildBlessings(_command: number, payload: GameByteArray): void {
    GuildBossModel.ins().guildCount = payload.readInt32();
    this.notify(GuildBossEvent.GUILD_BOSS_GUWU);
  }

  private onState(_command: number, payload: GameByteArray): void {
    const state = payload.readInt32();
    const guild = payload.readInt32();
    GuildBossModel.ins().setState(state, guild);
  }
}

/** Reads the ranking of the guilds and their players. The server sends both in order, so the index gives the place. */
function readRanking(payload: GameByteArray): GuildDamageData[] {
  return payload.readList(payload.readInt32(), (i) => {
    const PlayerData = payload.readList(payload.readInt32(), (place) => ({
      ...readFields(payload, 'i32:playID str:damage str:mname'),
      rank: place + 1,
    }));
    return { ...readFields(payload, 'i32:guild str:damage str:gname'), PlayerData, rank: i + 1 };
  });
}
