import { BaseClass } from '../../../../core/BaseClass';
import { MatchEvent } from '../../../../core/events/MatchEvent';
import { MyselfEvent } from '../../../../core/events/MyselfEvent';
import { GConst } from '../../../../core/GConst';
import { Observer } from '../../../../core/Observer';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { type JsonObject, numberOf, objectsOf, parseList } from '../../../../core/parseJson';
import { registries } from '../../../../core/registries';
import { serverNow } from '../../../../core/serverDate';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { RoleModel } from '../../../../model/role/RoleModel';
import { M2666Server } from '../../../../net/M2666Server';
import { type Bracket, type Game, isHigherWinner, Qualified, readBracket } from './bracket';

const MATCH = 116;
const Question = { preparation: 3, report: 8 } as const;
const Season = { warmUp: 1, qualification: 2, knockout: 3, off: 4 } as const;
const GameState = { ahead: 1, running: 2, none: 3 } as const;
const Report = { unknown: 0, seen: 1, asked: 2 } as const;
/** Guesses that each stage of the knockout allows. */
const GUESSES: Record<number, number> = { 1: 8, 2: 4, 3: 2, 4: 2 };
const SOON = 72_000;
const [GATES_OPEN, GATES_CLOSED] = [660, 120];

/** The own guild's game. */
interface OwnGame {
  start_time: number;
  end_time: number;
  /** The other server; 0 for none. */
  targetId: number;
  result: number;
  this_id: number;
  this_guild_id: number;
}

/** The season of matches between guilds of several servers, and which servers those are. */
export class KuaFuMatchModel extends BaseClass {
  phase_type = 0;
  seasonNum = 0;
  matchSerId = 0;
  matchnextStartTime = 0;
  matchnextEndTime = 0;
  /** When the own guild plays again after a game without an opponent. */
  matchnext_start_time_1 = 0;
  lastfirstId = 0;
  lastsecondId = 0;
  matchSerconfig: OwnGame | null = null;
  macthState: number = GameState.none;
  /** The window was opened for the game that runs. */
  isshowMatchWin = false;
  matchSeaState: number = Qualified.unknown;
  matchPhase = 0;
  matchhave16 = false;
  matchDesSerConfig: Bracket['games'] = {};
  matchRank = 0;
  /** Guesses of each stage, and what each said. */
  matchSerGuess: Record<string, number> = {};
  matchScore = 0;
  matchcanguess = false;
  preRewardFlag = 0;
  reportRewardflag: number = Report.unknown;
  reportSerinfo: JsonObject | null = null;
  ChampionerArr: readonly JsonObject[] = [];
  private _kuafuTime = 0;

  /** Listens to what the own guild is, and asks how the preparation stands. */
  macthstart(): void {
    Observer.ins().register(MyselfEvent.MYPRO_UPDATE_ONE_GUILDID, this, this.checkMatchRed);
    this.ask(Question.preparation);
  }

  // What the server tells

  /** The schedule of the season, or the own game. */
  setMatchTime(record: JsonObject): void {
    if (record.preheat_time !== undefined) this.takeSchedule(record);
    else this.matchSerconfig = readOwnGame(record);
    if (this.matchSerconfig) this.judgeOwnGame(this.matchSerconfig);
    this.checkMatchRed();
  }

  setMatchDes(record: JsonObject): void {
    const { games, phase, has16, state, rank } = readBracket(record, this.matchSerId);
    this.matchDesSerConfig = games;
    this.matchPhase = phase;
    this.matchhave16 = has16;
    this.matchSeaState = state;
    this.matchRank = rank;
    this.checkMatchRed();
  }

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

  setMatchSeaResult({ is_win, is_last_mass }: JsonObject): void {
    const [won, last] = [numberOf(is_win), numberOf(is_last_mass)];
    if (last !== 1 && won !== 0) return;
    this.matchSeaState = won + last;
    this.checkMatchRed();
    this.tell(MatchEvent.KUAFUMATCH_PHASE_CHANGE);
  }

  takePreparation({ flag }: JsonObject): void {
    this.preRewardFlag = numberOf(flag);
    this.checkMatchRed();
  }

