import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { letters, post } from './letters';

it('deletes the oldest letters when the list gets too long, but none with waiting attachments', () => {
  const { game, role, ask } = makePlayer([letters], [], 0);
  const send = (count: number, gold: number) => {
    for (let i = 0; i < count; i++) post(game, role, { from: '老村长', title: '辛苦费', body: '', gold });
  };
  const listed = () => (ask(Commands.C2063) ?? 0) % 65_536;
  const gifts = () => role.letters.filter(({ gold }) => gold === 7).length;
  send(50, 7);
  send(250, 0);
  expect([gifts(), role.letters.length, listed()]).toEqual([50, 200, 200]);
  send(300, 7);
  expect([gifts(), listed()]).toEqual([350, 200]);
});
