import { BaseClass } from '../../../../core/BaseClass';
import { MatchEvent } from '../../../../core/events/MatchEvent';
import { MyselfEvent } from '../../../../core/events/MyselfEvent';
import { GConst } from '../../../../core/GConst';
import { Observer } from '../../../../core/Observer';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { type JsonObject, numberOf, objectsOf } from '../../../../core/parseJson';
import { registries } from '../../../../core/registries';
import { serverNow } from '../../../../core/serverDate';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { RoleModel } from '../../../../model/role/RoleModel';
import { M2666Server } from '../../../../net/M2666Server';
import { type Bracket, type Game, isHigherWinner, Qualified, readBracket } from './bracket';

/** Type of the sub-commands about the guild match. */
export const MATCH = 116;
/** Sub-commands with which the client asks for the two flags of `setPreparation` and `setReportState`. */
const Question = { preparation: 3, reportState: 8 } as const;
/** The phases of a season. */
const Season = { warmUp: 1, qualification: 2, knockout: 3, off: 4 } as const;
/** The states of the own guild's game. */
const GameState = { ahead: 1, running: 2, none: 3 } as const;
/**
 * Values of `reportRewardflag`: the last flag that the server has sent about the season's report, or `unknown` before
 * the first one.
 */
const Report = { unknown: 0, flagClear: 1, flagSet: 2 } as const;
/** `result` of a qualification game that the own guild has lost. */
const LOST = 2;
/** How many games of each stage of the knockout a player can guess. */
const ALLOWED_GUESSES: Record<number, number> = { 1: 8, 2: 4, 3: 2, 4: 2 };
/** A game counts as soon if it begins in at most this many seconds. */
const SOON_SECONDS = 72_000;
// The gates are open during a part of a game. These are the seconds before the end of the game.
const GATES_OPEN_BEFORE_END = 660;
const GATES_CLOSE_BEFORE_END = 120;

/** The own guild's game. */
interface OwnGame {
  start_time: number;
  end_time: number;
  /** Id of the opponent's server; 0 if the guild has no opponent and skips this game. */
  targetId: number;
  result: number;
  /** The server for which the guild plays. */
  this_id: number;
  this_guild_id: number;
}

/**
 * A season of matches between the guilds of several servers: first a qualification, then a knockout. Its methods and
 * fields are for the window of the match. Times are in server seconds.
 */
export class KuaFuMatchModel extends BaseClass {
  /** The phase of the season, as in `Season`. */
  phase_type = 0;
  seasonNum = 0;
  /** Id of the player's server. */
  matchSerId = 0;
  /** The beginning of the next day with games. */
  matchnextStartTime = 0;
  matchnextEndTime = 0;
  /** When the own guild plays next if it skips the present game; else 0. */
  matchnext_start_time_1 = 0;
  /** Id of the server that has won the last season. */
  lastfirstId = 0;
  /** Id of the server that came second in the last season. */
  lastsecondId = 0;
  matchSerconfig: OwnGame | null = null;
  macthState: number = GameState.none;
  /** Whether the window has opened by itself for the present game. */
  isshowMatchWin = false;
  /** Whether the player's server has qualified for the knockout, as in `Qualified`. */
  matchSeaState: number = Qualified.unknown;
  /** The present phase of the knockout. See `Bracket.phase`. */
  matchPhase = 0;
  /** Whether the knockout has begun with sixteen servers. */
  matchhave16 = false;
  /** The games of the knockout. See `Bracket.games` for the keys. */
  matchDesSerConfig: Bracket['games'] = {};
  /** The place of the player's server in the knockout; 0 while it is still playing. */
  matchRank = 0;
  /**
   * The player's guesses. The key "2" has the number of his guesses in stage 2, and "2_3" his guess for the third game
   * of that stage.
   */
  matchSerGuess: Record<string, number> = {};
  /** The player's points for right guesses. */
  matchScore = 0;
  /** Whether the player can still guess results in this stage. */
  matchcanguess = false;
  preRewardFlag = 0;
  reportRewardflag: number = Report.unknown;
  /** The report about the season. */
  reportSerinfo: JsonObject | null = null;
  ChampionerArr: readonly JsonObject[] = [];
  private _kuafuTime = 0;

