import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { players } from './players';

const CARD = 10_086;

it('takes a card for a new name, but not when the name is refused', () => {
  const { ask, role, left } = makePlayer([players], [[CARD, 1]], 0);
  const rename = (name: string) => [ask(Commands.C1720, name), role.name, left().length];
  // The second name belongs to a computer player, and the third one to a person who is always offline.
  expect([rename(''), rename('青锋'), rename('沈青书'), rename('断水'), rename('流云')]).toEqual([
    ...[1, 1, 1].map((code) => [code, '', 1]),
    [0, '断水', 0],
    [1, '断水', 0],
  ]);
});
