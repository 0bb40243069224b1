import { journey } from '../../../../model/map/journey';
import { BaseService } from '../../../../net/BaseService';
import { Commands } from '../../../../net/Commands';
import { readFields } from '../../../../net/fields';
import type { GameByteArray } from '../../../../net/GameByteArray';
import { GuildBossEvent } from './GuildBossEvent';
import { GuildBossModel, type GuildDamageData } from './GuildBossModel';

/** Leads to the guilds' boss and back, and hears how the fight goes. */
export class GuildBossService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2332);
    const model = GuildBossModel.ins();
    for (const command of [Commands.C2330, Commands.C2332])
      this.regNetMsg(command, (_command, payload) => {
        const result = payload.readByte();
        if (result > 0) this.showCmdError(command, result);
      });
    this.regNetMsg(Commands.C2331, (_command, payload) => model.takeRanking(readRanking(payload)));
    this.regNetMsg(Commands.C2333, (_command, payload) => {
      readFields(payload, 'i32:vcoinCount i32:goldCount i32:guildCount', model);
      this.notify(GuildBossEvent.GUILD_BOSS_GUWU);
    });
    this.regNetMsg(Commands.C2335, (_command, payload) => {
      model.guildCount = payload.readInt32();
      this.notify(GuildBossEvent.GUILD_BOSS_GUWU);
    });
    this.regNetMsg(Commands.C2336, (_command, payload) =>
      model.setState(payload.readInt32(), payload.readInt32()),
    );
  }

  /** Goes to the boss. */
  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2330));
  }

  /** Asks for the ranking. */
  askForRanking(): void {
    this.sendToServer(Commands.C2331);
  }

  /** Buys a blessing for ingots (1) or gold (2). */
  buyBlessing(kind: number): void {
    this.sendToServer(Commands.C2332, this.getBytes().writeUint32(kind));
  }

  /** Asks how many blessings there are. */
  askForBlessings(): void {
    this.sendToServer(Commands.C2333);
  }

  /** Leaves the boss. */
  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2334));
  }
}

function readRanking(payload: GameByteArray): GuildDamageData[] {
  return payload.readList(payload.readInt32(), (i) => {
    const PlayerData = payload.readList(payload.readInt32(), (place) => ({
      ...readFields(payload, 'i32:playID str:damage str:mname'),
      rank: place + 1,
    }));
    return { ...readFields(payload, 'i32:guild str:damage str:gname'), PlayerData, rank: i + 1 };
  });
}
