import {
  DigMineRobType,
  MINE,
  type Mine,
  ROB_LOG,
  ROB_RESULT,
  type RobLog,
} from '../../../src/features/activity/mines/records';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import { MOST_DIGS, MOST_ROBS, pickaxes } from '../../content/features/mines';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { fight } from './duels';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** The mine in which the player digs, until he takes its reward; `null` for none. */
    mine: Mine | null;
    /** Robberies that the player has committed, suffered or undone, newest first. */
    robLog: RobLog[];
    /** Number of digs today. */
    digs: number;
    /** Number of robberies today. */
    robs: number;
  }
}

/** Answers to a request to dig. */
const Dig = { begun: 0, refused: 1, noneLeftToday: 4 } as const;
/** Answers to a request for the reward. */
const Reward = { given: 0, refused: 1 } as const;

/** What a player fights for: another player's mine, or the loot that was robbed from his own mine. */
const Fight = { rob: 1, takeBack: 2 } as const;
type FightKind = (typeof Fight)[keyof typeof Fight];

const DIG_SECONDS = 60;
/** A computer player robs a player's mine when this many seconds of the dig are left. */
const ROBBED_SECONDS_BEFORE_END = 30;
/** Number of computer players who dig at the same time. */
const DIGGERS = 12;
/** Number of other players' mines that the client shows. */
const SHOWN_MINES = 6;
/** Number of robberies that the log keeps. */
const LOG_LENGTH = 30;

/** Players dig in mines for a reward, and rob each other. Computer players do the same. */
export const mines: Feature = {
  fields: () => ({ mine: null, robLog: [] }),
  daily: () => ({ digs: 0, robs: 0 }),

  start(game) {
    const all = new Mines(game);
    game.on(Commands.C2713, (client) => all.sendList(client));
    game.answer(Commands.C2712, (client, role, payload) => all.dig(client, role, payload.readInt32()));
    game.answer(Commands.C2717, (client, role) => all.claimReward(client, role));
    game.on(Commands.C2714, (client, payload) => {
      if (client.role) all.rob(client, client.role, payload.readInt32());
    });
    game.on(Commands.C2715, (client, payload) => {
      if (client.role) all.takeBack(client, client.role, payload.readInt32());
    });
    game.on(Commands.C2718, sendLog);
    game.every(1000, () => all.robPlayers());
    game.gmCommand('rob', 'has somebody rob the own mine', ({ client }) => all.robPlayer(client));
    game.gmCommand('dug', 'ends the own dig', ({ client, role }) => {
      if (role.mine) role.mine.digEndTime = unixTime();
      all.sendList(client);
    });
  },
};

const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)];

/** Whether somebody still digs in a mine, and nobody has robbed it. */
const canBeRobbed = ({ digEndTime, robTime }: Mine): boolean => digEndTime > unixTime() && !robTime;

class Mines {
  /** The mines of computer players. */
  private computerMines: Mine[] = [];
  private minesMade = 0;

  constructor(private readonly game: Game) {}

  /** Sends the player's own mine and some mines of others. */
  sendList(client: Client): void {
    const { role } = client;
    if (!role) return;
    const list = [...(role.mine ? [role.mine] : []), ...this.chooseOthers(role)];
    client.send(Commands.C2713, (bytes) => {
      bytes.writeInt32(list.length);
      for (const mine of list) writeFields(bytes, MINE, mine);
      bytes.writeInt32(role.digs).writeInt32(role.robs);
    });
  }

  // Digging in a mine

  /** Begins a dig. `type` is the number of the pickaxe, which the player pays for. Returns a code of `Dig`. */
  dig(client: Client, role: Role, type: number): number {
    const pickaxe = pickaxes[type - 1];
    if (!pickaxe || role.mine) return Dig.refused;
    if (role.digs >= MOST_DIGS) return Dig.noneLeftToday;
    if (!pay(client, [pickaxe.cost])) return Dig.refused;
    role.digs++;
    role.mine = this.makeMine(role, type, DIG_SECONDS);
    return Dig.begun;
  }

  /** Gives the reward of a finished dig, without the part that was robbed. Returns a code of `Reward`. */
  claimReward(client: Client, role: Role): number {
    const { mine } = role;
    if (!mine || mine.digEndTime > unixTime()) return Reward.refused;
    const { reward, loot } = pickaxes[mine.type - 1];
    // A player who has taken the loot back got it at once, so the reward is smaller then, too.
    const robbed = new Map(mine.robTime ? loot : []);
    const left = reward.map(([item, count]): Amount => [item, count - (robbed.get(item) ?? 0)]);
    if (!giveOrSay(client, left)) return Reward.refused;
    role.mine = null;
    return Reward.given;
  }

  /** Makes a mine for a player or computer player. */
  private makeMine(role: Role, type: number, seconds: number): Mine {
    const { id: playerId, name, sex, job } = role;
    const { power, faction } = recordOf(role);
    this.minesMade++;
    return {
      playerId,
      mineId: (unixTime() % 1_000_000) * 1000 + (this.minesMade % 1000),
      type,
      digEndTime: unixTime() + seconds,
      name,
      sex,
      job,
      power: Number(power),
      guildName: `${faction ?? ''}`,
      robId: 0,
      robName: '',
      robTime: 0,
      robBackTime: 0,
    };
  }

  // Robberies by computer players

  /** Robs the players whose dig ends soon. Only every other dig of a player is robbed. */
  robPlayers(): void {
    for (const role of this.game.players()) {
      const client = this.game.clientOf(role.id);
      const secondsLeft = (role.mine?.digEndTime ?? 0) - unixTime();
      const endsSoon = secondsLeft > 0 && secondsLeft <= ROBBED_SECONDS_BEFORE_END;
      if (client && endsSoon && role.digs % 2 === 1) this.robPlayer(client);
    }
  }

