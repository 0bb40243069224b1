import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FOREST, TOWN } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { bosses } from './bosses';
import { scene } from './scene';

it('takes a fee from the young whom it leads to the bosses, and from nobody else', () => {
  const { ask, role } = makePlayer([bosses, scene], [], 700);
  const { x, y } = arrivals[FOREST];
  const go = (isLed: boolean, level: number) => {
    Object.assign(role, { level, sceneid: TOWN });
    if (isLed) ask(Commands.C2129, 4, FOREST);
    // Three numbers of two bytes each.
    ask(Commands.C1510, FOREST | (x << 16), y);
    return [role.sceneid, role.gold];
  };
  expect([go(false, 5), go(true, 10), go(true, 5), go(false, 5), go(true, 5)]).toEqual([
    [FOREST, 700],
    [FOREST, 700],
    [FOREST, 200],
    [FOREST, 200],
    [TOWN, 200],
  ]);
});
