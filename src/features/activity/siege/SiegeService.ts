import { ConfigData } from '../../../core/ConfigData';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { numberOf } from '../../../core/parseJson';
import { Scope } from '../../../core/Scope';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { UI_SiegeWarfareNoticeView } from '../../../gen/PkDaily';
import { RankingService } from '../../../model/role/RankingService';
import { RoleModel } from '../../../model/role/RoleModel';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { type SiegeInfo, siegeNews } from '../../../model/war/siege';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import { M2666Server } from '../../../net/M2666Server';
import { type Shown, whenCalm } from '../../../ui/whenCalm';
import { SceneService } from '../../../world/SceneService';
import { GuildServer } from '../../social/guild/GuildServer';
import { NOTICE_MS } from '../days/reminders';

const RANKING = 14;
const RED_BAGS = 48;
const [BAG_COUNT, BAG_TOTALS] = [3, 4];
const GRABBED = 'str:name u32:type u32:money';
const COUNTS_FROM = 10;

/** Hears how the siege goes, leads to it, and shares out its red bags. */
export class SiegeService extends BaseService {
  private readonly model = SiegeWarModel.ins();
  private readonly scope = new Scope(this);
  /** The player has come to this siege: he needn't be called to it. */
  private hasCome = false;

  constructor() {
    super();
    const { model } = this;
    this.question(Commands.C2450, 'oneAtATime', Commands.C2451, M2666Server.key(RED_BAGS, BAG_COUNT));
    this.regNetMsg(Commands.C1307, (_command, payload) => {
      const { score, taken, isOpen } = readFields(payload, 'u32:score u32:taken u32:isOpen');
      model.totalScore = score;
      model.isGuildWarOpen = isOpen === 1;
      model.initPersonalRewards(taken);
    });
    this.regNetMsg(Commands.C2451, (_command, payload) => {
      model.arrGrabRed.push(readFields(payload, GRABBED));
      this.notify(SiegeEvent.GET_GRAB_RED_RECORD);
    });
    this.regNetMsg(Commands.C2452, (_command, payload) => {
      model.arrGrabRed = payload.readList(payload.readUint16(), () => readFields(payload, GRABBED));
      this.notify(SiegeEvent.GET_GRAB_RED_RECORD);
    });
    M2666Server.ins().onReply(RED_BAGS, BAG_COUNT, (text) => {
      model.siegewarRedBagData = numberOf(text);
      this.notify(SiegeEvent.SIEGEWAR_RED_BAG_UPDATE);
    });
    M2666Server.ins().onReply(RED_BAGS, BAG_TOTALS, (_text, fields) =>
      this.notify(
        SiegeEvent.GET_GRAB_RED_UPDATE,
        numberOf(fields?.money_value),
        numberOf(fields?.residue_num),
      ),
    );
    this.joinNews();
    this.observe(GameEvent.CHANGE_MAP, () => {
      if (model.isOnMap()) this.hasCome = true;
      else model.updatePortHpData();
    });
  }

  askForRedBags(): void {
    M2666Server.ins().ask(RED_BAGS, BAG_COUNT);
  }

  /** Asks who has the best scores. */
  askForScores(): void {
    RankingService.ins().ask(RANKING, (places) => {
      const ranking = places.map(({ rank, playername }) => ({
        ...{ rank: numberOf(rank), playername: `${playername}` },
      }));
      this.notify(SiegeEvent.SEIGE_RANK_REWARD_UPDATE, ranking);
    });
  }

  /** Asks who has had what, and what is left. */
  sendActivityGrabRedUI(): void {
    this.sendToServer(Commands.C2453, this.getBytes().writeByte(0));
    M2666Server.ins().ask(RED_BAGS, BAG_TOTALS);
    this.askForRedBags();
  }

  sendActivityGrabRed(): void {
    this.sendToServer(Commands.C2450);
  }

  /** From now on the siege itself shows, and no notice of the first one. */
  setGuildWarOpen(): void {
    if (this.model.isGuildWarOpen) return;
    this.model.isGuildWarOpen = true;
    GuildServer.ins().askForRewards();
    this.model.updateRedPoint();
  }

  requestEnterGuildWarMap(): void {
    const { entry, repopX, repopY } = ConfigData.ins().WorldMapInfo[GConst.SCENE_GC_W] ?? {};
    if (!RoleModel.ins().info.guildid) notices.tip('未加入公会无法参与攻城战活动');
    else if (!this.model.canEnterGuildWarMap()) notices.tip('攻城战未开始');
    else if (this.model.isOnMap()) notices.tip('您已经在攻城战地图');
    else if (entry) SceneService.ins().reqInfoTran(entry, repopX ?? 0, repopY ?? 0);
  }

  private joinNews(): void {
    const { model } = this;
    siegeNews.info.add((info) => this.onInfo(info));
    siegeNews.score.add((score) => {
      model.totalScore = score;
      model.updateRedPoint();
      this.notify(SiegeEvent.SEIGE_SCORE_UPDATE);
    });
    siegeNews.rewards.add((taken) => {
      model.initPersonalRewards(taken);
      this.notify(SiegeEvent.SEIGE_REWARD_UPDATE);
    });
    siegeNews.gates.add((gates) => {
      model.updatePortHpData(gates);
      this.notify(SiegeEvent.SEIGE_PORT_UPDATE);
    });
  }

  private onInfo(info: SiegeInfo): void {
    const { model } = this;
    const { siegeWarfareData: before } = model;
    const guildChange = info.guildId > 0 && info.guildId !== (before?.guildId ?? 0);
    const waited = before !== undefined && !model.isRunning();
    model.siegeWarfareData = info;
    // Once it has begun, or was put off, nothing is left to count.
    const isAhead = model.isGuildWarDay() && !model.isRunning();
    this.scope.countdown(isAhead ? info.wt : 0, this.countDown);
    if (waited && model.isRunning())
      whenCalm({ owner: this, view: UI_SiegeWarfareNoticeView, show: () => this.callToArms() });
    if (!model.canEnterGuildWarMap()) {
      this.hasCome = false;
      if (model.isOnMap()) this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: CopyType.GuildWar });
    }
    this.notify(SiegeEvent.GET_SEIGE_WARFARE_INFO, { guildChange });
  }

  private countDown(left: number): void {
    if (left <= COUNTS_FROM) this.notify(SiegeEvent.SEIGE_START_COUNT_DOWN, left);
  }

  /** Members of guilds who are free hear of the siege. That may stand while it lasts: others wait for a moment only. */
  private callToArms(): Shown | null {
    if (this.hasCome || !this.model.isRunning() || !RoleModel.ins().info.guildid) return null;
    const windows = WindowManager.ins();
    windows.openWindowEx(GConst.WINDOW_MODULE_WARFARESUB_NOTICE);
    const notice = windows.getShown(GConst.WINDOW_MODULE_WARFARESUB_NOTICE);
    const seenAt = Clock.now + NOTICE_MS;
    return (
      notice && {
        get isShowing() {
          return notice.isShowing && Clock.now < seenAt;
        },
        hideImmediately: () => notice.hideImmediately(),
      }
    );
  }
}
