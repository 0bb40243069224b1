/*
 * Runs the tower for a single player, with one `Climb` record per visit as the state of his
 * present floor. `enter` opens a copy, whose `onOpen` calls `begin`; on a cleared floor `enter`
 * calls `begin` again within the same visit. `begin` waits for `choose` when buffs are offered,
 * otherwise it goes straight to `fight`. Repeated calls of `check` then bring the waves and end in
 * `clear`. Progress that outlives a visit, the floor and the buffs, is kept in `role.sky`.
 */
import { TowerRefusal, TowerState } from '../../../../src/net/towerCommands';
import { SUMMIT } from '../../../content/features/realm';
import { buffs, families, rewardOf, TOP_ALONE, wavesOf } from '../../../content/features/tower';
import { arrivals } from '../../../content/tables/world';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { maxHpOf } from '../../base/roles';
import { monster } from '../../base/things';
import type { Visit } from '../../world/Copies';
import type { Game } from '../../world/Game';
import { giveOrPost } from '../giveOrPost';
import { type Attempt, tellIds, tellRecord, tellState } from './tellTower';

interface Climb {
  /**
   * Waves that have come so far, and so also the index of the next one in `wavesOf`.
   */
  wave: number;
  /** Buffs of which one is still to be chosen: before that nobody comes. */
  offered: readonly number[];
  /** The second at which the fight began. */
  began: number;
  /**
   * Stops `check` from clearing the floor twice, and lets `enter` go on to the next one.
   */
  isCleared: boolean;
}

/** Seconds to clear a floor, to choose a buff before, and to go on afterwards. */
const [FIGHT, CHOICE, PATIENCE] = [60, 25, 120];
/** A buff may be chosen on each third floor. */
const OFFERED_EVERY = 3;
const REACH = 5;

const percentOf = ({ sky }: Role, family: number): number =>
  buffs.reduce(
    (sum, buff) => sum + (buff.family === family && sky.buffs.includes(buff.id) ? buff.percent : 0),
    0,
  );

/** One of each family; who owns all strengths of one is offered others. */
function offer({ sky }: Role): number[] {
  // Compares the number of buffs with the floor, so a choice that was missed stays open: on floors
  // 1 to 3 one buff is due, on floor 4 a second.
  if (sky.buffs.length >= Math.ceil(sky.floor / OFFERED_EVERY)) return [];
  return Object.values(families).flatMap((family) => {
    const left = buffs.filter((buff) => buff.family === family && !sky.buffs.includes(buff.id));
    // With nothing left the index is 0 and finds `undefined`; the empty array then makes `flatMap`
    // drop this family.
    return left[Math.floor(Math.random() * left.length)]?.id ?? [];
  });
}

/** The tower as one climbs it alone: floor after floor, each with its waves. */
export class ClimbAlone {
  /**
   * Weak keys let a record vanish with its visit, so leaving needs no cleanup.
   */
  private readonly climbs = new WeakMap<Visit, Climb>();
  /** Visits that have brought somebody higher: however they end, they were worth it. */
  private readonly successes = new WeakSet<Visit>();
  private readonly copy;

  constructor(private readonly game: Game) {
    this.copy = game.copy({
      scene: SUMMIT,
      onOpen: (visit) => {
        for (const client of visit.guests) if (client.role) this.begin(client, client.role, visit);
      },
      onLeave: (client, visit, how) => {
        if (how === 'disconnected') return;
        // Judges the whole visit: who clears one floor and fails on the next has still won.
        tellState(client, this.successes.has(visit) ? TowerState.wonAlone : TowerState.lostAlone);
        tellRecord(client);
      },
    });
    // Looks up the buffs at the moment of the call, and gives zeros for an id without a player in
    // this tower, so the buffs add no attack elsewhere.
    game.combat.attackBonus = (id) => {
      const client = game.clientOf(id);
      const role = client && this.copy.visitOf(client) ? client.role : null;
      const percent = (family: number) => (role ? percentOf(role, family) : 0);
      return { attack: percent(families.attack), critical: percent(families.critical) };
    };
  }

  attemptOf(client: Client): Attempt | undefined {
    const visit = this.copy.visitOf(client);
    return visit && { endsAt: visit.endsAt, wave: this.climbs.get(visit)?.wave };
  }

