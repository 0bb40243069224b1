/*
 * Checks casts, attack modes, followers and buffs by playing them through a game that `makePlayer`
 * sets up. Most tests place the player and a target on the same cell, send C1605 with `ask`, and
 * read the outcome from health, `restsUntil` or recorded events. In that request the 0 after the
 * skill fills the two 16-bit numbers that `readCast` skips, and `at.x | (at.y << 16)` packs the
 * aimed cell into the two that it reads. Tests that cast the same skill again have to mind its
 * cooldown, so some of them move the clock.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { GATHERING, TOGETHER } from '../../content/features/copies';
import { pig } from '../../content/features/days';
import { PARALYSIS } from '../../content/tables/buffs';
import { companions } from '../../content/tables/companions';
import { creatures } from '../../content/tables/creatures';
import type { Creature } from '../../content/tables/rows';
import { FOREST, TOWN } from '../../content/tables/scenes';
import { arrivals, meetingPlaces } from '../../content/tables/world';
import { PkMode } from '../base/pkModes';
import { Container } from '../base/records';
import { hero, monster } from '../base/things';
import { townsman } from '../world/inhabitants';
import { beasts } from './beasts';
import { casts } from './casts';
import { revival } from './revival';

const AXE = 20_004;
const FLAME_SWORD = 20_007;
const ARMOUR = 20_104;
/** The first level of a warrior's attack. The next ids are its higher levels. */
const BLOW = 101;
/** A skill that hits everything around the caster. */
const SWEEP = 111;
/** The first level of a skill that heals the caster. */
const HEALING = 351;
/** A skill that poisons its target. */
const POISON_SKILL = 311;
/** The buff that `POISON_SKILL` puts on its target. */
const POISON = 1;

it('does more damage with better weapons, and takes less with armour', () => {
  // With 0.5, `rollDamage` multiplies by 0.8 + 0.5 * 0.4 = 1 unless luck is above 0.5, and the
  // basic critical chance of 0.15 isn't met. The fights therefore differ only by equipment.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  /** The damage that the player does and takes with some equipment. */
  const fight = (...worn: number[]) => {
    const { game, role, client, ask } = makePlayer(
      [casts],
      worn.map((id) => [id, 1, Container.Worn] as const),
      0,
    );
    const at = arrivals[FOREST];
    Object.assign(role, { hp: 1000, level: 20, sceneid: FOREST, ...at });
    game.world.enter(client);
    const [deer] = creatures;
    // The large health keeps the monster alive, so that the health it loses is the full damage.
    // The last `at` puts it on the player's own cell.
    const prey = game.world.add({ ...monster(deer, FOREST, { ...at, reach: 0 }), hp: 10_000, ...at });
    ask(Commands.C1605, BLOW, 0, prey.id, at.x | (at.y << 16));
    // The same raw 100 in each fight, so a smaller loss can only come from what the player wears.
    game.combat.hurt(role.id, 100, prey.id);
    return [10_000 - prey.hp, 1000 - role.hp];
  };
  const bare = fight();
  const axe = fight(AXE);
  const best = fight(FLAME_SWORD, ARMOUR);
  expect([bare[0] > 0, axe[0] > bare[0], best[0] > axe[0]]).toEqual([true, true, true]);
  // A weapon alone must not soften hits: the player loses the full 100 both bare and with the axe.
  expect([bare[1], axe[1], best[1] < 100]).toEqual([100, 100, true]);
});

it('does more damage, and heals more, with each level of a skill', () => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  const { game, role, client, ask } = makePlayer([casts], [], 0);
  const at = arrivals[FOREST];
  Object.assign(role, { sceneid: FOREST, ...at });
  game.world.enter(client);
  const prey = game.world.add({ ...monster(creatures[0], FOREST, { ...at, reach: 0 }), hp: 10_000, ...at });
  /** The damage that a skill does, or the health that it gives. */
  const effectOf = (skill: number) => {
    // Starting at 10 leaves room for the healing to show. Both values are reset, so one formula
    // serves attacks and healing: the part that didn't change adds 0.
    role.hp = 10;
    prey.hp = 10_000;
    // Healing is cast with target 0, for which `helpCaster` falls back to the caster. Cooldowns
    // are kept by skill id, so the different ids don't block one another.
    ask(Commands.C1605, skill, 0, skill === BLOW || skill === BLOW + 2 ? prey.id : 0, at.x | (at.y << 16));
    return 10_000 - prey.hp + role.hp - 10;
  };
  // The factor is 1 + `skillGain`: 1.1 at the first level and 1.4 at the third. The damage ratio
  // is thus about 1.27, accepted within 0.05, while healing gives 132 and 168.
  expect([effectOf(BLOW + 2) / effectOf(BLOW), effectOf(HEALING), effectOf(HEALING + 2)]).toEqual([
    expect.closeTo(1.4 / 1.1, 1),
    120 * 1.1,
    120 * 1.4,
  ]);
});

