import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { players } from './players';

const CARD = 10_086;

it('takes a card for a new name, and keeps it when the name can’t be had', () => {
  const { ask, role, left } = makePlayer([players], [[CARD, 1]], 0);
  const rename = (name: string) => [ask(Commands.C1720, name), role.name, left().length];
  expect([rename(''), rename('青锋'), rename('断弦')]).toEqual([
    [1, '', 1],
    [0, '青锋', 0],
    [1, '青锋', 0],
  ]);
});
