import { TowerRefusal, TowerState } from '../../../../src/net/towerCommands';
import { SUMMIT } from '../../../content/features/realm';
import { buffs, families, rewardOf, TOP_ALONE, wavesOf } from '../../../content/features/tower';
import { arrivals } from '../../../content/tables/world';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { maxHpOf } from '../../base/roles';
import { monster } from '../../base/things';
import type { Copy, LeaveReason, Visit } from '../../world/Copies';
import type { Game } from '../../world/Game';
import { giveOrPost } from '../giveOrPost';
import { type Attempt, tellBuffs, tellRecord, tellState } from './messages';

/** A player's fight on one floor. */
interface Floor {
  /** Number of waves that have come. */
  wave: number;
  /** Ids of the buffs from which the player must choose before the first wave; empty when he needn't. */
  offered: readonly number[];
  /** The second at which the fight began. */
  began: number;
  isCleared: boolean;
}

/** Seconds that a player has to clear a floor. */
const FIGHT_SECONDS = 60;
/** Additional seconds for a floor on which the player chooses a buff. */
const CHOICE_SECONDS = 25;
/** Seconds in which a player must go on from a cleared floor. */
const NEXT_FLOOR_SECONDS = 120;
/** The player may choose a buff on the first of every three floors. */
const FLOORS_BY_BUFF = 3;
/** Monsters appear within this many cells of the player. */
const MONSTER_CELLS = 5;

/** The percent that all buffs of a family give together. */
function percentOf({ sky }: Role, family: number): number {
  const own = buffs.filter((buff) => buff.family === family && sky.buffs.includes(buff.id));
  return own.reduce((sum, { percent }) => sum + percent, 0);
}

/** Draws the buffs from which a player can choose: one of each family of which he doesn't have all. */
function drawBuffs({ sky }: Role): number[] {
  const allowed = Math.ceil(sky.floor / FLOORS_BY_BUFF);
  if (sky.buffs.length >= allowed) return [];
  return Object.values(families).flatMap((family) => {
    const left = buffs.filter((buff) => buff.family === family && !sky.buffs.includes(buff.id));
    return left[Math.floor(Math.random() * left.length)]?.id ?? [];
  });
}

/** The sky tower for one player: several waves of monsters on each floor. */
export class ClimbAlone {
  /** The floor on which each player is, by his copy of the tower. */
  private readonly floors = new WeakMap<Visit, Floor>();
  /** Visits in which the player has cleared a floor. They count as won, however they end. */
  private readonly wonVisits = new WeakSet<Visit>();
  private readonly copy: Copy;

  constructor(private readonly game: Game) {
    this.copy = game.copy({
      scene: SUMMIT,
      onOpen: (visit) => {
        for (const client of visit.guests) {
          if (client.role) this.beginFloor(client, client.role, visit);
        }
      },
      onLeave: (client, visit, reason) => this.onLeave(client, visit, reason),
    });
    game.combat.attackBonus = (id) => this.attackBonusOf(id);
  }

  /** The player's present climb; `undefined` when he isn't in the tower alone. */
  attemptOf(client: Client): Attempt | undefined {
    const visit = this.copy.visitOf(client);
    return visit && { endsAt: visit.endsAt, wave: this.floors.get(visit)?.wave };
  }

  /** Lets a player into the tower, or on to the next floor when he has cleared this one. Returns a `TowerRefusal`. */
  enter(client: Client, role: Role): number {
    const visit = this.copy.visitOf(client);
    if (role.sky.floor > TOP_ALONE) return TowerRefusal.climbed;
    const isFighting = visit !== undefined && !this.floors.get(visit)?.isCleared;
    if (role.hp <= 0 || isFighting) return TowerRefusal.elsewhere;
    if (!visit) {
      this.copy.enter(client);
      return TowerRefusal.none;
    }
    this.beginFloor(client, role, visit);
    const { x, y } = arrivals[SUMMIT];
    this.game.world.transfer(client, SUMMIT, x, y, visit.room);
    return TowerRefusal.none;
  }

