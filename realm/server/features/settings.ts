import { Commands } from '../../../src/net/Commands';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Settings that the client keeps here, by the command that saves them. */
    settings: Record<number, string>;
  }
}

/** Texts that one command saves and another asks for. */
const TEXTS: readonly [save: Commands, ask: Commands][] = [
  [Commands.C1213, Commands.C1212],
  [Commands.C1419, Commands.C1420],
];

/** Numbers by key, kept as one text. */
function numbers(client: Client, command: Commands): Record<string, number> {
  return JSON.parse(client.role?.settings[command] ?? '{}');
}

function keep(client: Client, command: Commands, changes: Record<string, number>): void {
  if (!client.role) return;
  client.role.settings[command] = JSON.stringify({ ...numbers(client, command), ...changes });
}

/** Whether a player lets things of a kind be picked up for him; the last bit of its word says so. */
export function wantsPicked(client: Client, itemId: number): boolean {
  const word = numbers(client, Commands.C1214)[itemId];
  return word === undefined || (word & 1) === 1;
}

const sendWords = (client: Client, command: Commands, words: readonly number[]) =>
  client.send(command, (bytes) => {
    bytes.writeUint16(words.length);
    for (const word of words) bytes.writeUint32(word);
  });

/** What nobody asks for: recycling, as the client sent it, and single numbers. */
function tellRest(client: Client): void {
  const recycling = client.role?.settings[Commands.C1216];
  if (recycling) {
    client.send(Commands.C1216, (bytes) => bytes.writeArrayBuffer(Buffer.from(recycling, 'base64')));
  }
  const pairs = Object.entries(numbers(client, Commands.C1217));
  client.send(Commands.C1217, (bytes) => {
    bytes.writeInt32(pairs.length);
    for (const [key, value] of pairs) bytes.writeUint32(Number(key)).writeUint32(value);
  });
}

/** The settings that clients keep here, for each role. */
export const settings: Feature = {
  fields: () => ({ settings: {} }),

  start(game) {
    for (const [save, ask] of TEXTS) {
      game.on(save, (client, payload) => {
        if (client.role) client.role.settings[ask] = payload.readUTFString();
      });
      game.on(ask, (client) => {
        client.send(ask, (bytes) => bytes.writeUTFString(client.role?.settings[ask] ?? ''));
      });
    }
    game.on(Commands.C1214, (client) => {
      sendWords(client, Commands.C1214, Object.values(numbers(client, Commands.C1214)));
      tellRest(client);
    });
    game.on(Commands.C1215, (client, payload) => {
      const words = payload.readList(payload.readUint16(), () => payload.readUint32());
      // An item's id, and two bits of what is wished for it.
      keep(client, Commands.C1214, Object.fromEntries(words.map((word) => [word >>> 2, word])));
      sendWords(client, Commands.C1215, words);
    });
    game.on(Commands.C1216, ({ role }, payload) => {
      const sent = payload.readArrayBuffer(payload.bytesAvailable);
      if (role) role.settings[Commands.C1216] = Buffer.from(sent).toString('base64');
    });
    game.on(Commands.C1217, (client, payload) => {
      keep(client, Commands.C1217, { [payload.readInt32()]: payload.readInt32() });
    });
  },
};