it('refuses a skill that is cooling down, but not one that comes a little early, nor a plain attack', () => {
  vi.useFakeTimers();
  // Runs even if an expectation fails, so that later tests get the real clock back.
  onTestFinished(() => void vi.useRealTimers());
  const { client, role, game, ask } = makePlayer([casts], [], 0);
  game.world.enter(client);
  /** Whether the player is healed if he casts the skill after some time. */
  const heals = (afterMs: number) => {
    vi.setSystemTime(Date.now() + afterMs);
    role.hp = 10;
    ask(Commands.C1605, HEALING, 0, 0, 0);
    return role.hp > 10;
  };
  // The times add up. A cooldown of 6000 ms fits: the cast at 0 works, at 700 there are 5300 ms
  // left, and at 5600 only 400, which is within `EARLY_MS`. That cast starts a new cooldown until
  // 11,600, so at 11,000 the 600 ms left are too many.
  expect([heals(0), heals(700), heals(4900), heals(5400)]).toEqual([true, false, true, false]);
  const shown = vi.spyOn(game.world, 'tellViewers');
  // Both blows are shown although they have no target, because `showCast` runs before targets are
  // sought. The healing is still cooling down and never gets that far, which leaves two.
  for (const skill of [BLOW, BLOW, HEALING]) ask(Commands.C1605, skill, 0, 0, 0);
  expect(shown.mock.calls.filter(([, command]) => command === Commands.C1605)).toHaveLength(2);
});

it('hits only those players whom the attack mode allows', () => {
  const { game, role, client, ask } = makePlayer([casts], [], 0);
  const at = arrivals[FOREST];
  Object.assign(role, { sceneid: FOREST, ...at, looks: { guildid: 3 } });
  game.world.enter(client);
  /** Whether the player hits a member of a guild in an attack mode. */
  const hits = (mode: PkMode, guildid: number) => {
    client.setPkMode(mode);
    // Each call adds a fresh computer player on the same cell. Those from earlier calls don't
    // disturb the result, as a player is hit only when he is the target.
    const other = game.world.add({ ...townsman(1, at), scene: FOREST, ...at, guildid });
    ask(Commands.C1605, BLOW, 0, other.id, at.x | (at.y << 16));
    return other.hp < other.maxhp;
  };
  const { Peace, All, Guild } = PkMode;
  expect([hits(Peace, 4), hits(All, 3), hits(Guild, 3), hits(Guild, 4)]).toEqual([false, true, false, true]);
});

it('hits a summoned beast of another player only if it is the target', () => {
  const { game, role, client, ask, meet } = makePlayer([casts], [], 0);
  const at = arrivals[FOREST];
  Object.assign(role, { sceneid: FOREST, ...at });
  game.world.enter(client);
  const friend = meet({ id: 2, name: '乙', sceneid: FOREST, ...at });
  const add = (ownerId?: number) =>
    game.world.add({ ...monster(creatures[0], FOREST, { ...at, reach: 0 }), hp: 10_000, ...at, ownerId });
  const prey = add();
  const beast = add(friend.role.id);
  /** Whether an area skill hits the wild monster and the friend's beast. */
  const strike = (target: number) => {
    // Full health before each strike, so that damage from the first one can't count for the
    // second.
    for (const one of [prey, beast]) one.hp = one.maxhp;
    ask(Commands.C1605, SWEEP, 0, target, at.x | (at.y << 16));
    return [prey, beast].map(({ hp, maxhp }) => hp < maxhp);
  };
  expect(strike(prey.id)).toEqual([true, false]);
  // Moves the clock on by a minute, past the cooldown of `SWEEP`; otherwise the second strike
  // would be refused.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  // Now the beast is the target and is hit as such, while the wild monster is hit because it
  // stands in the area.
  expect(strike(beast.id)).toEqual([true, true]);
});

it('gives a player the peaceful attack mode on peaceful maps, and his own mode back afterwards', () => {
  const { game, role, client, ask, count } = makePlayer([casts, revival], [], 0);
  /** The player's mode on a map. */
  const go = (scene: number) => {
    // `keepPeace` answers the `enterMap` event, so the mode is read only after the player has
    // entered, not right after the transfer.
    game.world.transfer(client, scene, arrivals[scene].x, arrivals[scene].y);
    game.world.enter(client);
    return client.pkMode;
  };
  const { All, Peace, Sides } = PkMode;
  client.setPkMode(All);
  const told = count(Commands.C1615);
  expect([go(TOWN), go(GATHERING), go(TOGETHER), go(FOREST)]).toEqual([All, Peace, Peace, All]);
  // Four maps entered, but only three messages: an entry that leaves the mode alone needn't be
  // announced.
  expect(count(Commands.C1615) - told).toBe(3);
  // He dies, and revives in the town.
  go(TOGETHER);
  game.combat.hurt(role.id, 1e9, 0);
  ask(Commands.C1614, 0);
  game.world.enter(client);
  expect([role.sceneid, client.pkMode]).toEqual([TOWN, All]);
  // From a peaceful map he goes to a war, whose mode stays.
  go(GATHERING);
  // Imposed on top of the peaceful mode. Entering the forest then calls `restorePkMode(Peace)`,
  // which must not lift a mode imposed by something else.
  client.imposePkMode(Sides);
  expect(go(FOREST)).toBe(Sides);
  client.restorePkMode(Sides);
  // Two modes were imposed in a row, and the player's own one must still be remembered.
  expect(client.pkMode).toBe(All);
});