  /** A report that wasn't seen yet opens the window. */
  takeReportState({ flag }: JsonObject): void {
    const isNew = this.reportRewardflag !== Report.seen && numberOf(flag) === 0;
    const isShown = WindowManager.ins().isShow(GConst.WINDOW_MODULE_KUAFUMATCHVIEW);
    if (isNew && !isShown) this.openWindow();
    this.reportRewardflag = numberOf(flag) === 1 ? Report.asked : Report.seen;
    this.checkMatchRed();
    if (isNew && isShown) this.tell(MatchEvent.KUAFUMATCH_PHASE_CHANGE);
  }

  takeReport(record: JsonObject): void {
    this.reportSerinfo = record;
    this.ask(Question.report);
  }

  takeChampions(list: readonly unknown[]): void {
    this.ChampionerArr = objectsOf(list).sort((one, other) => numberOf(one.count) - numberOf(other.count));
    this.tell(MatchEvent.UPDATE_KUAFUMATCH_CHAMP);
  }

  // What the window asks

  getMatchPreTime(): number {
    return this._kuafuTime;
  }

  /** Seconds until the next thing happens. */
  getDownTime(): number {
    return Math.max(this.nextTime() - serverNow(), 0);
  }

  /** Seconds until the own game is over, or begins. */
  getMatchDesDownTime(): number {
    const { start_time: start = 0, end_time: end = 0 } = this.matchSerconfig ?? {};
    return Math.max((serverNow() < start ? start : end) - serverNow(), 0);
  }

  isInMatchToday(isSoon = false): boolean {
    const { phase_type: phase, matchSerconfig: game, macthState: state } = this;
    const plays = phase === Season.qualification || (phase === Season.knockout && this.isQualified);
    const isOwn = game?.this_id === this.matchSerId && game.this_guild_id === RoleModel.ins().info.guildid;
    if (!plays || !isOwn || this.matchRank !== 0) return false;
    return (
      state === GameState.running || (state === GameState.ahead && (!isSoon || this.getDownTime() <= SOON))
    );
  }

  /** The gates are open. */
  isMatchQIXItime(): boolean {
    const left = (this.matchSerconfig?.end_time ?? 0) - serverNow();
    return left <= GATES_OPEN && left > GATES_CLOSED;
  }

  isInMatchNowIncludeAll(): boolean {
    return this.matchnextStartTime <= serverNow() && serverNow() < this.matchnextEndTime;
  }

  isMatchScene(scene: number = GConst.curSceneId): boolean {
    const { kfmatchHuangchengSceneid, kfmatchHuanggongSceneid, kfmatchJijieSceneid } = GConst;
    return [kfmatchHuangchengSceneid, kfmatchHuanggongSceneid, kfmatchJijieSceneid].includes(scene as never);
  }

  isInMatchFour(server: number): boolean {
    return this.lastGames.some((game) => game?.higher_id === server || game?.lower_id === server);
  }

  /** Who has come out on one of the first four places. */
  getInfoByMatchRank(place: number): { name: string; sid: number | string } {
    const game = this.lastGames[place > 2 ? 1 : 0];
    if (!game?.result) return { name: '', sid: '' };
    const isFirst = place % 2 === 1;
    return isHigherWinner(game) === isFirst
      ? { name: game.higher_guild, sid: game.higher_id }
      : { name: game.lower_guild, sid: game.lower_id };
  }

  isLastGuanya(): boolean {
    return this.matchSerId > 0 && [this.lastfirstId, this.lastsecondId].includes(this.matchSerId);
  }

  isOffSeason(): boolean {
    return this.phase_type === Season.off;
  }

  checkMatchRed(): void {
    const placed = this.matchSerGuess[`${this.matchPhase}`] ?? 0;
    const allowed = GUESSES[this.matchPhase] ?? 0;
    this.matchcanguess = this.phase_type === Season.knockout && !this.isQualified && allowed > placed;
    this.tell(MatchEvent.UPDATE_KUAFUMATCH_VIEW);
  }

  private get isQualified(): boolean {
    return this.matchSeaState === Qualified.in;
  }

  /** The final, and the game for the third place. */
  private get lastGames(): readonly (Game | undefined)[] {
    return [this.matchDesSerConfig['4_1'], this.matchDesSerConfig['4_2']];
  }

