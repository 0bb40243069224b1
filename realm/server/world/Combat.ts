import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { Creature } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import { rowOf } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { addExperience, maxHpOf, shareOf } from '../base/roles';
import { Kind, type Thing } from '../base/things';
import { Buffs } from './Buffs';
import { directionTo } from './minds';
import { rollChance, shareThroughDefence } from './strength';
import type { World } from './World';

/** Bits that say how a hit is shown. */
export enum Hit {
  Plain = 0,
  Critical = 1 << 0,
  Reflected = 1 << 1,
  Thunder = 1 << 5,
  /** Struck dead at once. */
  Slain = 1 << 12,
  /** As hard as several. */
  Doubled = 1 << 14,
  Blocked = 1 << 15,
  /** Shared out over several blows of a companion. */
  Companion = 1 << 17,
}

/** Between two blows of the same. */
const PAUSE_MS = 1400;
const LIES_MS = 2500;
const RETURNS_MS = 9000;
const BOSS_RETURNS_MS = 40_000;
/** Lost without a fight: what a shield leaves of a blow. */
const THROUGH_SHIELD = 0.25;
const SHIELD_BREAKS_AFTER = 10;
const SHIELD_AWAY_SECONDS = 12;
/** Level from which on the experience bar bursts. */
const BURSTS_FROM = 30;
/** Cells within which a boss still falls to its owner. */
const OWNS_WITHIN = 15;

/** Whether players call a monster a lord: those who roam the maps, and those whom one visits. */
export const isBoss = ({ boss, lord }: Creature): boolean => Boolean(boss || lord);

/** What somebody learns by killing a monster. */
export const experienceOf = (creature: Creature, level: number): number =>
  level * 14 * (isBoss(creature) ? 20 : 1);

/** How often a common monster leaves something: pieces of equipment would fill every pack within minutes. */
const luckWith = (itemId: number) => (rowOf(itemId)?.type === 1 ? 0.03 : 0.3);

/** Who loses and gains hit points, and what comes of it. */
export class Combat {
  readonly buffs: Buffs;
  /** Blows that a boss has taken on its shield. */
  private readonly blows = new Map<number, number>();
  /** Whether somebody's blows wear a shield down. */
  canBreakShield: (attacker: Role, shield: number) => boolean = () => true;
  /** By how many percent somebody's blows are stronger, and more often critical. */
  attackBonus: (id: number) => { attack: number; critical: number } = () => ({ attack: 0, critical: 0 });

  constructor(private readonly world: World) {
    this.buffs = new Buffs(world, (id, life, by) =>
      life > 0 ? this.heal(id, life) : this.lose(id, -life, by, Hit.Plain),
    );
    world.isHeld = (id) => this.buffs.statesOf(id) !== 0;
  }

  /** A blow on anybody, by somebody or nobody. */
  hurt(id: number, damage: number, by: number, hit = Hit.Plain): void {
    const client = this.world.clientOf(id);
    const left = damage * this.buffs.throughGuards(id);
    if (client?.role && by) this.strikePlayer(client, client.role, left, by, hit);
    else this.lose(id, left, by, hit);
    const thing = this.world.things.get(id);
    if (thing && thing.hp > 0) this.wearDown(thing, this.ownerOf(by));
  }

  /** A player has armour, and may last where others fall. */
  private strikePlayer(client: Client, role: Role, damage: number, by: number, hit: Hit): void {
    const [beast, place] = [this.world.things.get(by), this.world.find(by)];
    const isCritical = (hit & Hit.Critical) > 0;
    // Mages and taoists strike by magic, and so does the fire of bosses.
    const { job = 1 } = this.world.clientOf(by)?.role ?? beast ?? {};
    const isMagic = beast?.creature ? isCritical : job > 1 && hit !== Hit.Reflected;
    const distance = place ? ZelMapUtil.getDistance(role, place) : 0;
    const monster = beast?.creature ? beast : undefined;
    const part = shareThroughDefence(role, { isMagic, isCritical, monster, distance });
    const isLast = damage * part >= role.hp && role.hp > 1 && rollChance(role, 'lastStand');
    const lost = isLast ? role.hp - 1 : Math.round(damage * part);
    this.lose(role.id, lost, by, part === 0 ? Hit.Blocked : hit);
    if (role.hp > 0) this.world.events.emit('playerHurt', client, by, lost, isMagic);
  }