  macthstart(): void {
    Observer.ins().register(MyselfEvent.MYPRO_UPDATE_ONE_GUILDID, this, this.checkMatchRed);
    this.ask(Question.preparation);
  }

  /** Stores the schedule of the season or the own guild's game. The record contains only one of them. */
  setMatchTime(record: JsonObject): void {
    const isSchedule = record.preheat_time !== undefined;
    if (isSchedule) this.setSchedule(record);
    else this.matchSerconfig = readOwnGame(record);
    if (this.matchSerconfig) this.updateOwnGame(this.matchSerconfig);
    this.checkMatchRed();
  }

  /** Stores the games of the knockout, and the place of the player's server in it. */
  setMatchDes(record: JsonObject): void {
    const { games, phase, has16, state, rank } = readBracket(record, this.matchSerId);
    this.matchDesSerConfig = games;
    this.matchPhase = phase;
    this.matchhave16 = has16;
    this.matchSeaState = state;
    this.matchRank = rank;
    this.checkMatchRed();
  }

  /** Stores the player's guesses, and his points for them. */
  setMatchGuess({ score, guess }: JsonObject): void {
    this.matchScore = numberOf(score);
    this.matchSerGuess = {};
    for (const { pvp_idx, pvp_id, pvp_result } of objectsOf(guess)) {
      const stage = `${pvp_idx}`;
      this.matchSerGuess[stage] = (this.matchSerGuess[stage] ?? 0) + 1;
      this.matchSerGuess[`${stage}_${pvp_id}`] = numberOf(pvp_result);
    }
    this.checkMatchRed();
  }

  /** The result of a qualification game. It decides about the knockout if it is a defeat or the last game. */
  setMatchSeaResult({ is_win, is_last_mass }: JsonObject): void {
    const won = numberOf(is_win);
    const isLast = numberOf(is_last_mass);
    if (isLast !== 1 && won !== 0) return;
    // The sum is a value of `Qualified`: 2 after a victory in the last game, 1 after a defeat in it, and else 0.
    this.matchSeaState = won + isLast;
    this.checkMatchRed();
    this.notify(MatchEvent.KUAFUMATCH_PHASE_CHANGE);
  }

  setPreparation({ flag }: JsonObject): void {
    this.preRewardFlag = numberOf(flag);
    this.checkMatchRed();
  }

  /** Opens the window if there is a new report, or tells the open window about it. */
  setReportState({ flag }: JsonObject): void {
    const isNew = this.reportRewardflag !== Report.flagClear && numberOf(flag) === 0;
    const isShown = WindowManager.ins().isShow(GConst.WINDOW_MODULE_KUAFUMATCHVIEW);
    if (isNew && !isShown) this.openWindow();
    this.reportRewardflag = numberOf(flag) === 1 ? Report.flagSet : Report.flagClear;
    this.checkMatchRed();
    if (isNew && isShown) this.notify(MatchEvent.KUAFUMATCH_PHASE_CHANGE);
  }

  setReport(record: JsonObject): void {
    this.reportSerinfo = record;
    this.ask(Question.reportState);
  }

  setChampions(list: readonly unknown[]): void {
    this.ChampionerArr = objectsOf(list).sort((a, b) => numberOf(a.count) - numberOf(b.count));
    this.notify(MatchEvent.UPDATE_KUAFUMATCH_CHAMP);
  }

  /** The server second at which the warm-up before the season ends. */
  getMatchPreTime(): number {
    return this._kuafuTime;
  }

