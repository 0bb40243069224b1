import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FOREST, TOWN } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { bosses } from './bosses';
import { scene } from './scene';

it('takes a fee only from players of low levels whom an NPC leads to the bosses', () => {
  const { ask, role } = makePlayer([bosses, scene], [], 700);
  const { x, y } = arrivals[FOREST];
  /** Goes from the town to the forest. Returns the map on which the player is then, and his gold. */
  const go = ({ isLed, level }: { isLed: boolean; level: number }) => {
    Object.assign(role, { level, sceneid: TOWN });
    if (isLed) ask(Commands.C2129, 4, FOREST);
    // The request has three numbers of two bytes each.
    ask(Commands.C1510, FOREST | (x << 16), y);
    return [role.sceneid, role.gold];
  };
  expect([
    go({ isLed: false, level: 5 }),
    go({ isLed: true, level: 10 }),
    go({ isLed: true, level: 5 }),
    go({ isLed: false, level: 5 }),
    go({ isLed: true, level: 5 }),
  ]).toEqual([
    [FOREST, 700],
    [FOREST, 700],
    [FOREST, 200],
    [FOREST, 200],
    [TOWN, 200],
  ]);
});
