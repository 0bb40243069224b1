import { expect, onTestFinished, vi } from 'vitest';
import { Client } from '../realm/server/base/Client';
import { type BagItem, Container, type Role } from '../realm/server/base/records';
import { makeRole } from '../realm/server/base/roles';
import { type Feature, Game } from '../realm/server/world/Game';
import { Commands } from '../src/net/Commands';
import { GameByteArray } from '../src/net/GameByteArray';

/** A game to which a test can send requests without a connection. */
class TestGame extends Game {
  /** Adds a player. */
  join(client: Client): void {
    this.clients.add(client);
  }

  /** Whether any feature answers this request. */
  knows = (command: number): boolean => this.handlers.has(command);

  ask(client: Client, command: Commands, payload: GameByteArray): void {
    this.handlers.get(command)?.(client, payload);
  }
}

/** The first four bytes as a number, or the first byte of a shorter message; 0 for an empty one. */
function readFirstNumber(bytes: GameByteArray): number {
  if (bytes.bytesAvailable >= 4) return bytes.readInt32();
  return bytes.bytesAvailable > 0 ? bytes.readByte() : 0;
}

/** Connects a player to the game. */
function connect(game: TestGame, role: Role) {
  const client = new Client({ on: () => {} } as never, '', new Map());
  client.role = role;
  game.join(client);
  /** Everything that was sent to the player: the command, and the first number of the message. */
  const answers: [command: number, first: number][] = [];
  /** The texts of all notices that the player has seen. */
  const notices: string[] = [];
  vi.spyOn(client, 'send').mockImplementation((command, write) => {
    const bytes = new GameByteArray();
    write?.(bytes);
    bytes.pos = 0;
    answers.push([command, readFirstNumber(bytes)]);
    if (command === Commands.C1409) notices.push(bytes.readUTFString());
  });
  return {
    game,
    client,
    role,
    notices,
    /** How often a command was sent to the player. */
    count: (command: Commands): number => answers.filter(([one]) => one === command).length,
    /** Sends a request that consists of whole numbers and texts. Returns the first number of the answer. */
    ask(command: Commands, ...values: (number | string)[]): number | undefined {
      const bytes = new GameByteArray();
      for (const value of values) {
        if (typeof value === 'string') bytes.writeUTFString(value);
        else bytes.writeInt32(value);
      }
      bytes.pos = 0;
      game.ask(client, command, bytes);
      return answers.filter(([one]) => one === command).at(-1)?.[1];
    },
    /** Sends a request on the signed channel. Returns the feature's answer. */
    sign: (type: number, sub: number, text = '') =>
      game.signedAnswers.get(`${type}/${sub}`)?.(client, role, text),
    /** Runs a command of game masters. */
    say: (word: string, ...numbers: number[]) =>
      game.gmCommands.get(word)?.run({ client, role, game }, ...numbers),
    /** The ids and counts of all items that the player has. */
    left: () => role.items.map(({ configId, num }) => [configId, num]),
  };
}

/**
 * Makes a practice server with some features, and one player. He has gold and some items, which are in his bag if no other
 * container is given.
 */
export function makePlayer(
  features: readonly Feature[],
  things: readonly (readonly [configId: number, num: number, container?: Container])[],
  gold: number,
) {
  const game = new TestGame({ gm: true }, features);
  // A running server only logs errors in timers and events. Here they fail the test.
  const logError = vi.spyOn(console, 'error');
  onTestFinished(() => {
    game.world.stop();
    const errors = [...logError.mock.calls];
    logError.mockRestore();
    expect(errors).toEqual([]);
  });
  const items = things.map(
    ([configId, num, container = Container.Pack], i): BagItem => ({
      id: i + 1,
      slot: i + 1,
      configId,
      num,
      container,
    }),
  );
  return {
    ...connect(game, makeRole({ id: 1, hp: 100, gold, items })),
    /** Connects another player. `known` are the fields of his role that differ from those of a new one. */
    meet(known: Partial<Role> & { id: number; name: string }) {
      const role = makeRole({ hp: 100, ...known });
      (game.roles.all as Role[]).push(role);
      return connect(game, role);
    },
  };
}
