import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { players } from './players';

const CARD = 10_086;

it('takes a card for a new name, and keeps it when the name can’t be had', () => {
  const { ask, role, left } = makePlayer([players], [[CARD, 1]], 0);
  const rename = (name: string) => [ask(Commands.C1720, name), role.name, left().length];
  // One name is nobody's, others are those of a townsman and of somebody who is away.
  expect([rename(''), rename('青锋'), rename('沈青书'), rename('断水'), rename('流云')]).toEqual([
    ...[1, 1, 1].map((code) => [code, '', 1]),
    [0, '断水', 0],
    [1, '断水', 0],
  ]);
});
