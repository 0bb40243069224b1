/*
 * Sends client commands to the `teams` feature and checks the answers, notices and events that
 * come back. `ask` returns the first number of an answer, which for `C1841` is the team's id, or 0
 * without a team. A client whose `role` is null stands for a player who is offline. Fake timers
 * are installed before the game is made, so that its own timers obey them too.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FOREST, TOWN } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import type { Role } from '../base/records';
import { friends } from './friends';
import { teams } from './teams';

const HERB = 11_001;
const YES = 1;

it('keeps a player who reloads the page in his team, and removes one who stays offline', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { client, role, ask } = makePlayer([teams], [], 0);
  const beOffline = (seconds: number) => {
    client.role = null;
    vi.advanceTimersByTime(seconds * 1000);
    client.role = role;
    return ask(Commands.C1841);
  };
  ask(Commands.C1830, 1, '远行');
  const team = ask(Commands.C1841);
  expect(team).toBeGreaterThan(0);
  // The absences follow each other: after 20 seconds the player still has his team, but 70 seconds
  // cost him his place.
  expect([beOffline(20), beOffline(70)]).toEqual([team, 0]);
});

it('lets a captain depart only when no member is reloading the page', () => {
  const captain = makePlayer([teams], [], 0);
  const mate = captain.meet({ id: 2, name: '乙' });
  captain.ask(Commands.C1830, 1, '远行');
  // No invitation has to come first, because a yes to host 1 joins whatever team that player is
  // in.
  mate.ask(Commands.C1838, 1, YES);
  const departures: number[] = [];
  captain.game.when('teamDepart', (_captain, others) => void departures.push(others.length));
  const depart = () => captain.ask(Commands.C1851);
  mate.client.role = null;
  depart();
  expect([departures, captain.notices.at(-1)]).toEqual([[], '乙暂时离线，无法出发']);
  mate.client.role = mate.role;
  depart();
  // The captain isn't among the others, so a team of two gives 1.
  expect(departures).toEqual([1]);
});

it('sends the team again when a member has a new level, power, name or map, and only then', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const captain = makePlayer([teams, friends], [], 0);
  const mate = captain.meet({ id: 2, name: '乙' });
  captain.ask(Commands.C1830, 1, '远行');
  mate.ask(Commands.C1838, 1, YES);
  const messages = () => {
    const before = captain.count(Commands.C1841);
    vi.advanceTimersByTime(9000);
    return captain.count(Commands.C1841) - before;
  };
  // Uses up the messages that founding and joining the team cause, so that the counts below start
  // clean.
  messages();
  const counts = [{ hp: 1 }, { level: 30 }, { name: '丁' }, { sceneid: FOREST }, { x: 9 }].map((change) => {
    Object.assign(mate.role, change);
    return messages();
  });
  expect(counts).toEqual([0, 1, 1, 1, 0]);
});

it('lets a player pick up the drops of his team mates', () => {
  const { game, client, role, ask, left } = makePlayer([teams], [], 0);
  const { teamOf } = game.world;
  Object.assign(role, arrivals[TOWN]);
  const people = [...game.world.things.values()].filter(({ id }) => teamOf(id) > 0);
  // He asks all of them, and the first one whose team has room takes him in.
  for (const { id } of people) ask(Commands.C1838, id, YES);
  const take = (owner: number) => {
    game.world.drop({ scene: TOWN, ...arrivals[TOWN] }, HERB, 1, owner);
    // The refused drop may still lie there, so the highest key picks out the new one.
    game.world.pickUp(client, Math.max(...game.world.drops.keys()));
    return left().length;
  };
  const isMate = ({ id }: { id: number }) => teamOf(id) === teamOf(role.id);
  const mate = people.find(isMate);
  const other = people.find((one) => !isMate(one));
  expect([take(other?.id ?? 0), take(mate?.id ?? 0)]).toEqual([0, 1]);
});

it('brings computer players to the captain who calls them, and back when he leaves', () => {
  vi.useFakeTimers();
  // A fixed number makes the choices of the computer players repeatable, such as whether the
  // captain gives up his place.
  vi.spyOn(Math, 'random').mockReturnValue(0.1);
  onTestFinished(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
  const { game, role, ask } = makePlayer([teams], [], 0);
  (game.roles.all as Role[]).push(role);
  Object.assign(role, arrivals[FOREST], { sceneid: FOREST });
  const mates = () =>
    [...game.world.things.values()].filter(({ id }) => game.world.teamOf(id) === game.world.teamOf(role.id));
  const captain = [...game.world.things.values()].find(({ id }) => game.world.teamOf(id) > 0);
  ask(Commands.C1838, captain?.id ?? 0, YES);
  // The answer is a byte with the result and then the scene, read here as one little-endian
  // number: the result is the lowest byte, and the scene starts 8 bits higher. 1 means that he
  // isn't the captain, 0 below that the call went out.
  expect(ask(Commands.C1852)).toBe((FOREST << 8) + 1);
  ask(Commands.C1859);
  vi.advanceTimersByTime(3000);
  // Kept in a variable because `mates` compares with the player's present team, which he leaves
  // below.
  const called = mates();
  const places = () => [...new Set(called.map(({ scene }) => scene))];
  expect([ask(Commands.C1852), places()]).toEqual([FOREST << 8, [FOREST]]);
  ask(Commands.C1835);
  expect(places()).toEqual([TOWN]);
});

it('tells a new captain, and one who has reloaded the page, which players wait for an answer', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const captain = makePlayer([teams, friends], [], 0);
  const mate = captain.meet({ id: 2, name: '乙' });
  const applicant = captain.meet({ id: 3, name: '丙' });
  const applications = () => [captain, mate].map(({ count }) => count(Commands.C1833));
  captain.ask(Commands.C1830, 1, '远行');
  const team = captain.ask(Commands.C1841) ?? 0;
  mate.ask(Commands.C1838, 1, YES);
  applicant.ask(Commands.C1832, team);
  expect(applications()).toEqual([1, 0]);
  captain.ask(Commands.C1842, 2);
  // The application outlives the change of captain, and only the new captain is told.
  expect(applications()).toEqual([1, 1]);
  const { role } = mate;
  mate.client.role = null;
  // A second client with the same role acts as the reloaded page. Its count starts at 0.
  const again = captain.meet(role);
  vi.advanceTimersByTime(5000);
  expect(again.count(Commands.C1833)).toBe(1);
});