  private takeSchedule(record: JsonObject): void {
    const number = (key: string) => numberOf(record[key]);
    this._kuafuTime = number('preheat_time');
    this.seasonNum = number('season') || this.seasonNum;
    if (number('status') !== this.phase_type) {
      this.phase_type = number('status');
      this.ask(Question.report);
      this.tell(MatchEvent.KUAFUMATCH_PHASE_CHANGE);
    }
    this.matchSerId = number('server_id');
    this.matchnextStartTime = number('next_start_time');
    this.matchnextEndTime = number('next_end_time');
    this.matchnext_start_time_1 = number('next_start_time_1');
    this.lastfirstId = number('first_id');
    this.lastsecondId = number('second_id');
  }

  private judgeOwnGame({ start_time, end_time, targetId, result }: OwnGame): void {
    const again = this.matchnext_start_time_1;
    const isQualifying = this.phase_type === Season.qualification;
    this.matchnext_start_time_1 = 0;
    if (start_time === 0 || end_time === 0) {
      this.macthState = GameState.none;
    } else if (targetId === 0 && isQualifying) {
      this.macthState = again > serverNow() ? GameState.ahead : GameState.none;
      if (again <= serverNow()) return;
      this.matchnext_start_time_1 = again;
      this.isshowMatchWin = false;
    } else if (result === 2 && isQualifying) {
      this.matchSeaState = Qualified.out;
      this.macthState = GameState.none;
    } else if (serverNow() < start_time) {
      this.isshowMatchWin = false;
      this.macthState = GameState.ahead;
    } else if (serverNow() < end_time) {
      this.macthState = GameState.running;
      this.showRunningGame();
    }
  }

  private showRunningGame(): void {
    const isOn = this.phase_type === Season.qualification || this.phase_type === Season.knockout;
    const isShown = WindowManager.ins().isShow(GConst.WINDOW_MODULE_KUAFUMATCHVIEW);
    if (this.isshowMatchWin || isShown || !isOn || this.matchRank !== 0) return;
    this.openWindow();
    this.isshowMatchWin = true;
  }

  private nextTime(): number {
    const { macthState: state, matchSerconfig: game, matchnext_start_time_1: again } = this;
    if (this.phase_type === Season.warmUp) return this._kuafuTime;
    if (again > serverNow() && state !== GameState.none) return again;
    if (state === GameState.ahead) return game?.start_time ?? 0;
    return state === GameState.running ? (game?.end_time ?? 0) : 0;
  }

  private openWindow(): void {
    const id = GConst.WINDOW_MODULE_KUAFUMATCHVIEW;
    if (registries.windows.get(id)) ViewOpenManager.ins().openWindow(id);
  }

  private ask(question: number): void {
    M2666Server.ins().ask(MATCH, question);
  }

  private tell(event: string): void {
    Observer.ins().notify(event);
  }
}

function readOwnGame(record: JsonObject): OwnGame {
  const number = (key: keyof OwnGame) => numberOf(record[key]);
  return {
    ...{ start_time: number('start_time'), end_time: number('end_time'), targetId: number('targetId') },
    ...{ result: number('result'), this_id: number('this_id'), this_guild_id: number('this_guild_id') },
  };
}

/** Answers what the channel of small commands says of the match. */
export function answerMatch(): void {
  const model = () => KuaFuMatchModel.ins();
  const hear = (sub: number, run: (record: JsonObject) => void) =>
    M2666Server.ins().onReply(MATCH, sub, (_text, record) => record && run(record));
  for (const sub of [2, 10]) hear(sub, (record) => model().setMatchTime(record));
  hear(3, (record) => model().takePreparation(record));
  hear(5, (record) => model().setMatchDes(record));
  hear(6, (record) => model().setMatchSeaResult(record));
  hear(8, (record) => model().takeReportState(record));
  hear(9, (record) => model().takeReport(record));
  M2666Server.ins().onReply(MATCH, 12, (text) => {
    const champions = text ? parseList(text) : null;
    if (champions) model().takeChampions(champions);
  });
  hear(15, (record) => model().setMatchGuess(record));
}
