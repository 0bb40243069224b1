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
import { monster, type Thing } from '../../base/things';
import type { Visit } from '../../world/Copies';
import type { Game } from '../../world/Game';
import { giveOrPost } from '../giveOrPost';
import { post } from '../letters';
import { type Attempt, tellRecord, tellState } from './tellTower';

interface Climb {
  /** The floor where the team is. */
  floor: number;
  /** The second at which its guards come. */
  comesAt: number;
  revivals: Map<Client, number>;
  /** The second at which the last of the team fell; 0 while somebody stands. */
  fallenAt: number;
}

/** Seconds to clear a floor, and to rest before it. */
const [FIGHT, REST] = [180, 4];
const REVIVALS = 3;
/** Seconds until a team gives up of which nobody stands: its players see them pass. */
const GIVES_UP = 11;
const MIDDLE = { x: 25, y: 32, reach: 5 };
const VISITS = 1;

export const hasVisit = ({ skyToday }: Role): boolean => skyToday.visits < VISITS;

/** The tower as a team climbs it, from the lowest floor up, once a day. */
export class ClimbTogether {
  private readonly climbs = new Map<Visit, Climb>();
  private readonly copy;

  constructor(private readonly game: Game) {
    this.copy = game.copy({
      scene: TEAM_TOWER,
      onLeave: (client, visit, how) => {
        const climb = this.climbs.get(visit);
        if (visit.guests.size === 0) this.climbs.delete(visit);
        if (how === 'disconnected') return;
        const hasWon = climb !== undefined && climb.floor > TOP_TOGETHER;
        tellState(client, hasWon ? TowerState.wonTogether : TowerState.lostTogether);
        tellRecord(client);
      },
      revival: {
        price: REVIVAL,
        refuge: arrivals[TEAM_TOWER],
        takeOne: (client, visit) => this.takeRevival(client, visit),
      },
    });
    // With the new visit the tower shows what it will bring, whether the player was there when the day began or not.
    for (const moment of ['login', 'newDay'] as const)
      game.when(moment, (client) => {
        if (!client.role || !hasVisit(client.role) || this.copy.visitOf(client)) return;
        this.beginAnew(client.role);
        tellRecord(client);
      });
    // The captain takes along who has gathered with him.
    game.when('teamDepart', (captain, others, mates) => {
      if (captain.role?.sceneid === GATHERING && hasVisit(captain.role)) this.enter(captain, others, mates);
    });
  }

  attemptOf(client: Client): Attempt | undefined {
    const visit = this.copy.visitOf(client);
    return visit && { endsAt: visit.endsAt, revivals: this.climbs.get(visit)?.revivals.get(client) };
  }

  leave(client: Client): boolean {
    return this.copy.leave(client);
  }

  check(): void {
    for (const [visit, climb] of [...this.climbs]) {
      this.checkFallen(visit, climb);
      if (unixTime() < climb.comesAt) continue;
      if (climb.comesAt > 0) {
        climb.comesAt = 0;
        for (const one of garrisonOf(climb.floor)) visit.add(monster(one, TEAM_TOWER, MIDDLE));
      } else if (visit.monsters.length === 0) {
        this.clear(visit, climb);
      }
    }
  }

  private enter(captain: Client, others: readonly Client[], mates: readonly Thing[]): void {
    const climb: Climb = { floor: 1, comesAt: unixTime() + REST, revivals: new Map(), fallenAt: 0 };
    const join = (client: Client, host?: Visit) => {
      const { role } = client;
      if (!role || role.hp <= 0) return undefined;
      this.beginAnew(role);
      role.skyToday.visits++;
      climb.revivals.set(client, REVIVALS);
      tellRecord(client, { endsAt: unixTime() + FIGHT, revivals: REVIVALS });
      return this.copy.enter(client, host);
    };
    const visit = join(captain);
    if (!visit) return;
    this.climbs.set(visit, climb);
    visit.endsAt = unixTime() + REST + FIGHT;
    for (const other of others)
      if (other.role?.sceneid === GATHERING && hasVisit(other.role)) join(other, visit);
    for (const mate of mates) visit.bring(mate);
    this.tell(visit);
  }

  private tell(visit: Visit): void {
    for (const guest of visit.guests) tellRecord(guest, this.attemptOf(guest));
  }

  /** Each climb begins at the foot of the tower. What the last had earned and nobody took comes by letter. */
  private beginAnew(role: Role): void {
    const { sky } = role;
    const items: [item: number, count: number][] = [];
    for (let floor = 1; floor < sky.teamFloor; floor++)
      if (!sky.claimed.includes(floor))
        for (const [item, count] of phaseRewardOf(floor)) items.push([item, count]);
    Object.assign(sky, { teamFloor: 1, claimed: [] });
    if (items.length === 0) return;
    const body = '上次登塔的阶段奖励您还没有领取，随信奉上。';
    post(this.game, role, { from: '登天使者', title: '通天塔阶段奖励', body, items });
  }

  private clear(visit: Visit, climb: Climb): void {
    for (const guest of visit.guests) {
      giveOrPost(this.game, guest, rewardOf(climb.floor * 2));
      if (guest.role) guest.role.sky.teamFloor = climb.floor + 1;
    }
    climb.floor++;
    if (climb.floor > TOP_TOGETHER) {
      for (const guest of [...visit.guests]) this.copy.leave(guest, 'timeUp');
      return;
    }
    climb.comesAt = unixTime() + REST;
    visit.endsAt = climb.comesAt + FIGHT;
    for (const guest of visit.guests) tellState(guest, TowerState.cleared);
    this.tell(visit);
  }

  /** A team of which nobody stands any more has a moment to get up. */
  private checkFallen(visit: Visit, climb: Climb): void {
    const isStanding = [...visit.guests].some(({ role }) => role && role.hp > 0);
    const tellAll = (state: number) => {
      for (const guest of visit.guests) tellState(guest, state);
    };
    if (isStanding && climb.fallenAt) {
      climb.fallenAt = 0;
      tellAll(TowerState.risen);
    } else if (!isStanding && !climb.fallenAt) {
      climb.fallenAt = unixTime();
      tellAll(TowerState.allFallen);
    } else if (!isStanding && unixTime() - climb.fallenAt >= GIVES_UP) {
      for (const guest of [...visit.guests]) this.copy.leave(guest, 'died');
    }
  }

  private takeRevival(client: Client, visit: Visit): boolean {
    const { revivals } = this.climbs.get(visit) ?? {};
    const left = revivals?.get(client) ?? 0;
    if (left === 0) return false;
    revivals?.set(client, left - 1);
    tellRecord(client, this.attemptOf(client));
    return true;
  }
}
