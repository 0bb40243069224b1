/*
 * Sends the game each request that it knows and the client waits for, and looks for an expected
 * answer among the messages sent back. A mocked `send` records their keys. One player makes all
 * requests in turn, so earlier ones can affect the state that later ones meet.
 */
import { expect, it, vi } from 'vitest';
import { contribute } from '../../src/app/contribute';
import { registries } from '../../src/core/registries';
import { Commands } from '../../src/net/Commands';
import { GameByteArray } from '../../src/net/GameByteArray';
import { type Key, Question } from '../../src/net/Question';
import { makePlayer } from '../../tests/player';
import * as features from './features';

/**
 * Requests that this test can't check: another player answers them, the answer comes as another message, or they need a
 * text.
 */
const NOT_CHECKED: readonly Commands[] = [
  Commands.C1838,
  Commands.C1859,
  Commands.C1894,
  Commands.C1896,
  Commands.C1930,
  Commands.C1943,
  Commands.C1870,
  Commands.C2284,
  Commands.C2288,
  Commands.C2380,
  Commands.C2514,
  Commands.C2692,
];

it('answers each request for which the client waits, also when it refuses it', () => {
  contribute();
  registries.services.run();
  const { game, client } = makePlayer(Object.values(features), [], 0);
  const received: Key[] = [];
  vi.mocked(client.send).mockImplementation((command, write) => {
    const bytes = new GameByteArray();
    write?.(bytes);
    bytes.pos = 0;
    received.push(command);
    // Messages on this channel are also told apart by their first two numbers, so a key such as
    // `3/1` is recorded too.
    if (command === Commands.C2040) received.push(`${bytes.readUint32()}/${bytes.readUint32()}`);
  });
  const isAnswered = (command: Commands) => {
    // Otherwise an answer to an earlier request could count for this one.
    received.length = 0;
    const payload = new GameByteArray();
    for (let i = 0; i < 9; i++) payload.writeInt32(1);
    payload.pos = 0;
    game.ask(client, command, payload);
    return Question.of(command)?.answers.some((key) => received.includes(key));
  };
  // A numeric enum also lists its names as values; the check for numbers drops them.
  const waitedFor = Object.values(Commands).filter(
    (one): one is Commands => typeof one === 'number' && game.knows(one) && Question.of(one) !== undefined,
  );
  // The list is consulted first, so the requests in it are never sent.
  expect(waitedFor.filter((one) => !NOT_CHECKED.includes(one) && !isAnswered(one))).toEqual([]);
});
