import { expect, it, vi } from 'vitest';
import { makePlayer } from '../../../tests/player';
import { pets as known } from '../../content/features/pets';
import { FOREST } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { pets } from './pets';

vi.useFakeTimers();

it('lets the pet fetch what has fallen for its player, and nothing else', () => {
  const { game, client, role, left } = makePlayer([pets], [], 0);
  const at = { scene: FOREST, ...arrivals[FOREST] };
  Object.assign(role, { hp: 100, sceneid: FOREST, x: at.x, y: at.y });
  game.world.enter(client);
  game.world.drop(at, 12_001, 1, role.id);
  game.world.drop(at, 12_002, 1, role.id + 1);
  vi.advanceTimersByTime(3000);
  expect(left()).toEqual([]);
  Object.assign(role, { pets: [{ id: known[0].id, level: 1 }], shownPet: known[0].id });
  vi.advanceTimersByTime(3000);
  expect(left()).toEqual([[12_001, 1]]);
});