  /** Who answers for what somebody does: companions and called beasts fight for their owner. */
  private ownerOf(id: number): number {
    return this.world.things.get(id)?.ownerId || id;
  }

  /** Loses hit points, by a blow or by what lies on him: nobody's armour helps against poison. */
  private lose(id: number, damage: number, striker: number, hit: Hit): void {
    const client = this.world.clientOf(id);
    const target = client?.role ?? this.world.things.get(id);
    if (!target || target.hp <= 0) return;
    const thing = client ? null : (target as Thing);
    const maxhp = thing ? thing.maxhp : maxHpOf(target as Role);
    const by = this.ownerOf(striker);
    const lost = Math.round(damage * (thing && this.hasShield(thing) ? THROUGH_SHIELD : 1));
    if (thing) this.world.events.emit('hurt', thing, Math.min(lost, target.hp), by);
    target.hp = Math.max(target.hp - lost, 0);
    this.world.tellViewers(id, Commands.C1602, (bytes) => {
      bytes.writeUint32(id).writeUint32(target.hp).writeUint32(maxhp).writeUint32(lost).writeUint32(hit);
      bytes.writeUint32(striker).writeUint32(0).writeUint8(0).writeUint8(0);
    });
    this.world.tellLife(id, target.hp, maxhp);
    if (thing?.creature && by) this.answer(thing, by);
    if (target.hp > 0) return;
    this.buffs.clear(id);
    this.world.tellViewers(id, Commands.C1613, (bytes) =>
      bytes.writeUint32(id).writeUint16(target.x).writeUint16(target.y).writeUint16(0).writeUint32(by),
    );
    if (thing) this.fall(thing, by);
    else if (client) this.world.events.emit('death', client, by);
  }

  /** A blow of something that the realm moves. */
  strike(one: Thing, targetId: number, damage: number, hit = Hit.Plain): void {
    const target = this.world.find(targetId);
    if (!target) return;
    one.dir = directionTo(one, target);
    this.world.tellViewers(one.id, Commands.C1600, (bytes) => {
      bytes.writeUint32(one.id).writeUint32(0).writeUint8(one.dir);
      bytes.writeUint16(one.x).writeUint16(one.y).writeUint16(0);
    });
    one.restsUntil = Date.now() + PAUSE_MS;
    this.hurt(targetId, Math.round(damage * (0.7 + Math.random() * 0.6)), one.id, hit);
  }

  heal(id: number, life: number): void {
    const client = this.world.clientOf(id);
    const target = client?.role ?? this.world.things.get(id);
    if (!target || target.hp <= 0) return;
    const maxhp = client?.role ? maxHpOf(client.role) : (target as Thing).maxhp;
    target.hp = Math.min(target.hp + life, maxhp);
    // Others than the healed one see the gain as a text of its own.
    this.world.tellViewers(id, Commands.C1624, (bytes) =>
      bytes.writeUint32(id).writeUint32(life).writeUint32(1),
    );
    this.world.tellLife(id, target.hp, maxhp, 1);
  }

  /** Back to life: where one lies, or at home. */
  revive(client: Client, isHere: boolean): void {
    const { role } = client;
    if (!role || role.hp > 0) return;
    if (!isHere) {
      this.world.events.emit('reviveInTown', client);
      if (role.sceneid !== TOWN) this.world.leave(client);
      Object.assign(role, { sceneid: TOWN, ...arrivals[TOWN] });
    }
    client.send(Commands.C1614, (bytes) =>
      bytes.writeUint32(role.sceneid).writeUint16(role.x).writeUint16(role.y),
    );
    this.world.restoreHealth(role);
  }

  nameOf(id: number): string {
    return this.world.clientOf(id)?.role?.name ?? this.world.things.get(id)?.name ?? '天命';
  }

  private hasShield(thing: Thing): boolean {
    return !!thing.yaoShuangDunId && (thing.yaoShuangDunTime ?? 0) <= unixTime();
  }

