import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { notices } from '../../../core/notices';
import { numberOf, parseObject } from '../../../core/parseJson';
import { Lang } from '../../../core/texts/Lang';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { BossHomeEvent } from './BossHomeEvent';
import { BossHomeModel } from './BossHomeModel';

/** The server's codes for a player who may not enter yet. */
const Refusal = { reincarnationLevel: 2, kills: 3 } as const;

/** Sends the requests for the boss home, a map full of bosses, and handles the answers. */
export class BossHomeService extends BaseService {
  private readonly model = BossHomeModel.ins();

  constructor() {
    super();
    this.regOnce(Commands.C2133);
    // When this answer arrives, the player is leaving already.
    this.ignoreReplies(Commands.C2134);
    this.regNetMsg(Commands.C2133, this.onEntryAnswer);
    this.regNetMsg(Commands.C2135, this.onConditions);
    this.regNetMsg(Commands.C2136, this.onBossCount);
    this.regNetMsg(Commands.C2137, this.onLivingBosses);
  }

  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2133));
  }

  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2134));
  }

  /** Asks for the conditions for entering. */
  reqEntry(): void {
    this.sendToServer(Commands.C2135);
  }

  /** Tells the player why he may not enter. */
  private onEntryAnswer(_command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    const key = `bossHome_${Commands.C2133}_${code}`;
    if (code === 0 || !ConfigData.ins().Lang[key]) return;
    const { entryLevel, totalNum } = this.model;
    const values: Record<number, number> = {
      [Refusal.reincarnationLevel]: entryLevel,
      [Refusal.kills]: totalNum,
    };
    notices.tip(Lang.get(key, values[code] ?? ''));
  }

  private onConditions(_command: number, payload: GameByteArray): void {
    const record = parseObject(payload.readUTFString());
    if (!record) return;
    this.model.killNum = numberOf(record.daily_kills);
    this.model.entryTimes = numberOf(record.remain_times);
    this.model.totalNum = numberOf(record.total_times);
    this.model.entryLevel = numberOf(record.metempsychosis_limit);
    this.notify(BossHomeEvent.GET_BOSSHOME_DATA);
  }

  private onBossCount(_command: number, payload: GameByteArray): void {
    this.model.bossNum = payload.readInt32();
    this.notify(BossHomeEvent.GET_BOSS_NUM);
  }

  /** The list of living bosses, for the marks on the small map. */
  private onLivingBosses(_command: number, payload: GameByteArray): void {
    this.notify(GameEvent.BOSS_HOME_DATA, payload.readUTFString());
  }
}
