import { Commands } from '../../../src/net/Commands';
import { EXPERIENCE, SUMMIT, TOP, towerFloors } from '../../content/features/realm';
import { GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { looksOf } from '../base/roles';
import { monster } from '../base/things';
import type { Copy, LeaveReason, Visit } from '../world/Copies';
import type { Feature, Game, GameMaster } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { allPlayers, RANKING_REQUESTS } from './rankings';

declare module '../base/records' {
  interface Role {
    tower: {
      /** The floor that the player fights on next. */
      floor: number;
      /** Floors whose extra reward was claimed. */
      flag: number[];
      /** The second from which the player's income is counted. */
      since: number;
    };
  }
}

/** The codes that tell the client why the player has left the tower. It shows a text for 3 and 4. */
const LEAVE_CODES: Record<LeaveReason, number> = { left: 0, died: 4, timeUp: 3, disconnected: 0 };
const BOSS_PLACE = { x: 25, y: 32, reach: 3 };
/** Seconds after which a player is sent home who doesn't go on from a cleared floor. */
const CLEARED_SECONDS = 140;
const MINUTE = 60;
const HOUR = 3600;
const DAY = 86_400;
/** Number of players in the ranking. */
const RANKED_PLAYERS = 50;
/** Players who have cleared this floor get an income. */
const INCOME_FLOOR = 10;

/** The secret realm: a tower with a boss on each floor. Players who have cleared many floors get an income. */
export const realm: Feature = {
  fields: () => ({ tower: { floor: 1, flag: [], since: unixTime() } }),

  start(game) {
    const tower = new Tower(game);
    game.on(Commands.C2280, (client) => tower.enter(client));
    game.on(Commands.C2281, (client) => tower.leave(client));
    game.on(Commands.C2288, (client) => tower.goOn(client));
    game.on(Commands.C2284, (client, payload) => claimFloorReward(client, payload.readInt32()));
    game.on(Commands.C2285, claimIncome, tellIncomeTime);
    game.on(Commands.C2286, tellFloor);
    game.on(Commands.C2287, tellIncomeTime);
    game.on(Commands.C2283, (client) => {
      client.countRequests(RANKING_REQUESTS);
      client.sendJson(Commands.C2283, { list: rankClimbers(game) });
    });
    game.gmCommand(
      'tower_FLOOR_[HOURS]',
      'goes up to a floor of the secret realm, with income for some hours',
      setFloor,
    );
  },
};

// The fights with the bosses of the tower

class Tower {
  private readonly dungeon: Copy;

  constructor(private readonly game: Game) {
    this.dungeon = game.copy({
      scene: SUMMIT,
      onKill: (client, visit) => {
        if (client.role && visit.monsters.length === 0) this.clearFloor(client, client.role, visit);
      },
      onLeave: (client, _visit, reason) =>
        client.send(Commands.C2281, (bytes) => bytes.writeUint8(LEAVE_CODES[reason])),
    });
  }

  enter(client: Client): void {
    const { role } = client;
    if (!role || role.hp <= 0 || role.tower.floor > TOP || this.dungeon.visitOf(client)) return;
    client.send(Commands.C2280, (bytes) => bytes.writeInt32(0));
    const visit = this.dungeon.enter(client);
    if (visit) this.beginFloor(client, role, visit);
  }

  leave(client: Client): void {
    this.dungeon.leave(client);
  }

  /** Begins the next floor, if the player has cleared this one. */
  goOn(client: Client): void {
    const { role } = client;
    const visit = this.dungeon.visitOf(client);
    if (!role || role.hp <= 0 || role.tower.floor > TOP) return;
    if (visit?.monsters.length === 0) this.beginFloor(client, role, visit);
  }

  private beginFloor(client: Client, { tower }: Role, visit: Visit): void {
    const { lord: boss, time } = towerFloors[tower.floor];
    visit.add(monster(boss, SUMMIT, BOSS_PLACE));
    visit.endsAt = unixTime() + time;
    tellFight(client, tower.floor, visit);
  }

  private clearFloor(client: Client, { tower }: Role, visit: Visit): void {
    const { floor, reward } = towerFloors[tower.floor];
    visit.endsAt = unixTime() + CLEARED_SECONDS;
    tellFight(client, floor, visit);
    tower.floor++;
    if (floor === INCOME_FLOOR) tower.since = unixTime();
    giveOrPost(this.game, client, reward);
    client.send(Commands.C2288, (bytes) => {
      bytes.writeInt32(tower.floor).writeInt32(reward.length);
      for (const [item, count] of reward) bytes.writeInt32(item).writeInt32(count);
    });
  }
}

/** Tells the client the floor, when its time ends, and how many bosses are alive. */
function tellFight(client: Client, floor: number, visit: Visit): void {
  client.send(Commands.C2282, (bytes) =>
    bytes.writeInt32(floor).writeInt32(visit.endsAt).writeInt32(visit.monsters.length),
  );
}

// The player's progress in the tower, and the extra rewards of some floors

function tellFloor(client: Client): void {
  if (!client.role) return;
  const { floor, flag } = client.role.tower;
  client.sendJson(Commands.C2286, { floor, flag });
}

/** Some floors have an extra reward, which the player can claim once after he has cleared the floor. */
function claimFloorReward(client: Client, floor: number): void {
  const { role } = client;
  const reward = towerFloors[floor]?.stageReward ?? [];
  if (!role || reward.length === 0 || floor >= role.tower.floor || role.tower.flag.includes(floor)) return;
  if (giveOrSay(client, reward)) role.tower.flag.push(floor);
}

function rankClimbers(game: Game): object[] {
  const players = new Set(game.roles.all);
  // Computer players don't climb: their levels decide how high they are.
  const floorsOf = (role: Role) => (players.has(role) ? role.tower.floor - 1 : Math.floor(role.level / 5));
  return allPlayers(game)
    .map((role) => ({ role, num: floorsOf(role) }))
    .filter(({ num }) => num > 0)
    .sort((one, other) => other.num - one.num)
    .slice(0, RANKED_PLAYERS)
    .map(({ role, num }, i) => ({
      id: role.id,
      num,
      rank: i + 1,
      playername: role.name,
      guild: looksOf(role).faction,
    }));
}

/** For game masters: sets the player's floor. He can then claim an income for the last `hours`. */
function setFloor({ client, role }: GameMaster, floor: number, hours = 0): void {
  role.tower = {
    floor: Math.min(Math.max(floor, 1), TOP + 1),
    flag: [],
    since: unixTime() - hours * HOUR,
  };
  tellFloor(client);
  tellIncomeTime(client);
}

// The income of players who have cleared many floors

function tellIncomeTime(client: Client): void {
  const { role } = client;
  if (!role) return;
  const seconds = updateIncomeTime(role);
  client.send(Commands.C2287, (bytes) => bytes.writeInt32(seconds));
}

/** Returns the seconds for which the player gets an income: less than a day. */
function updateIncomeTime({ tower }: Role): number {
  // The saved time can be in the future: game masters move the clock.
  tower.since = Math.min(tower.since, unixTime());
  return Math.min(unixTime() - tower.since, DAY - 1);
}

function claimIncome(client: Client): void {
  const { role } = client;
  if (role && giveOrSay(client, incomeOf(role))) role.tower.since = unixTime();
}

/** The player's income since the last claim: gold, and items that give experience. */
function incomeOf(role: Role): Amount[] {
  const { floor, gold, exp } = towerFloors[Math.min(role.tower.floor - 1, TOP)];
  const minutes = Math.floor(updateIncomeTime(role) / MINUTE);
  if (floor < INCOME_FLOOR || minutes === 0) return [];
  const income: Amount[] = [[GOLD, minutes * gold]];
  // The experience is divided into items, the most valuable kind first.
  let expLeft = minutes * exp;
  for (const [item, worth] of EXPERIENCE) {
    const count = Math.floor(expLeft / worth);
    expLeft %= worth;
    if (count > 0) income.push([item, count]);
  }
  return income;
}
