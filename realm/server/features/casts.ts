import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { creatures } from '../../content/tables/creatures';
import { skillGain, skillOf } from '../../content/tables/skills';
import { scenes } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { mayAttack, PkMode } from '../base/pkModes';
import { figureOf } from '../base/roles';
import { Kind, monster } from '../base/things';
import { Hit } from '../world/Combat';
import type { Feature, Game } from '../world/Game';
import { bonusAgainst, rollChance, type Strength, strengthOf } from '../world/strength';
import type { World } from '../world/World';
import type { Cast, Caster } from './Cast';
import { huntMonsters } from './hunters';
import { moveBySkill } from './skillMoves';

/** Duration of buffs whose skill doesn't say how long they last. */
const BUFF_MS = 5000;
/** Time for which summoned beasts stay. */
const SUMMON_MS = 120_000;
/** Chance of a critical hit without any equipment. */
const CRITICAL_CHANCE = 0.15;
/** Damage of a critical hit, compared with an ordinary one. */
const CRITICAL_DAMAGE = 1.8;
/** Companions and summoned beasts attack targets that are at most this many cells away. */
const FOLLOWER_CELLS = 9;
/**
 * Milliseconds by which a cast may come before the end of the skill's cooldown: on a slow line, some messages take
 * longer than others.
 */
const EARLY_MS = 500;
/** Value of `formation.state` with which companions walk beside their player, but don't fight. */
const ONLY_FOLLOWING = 1;

/** What a caster's equipment and buffs add to the hits of one cast. */
interface HitBonus {
  strength: Strength;
  /** Percent that are added to the damage. */
  attack: number;
  /** Percent that are added to the chance of critical hits. */
  critical: number;
}

/** What `mayAttack` has to know about a player or computer player. */
function figureWithTeam(world: World, id: number) {
  const role = world.clientOf(id)?.role;
  const figure = role ? figureOf(role) : world.things.get(id);
  return figure && { ...figure, groupid: world.teamOf(id) };
}

/** Whether a player's attack mode lets him attack another player. Computer players can't attack players with skills. */
function mayAttackPlayer(world: World, casterId: number, targetId: number): boolean {
  const caster = figureWithTeam(world, casterId);
  const target = figureWithTeam(world, targetId);
  if (!caster || !target) return false;
  return mayAttack(world.clientOf(casterId)?.pkMode ?? PkMode.Peace, caster, target);
}

/**
 * The ids of all monsters and players whom a cast hits. A player, and a beast or cart that belongs to a player, is hit only
 * as the target.
 */
function findTargets(world: World, { caster, scene, skill, targetId, at }: Cast): number[] {
  const range = skill?.range ?? 1;
  const area = skill?.effectRange ?? 0;
  // Skills for close combat hit everything around the caster, others everything around the target.
  const middle = range > 1 ? (world.find(targetId) ?? at) : caster;
  const place = { scene, room: world.find(caster.id)?.room, x: caster.x, y: caster.y };
  const canHit = (id: number, kind: Kind) => {
    if (kind === Kind.Player) return id === targetId && mayAttackPlayer(world, caster.id, id);
    return kind === Kind.Monster;
  };
  const targets = [...world.livingNear(place, range + area + 1)].filter((one) => {
    const isInArea = area > 0 && ZelMapUtil.getDistance(one, middle) <= area;
    if (one.id !== targetId && !isInArea) return false;
    if (one.id === caster.id || one.ownerId === caster.id) return false;
    if (one.ownerId && one.id !== targetId) return false;
    return canHit(one.id, one.kind) && !world.isSafe({ scene: one.scene, x: one.x, y: one.y });
  });
  return targets.map(({ id }) => id);
}

/** The damage of a cast before bonuses. It varies by 20 % up and down; luck makes the highest damage more likely. */
function rollDamage({ caster, skill, skillId }: Cast, { attack, luck }: Strength): number {
  const roll = Math.random() < luck ? 1 : Math.random();
  // Skills with long cooldowns do more damage.
  const bySkill = (1 + (skill?.cd ?? 0) / 8000) * (1 + skillGain(skillId));
  return (16 + caster.level * 4 + attack) * (0.8 + roll * 0.4) * bySkill;
}