  /** Seconds until the next change: the end of the warm-up, or the beginning or end of the own guild's game. */
  getDownTime(): number {
    return Math.max(this.nextChange() - serverNow(), 0);
  }

  /** Seconds until the own guild's game begins, or until it ends if it has begun. */
  getMatchDesDownTime(): number {
    const { start_time: start = 0, end_time: end = 0 } = this.matchSerconfig ?? {};
    const next = serverNow() < start ? start : end;
    return Math.max(next - serverNow(), 0);
  }

  /** Whether the own guild has a game, now or later. With `isSoon`, a later game must begin within `SOON_SECONDS`. */
  isInMatchToday(isSoon = false): boolean {
    if (!this.isInCompetition() || !this.isOwnGuildsGame() || this.matchRank !== 0) return false;
    if (this.macthState === GameState.running) return true;
    if (this.macthState !== GameState.ahead) return false;
    return !isSoon || this.getDownTime() <= SOON_SECONDS;
  }

  /** Whether the gates are open in the own guild's game. */
  isMatchQIXItime(): boolean {
    const secondsToEnd = (this.matchSerconfig?.end_time ?? 0) - serverNow();
    return secondsToEnd <= GATES_OPEN_BEFORE_END && secondsToEnd > GATES_CLOSE_BEFORE_END;
  }

  /** Whether any guilds play now. */
  isInMatchNowIncludeAll(): boolean {
    return this.matchnextStartTime <= serverNow() && serverNow() < this.matchnextEndTime;
  }

  isMatchScene(scene: number = GConst.curSceneId): boolean {
    const { kfmatchHuangchengSceneid, kfmatchHuanggongSceneid, kfmatchJijieSceneid } = GConst;
    return [kfmatchHuangchengSceneid, kfmatchHuanggongSceneid, kfmatchJijieSceneid].includes(scene as never);
  }

  /** Whether a server is among the last four. */
  isInMatchFour(server: number): boolean {
    return this.lastGames.some((game) => game?.higher_id === server || game?.lower_id === server);
  }

  /** The guild and the server on one of the first four places. Both are '' until the place is decided. */
  getInfoByMatchRank(place: number): { name: string; sid: number | string } {
    const [final, thirdPlace] = this.lastGames;
    const game = place > 2 ? thirdPlace : final;
    if (!game?.result) return { name: '', sid: '' };
    const isWinnersPlace = place % 2 === 1;
    const isHigher = isHigherWinner(game) === isWinnersPlace;
    return isHigher
      ? { name: game.higher_guild, sid: game.higher_id }
      : { name: game.lower_guild, sid: game.lower_id };
  }

  /** Whether the player's server was first or second in the last season. */
  isLastGuanya(): boolean {
    return this.matchSerId > 0 && [this.lastfirstId, this.lastsecondId].includes(this.matchSerId);
  }

  isOffSeason(): boolean {
    return this.phase_type === Season.off;
  }

  /**
   * Updates `matchcanguess` and the window. A player whose own server takes part in the knockout can't guess results.
   */
  checkMatchRed(): void {
    const guesses = this.matchSerGuess[`${this.matchPhase}`] ?? 0;
    const allowed = ALLOWED_GUESSES[this.matchPhase] ?? 0;
    this.matchcanguess = this.phase_type === Season.knockout && !this.isQualified && guesses < allowed;
    this.notify(MatchEvent.UPDATE_KUAFUMATCH_VIEW);
  }

  private get isQualified(): boolean {
    return this.matchSeaState === Qualified.in;
  }

  /** Whether the player's server takes part in the present phase of the season. */
  private isInCompetition(): boolean {
    if (this.phase_type === Season.qualification) return true;
    return this.phase_type === Season.knockout && this.isQualified;
  }

  /** Whether the player is in the guild that plays for his server. */
  private isOwnGuildsGame(): boolean {
    const game = this.matchSerconfig;
    return game?.this_id === this.matchSerId && game.this_guild_id === RoleModel.ins().info.guildid;
  }

