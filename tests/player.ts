import { vi } from 'vitest';
import { type BagItem, Container } from '../realm/server/base/bag';
import { Client, type Handler } from '../realm/server/base/Client';
import { blankRole, type Role } from '../realm/server/base/roles';
import type { Realm } from '../realm/server/Realm';
import type { Commands } from '../src/net/Commands';
import { GameByteArray } from '../src/net/GameByteArray';

/** A player with gold and these things, mostly in the pack, and what some features of the realm answer him. */
export function makePlayer(
  features: readonly ((realm: Realm) => void)[],
  things: readonly (readonly [configId: number, num: number, container?: Container])[],
  gold: number,
) {
  const handlers = new Map<number, Handler>();
  const realm = { on: (command: number, handler: Handler) => handlers.set(command, handler) };
  for (const feature of features) feature(realm as unknown as Realm);
  const client = new Client({ on: () => {} } as never, '', handlers);
  const items = things.map(
    ([configId, num, container = Container.Pack], i): BagItem => ({
      ...{ id: i + 1, slot: i + 1, configId, num, container },
    }),
  );
  const role: Role = { ...blankRole(), gold, items };
  client.role = role;
  const answers: [command: number, first: number][] = [];
  vi.spyOn(client, 'send').mockImplementation((command, write) => {
    const bytes = new GameByteArray();
    write?.(bytes);
    bytes.pos = 0;
    answers.push([command, bytes.bytesAvailable >= 4 ? bytes.readInt32() : bytes.readByte()]);
  });
  return {
    role,
    /** Sends a request of whole numbers; returns the first number of the answer. */
    ask(command: Commands, ...numbers: number[]): number | undefined {
      const bytes = new GameByteArray();
      for (const number of numbers) bytes.writeInt32(number);
      bytes.pos = 0;
      handlers.get(command)?.(client, bytes);
      return answers.filter(([one]) => one === command).at(-1)?.[1];
    },
    left: () => role.items.map(({ configId, num }) => [configId, num]),
  };
}