  /** Lets a computer player rob a player's mine, if nobody has robbed it yet. */
  robPlayer(client: Client): void {
    const mine = client.role?.mine;
    const robber = this.game.world.computerPlayerAsRole(pick(this.listComputerPlayers()) ?? 0);
    if (!client.role || !mine || mine.robTime || !robber) return;
    mine.robId = robber.id;
    mine.robName = robber.name;
    mine.robTime = unixTime();
    addToLog(client.role, mine, { name: robber.name, optType: DigMineRobType.Lost });
    this.sendList(client);
  }

  // Robberies by players

  /** Lets a player fight for another player's mine. */
  rob(client: Client, role: Role, mineId: number): void {
    const mine = this.findMine(mineId);
    if (!mine || mine.robTime || mine.playerId === role.id || role.robs >= MOST_ROBS) {
      client.sendJson(Commands.C2714, null);
      return;
    }
    role.robs++;
    if (!this.fightFor(client, role, mine, Fight.rob)) return;
    mine.robId = role.id;
    mine.robName = role.name;
    mine.robTime = unixTime();
    addToLog(role, mine, { name: mine.name, optType: DigMineRobType.Rob });
    const victim = this.game.clientOf(mine.playerId);
    if (!victim?.role) return;
    addToLog(victim.role, mine, { name: role.name, optType: DigMineRobType.Lost });
    this.sendList(victim);
  }

  /** Lets a player fight for the loot that was robbed from him. It is too late when he has taken the reward of his dig. */
  takeBack(client: Client, role: Role, mineId: number): void {
    const { mine } = role;
    if (mine?.mineId !== mineId || !mine.robTime || mine.robBackTime) {
      client.sendJson(Commands.C2715, null);
      return;
    }
    if (!this.fightFor(client, role, mine, Fight.takeBack)) return;
    mine.robBackTime = unixTime();
    addToLog(role, mine, { name: mine.robName, optType: DigMineRobType.RobBack });
    this.sendList(client);
  }

  /** Lets a player fight the mine's owner, or its robber. If he wins, he gets the loot. Returns whether he has won. */
  private fightFor(client: Client, role: Role, mine: Mine, action: FightKind): boolean {
    const isRobbery = action === Fight.rob;
    const answer = isRobbery ? Commands.C2714 : Commands.C2715;
    const opponentId = isRobbery ? mine.playerId : mine.robId;
    const opponent = this.game.world.computerPlayerAsRole(opponentId) ?? this.game.roles.find(opponentId);
    if (!opponent) {
      client.sendJson(answer, null);
      return false;
    }
    const { duel, isWon } = fight(role, opponent);
    const { mineId, type } = mine;
    const { name, sex, job } = opponent;
    const result = { mineId, type, action, outcome: isWon ? 1 : 0, name, power: duel.power2, sex, job };
    client.send(Commands.C2716, (bytes) => writeFields(bytes, ROB_RESULT, result));
    client.sendJson(answer, duel);
    if (isWon) giveOrPost(this.game, client, pickaxes[type - 1].loot);
    return isWon;
  }

  // The mines of others that a player can rob

  /** Some mines that a player can rob: first those of players, then those of computer players in random order. */
  private chooseOthers(role: Role): Mine[] {
    this.renewComputerMines();
    const ofPlayers = [...this.game.players()].flatMap(({ id, mine }) =>
      mine && id !== role.id ? [mine] : [],
    );
    const ofComputerPlayers = [...this.computerMines].sort(() => Math.random() - 0.5);
    return [...ofPlayers.filter(canBeRobbed), ...ofComputerPlayers].slice(0, SHOWN_MINES);
  }

  /** Removes the finished and the robbed mines of computer players, and lets others begin to dig in their place. */
  private renewComputerMines(): void {
    this.computerMines = this.computerMines.filter(canBeRobbed);
    const diggers = new Set(this.computerMines.map(({ playerId }) => playerId));
    const idle = this.listComputerPlayers().filter((id) => !diggers.has(id));
    while (this.computerMines.length < DIGGERS && idle.length > 0) {
      const [id] = idle.splice(Math.floor(Math.random() * idle.length), 1);
      const digger = this.game.world.computerPlayerAsRole(id);
      // Squaring the random number makes cheap pickaxes more frequent.
      const type = 1 + Math.floor(Math.random() ** 2 * pickaxes.length);
      const seconds = 120 + Math.floor(Math.random() * 300);
      if (digger) this.computerMines.push(this.makeMine(digger, type, seconds));
    }
  }

  /** Ids of the computer players who live in this world. */
  private listComputerPlayers(): number[] {
    return [...this.game.world.things.values()]
      .filter(({ kind, isTemporary }) => kind === Kind.Player && !isTemporary)
      .map(({ id }) => id);
  }

  private findMine(id: number): Mine | undefined {
    const ofPlayers = [...this.game.players()].flatMap(({ mine }) => mine ?? []);
    return [...ofPlayers, ...this.computerMines].find(({ mineId }) => mineId === id);
  }
}

/** Adds a robbery to a player's log. `name` is the other player. */
function addToLog(
  { robLog }: Role,
  { mineId, type }: Mine,
  { name, optType }: { name: string; optType: DigMineRobType },
): void {
  robLog.unshift({ time: unixTime(), name, mineId, type, optType });
  robLog.length = Math.min(robLog.length, LOG_LENGTH);
}

function sendLog(client: Client): void {
  const log = client.role?.robLog ?? [];
  client.send(Commands.C2718, (bytes) => {
    bytes.writeInt32(log.length);
    for (const entry of log) writeFields(bytes, ROB_LOG, entry);
  });
}
