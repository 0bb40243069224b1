import { TowerState } from '../../../../src/net/towerCommands';
import {
  GATHERING,
  garrisonOf,
  phaseRewardOf,
  REVIVAL,
  rewardOf,
  TEAM_TOWER,
  TOP_TOGETHER,
} from '../../../content/features/tower';
import { arrivals } from '../../../content/tables/world';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import { monster, type Thing } from '../../base/things';
import type { Copy, LeaveReason, Visit } from '../../world/Copies';
import type { Game } from '../../world/Game';
import { award } from '../giveOrPost';
import { post } from '../letters';
import { refuseWhileApart } from '../refuseWhileApart';
import { type Attempt, tellRecord, tellState } from './messages';

/** The climb of one team. */
interface Climb {
  /** The floor on which the team is. */
  floor: number;
  /** The second at which the monsters of this floor appear; 0 after they have. */
  monstersAt: number;
  /** The number of revivals that each player has left, by the id of his role. */
  revivals: Map<number, number>;
  /** The second at which the last living player died; 0 while somebody is alive. */
  allDeadAt: number;
}

/** Seconds that a team has to clear a floor. */
const FIGHT_SECONDS = 180;
/** Seconds to rest before the monsters of a floor appear. */
const REST_SECONDS = 4;
/** Number of revivals that each player has in a climb. */
const REVIVALS = 3;
/** Seconds that a dead team has to revive before it is sent home. The client shows them as a countdown. */
const REVIVE_SECONDS = 11;
/** Number of climbs that a player has in a day. */
const DAILY_CLIMBS = 1;
const MIDDLE = { x: 25, y: 32, reach: 5 };

/** Whether the player can still climb with a team today. */
export const canClimbToday = ({ skyToday }: Role): boolean => skyToday.visits < DAILY_CLIMBS;

/** The sky tower for teams. Each climb begins on the first floor. */
export class ClimbTogether {
  private readonly climbs = new Map<Visit, Climb>();
  private readonly copy: Copy;

  constructor(private readonly game: Game) {
    this.copy = game.copy({
      scene: TEAM_TOWER,
      awaitsPlayers: true,
      revival: {
        price: REVIVAL,
        refuge: arrivals[TEAM_TOWER],
        takeOne: (client, visit) => this.takeRevival(client, visit),
      },
      onLeave: (client, visit, reason) => this.onLeave(client, visit, reason),
      onClose: (visit) => this.climbs.delete(visit),
    });
  }

  /** The player's present climb; `undefined` when he isn't in the tower with a team. */
  attemptOf(client: Client): Attempt | undefined {
    const visit = this.copy.visitOf(client);
    return visit && { endsAt: visit.endsAt, revivals: this.revivalsOf(client, visit) };
  }

  /** Sends the player out of the tower. Returns false when he isn't there. */
  leave(client: Client): boolean {
    return this.copy.leave(client);
  }

  /**
   * Runs after the login, and when a day begins. Shows a player who can climb again that he starts on the first floor. A
   * player who comes back to his team's climb is on its present floor.
   */
  resetPlayer(client: Client): void {
    if (!client.role) return;
    const visit = this.copy.visitOf(client);
    const climb = visit && this.climbs.get(visit);
    if (climb) client.role.sky.teamFloor = climb.floor;
    if (visit || !canClimbToday(client.role)) return;
    this.resetFloors(client.role);
    tellRecord(client);
  }

  /** Lets a team enter that has gathered at the foot of the tower. Players who can't climb today stay behind. */
  enter(captain: Client, players: readonly Client[], computerPlayers: readonly Thing[]): void {
    if (!isReadyToClimb(captain)) return;
    const climbers = players.filter(({ role }) => role && canClimbToday(role));
    if (refuseWhileApart(captain, climbers, GATHERING)) return;
    for (const player of players) {
      if (!climbers.includes(player)) say(player, '今日通天塔次数已用完，您未能随队登塔');
    }
    const monstersAt = unixTime() + REST_SECONDS;
    const climb: Climb = { floor: 1, monstersAt, revivals: new Map(), allDeadAt: 0 };
    const visit = this.addPlayer(climb, captain);
    if (!visit) return;
    this.climbs.set(visit, climb);
    visit.endsAt = monstersAt + FIGHT_SECONDS;
    for (const player of climbers) this.addPlayer(climb, player, visit);
    for (const mate of computerPlayers) visit.bring(mate);
    this.tellAttempt(visit);
  }

