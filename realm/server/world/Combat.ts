import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { Creature } from '../../content/tables/rows';
import { rowOf } from '../base/bag';
import type { Client } from '../base/Client';
import { now, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { addExperience, maxHpOf, shareOf } from '../base/roles';
import { Kind, type Thing } from '../base/things';
import { Buffs } from './Buffs';
import { directionTo } from './minds';
import { rollChance, shareThroughDefence } from './strength';
import { TELEPORT, type World } from './World';

/** Bits that tell the client how to show a hit. */
export enum Hit {
  Plain = 0,
  Critical = 1 << 0,
  Reflected = 1 << 1,
  Thunder = 1 << 5,
  /** The target was killed at once, whatever its health. */
  Slain = 1 << 12,
  /** Several times the usual damage. */
  Doubled = 1 << 14,
  Blocked = 1 << 15,
  /** A companion's hit, which is shown as several small ones. */
  Companion = 1 << 17,
}

/** Time between two attacks of the same monster or computer player. */
const ATTACK_PAUSE_MS = 1400;
/** Time after which an attacked monster that wasn't fighting strikes back, at the latest. */
const REACTION_MS = 300;
/** Time for which a dead monster stays visible. */
const CORPSE_MS = 2500;
const RESPAWN_MS = 9000;
const BOSS_RESPAWN_MS = 40_000;
/** Share of the damage that a branded shield lets through. */
const THROUGH_SHIELD = 0.25;
/** Number of hits that break a branded shield. */
const SHIELD_HITS = 10;
/** Time until a broken shield comes back. */
const SHIELD_BROKEN_SECONDS = 12;
/** Level from which gifts of experience show the burst of the experience bar. */
const BURST_LEVEL = 30;
/** A boss belongs to the player who attacked it first while he is at most this many cells away. */
const OWNER_CELLS = 15;
const GOLD_DROP = 1_019_000;
const EQUIPMENT = 1;

/** Whether a monster is a boss, on an ordinary map or in a dungeon. */
export const isBoss = ({ boss, lord }: Creature): boolean => Boolean(boss || lord);

/** Experience for killing a monster. */
export const experienceOf = (creature: Creature, level: number): number =>
  level * 14 * (isBoss(creature) ? 20 : 1);

/** Chance that an ordinary monster drops an item. Low for equipment, which would fill the bag within minutes. */
const dropChance = (itemId: number) => (rowOf(itemId)?.type === EQUIPMENT ? 0.03 : 0.3);

/** Changes health, and handles what follows: deaths, drops, experience and respawns. */
export class Combat {
  readonly buffs: Buffs;
  /** Hits on the shields of bosses, by the id of the boss. */
  private readonly shieldHits = new Map<number, number>();
  /** Whether a player's hits can break a branded shield. Replaced by a feature. */
  canBreakShield: (attacker: Role, shield: number) => boolean = () => true;
  /** Whether a player may hurt a monster. Replaced by a feature. */
  mayHurt: (attacker: Role, target: Thing) => boolean = () => true;
  /** Percent that are added to a player's damage and to his chance of critical hits. Replaced by a feature. */
  attackBonus: (id: number) => { attack: number; critical: number } = () => ({ attack: 0, critical: 0 });

  constructor(private readonly world: World) {
    this.buffs = new Buffs(world, (id, health, by) =>
      health > 0 ? this.heal(id, health) : this.loseHealth(id, -health, by, Hit.Plain),
    );
    world.isHeld = (id) => this.buffs.statesOf(id) !== 0;
  }

  /** Hits a player, monster or computer player. `by` is the attacker's id, or 0 for none. */
  hurt(id: number, damage: number, by: number, hit = Hit.Plain): void {
    const client = this.world.clientOf(id);
    const unguarded = damage * this.buffs.damageShare(id);
    if (client?.role && by) this.hurtPlayer(client, client.role, unguarded, by, hit);
    else this.loseHealth(id, unguarded, by, hit);
    const thing = this.world.things.get(id);
    if (thing && thing.hp > 0) this.countShieldHit(thing, this.ownerOf(by));
  }

  /** Reduces the damage by the player's defence. With the power 'lastStand' he may survive with 1 health. */
  private hurtPlayer(client: Client, role: Role, damage: number, by: number, hit: Hit): void {
    const attacker = this.world.things.get(by);
    const place = this.world.find(by);
    const monster = attacker?.creature ? attacker : undefined;
    const isCritical = (hit & Hit.Critical) > 0;
    const isMagic = monster ? isCritical : this.isMagicUser(by) && hit !== Hit.Reflected;
    const distance = place ? ZelMapUtil.getDistance(role, place) : 0;
    const share = shareThroughDefence(role, { isMagic, isCritical, monster, distance });
    const survives = damage * share >= role.hp && role.hp > 1 && rollChance(role, 'lastStand');
    const lost = survives ? role.hp - 1 : Math.round(damage * share);
    this.loseHealth(role.id, lost, by, share === 0 ? Hit.Blocked : hit);
    if (role.hp > 0) this.world.events.emit('playerHurt', client, by, lost, isMagic);
  }

  /** Whether a player or computer player is a mage or taoist, whose attacks are magic. */
  private isMagicUser(id: number): boolean {
    const job = (this.world.clientOf(id)?.role ?? this.world.things.get(id))?.job ?? 1;
    return job > 1;
  }

  /** The owner of a companion or summoned beast; any other attacker itself. */
  private ownerOf(id: number): number {
    return this.world.things.get(id)?.ownerId || id;
  }

  /** Takes health away. Defence was subtracted before, and doesn't help against poison. */
  private loseHealth(id: number, damage: number, attackerId: number, hit: Hit): void {
    const client = this.world.clientOf(id);
    const target = client?.role ?? this.world.things.get(id);
    if (!target || target.hp <= 0) return;
    const thing = client ? null : (target as Thing);
    const maxhp = thing ? thing.maxhp : maxHpOf(target as Role);
    const by = this.ownerOf(attackerId);
    const attacker = this.world.clientOf(by)?.role;
    if (thing && attacker && !this.mayHurt(attacker, thing)) return;
    const lost = Math.round(damage * (thing && this.hasShield(thing) ? THROUGH_SHIELD : 1));
    if (thing) this.world.events.emit('hurt', thing, Math.min(lost, target.hp), by);
    target.hp = Math.max(target.hp - lost, 0);
    this.world.tellViewers(id, Commands.C1602, (bytes) => {
      bytes.writeUint32(id).writeUint32(target.hp).writeUint32(maxhp).writeUint32(lost).writeUint32(hit);
      bytes.writeUint32(attackerId).writeUint32(0).writeUint8(0).writeUint8(0);
    });
    this.world.tellLife(id, target.hp, maxhp);
    if (thing?.creature && by) this.fightBack(thing, by);
    if (target.hp > 0) return;
    this.buffs.clear(id);
    this.world.tellViewers(id, Commands.C1613, (bytes) =>
      bytes.writeUint32(id).writeUint16(target.x).writeUint16(target.y).writeUint16(0).writeUint32(by),
    );
    if (thing) this.onDeath(thing, by);
    else if (client) this.world.events.emit('death', client, by);
  }

  /** Lets a monster or computer player attack. The damage varies by up to 30 %. */
  strike(attacker: Thing, targetId: number, damage: number, hit = Hit.Plain): void {
    const target = this.world.find(targetId);
    if (!target) return;
    attacker.dir = directionTo(attacker, target);
    this.world.tellViewers(attacker.id, Commands.C1600, (bytes) => {
      bytes.writeUint32(attacker.id).writeUint32(0).writeUint8(attacker.dir);
      bytes.writeUint16(attacker.x).writeUint16(attacker.y).writeUint16(0);
    });
    attacker.restsUntil = Date.now() + ATTACK_PAUSE_MS;
    this.hurt(targetId, Math.round(damage * (0.7 + Math.random() * 0.6)), attacker.id, hit);
  }

  heal(id: number, health: number): void {
    const client = this.world.clientOf(id);
    const target = client?.role ?? this.world.things.get(id);
    if (!target || target.hp <= 0) return;
    const maxhp = client?.role ? maxHpOf(client.role) : (target as Thing).maxhp;
    target.hp = Math.min(target.hp + health, maxhp);
    // Other players see the gain only through this message.
    this.world.tellViewers(id, Commands.C1624, (bytes) =>
      bytes.writeUint32(id).writeUint32(health).writeUint32(1),
    );
    this.world.tellLife(id, target.hp, maxhp, 1);
  }

  /** Revives a dead player: on the spot, or at the place where the dead of his map revive for free. */
  revive(client: Client, isHere: boolean): void {
    const { role } = client;
    if (!role || role.hp > 0) return;
    const mapOfDeath = role.sceneid;
    if (!isHere) {
      this.world.events.emit('reviveInTown', client);
      const refuge = this.world.refugeOf(mapOfDeath);
      if (refuge.sceneid !== mapOfDeath) this.world.leave(client);
      Object.assign(role, refuge);
    }
    client.send(Commands.C1614, (bytes) =>
      bytes.writeUint32(role.sceneid).writeUint16(role.x).writeUint16(role.y),
    );
    this.world.restoreHealth(role);
    if (!isHere && role.sceneid === mapOfDeath) this.world.tellMove(role.id, role.x, role.y, TELEPORT);
  }

  /** The name of a player or monster, or the name of fate when nobody has this id. */
  nameOf(id: number): string {
    return this.world.clientOf(id)?.role?.name ?? this.world.things.get(id)?.name ?? '天命';
  }

  /** Whether a monster has a branded shield that isn't broken. */
  private hasShield(thing: Thing): boolean {
    return !!thing.yaoShuangDunId && (thing.yaoShuangDunTime ?? 0) <= unixTime();
  }

  /** An attacked monster fights the attacker. A boss then belongs to him, until it dies. */
  private fightBack(thing: Thing, by: number): void {
    if (!thing.foe) {
      thing.restsUntil = Math.min(thing.restsUntil, Date.now() + REACTION_MS);
      thing.foe = by;
    }
    if (!thing.bosstype) return;
    const hadOwner = !!thing.belongId;
    thing.belongId ||= by;
    const owner = thing.belongId;
    // Later hits repeat the name only if the owner would get the reward: a player who is alive and near.
    if (hadOwner && this.winnerOf(thing, 0) !== owner) return;
    const name = this.nameOf(owner);
    // The client needs the name again, because it knows it only while the boss's health bar is open.
    this.world.tellViewers(thing.id, Commands.C1603, (bytes) =>
      bytes.writeUint32(thing.id).writeUTFString(name),
    );
  }

  /** Counts a hit on a branded shield, and breaks the shield after `SHIELD_HITS`. */
  private countShieldHit(thing: Thing, by: number): void {
    const attacker = this.world.clientOf(by)?.role;
    if (!this.hasShield(thing) || !attacker) return;
    if (!this.canBreakShield(attacker, thing.yaoShuangDunId ?? 0)) return;
    const hits = (this.shieldHits.get(thing.id) ?? 0) + 1;
    this.shieldHits.set(thing.id, hits % SHIELD_HITS);
    if (hits === SHIELD_HITS) this.breakShield(thing);
  }

  breakShield(thing: Thing): void {
    thing.yaoShuangDunTime = unixTime() + SHIELD_BROKEN_SECONDS;
    this.world.tellViewers(thing.id, Commands.C1622, (bytes) =>
      bytes.writeInt32(thing.id).writeInt32(thing.yaoShuangDunTime ?? 0),
    );
  }

  /** Id of the attacker who gets the reward: the owner of a boss if he is alive and near, otherwise the last one. */
  private winnerOf(thing: Thing, by: number): number {
    const { belongId = 0 } = thing;
    const isOwnerAlive = this.world.clientOf(belongId) && this.world.isAlive(belongId);
    return isOwnerAlive && this.isWithin(thing, belongId, OWNER_CELLS) ? belongId : by;
  }

  /** A monster, computer player or follower has died. */
  private onDeath(thing: Thing, by: number): void {
    const { world } = this;
    const { creature } = thing;
    thing.foe = 0;
    if (thing.kind === Kind.Player) {
      world.after(RESPAWN_MS, () => this.reviveComputerPlayer(thing));
      return;
    }
    world.after(CORPSE_MS, () =>
      thing.ownerId || thing.staysDead ? world.remove(thing) : world.hide(thing),
    );
    if (!creature || thing.ownerId) return;
    const killer = world.clientOf(this.winnerOf(thing, by));
    this.dropItems(thing, creature, killer);
    if (killer) {
      this.giveExperience(killer, experienceOf(creature, thing.level));
      world.events.emit('kill', killer, creature, thing);
    }
    if (!thing.staysDead) this.respawnLater(thing, creature, killer?.role?.id ?? by);
  }

  /** Computer players revive on the spot. */
  private reviveComputerPlayer(thing: Thing): void {
    thing.hp = thing.maxhp;
    this.world.tellProperties(thing.id, { state: 0, hp: thing.hp });
  }

  /** A boss drops all its items; with an ordinary monster, chance decides. */
  private dropItems(thing: Thing, creature: Creature, killer: Client | undefined): void {
    const role = killer?.role;
    const luck = 1 + (role ? shareOf(role, 'monsterLoot') : 0);
    for (const itemId of creature.drops) {
      if (!isBoss(creature) && Math.random() >= dropChance(itemId) * luck) continue;
      const count = itemId === GOLD_DROP ? thing.level * 10 : 1;
      this.world.drop(thing, itemId, count, role?.id, thing.name);
    }
  }

  private respawnLater(thing: Thing, creature: Creature, killerId: number): void {
    const { world } = this;
    const pauseMs = creature.boss ? BOSS_RESPAWN_MS : RESPAWN_MS;
    if (creature.boss) {
      const returnsAt = Math.ceil((now() + pauseMs) / 1000);
      thing.lastDeath = { at: unixTime(), returnsAt, killer: this.nameOf(killerId) };
    }
    world.after(pauseMs, () => {
      Object.assign(thing, world.freePlace(thing.scene, thing.home), { hp: thing.maxhp, belongId: 0 });
    });
  }

  /** Gives a player experience. `isGift` is true for tasks and potions: they show the burst of the experience bar. */
  giveExperience(client: Client, exp: number, { isGift = false } = {}): void {
    const { role } = client;
    if (!role) return;
    const showsBurst = isGift && role.level >= BURST_LEVEL;
    const hasLevelledUp = addExperience(role, exp);
    client.send(Commands.C1404, (bytes) =>
      bytes
        .writeUTFString(`${role.exp}`)
        .writeUTFString(`${exp}`)
        .writeInt32(showsBurst ? 1 : 0),
    );
    if (!hasLevelledUp) return;
    client.tellWholeRole();
    this.world.tellLooks(client);
    this.world.events.emit('levelUp', client);
  }

  /** Whether a player or monster is on the same map as `thing`, and at most this many cells away. */
  isWithin(thing: Thing, id: number, cells: number): boolean {
    const other = this.world.find(id);
    return (
      other !== null &&
      other.scene === thing.scene &&
      (other.room ?? 0) === (thing.room ?? 0) &&
      ZelMapUtil.getDistance(thing, other) <= cells
    );
  }
}
