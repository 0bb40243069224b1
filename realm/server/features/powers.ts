import { ownBosses, worldBosses } from '../../content/features/bosses';
import { towerFloors } from '../../content/features/realm';
import { PARALYSIS } from '../../content/tables/buffs';
import { DIAMONDS, GOLD, INGOTS } from '../../content/tables/money';
import type { Amount, Creature } from '../../content/tables/rows';
import { bonusOf, itemAt } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import { maxHpOf, shareOf } from '../base/roles';
import type { Thing } from '../base/things';
import { Hit, isBoss } from '../world/Combat';
import type { Feature, Game } from '../world/Game';
import { healthShare, NEARLY_DEAD, rollChance } from '../world/strength';

const SECOND = 1000;
const PARALYSIS_MS = 2000;
/** Chance that a hit paralyses a target whose level the player's war soul can paralyse. */
const SOUL_PARALYSIS_CHANCE = 0.1;
/** Chance that a hit kills a weakened target at once. */
const SLAY_CHANCE = 0.3;
/** Slot of the dragon, a branded piece that sometimes hits the target, too. */
const DRAGON_SLOT = 34;
/** Slot of the tortoise, a branded piece that heals the player after some hits. */
const TORTOISE_SLOT = 37;

/** Special effects of equipment, war souls and cards in fights. */
export const powers: Feature = {
  start(game) {
    const tortoise = new Tortoise(game);
    game.when('playerHit', (client, targetId, damage) => {
      if (client.role) addHitEffects(game, client.role, targetId, damage);
    });
    game.when('hurt', (_target, damage, attackerId) => drainHealth(game, damage, attackerId));
    game.when('kill', (client, killed) => rewardKill(game, client, killed));
    game.when('playerHurt', (client, attackerId, damage, isMagic) => {
      if (!client.role) return;
      if (isMagic) reflectDamage(game, client.role, attackerId, damage);
      tortoise.countHit(client.role);
    });
    game.every(SECOND, () => {
      for (const role of game.players()) {
        if (role.hp > 0 && healthShare(role) < NEARLY_DEAD) healShare(game, role, shareOf(role, 'mending'));
      }
    });
  },
};

/** Gives a player a share of his full health. */
function healShare(game: Game, role: Role, share: number): void {
  if (share > 0 && role.hp < maxHpOf(role)) game.combat.heal(role.id, Math.round(maxHpOf(role) * share));
}

/** An attribute of the branded piece in a slot; 0 if the player wears none there. */
const brandedAttribute = (role: Role, slot: number, column: string): number =>
  bonusFromRows('Fourelephants', [itemAt(role, Container.Worn, slot)?.configId ?? 0], column);

// Effects of the player's hits and kills

function addHitEffects(game: Game, role: Role, targetId: number, damage: number): void {
  const { combat, world } = game;
  if (!world.isAlive(targetId)) return;
  const thing = world.things.get(targetId);
  const victim = world.clientOf(targetId)?.role;
  if (!thing?.bosstype && paralyses(role, thing) && !(victim && rollChance(victim, 'antiParalysis')))
    combat.buffs.add(targetId, PARALYSIS, PARALYSIS_MS, role.id);
  const target = thing ?? victim;
  if (target && healthShare(target) < shareOf(role, 'zhansha') && Math.random() < SLAY_CHANCE)
    combat.hurt(targetId, thing?.maxhp ?? target.hp * 10, role.id, Hit.Slain);
  if (rollChance(role, 'thunder')) combat.hurt(targetId, damage, role.id, Hit.Thunder);
  if (Math.random() * 10_000 < brandedAttribute(role, DRAGON_SLOT, 'ratio'))
    combat.hurt(targetId, brandedAttribute(role, DRAGON_SLOT, 'attack'), role.id, Hit.Thunder);
}

/** Decides by chance whether a hit paralyses its target. `target` is `undefined` for players. */
function paralyses(role: Role, target: Thing | undefined): boolean {
  if (rollChance(role, 'paralysis')) return true;
  if (!target || target.level > bonusOf(role, 'paralysisLevel')) return false;
  return Math.random() < SOUL_PARALYSIS_CHANCE;
}

/** Gives the attacker a part of the damage as health. */
function drainHealth(game: Game, damage: number, attackerId: number): void {
  const role = game.world.clientOf(attackerId)?.role;
  const drained = role ? Math.round(damage * shareOf(role, 'suck')) : 0;
  if (role && drained > 0 && role.hp < maxHpOf(role)) game.combat.heal(attackerId, drained);
}

/** The rewards of the bosses that players fight in dungeons. These bosses drop nothing. */
const dungeonRewards = new Map<Creature, readonly Amount[]>([
  ...ownBosses.map(({ creature, rewards }) => [creature, rewards] as const),
  ...worldBosses.map(({ creature, forOthers }) => [creature, forOthers] as const),
  ...towerFloors.map(({ lord, reward }) => [lord, reward] as const),
]);

/** A random item that a boss drops or gives as a reward, but no money. `undefined` if there is none. */
function pickTreasure(boss: Creature): number | undefined {
  const rewards = dungeonRewards.get(boss) ?? [];
  const items = boss.drops.length > 0 ? boss.drops : rewards.map(([item]) => item);
  const treasures = items.filter((item) => ![GOLD, INGOTS, DIAMONDS].includes(item));
  return treasures[Math.floor(Math.random() * treasures.length)];
}

/** A kill heals the player. A boss sometimes drops another item. */
function rewardKill(game: Game, client: Client, killed: Creature): void {
  const { role } = client;
  if (!role) return;
  healShare(game, role, shareOf(role, 'harvest'));
  const treasure = isBoss(killed) ? pickTreasure(killed) : undefined;
  if (treasure && rollChance(role, 'fortune')) game.world.dropFor(client, treasure);
}

// Effects of hits that the player takes

function reflectDamage(game: Game, role: Role, attackerId: number, damage: number): void {
  const reflected = Math.round(damage * shareOf(role, 'damageReflex'));
  if (reflected > 0) game.combat.hurt(attackerId, reflected, role.id, Hit.Reflected);
}

/** Heals the players who wear the tortoise, after they have been hit some times. Then it rests for a while. */
class Tortoise {
  /**
   * For each player, by his id: the hits since his last healing, and the time in milliseconds until which the tortoise
   * rests.
   */
  private readonly states = new Map<number, { hits: number; restsUntil: number }>();

  constructor(private readonly game: Game) {}

  countHit(role: Role): void {
    const hitsNeeded = brandedAttribute(role, TORTOISE_SLOT, 'Hit');
    if (hitsNeeded === 0) return;
    const state = this.states.get(role.id) ?? { hits: 0, restsUntil: 0 };
    this.states.set(role.id, state);
    state.hits++;
    if (state.hits < hitsNeeded || Date.now() < state.restsUntil) return;
    state.hits = 0;
    state.restsUntil = Date.now() + brandedAttribute(role, TORTOISE_SLOT, 'time') * SECOND;
    this.heal(role);
  }

  /** Heals the player once a second. */
  private heal(role: Role): void {
    const durationMs = brandedAttribute(role, TORTOISE_SLOT, 'Duration');
    for (let ms = SECOND; ms <= durationMs; ms += SECOND) {
      this.game.world.after(ms, () => {
        const share = brandedAttribute(role, TORTOISE_SLOT, 'continued') / 100;
        healShare(this.game, role, share);
      });
    }
  }
}