  /** Runs every second: brings the monsters of a floor, and goes on to the next one when they are dead. */
  update(): void {
    for (const [visit, climb] of [...this.climbs]) {
      // All players have lost the connection: the climb goes on when one of them is back.
      if (visit.guests.size === 0) continue;
      this.checkLiving(visit, climb);
      if (unixTime() < climb.monstersAt) continue;
      if (climb.monstersAt > 0) {
        climb.monstersAt = 0;
        for (const creature of garrisonOf(climb.floor)) visit.add(monster(creature, TEAM_TOWER, MIDDLE));
      } else if (visit.monsters.length === 0) {
        this.clearFloor(visit, climb);
      }
    }
  }

  /** Brings a player into the tower: into the copy `host`, or into a new one. Returns `undefined` when he is dead. */
  private addPlayer(climb: Climb, client: Client, host?: Visit): Visit | undefined {
    const { role } = client;
    if (!role || role.hp <= 0) return undefined;
    this.resetFloors(role);
    role.skyToday.visits++;
    climb.revivals.set(role.id, REVIVALS);
    tellRecord(client, { endsAt: unixTime() + FIGHT_SECONDS, revivals: REVIVALS });
    return this.copy.enter(client, host);
  }

  private tellAttempt(visit: Visit): void {
    for (const guest of visit.guests) tellRecord(guest, this.attemptOf(guest));
  }

  /** Sets a player back to the first floor. Stage rewards that he hasn't claimed come in a letter. */
  private resetFloors(role: Role): void {
    const { sky } = role;
    const items: [item: number, count: number][] = [];
    for (let floor = 1; floor < sky.teamFloor; floor++) {
      if (sky.claimed.includes(floor)) continue;
      for (const [item, count] of phaseRewardOf(floor)) items.push([item, count]);
    }
    sky.teamFloor = 1;
    sky.claimed = [];
    if (items.length === 0) return;
    const body = '上次登塔的阶段奖励您还没有领取，随信奉上。';
    post(this.game, role, { from: '登天使者', title: '通天塔阶段奖励', body, items });
  }

  /**
   * Gives all players the reward for a floor, also those who have lost the connection and will come back. After the highest
   * floor they leave the tower.
   */
  private clearFloor(visit: Visit, climb: Climb): void {
    const inside = [...visit.guests].flatMap(({ role }) => role ?? []);
    const absent = [...visit.awaited].flatMap((id) => this.game.roles.find(id) ?? []);
    for (const role of [...inside, ...absent]) {
      award(this.game, role, rewardOf(climb.floor * 2));
      role.sky.teamFloor = climb.floor + 1;
    }
    climb.floor++;
    if (climb.floor > TOP_TOGETHER) {
      // Players who come back later have nothing left to climb.
      visit.awaited.clear();
      for (const guest of [...visit.guests]) this.copy.leave(guest, 'timeUp');
      return;
    }
    climb.monstersAt = unixTime() + REST_SECONDS;
    visit.endsAt = climb.monstersAt + FIGHT_SECONDS;
    tellStateToAll(visit, TowerState.cleared);
    this.tellAttempt(visit);
  }

  /** Tells the players when all of them are dead, and when somebody has revived. Sends a dead team home after a while. */
  private checkLiving(visit: Visit, climb: Climb): void {
    const isAnyAlive = [...visit.guests].some(({ role }) => role && role.hp > 0);
    const wereAllDead = climb.allDeadAt > 0;
    if (isAnyAlive) {
      climb.allDeadAt = 0;
      if (wereAllDead) tellStateToAll(visit, TowerState.risen);
    } else if (!wereAllDead) {
      climb.allDeadAt = unixTime();
      tellStateToAll(visit, TowerState.allFallen);
    } else if (unixTime() - climb.allDeadAt >= REVIVE_SECONDS) {
      for (const guest of [...visit.guests]) this.copy.leave(guest, 'died');
    }
  }

  private revivalsOf({ role }: Client, visit: Visit): number {
    return this.climbs.get(visit)?.revivals.get(role?.id ?? 0) ?? 0;
  }

  private takeRevival(client: Client, visit: Visit): boolean {
    const left = this.revivalsOf(client, visit);
    if (!client.role || left === 0) return false;
    this.climbs.get(visit)?.revivals.set(client.role.id, left - 1);
    tellRecord(client, this.attemptOf(client));
    return true;
  }

  private onLeave(client: Client, visit: Visit, reason: LeaveReason): void {
    const climb = this.climbs.get(visit);
    if (reason === 'disconnected') return;
    const hasWon = climb !== undefined && climb.floor > TOP_TOGETHER;
    tellState(client, hasWon ? TowerState.wonTogether : TowerState.lostTogether);
    tellRecord(client);
  }
}

/** Whether a player stands at the foot of the tower, and can still climb today. */
const isReadyToClimb = ({ role }: Client): boolean => role?.sceneid === GATHERING && canClimbToday(role);

function tellStateToAll(visit: Visit, state: number): void {
  for (const guest of visit.guests) tellState(guest, state);
}
