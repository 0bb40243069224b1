import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { TOWN } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { teams } from './teams';

const [HERB, YES] = [11_001, 1];

it('waits for who loads the page anew, and goes on without who stays away', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { client, role, ask } = makePlayer([teams], [], 0);
  const beAway = (seconds: number) => {
    client.role = null;
    vi.advanceTimersByTime(seconds * 1000);
    client.role = role;
    return ask(Commands.C1841);
  };
  ask(Commands.C1830, 1, '远行');
  const team = ask(Commands.C1841);
  expect(team).toBeGreaterThan(0);
  expect([beAway(20), beAway(70)]).toEqual([team, 0]);
});

it('lets a player take what has dropped for his team mates', () => {
  const { game, client, role, ask, left } = makePlayer([teams], [], 0);
  const { teamOf } = game.world;
  Object.assign(role, arrivals[TOWN]);
  const people = [...game.world.things.values()].filter(({ id }) => teamOf(id) > 0);
  // Whoever's team has room takes him in.
  for (const { id } of people) ask(Commands.C1838, id, YES);
  const take = (owner: number) => {
    game.world.drop({ scene: TOWN, ...arrivals[TOWN] }, HERB, 1, owner);
    game.world.pick(client, Math.max(...game.world.drops.keys()));
    return left().length;
  };
  const isMate = ({ id }: { id: number }) => teamOf(id) === teamOf(role.id);
  const [mate, other] = [people.find(isMate), people.find((one) => !isMate(one))];
  expect([take(other?.id ?? 0), take(mate?.id ?? 0)]).toEqual([0, 1]);
});
