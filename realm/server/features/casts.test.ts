import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { creatures } from '../../content/tables/creatures';
import { FOREST } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { Container } from '../base/records';
import { monster } from '../base/things';
import { casts } from './casts';

const [AXE, FLAME, ARMOUR] = [20_004, 20_007, 20_104];
const BLOW = 101;

it('lets weapons strike harder, and armour keep off a part', () => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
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
    const prey = game.world.add({ ...monster(deer, FOREST, { ...at, reach: 0 }), hp: 10_000, ...at });
    ask(Commands.C1605, BLOW, 0, prey.id, at.x | (at.y << 16));
    game.combat.hurt(role.id, 100, prey.id);
    return [10_000 - prey.hp, 1000 - role.hp];
  };
  const [bare, axe, flame] = [fight(), fight(AXE), fight(FLAME, ARMOUR)];
  expect([bare[0] > 0, axe[0] > bare[0], flame[0] > axe[0]]).toEqual([true, true, true]);
  expect([bare[1], axe[1], flame[1] < 100]).toEqual([100, 100, true]);
});