/** Casts skills for players and computer players. */
class SkillCaster {
  /** When the skills of each player are ready again, by the skill's id. */
  private readonly readyAt = new WeakMap<Client, Map<number, number>>();

  constructor(private readonly game: Game) {}

  /** Casts a player's skill. If the skill is still cooling down, he is only told how long that takes. */
  castFor(client: Client, cast: Cast): void {
    const { skillId, skill } = cast;
    const readyAt = this.readyAt.get(client) ?? new Map<number, number>();
    this.readyAt.set(client, readyAt);
    const left = (readyAt.get(skillId) ?? 0) - Date.now();
    if (left > EARLY_MS) {
      sendCooldown(client, skillId, left);
      return;
    }
    if (skill?.cd) readyAt.set(skillId, Date.now() + skill.cd);
    this.cast(cast);
  }

  cast(cast: Cast): void {
    const { caster, skill, targetId } = cast;
    const { world } = this.game;
    this.showCast(cast);
    moveBySkill(world, cast);
    if (skill?.calls) this.summon(cast, skill.calls);
    this.helpCaster(cast);
    if (skill?.hurtKind === 0) return;
    const strength = strengthOf(world.clientOf(caster.id)?.role);
    const bonus = { strength, ...this.game.combat.attackBonus(caster.id) };
    const targets = findTargets(world, cast);
    for (const id of targets) this.hit(cast, id, bonus);
    if (targets.includes(targetId)) this.sendFollowers(caster, targetId);
  }

  /** Shows the cast to everybody who sees the caster, and begins the skill's cooldown. */
  private showCast({ caster, skill, skillId, targetId, at }: Cast): void {
    const { world } = this.game;
    world.tellViewers(caster.id, Commands.C1605, (bytes) => {
      bytes.writeUint32(caster.id).writeUint32(skillId).writeUint16(caster.x).writeUint16(caster.y);
      bytes.writeUint32(targetId).writeUint16(at.x).writeUint16(at.y).writeUint16(0);
    });
    const client = world.clientOf(caster.id);
    if (client && skill?.cd) sendCooldown(client, skillId, skill.cd);
  }

  /** Summons a beast that follows the caster for a while. It replaces an earlier one of the same kind. */
  private summon({ caster, scene, skillId }: Cast, entry: number): void {
    const { world } = this.game;
    const creature = creatures.find((one) => one.entry === entry);
    if (!creature) return;
    for (const one of [...world.things.values()]) {
      if (one.ownerId === caster.id && one.entry === entry) world.remove(one);
    }
    const beast = world.add({
      ...monster(creature, scene, { x: caster.x, y: caster.y, reach: 2 }),
      room: world.find(caster.id)?.room,
      name: `${caster.name}的${creature.name}`,
      ownerId: caster.id,
      mind: 'follow',
      restsUntil: 0,
      hp: Math.round(creature.hp * (1 + skillGain(skillId))),
      strengthBonus: skillGain(skillId),
    });
    world.after(SUMMON_MS, () => world.remove(beast));
  }

  /** Gives the caster the buff of a harmless skill, and heals him or the player whom he has chosen. */
  private helpCaster({ caster, skill, skillId, targetId }: Cast): void {
    if (!skill) return;
    const { combat, world } = this.game;
    const gain = 1 + skillGain(skillId);
    if (skill.buffId && skill.hurtKind === 0)
      combat.buffs.add(caster.id, skill.buffId, (skill.buffMs ?? BUFF_MS) * gain);
    if (!skill.heals) return;
    const healedId = targetId && world.clientOf(targetId) ? targetId : caster.id;
    combat.heal(healedId, Math.round(skill.heals * gain));
  }