  /** Lets somebody in, or on to the next floor. */
  enter(client: Client, role: Role): number {
    const visit = this.copy.visitOf(client);
    if (role.sky.floor > TOP_ALONE) return TowerRefusal.climbed;
    // A visit without a record counts as uncleared and is refused too.
    if (role.hp <= 0 || (visit && !this.climbs.get(visit)?.isCleared)) return TowerRefusal.elsewhere;
    if (visit) {
      // Replaces the record but keeps the visit, and with it the mark in `successes`.
      this.begin(client, role, visit);
      const { x, y } = arrivals[SUMMIT];
      this.game.world.transfer(client, SUMMIT, x, y, visit.room);
    } else {
      this.copy.enter(client);
    }
    return TowerRefusal.none;
  }

  leave(client: Client): boolean {
    return this.copy.leave(client);
  }

  choose(client: Client, role: Role, buff: number): void {
    const visit = this.copy.visitOf(client);
    const climb = visit && this.climbs.get(visit);
    // `fight` empties the offer, so a second choice from the same offer ends here.
    if (!visit || !climb?.offered.includes(buff)) return;
    role.sky.buffs.push(buff);
    tellIds(client, 'buffs', role.sky.buffs);
    this.fight(client, visit, climb);
  }

  /** Brings the next wave, or ends the floor; wounds heal by the second. */
  check(client: Client): void {
    const visit = this.copy.visitOf(client);
    const climb = visit && this.climbs.get(visit);
    const { role } = client;
    if (!visit || !climb || !role || role.hp <= 0) return;
    // With 5000 as the maximum and 3 percent this heals 150 a call. It stands above the waiting
    // check, so he also heals while choosing or resting.
    const life = Math.round((maxHpOf(role) * percentOf(role, families.healing)) / 100);
    if (life > 0 && role.hp < maxHpOf(role)) this.game.combat.heal(role.id, life);
    if (climb.offered.length > 0 || climb.isCleared || !client.isReady || visit.monsters.length > 0) return;
    const wave = wavesOf(role.sky.floor)[climb.wave];
    // Past the last wave the index finds nothing: with three waves, `climb.wave` is 3 here and the
    // floor is done.
    if (!wave) {
      this.clear(client, role, visit, climb);
      return;
    }
    climb.wave++;
    for (const one of wave) visit.add(monster(one, SUMMIT, { x: role.x, y: role.y, reach: REACH }));
    tellRecord(client, this.attemptOf(client));
  }

  private begin(client: Client, role: Role, visit: Visit): void {
    const climb: Climb = { wave: 0, offered: offer(role), began: 0, isCleared: false };
    this.climbs.set(visit, climb);
    if (climb.offered.length === 0) {
      this.fight(client, visit, climb);
      return;
    }
    // Provisional limit of 85 seconds for choosing and fighting; `fight` replaces it with 60 from
    // the choice, so unused time to choose is lost.
    visit.endsAt = unixTime() + CHOICE + FIGHT;
    tellRecord(client, this.attemptOf(client));
    tellIds(client, 'choose', climb.offered);
  }

  private fight(client: Client, visit: Visit, climb: Climb): void {
    climb.offered = [];
    climb.began = unixTime();
    visit.endsAt = climb.began + FIGHT;
    tellRecord(client, this.attemptOf(client));
  }

  private clear(client: Client, role: Role, visit: Visit, climb: Climb): void {
    const { sky } = role;
    climb.isCleared = true;
    this.successes.add(visit);
    visit.endsAt = unixTime() + PATIENCE;
    // Must come before `sky.floor++`, or he would get the next floor's reward.
    giveOrPost(this.game, client, rewardOf(sky.floor));
    sky.floor++;
    // Counted from the start of the fight, so time spent on choosing a buff is left out.
    sky.seconds = unixTime() - climb.began;
    tellRecord(client, this.attemptOf(client));
    // Leaving runs `onLeave`, which finds the visit in `successes` because it was added above, and
    // tells him that he has won.
    if (sky.floor > TOP_ALONE) this.copy.leave(client, 'timeUp');
    else tellState(client, TowerState.cleared);
  }
}