  /** Turns on whom it was hurt by; a boss is his. */
  private answer(thing: Thing, by: number): void {
    // Whoever fights already keeps his pace, however often he is struck.
    if (!thing.foe) thing.restsUntil = Math.min(thing.restsUntil, Date.now() + 300);
    thing.foe ||= by;
    if (!thing.bosstype || thing.belongId) return;
    thing.belongId = by;
    const name = this.nameOf(by);
    this.world.tellViewers(thing.id, Commands.C1603, (bytes) =>
      bytes.writeUint32(thing.id).writeUTFString(name),
    );
  }

  /** A shield breaks under enough blows. */
  private wearDown(thing: Thing, by: number): void {
    const attacker = this.world.clientOf(by)?.role;
    if (!this.hasShield(thing) || !attacker || !this.canBreakShield(attacker, thing.yaoShuangDunId ?? 0))
      return;
    const blows = (this.blows.get(thing.id) ?? 0) + 1;
    this.blows.set(thing.id, blows % SHIELD_BREAKS_AFTER);
    if (blows === SHIELD_BREAKS_AFTER) this.breakShield(thing);
  }

  breakShield(thing: Thing): void {
    thing.yaoShuangDunTime = unixTime() + SHIELD_AWAY_SECONDS;
    this.world.tellViewers(thing.id, Commands.C1622, (bytes) =>
      bytes.writeInt32(thing.id).writeInt32(thing.yaoShuangDunTime ?? 0),
    );
  }

  /** A boss falls to the player whose it is while he fights on, whoever strikes last. */
  private winnerOf(thing: Thing, by: number): number {
    const { belongId = 0 } = thing;
    const fightsOn = this.world.clientOf(belongId) && this.world.isAlive(belongId);
    return fightsOn && this.isWithin(thing, belongId, OWNS_WITHIN) ? belongId : by;
  }

  private fall(thing: Thing, by: number): void {
    const { world } = this;
    const { creature } = thing;
    thing.foe = 0;
    if (thing.kind === Kind.Player) {
      // Gets up where it lies.
      world.after(RETURNS_MS, () => {
        thing.hp = thing.maxhp;
        world.tellProperties(thing.id, { state: 0, hp: thing.hp });
      });
      return;
    }
    world.after(LIES_MS, () => (thing.ownerId || thing.staysDead ? world.remove(thing) : world.hide(thing)));
    if (!creature || thing.ownerId) return;
    const killer = world.clientOf(this.winnerOf(thing, by));
    const more = 1 + (killer?.role ? shareOf(killer.role, 'monsterLoot') : 0);
    for (const itemId of creature.drops)
      if (isBoss(creature) || Math.random() < luckWith(itemId) * more)
        world.drop(thing, itemId, itemId === 1019000 ? thing.level * 10 : 1, killer?.role?.id, thing.name);
    if (killer) {
      this.giveExperience(killer, experienceOf(creature, thing.level));
      world.events.emit('kill', killer, creature, thing);
    }
    if (thing.staysDead) return;
    const returns = creature.boss ? BOSS_RETURNS_MS : RETURNS_MS;
    if (creature.boss)
      thing.lastDeath = {
        at: unixTime(),
        returnsAt: unixTime() + returns / 1000,
        killer: this.nameOf(killer?.role?.id ?? by),
      };
    world.after(returns, () => {
      Object.assign(thing, world.freePlace(thing.scene, thing.home), { hp: thing.maxhp, belongId: 0 });
    });
  }

  /**
   * Experience, and the levels that come of it. Gifts of tasks and potions let the client's experience bar burst once
   * the player is past his first levels.
   */
  giveExperience(client: Client, exp: number, { isGift = false } = {}): void {
    const { role } = client;
    if (!role) return;
    const bursts = isGift && role.level >= BURSTS_FROM;
    const hasRisen = addExperience(role, exp);
    client.send(Commands.C1404, (bytes) =>
      bytes
        .writeUTFString(`${role.exp}`)
        .writeUTFString(`${exp}`)
        .writeInt32(bursts ? 1 : 0),
    );
    if (!hasRisen) return;
    client.tellWholeRole();
    this.world.tellLooks(client);
    this.world.events.emit('levelUp', client);
  }

  /** Whether somebody is near enough to go on fighting. */
  isWithin(one: Thing, id: number, cells: number): boolean {
    const other = this.world.find(id);
    return (
      other !== null &&
      other.scene === one.scene &&
      (other.room ?? 0) === (one.room ?? 0) &&
      ZelMapUtil.getDistance(one, other) <= cells
    );
  }
}
