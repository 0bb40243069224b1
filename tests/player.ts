import { onTestFinished, vi } from 'vitest';
import { Client } from '../realm/server/base/Client';
import { type BagItem, Container } from '../realm/server/base/records';
import { makeRole } from '../realm/server/base/roles';
import { type Feature, Game } from '../realm/server/world/Game';
import type { Commands } from '../src/net/Commands';
import { GameByteArray } from '../src/net/GameByteArray';

/** A game whose answers a test asks for without a connection. */
class TestGame extends Game {
  /** Brings somebody into the game. */
  join(client: Client): void {
    this.clients.add(client);
  }

  knows = (command: number): boolean => this.handlers.has(command);

  ask(client: Client, command: Commands, payload: GameByteArray): void {
    this.handlers.get(command)?.(client, payload);
  }
}

/** A player with gold and these things, mostly in the pack, and what some features of the realm answer him. */
export function makePlayer(
  features: readonly Feature[],
  things: readonly (readonly [configId: number, num: number, container?: Container])[],
  gold: number,
) {
  const game = new TestGame({ gm: true }, features);
  onTestFinished(() => game.world.stop());
  const client = new Client({ on: () => {} } as never, '', new Map());
  const items = things.map(
    ([configId, num, container = Container.Pack], i): BagItem => ({
      ...{ id: i + 1, slot: i + 1, configId, num, container },
    }),
  );
  const role = makeRole({ id: 1, hp: 100, gold, items });
  client.role = role;
  game.join(client);
  const answers: [command: number, first: number][] = [];
  vi.spyOn(client, 'send').mockImplementation((command, write) => {
    const bytes = new GameByteArray();
    write?.(bytes);
    bytes.pos = 0;
    const { bytesAvailable: length } = bytes;
    answers.push([command, length >= 4 ? bytes.readInt32() : length > 0 ? bytes.readByte() : 0]);
  });
  return {
    game,
    client,
    role,
    /** Sends a request of whole numbers and texts; returns the first number of the answer. */
    ask(command: Commands, ...values: (number | string)[]): number | undefined {
      const bytes = new GameByteArray();
      for (const value of values)
        if (typeof value === 'string') bytes.writeUTFString(value);
        else bytes.writeInt32(value);
      bytes.pos = 0;
      game.ask(client, command, bytes);
      return answers.filter(([one]) => one === command).at(-1)?.[1];
    },
    /** Asks on the signed channel; returns the answer as the feature gives it. */
    sign: (type: number, sub: number, text = '') =>
      game.signedAnswers.get(`${type}/${sub}`)?.(client, role, text),
    /** Runs a line of game masters. */
    say: (word: string, ...numbers: number[]) =>
      game.gmCommands.get(word)?.run({ client, role, game }, ...numbers),
    left: () => role.items.map(({ configId, num }) => [configId, num]),
  };
}