  private get lastGames(): readonly [final: Game | undefined, thirdPlace: Game | undefined] {
    return [this.matchDesSerConfig['4_1'], this.matchDesSerConfig['4_2']];
  }

  private setSchedule(record: JsonObject): void {
    const number = (key: string) => numberOf(record[key]);
    this._kuafuTime = number('preheat_time');
    this.seasonNum = number('season') || this.seasonNum;
    if (number('status') !== this.phase_type) {
      this.phase_type = number('status');
      this.ask(Question.reportState);
      this.notify(MatchEvent.KUAFUMATCH_PHASE_CHANGE);
    }
    this.matchSerId = number('server_id');
    this.matchnextStartTime = number('next_start_time');
    this.matchnextEndTime = number('next_end_time');
    this.matchnext_start_time_1 = number('next_start_time_1');
    this.lastfirstId = number('first_id');
    this.lastsecondId = number('second_id');
  }

  /** Works out the state of the own guild's game. Opens the window when the game has begun. */
  private updateOwnGame({ start_time, end_time, targetId, result }: OwnGame): void {
    const nextStart = this.matchnext_start_time_1;
    const isQualification = this.phase_type === Season.qualification;
    this.matchnext_start_time_1 = 0;
    if (start_time === 0 || end_time === 0) {
      this.macthState = GameState.none;
    } else if (targetId === 0 && isQualification) {
      this.skipGame(nextStart);
    } else if (result === LOST && isQualification) {
      this.matchSeaState = Qualified.out;
      this.macthState = GameState.none;
    } else if (serverNow() < start_time) {
      this.isshowMatchWin = false;
      this.macthState = GameState.ahead;
    } else if (serverNow() < end_time) {
      this.macthState = GameState.running;
      this.announceGame();
    }
  }

  /** The own guild has no opponent: it waits for its next game, if there is one. */
  private skipGame(nextStart: number): void {
    if (nextStart <= serverNow()) {
      this.macthState = GameState.none;
      return;
    }
    this.macthState = GameState.ahead;
    this.matchnext_start_time_1 = nextStart;
    this.isshowMatchWin = false;
  }

  /** Opens the window of the match, but only once for each game. */
  private announceGame(): void {
    const isPlaying = this.phase_type === Season.qualification || this.phase_type === Season.knockout;
    const isShown = WindowManager.ins().isShow(GConst.WINDOW_MODULE_KUAFUMATCHVIEW);
    if (this.isshowMatchWin || isShown || !isPlaying || this.matchRank !== 0) return;
    this.openWindow();
    this.isshowMatchWin = true;
  }

  /** The time to which `getDownTime` counts down; 0 for none. */
  private nextChange(): number {
    const { macthState: state, matchSerconfig: game, matchnext_start_time_1: nextStart } = this;
    if (this.phase_type === Season.warmUp) return this._kuafuTime;
    if (nextStart > serverNow() && state !== GameState.none) return nextStart;
    if (state === GameState.ahead) return game?.start_time ?? 0;
    return state === GameState.running ? (game?.end_time ?? 0) : 0;
  }

  /** Opens the window of the match, if a feature has registered one. */
  private openWindow(): void {
    const id = GConst.WINDOW_MODULE_KUAFUMATCHVIEW;
    if (registries.windows.get(id)) ViewOpenManager.ins().openWindow(id);
  }

  private ask(question: number): void {
    M2666Server.ins().ask(MATCH, question);
  }

  private notify(event: string): void {
    Observer.ins().notify(event);
  }
}

function readOwnGame(record: JsonObject): OwnGame {
  return {
    start_time: numberOf(record.start_time),
    end_time: numberOf(record.end_time),
    targetId: numberOf(record.targetId),
    result: numberOf(record.result),
    this_id: numberOf(record.this_id),
    this_guild_id: numberOf(record.this_guild_id),
  };
}
