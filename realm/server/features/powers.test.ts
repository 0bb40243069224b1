/*
 * Proves that powers have an effect by playing one scripted fight twice, with and without the
 * power, and comparing the lists of results. Chance and time are fixed, so only the power can make
 * the lists differ. Treasures from killed bosses and the branded dragon and tortoise have tests of
 * their own, which partly emit the events directly instead of fighting.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { ownBosses } from '../../content/features/bosses';
import { brandedEntry } from '../../content/features/branded';
import { towerFloors } from '../../content/features/realm';
import { bosses, creatures } from '../../content/tables/creatures';
import { DIAMONDS, GOLD } from '../../content/tables/money';
import { powers as powerRows } from '../../content/tables/powers';
import { FOREST } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { Container } from '../base/records';
import { recordOf } from '../base/roles';
import { Kind, monster, type Thing } from '../base/things';
import type { Feature } from '../world/Game';
import { casts } from './casts';
import { powers } from './powers';

/** Id of the skill with which the player attacks. */
const ATTACK = 101;
/** The number that marks a critical hit. */
const CRITICAL = 1;

/** The power that all players have, with a chance or share of 50 %. */
let activePower = '';
/**
 * The column is compared at each call, so setting activePower switches the power for all later
 * calculations. 5000 is half of the 10 000 that stand for the whole.
 */
const givePower: Feature = { bonus: (_role, column) => (column === activePower ? 5000 : 0), start() {} };

/** Plays the same fight with a power, or with some worn pieces. Returns what has changed in the end, such as health. */
function fight(power = '', worn: readonly number[] = []) {
  activePower = power;
  vi.useFakeTimers();
  // 0.25 is below the 50 % of the power and below SLAY_CHANCE, 0.3, so these rolls succeed.
  vi.spyOn(Math, 'random').mockReturnValue(0.25);
  onTestFinished(() => void vi.useRealTimers());
  const things = worn.map((id) => [id, 1, Container.Worn] as const);
  const { game, role, client, ask } = makePlayer([casts, powers, givePower], things, 0);
  // Branded pieces work only in their own slot, which the last two digits of the id give: an id
  // that ends in 34 goes to slot 34.
  for (const item of role.items) item.slot = item.configId % 100;
  const { x, y } = arrivals[FOREST];
  Object.assign(role, { level: 20, hp: 600, sceneid: FOREST, x, y });
  game.world.enter(client);
  const add = (creature: (typeof creatures)[number], more: Partial<Thing> = {}) =>
    game.world.add({ ...monster(creature, FOREST, { x, y, reach: 0 }), hp: 10_000, x, y, ...more });
  // The last argument packs the cell into one number, x in the low 16 bits and y above them.
  const cast = ({ id }: Thing) => ask(Commands.C1605, ATTACK, 0, id, x | (y << 16));
  const deer = add(creatures[0]);
  const boss = add(bosses[0]);
  // With 2000 of 10 000 health it is at 20 %, under the 50 % share that zhansha needs to slay.
  const weak = add(creatures[0], { hp: 2000, maxhp: 10_000 });
  const results: unknown[] = [];
  // One point of health makes this a sure kill, so a power that heals on kills shows in the
  // player's health.
  cast(add(creatures[0], { hp: 1 }));
  results.push(role.hp);
  // The last boss dies at once, so an additional treasure changes the number of drops.
  for (const one of [deer, boss, weak, add(bosses[0], { hp: 1 })]) cast(one);
  results.push(deer.hp, boss.hp, weak.hp, game.combat.buffs.statesOf(deer.id), game.world.drops.size);
  role.hp = 500;
  // The mage stands for another player as attacker. Its health is recorded because damageReflex
  // would return 50 of 100 magic damage.
  const mage = add(creatures[0], { kind: Kind.Player, creature: null, job: 2, x: x + 5 });
  for (const { id } of [deer, mage]) game.combat.hurt(role.id, 100, id);
  game.combat.hurt(role.id, 100, boss.id, CRITICAL);
  results.push(role.hp, mage.hp);
  // Far more than the 500 health set above, so the next result shows any power that matters in a
  // deadly hit.
  game.combat.hurt(role.id, 5000, deer.id);
  results.push(role.hp);
  role.hp = 20;
  // Passes the one-second timer once, which lets mending heal a player who is almost dead.
  vi.advanceTimersByTime(1500);
  // Some powers only change attributes, so the record is compared too.
  results.push(role.hp, recordOf(role).maxHp, recordOf(role).movespeed, recordOf(role).crit);
  game.world.stop();
  return results;
}

it.each([...Object.keys(powerRows), 'zhansha', 'antiCritHurt'])(
  'changes the result of a fight by the power %s',
  (power) => {
    const plain = fight();
    expect(fight(power)).not.toEqual(plain);
  },
);

/** A boss that drops diamonds before anything else. */
const [diamondBoss] = bosses.filter(({ drops }) => drops[0] === DIAMONDS);
it.each([
  ['that drops things', bosses[0], bosses[0].drops],
  ['that drops diamonds', diamondBoss, diamondBoss.drops],
  ['in a dungeon, which drops nothing', ownBosses[0].creature, ownBosses[0].rewards.map(([item]) => item)],
  ['of the secret realm', towerFloors[2].lord, towerFloors[2].reward.map(([item]) => item)],
])('sometimes gives another treasure for a boss %s', (_place, boss, treasures) => {
  activePower = 'fortune';
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const { game, client } = makePlayer([powers, givePower], [], 0);
  // Emitting the kill directly skips the fight, so the one drop expected below is the treasure.
  // With Math.random at 0, pickTreasure takes the first item that is not money.
  game.world.events.emit(
    'kill',
    client,
    boss,
    game.world.add(monster(boss, FOREST, { x: 50, y: 50, reach: 0 })),
  );
  const found = [...game.world.drops.values()].map(({ itemId }) => itemId);
  const isMoney = [GOLD, DIAMONDS].includes(found[0]);
  expect([found.length, treasures.includes(found[0]), isMoney]).toEqual([1, true, false]);
});

it('lets the dragon hit, and the tortoise heal after enough hits', () => {
  const [dragon, tortoise] = [34, 37].map((slot) => brandedEntry(10, slot));
  const plain = fight();
  const withDragon = fight('', [dragon]);
  // Entry 1 is the health of the deer, which the dragon's additional hit lowers.
  expect(Number(withDragon[1])).toBeLessThan(Number(plain[1]));
  const { game, role, client } = makePlayer([powers], [[tortoise, 1, Container.Worn]], 0);
  role.items[0].slot = 37;
  role.hp = 100;
  const healsAfter = (hits: number) => {
    const before = role.hp;
    // The event alone takes no health, and as the hit isn't magic, it is only counted.
    for (let i = 0; i < hits; i++) game.world.events.emit('playerHurt', client, 0, 1, false);
    // The healing comes in steps of a second, so time must pass before the health is compared.
    vi.advanceTimersByTime(4000);
    return role.hp > before;
  };
  // After the healing the tortoise rests.
  expect([healsAfter(9), healsAfter(1), healsAfter(10)]).toEqual([false, true, false]);
});
