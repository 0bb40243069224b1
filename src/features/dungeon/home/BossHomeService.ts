import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { notices } from '../../../core/notices';
import { numberOf, parseObject } from '../../../core/parseJson';
import { Lang } from '../../../core/texts/Lang';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { BossHomeEvent } from './BossHomeEvent';
import { BossHomeModel } from './BossHomeModel';

const [LACKS_TURN, LACKS_KILLS] = [2, 3];

/** Leads into the home of the bosses and out of it, and tells who still lives there. */
export class BossHomeService extends BaseService {
  private readonly model = BossHomeModel.ins();

  constructor() {
    super();
    this.regOnce(Commands.C2133);
    this.regNetMsg(Commands.C2133, (_command, payload) => this.onEntered(payload.readByte()));
    // The player is on the way home already.
    this.ignoreReplies(Commands.C2134);
    this.regNetMsg(Commands.C2135, (_command, payload) => {
      const told = parseObject(payload.readUTFString());
      if (!told) return;
      this.model.killNum = numberOf(told.daily_kills);
      this.model.entryTimes = numberOf(told.remain_times);
      this.model.totalNum = numberOf(told.total_times);
      this.model.entryLevel = numberOf(told.metempsychosis_limit);
      this.notify(BossHomeEvent.GET_BOSSHOME_DATA);
    });
    this.regNetMsg(Commands.C2136, (_command, payload) => {
      this.model.bossNum = payload.readInt32();
      this.notify(BossHomeEvent.GET_BOSS_NUM);
    });
    this.regNetMsg(Commands.C2137, (_command, payload) =>
      this.notify(GameEvent.BOSS_HOME_DATA, payload.readUTFString()),
    );
  }

  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2133));
  }

  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2134));
  }

  /** Asks what the entry takes. */
  reqEntry(): void {
    this.sendToServer(Commands.C2135);
  }

  private onEntered(code: number): void {
    const key = `bossHome_${Commands.C2133}_${code}`;
    if (code === 0 || !ConfigData.ins().Lang[key]) return;
    const { entryLevel, totalNum } = this.model;
    const value = { [LACKS_TURN]: entryLevel, [LACKS_KILLS]: totalNum }[code] ?? '';
    notices.tip(Lang.get(key, value));
  }
}