  /** Hits one target, and puts the buff of the skill on it. */
  private hit(cast: Cast, id: number, { strength, attack, critical }: HitBonus): void {
    const { combat, world } = this.game;
    const { caster, skill } = cast;
    const client = world.clientOf(caster.id);
    const role = client?.role;
    const isCritical = Math.random() < CRITICAL_CHANCE + critical / 100 + strength.critical;
    const isDouble = role ? rollChance(role, 'doubling') : false;
    const target = world.things.get(id) ?? world.clientOf(id)?.role;
    const againstTarget = role && target ? bonusAgainst(role, target) : 0;
    const damage =
      rollDamage(cast, strength) *
      (1 + attack / 100 + againstTarget) *
      (isCritical ? CRITICAL_DAMAGE + strength.criticalDamage : 1) *
      (isDouble ? 2 : 1);
    const critOrPlain = isCritical ? Hit.Critical : Hit.Plain;
    combat.hurt(id, damage, caster.id, isDouble ? Hit.Doubled : critOrPlain);
    if (skill?.buffId) combat.buffs.add(id, skill.buffId, skill.buffMs ?? BUFF_MS, caster.id);
    if (client) world.events.emit('playerHit', client, id, damage);
  }

  /** Lets the caster's companions and summoned beasts attack his target. */
  private sendFollowers({ id: ownerId, level }: Caster, targetId: number): void {
    const { combat, world } = this.game;
    const companionsFight = world.clientOf(ownerId)?.role?.formation?.state !== ONLY_FOLLOWING;
    for (const one of world.things.values()) {
      if (one.ownerId !== ownerId || one.mind !== 'follow' || one.hp <= 0) continue;
      if (one.kind === Kind.Pet || one.restsUntil > Date.now()) continue;
      const isCompanion = one.kind === Kind.SceneHero;
      if (isCompanion && !companionsFight) continue;
      if (!combat.isWithin(one, targetId, FOLLOWER_CELLS)) continue;
      const damage = (10 + level) * (1 + (one.strengthBonus ?? 0));
      combat.strike(one, targetId, damage, isCompanion ? Hit.Companion : Hit.Plain);
    }
  }
}

function sendCooldown(client: Client, skillId: number, milliseconds: number): void {
  client.send(Commands.C1609, (bytes) => bytes.writeUint32(skillId).writeInt32(milliseconds));
}

/** Reads a player's request to cast a skill. Returns `undefined` when he is dead. */
function readCast({ role }: Client, payload: GameByteArray): Cast | undefined {
  const skillId = payload.readInt32();
  // The caster's cell. The server uses the one that it knows.
  payload.readInt16();
  payload.readInt16();
  const targetId = payload.readUint32();
  const x = payload.readInt16();
  const y = payload.readInt16();
  if (!role || role.hp <= 0) return undefined;
  return { caster: role, scene: role.sceneid, skillId, skill: skillOf(skillId), targetId, at: { x, y } };
}

/** Whether a map allows only the attack mode in which nobody attacks other players. */
function isPeaceful(scene: number): boolean {
  const modes = scenes.find(({ entry }) => entry === scene)?.pkMode;
  return Array.isArray(modes) && modes.length === 1 && modes[0] === PkMode.Peace;
}

/** A player has entered a map: gives him the peaceful attack mode on a peaceful map, and his own one back on others. */
function keepPeace(client: Client): void {
  if (isPeaceful(client.role?.sceneid ?? 0)) client.imposePkMode(PkMode.Peace);
  else client.restorePkMode(PkMode.Peace);
}

function setAttackMode(client: Client, payload: GameByteArray): void {
  client.setPkMode(payload.readByte());
  client.send(Commands.C1616, (bytes) => bytes.writeByte(0));
}

/** Skills and attacks of players and computer players, and the attack modes. */
export const casts: Feature = {
  start(game) {
    const skillCaster = new SkillCaster(game);
    game.world.huntMonsters = (hunter) => huntMonsters(game, hunter, (cast) => skillCaster.cast(cast));
    game.on(Commands.C1605, (client, payload) => {
      const cast = readCast(client, payload);
      if (cast) skillCaster.castFor(client, cast);
    });
    game.on(Commands.C1616, setAttackMode);
    game.when('enterMap', keepPeace);
    game.on(Commands.C1618, (client) => {
      client.send(Commands.C1618, (bytes) => bytes.writeUint16(0));
      if (client.role) game.combat.buffs.tellAll(client, client.role.id);
    });
  },
};