  /** Sends the player out of the tower. Returns false when he isn't there. */
  leave(client: Client): boolean {
    return this.copy.leave(client);
  }

  /** Gives a player the buff that he has chosen, and begins the fight. */
  chooseBuff(client: Client, role: Role, buff: number): void {
    const visit = this.copy.visitOf(client);
    const floor = visit && this.floors.get(visit);
    if (!visit || !floor?.offered.includes(buff)) return;
    role.sky.buffs.push(buff);
    tellBuffs(client, 'buffs', role.sky.buffs);
    this.beginFight(client, visit, floor);
  }

  /** Every second: heals the player by his buffs, and brings the next wave when all monsters are dead. */
  update(client: Client): void {
    const visit = this.copy.visitOf(client);
    const floor = visit && this.floors.get(visit);
    const { role } = client;
    if (!visit || !floor || !role || role.hp <= 0) return;
    this.heal(role);
    const isWaiting = floor.offered.length > 0 || floor.isCleared || !client.isReady;
    if (isWaiting || visit.monsters.length > 0) return;
    const wave = wavesOf(role.sky.floor)[floor.wave];
    if (!wave) {
      this.clearFloor(client, role, visit, floor);
      return;
    }
    floor.wave++;
    for (const creature of wave)
      visit.add(monster(creature, SUMMIT, { x: role.x, y: role.y, reach: MONSTER_CELLS }));
    tellRecord(client, this.attemptOf(client));
  }

  private heal(role: Role): void {
    const maxHp = maxHpOf(role);
    const health = Math.round((maxHp * percentOf(role, families.healing)) / 100);
    if (health > 0 && role.hp < maxHp) this.game.combat.heal(role.id, health);
  }

  private attackBonusOf(id: number): { attack: number; critical: number } {
    const client = this.game.clientOf(id);
    const role = client && this.copy.visitOf(client) ? client.role : null;
    if (!role) return { attack: 0, critical: 0 };
    return { attack: percentOf(role, families.attack), critical: percentOf(role, families.critical) };
  }

  /** Offers the player a buff, or begins the fight if there is none to choose. */
  private beginFloor(client: Client, role: Role, visit: Visit): void {
    const floor: Floor = { wave: 0, offered: drawBuffs(role), began: 0, isCleared: false };
    this.floors.set(visit, floor);
    if (floor.offered.length === 0) {
      this.beginFight(client, visit, floor);
      return;
    }
    visit.endsAt = unixTime() + CHOICE_SECONDS + FIGHT_SECONDS;
    tellRecord(client, this.attemptOf(client));
    tellBuffs(client, 'choose', floor.offered);
  }

  private beginFight(client: Client, visit: Visit, floor: Floor): void {
    floor.offered = [];
    floor.began = unixTime();
    visit.endsAt = floor.began + FIGHT_SECONDS;
    tellRecord(client, this.attemptOf(client));
  }

  /** Gives the reward for a floor. After the highest floor the player leaves the tower. */
  private clearFloor(client: Client, role: Role, visit: Visit, floor: Floor): void {
    const { sky } = role;
    floor.isCleared = true;
    this.wonVisits.add(visit);
    visit.endsAt = unixTime() + NEXT_FLOOR_SECONDS;
    giveOrPost(this.game, client, rewardOf(sky.floor));
    sky.floor++;
    sky.seconds = unixTime() - floor.began;
    tellRecord(client, this.attemptOf(client));
    if (sky.floor > TOP_ALONE) this.copy.leave(client, 'timeUp');
    else tellState(client, TowerState.cleared);
  }

  private onLeave(client: Client, visit: Visit, reason: LeaveReason): void {
    if (reason === 'disconnected') return;
    tellState(client, this.wonVisits.has(visit) ? TowerState.wonAlone : TowerState.lostAlone);
    tellRecord(client);
  }
}
