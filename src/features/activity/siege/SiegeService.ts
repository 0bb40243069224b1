import { ConfigData } from '../../../core/ConfigData';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Hook } from '../../../core/Hook';
import { notices } from '../../../core/notices';
import { type JsonObject, numberOf } from '../../../core/parseJson';
import { Scope } from '../../../core/Scope';
import { RankingService } from '../../../model/role/RankingService';
import { RoleModel } from '../../../model/role/RoleModel';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { type SiegeInfo, siegeNews } from '../../../model/war/siege';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { M2666Server } from '../../../net/M2666Server';
import { SceneService } from '../../../world/SceneService';
import { GuildServer } from '../../social/guild/GuildServer';

/** Id of the ranking by siege scores. */
const SCORE_RANKING = 14;
/** Type of the sub-commands about the red bags, gifts of money that players can open after a siege. */
const RED_BAGS = 48;
/** Sub-command with the number of red bags that the player can still open. */
const BAG_COUNT = 3;
/** Sub-command with the money of all red bags together, and the number of bags that are left. */
const BAG_TOTALS = 4;
/** The fields of a record that says what a player found in a red bag. */
const GRABBED = 'str:name u32:type u32:money';
/** The countdown is shown for this many seconds before the siege. */
const COUNTDOWN_SECONDS = 10;

/** Tells why a player who is in no guild can't go to the siege; `undefined` if he is in one. */
export const refuseWithoutGuild = (): string | undefined =>
  RoleModel.ins().info.guildid > 0 ? undefined : '未加入公会无法参与攻城战活动';

/** Handles the server's news about the siege, takes the player to it, and asks for its red bags. */
export class SiegeService extends BaseService {
  /** Runs when a siege begins while the player is logged in. It doesn't run if he logs in later. */
  readonly begun = new Hook();
  private readonly model = SiegeWarModel.ins();
  private readonly scope = new Scope(this);
  /** Whether the player has been on the map of the present siege. */
  private hasVisited = false;

  constructor() {
    super();
    this.question(Commands.C2450, 'oneAtATime', Commands.C2451, M2666Server.key(RED_BAGS, BAG_COUNT));
    this.regNetMsg(Commands.C1307, (_command, payload) => this.onOwnState(payload));
    this.regNetMsg(Commands.C2451, (_command, payload) => this.onBagOpened(payload));
    this.regNetMsg(Commands.C2452, (_command, payload) => this.onBagRecords(payload));
    M2666Server.ins().onReply(RED_BAGS, BAG_COUNT, (text) => this.onBagCount(text));
    M2666Server.ins().onReply(RED_BAGS, BAG_TOTALS, (_text, totals) => this.onBagTotals(totals));
    siegeNews.info.add((info) => this.onInfo(info));
    siegeNews.score.add((score) => this.onScore(score));
    siegeNews.rewards.add((taken) => this.onRewards(taken));
    siegeNews.gates.add((gates) => this.onGates(gates));
    this.observe(GameEvent.CHANGE_MAP, () => this.onMapChange());
  }

  /**
   * Whether to invite the player to the siege: it is being fought, he is in a guild, and he hasn't been there yet.
   */
  get isInvited(): boolean {
    return !this.hasVisited && this.model.isRunning() && RoleModel.ins().info.guildid > 0;
  }

  askForRedBags(): void {
    M2666Server.ins().ask(RED_BAGS, BAG_COUNT);
  }

  /** Asks for the players with the best scores. */
  askForScores(): void {
    RankingService.ins().ask(SCORE_RANKING, (places) => {
      const ranking = places.map(({ rank, playername }) => ({
        rank: numberOf(rank),
        playername: `${playername}`,
      }));
      this.notify(SiegeEvent.SEIGE_RANK_REWARD_UPDATE, ranking);
    });
  }

  /** Asks for all data of the page of red bags. */
  sendActivityGrabRedUI(): void {
    this.sendToServer(Commands.C2453, this.getBytes().writeByte(0));
    M2666Server.ins().ask(RED_BAGS, BAG_TOTALS);
    this.askForRedBags();
  }

  /** Opens a red bag. */
  sendActivityGrabRed(): void {
    this.sendToServer(Commands.C2450);
  }