type Player = ReturnType<typeof makePlayer>;

it.each([
  [
    'his poison',
    ({ game, role }: Player, prey: number) => game.combat.buffs.add(prey, POISON, 5000, role.id),
  ],
  [
    'his companion',
    ({ game, role }: Player, prey: number) => {
      const one = game.world.add(hero({ ...role, scene: role.sceneid }, companions[0], 1));
      game.combat.strike(one, prey, 100);
    },
  ],
])('counts a monster for the player that was killed by %s', (_killer, strike) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const player = makePlayer([], [], 0);
  const { game, client, role } = player;
  const [deer] = creatures;
  // With 6 health the monster dies from the first damage, so each event is expected once.
  const prey = game.world.add({ ...monster(deer, role.sceneid, { x: 50, y: 70, reach: 2 }), hp: 6 });
  const heard = { kill: vi.fn(), hurt: vi.fn() };
  game.when('kill', heard.kill);
  game.when('hurt', heard.hurt);
  strike(player, prey.id);
  vi.advanceTimersByTime(1500);
  expect([prey.hp, role.exp > 0]).toEqual([0, true]);
  // The companion strikes for 100, yet the event reports 6, the health that was left. The damage
  // is credited to the player's id, not to the companion's.
  expect([heard.kill.mock.calls, heard.hurt.mock.calls]).toEqual([
    [[client, deer, prey]],
    [[prey, 6, role.id]],
  ]);
});

it('lets companions fight unless the player is in a safe area or has told them not to, and puts no buff on the dead', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { game, role, ask } = makePlayer([casts], [], 0);
  /** Whether the companion attacks on a map, and whether a monster can be poisoned after its death. */
  const fightOn = (scene: number, state = 0) => {
    const at = { scene, ...arrivals[scene] };
    Object.assign(role, { sceneid: scene, x: at.x, y: at.y, formation: { state } });
    // `restsUntil: 0` makes the companion ready to strike. A later time after the cast shows that
    // it has attacked.
    const companion = game.world.add({ ...hero({ id: role.id, ...at }, companions[0], 1), restsUntil: 0 });
    const prey = game.world.add({ ...monster(creatures[0], scene, { ...at, reach: 0 }), x: at.x, y: at.y });
    // The skill's cooldown is over.
    vi.setSystemTime(Date.now() + 60_000);
    ask(Commands.C1605, POISON_SKILL, 0, prey.id, at.x | (at.y << 16));
    const hasAttacked = companion.restsUntil > Date.now();
    // Kills the monster first, so that the buff added next meets a dead target and must not stick.
    game.combat.hurt(prey.id, 1e9, role.id);
    game.combat.buffs.add(prey.id, POISON, 5000, role.id);
    return [hasAttacked, game.combat.buffs.has(prey.id, POISON)];
  };
  // In the town `findTargets` leaves out whoever stands on a safe cell, so no followers are sent.
  // In the forest only state 1, `ONLY_FOLLOWING`, holds the companion back.
  expect([fightOn(TOWN), fightOn(FOREST), fightOn(FOREST, 1), fightOn(FOREST, 2)]).toEqual([
    [false, false],
    [true, false],
    [false, false],
    [true, false],
  ]);
});

it('keeps a paralysed computer player on his cell until the buff ends', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { game } = makePlayer([], [], 0);
  const { x, y } = arrivals[TOWN];
  const walker = game.world.add({
    ...townsman(0),
    mind: 'travel',
    restsUntil: 0,
    x,
    y,
    goal: meetingPlaces[0],
  });
  const hasMoved = () => walker.x !== x || walker.y !== y;
  game.combat.buffs.add(walker.id, PARALYSIS, 2000);
  vi.advanceTimersByTime(1500);
  expect(hasMoved()).toBe(false);
  // Now 4000 ms have passed and the 2000 ms buff is over. That he walks now proves that the buff
  // held him, not the lack of a way to his goal.
  vi.advanceTimersByTime(2500);
  expect(hasMoved()).toBe(true);
});

it('lets monsters without an attack ignore the player who hits them', () => {
  const { game, role } = makePlayer([beasts], [], 0);
  const at = arrivals[FOREST];
  Object.assign(role, { hp: 1000, sceneid: FOREST, ...at });
  const fightsBack = (creature: Creature) => {
    const attacked = game.world.add({ ...monster(creature, FOREST, { ...at, reach: 0 }), ...at });
    // One point of damage from the player is enough to provoke a monster that can fight.
    game.combat.hurt(attacked.id, 1, role.id);
    return game.world.fightFoe(attacked);
  };
  expect([fightsBack(creatures[0]), fightsBack(pig)]).toEqual([true, false]);
});