  /** The player has seen the announcement of the first siege. From now on the page of the siege itself is shown. */
  setGuildWarOpen(): void {
    if (this.model.isGuildWarOpen) return;
    this.model.isGuildWarOpen = true;
    GuildServer.ins().saveAnnouncementSeen();
    this.model.updateRedPoint();
  }

  /** Takes the player to the siege, or tells him why he can't go there. */
  requestEnterGuildWarMap(): void {
    const { entry, repopX, repopY } = ConfigData.ins().WorldMapInfo[GConst.SCENE_GC_W] ?? {};
    const refusal = refuseWithoutGuild();
    if (refusal) notices.tip(refusal);
    else if (!this.model.canEnterGuildWarMap()) notices.tip('攻城战未开始');
    else if (this.model.isOnMap()) notices.tip('您已经在攻城战地图');
    else if (entry) SceneService.ins().reqInfoTran(entry, repopX ?? 0, repopY ?? 0);
  }

  /** Stores the player's score and rewards, and whether he has seen the announcement of the first siege. */
  private onOwnState(payload: GameByteArray): void {
    const { score, taken, isOpen } = readFields(payload, 'u32:score u32:taken u32:isOpen');
    this.model.totalScore = score;
    this.model.isGuildWarOpen = isOpen === 1;
    this.model.initPersonalRewards(taken);
  }

  private onBagOpened(payload: GameByteArray): void {
    this.model.arrGrabRed.push(readFields(payload, GRABBED));
    this.notify(SiegeEvent.GET_GRAB_RED_RECORD);
  }

  private onBagRecords(payload: GameByteArray): void {
    this.model.arrGrabRed = payload.readList(payload.readUint16(), () => readFields(payload, GRABBED));
    this.notify(SiegeEvent.GET_GRAB_RED_RECORD);
  }

  private onBagCount(text: string): void {
    this.model.siegewarRedBagData = numberOf(text);
    this.notify(SiegeEvent.SIEGEWAR_RED_BAG_UPDATE);
  }

  private onBagTotals(totals: JsonObject | null): void {
    const money = numberOf(totals?.money_value);
    const bagsLeft = numberOf(totals?.residue_num);
    this.notify(SiegeEvent.GET_GRAB_RED_UPDATE, money, bagsLeft);
  }

  private onScore(score: number): void {
    this.model.totalScore = score;
    this.model.updateRedPoint();
    this.notify(SiegeEvent.SEIGE_SCORE_UPDATE);
  }

  private onRewards(taken: number): void {
    this.model.initPersonalRewards(taken);
    this.notify(SiegeEvent.SEIGE_REWARD_UPDATE);
  }

  private onGates(healthByGate: ReadonlyMap<number, number>): void {
    this.model.updatePortHpData(healthByGate);
    this.notify(SiegeEvent.SEIGE_PORT_UPDATE);
  }

  private onMapChange(): void {
    if (this.model.isOnMap()) this.hasVisited = true;
    else this.model.updatePortHpData();
  }

  /** Handles the server's record of the siege: when it is fought, and which guild holds the city. */
  private onInfo(info: SiegeInfo): void {
    const { model } = this;
    const infoBefore = model.siegeWarfareData;
    const guildChange = info.guildId > 0 && info.guildId !== (infoBefore?.guildId ?? 0);
    const wasWaiting = infoBefore !== undefined && !model.isRunning();
    model.siegeWarfareData = info;
    this.startCountdown(info.wt);
    if (wasWaiting && model.isRunning()) this.begun.run();
    if (!model.canEnterGuildWarMap()) this.endVisit();
    this.notify(SiegeEvent.GET_SEIGE_WARFARE_INFO, { guildChange });
  }

  /** Counts down to the siege. If it isn't today or has begun, the countdown ends at once. */
  private startCountdown(siegeStart: number): void {
    const isAhead = this.model.isGuildWarDay() && !this.model.isRunning();
    this.scope.countdown(isAhead ? siegeStart : 0, this.countDown);
  }

  private countDown(secondsLeft: number): void {
    if (secondsLeft <= COUNTDOWN_SECONDS) this.notify(SiegeEvent.SEIGE_START_COUNT_DOWN, secondsLeft);
  }

  /** The siege is over: closes its panel beside the map, and invites the player to the next siege again. */
  private endVisit(): void {
    this.hasVisited = false;
    if (this.model.isOnMap()) this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: CopyType.GuildWar });
  }
}
