import { OtherSettingKey } from '../../../src/model/settings/OtherSettingKey';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { rowOf } from '../base/bag';
import type { Client } from '../base/Client';
import type { Feature, Game } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** The settings that the client saves on the server, by the command with which it asks for them. */
    settings: Record<number, string>;
  }
}

/** Number of characters that a text of the client's settings can have. */
const LONGEST_TEXT = 10_000;

/** Saves the settings of the client for each role. */
export const settings: Feature = {
  fields: () => ({ settings: {} }),

  start(game) {
    addText(game, { save: Commands.C1213, load: Commands.C1212 });
    addText(game, { save: Commands.C1419, load: Commands.C1420 });
    game.on(Commands.C1214, sendNumbers);
    game.on(Commands.C1215, savePickSettings);
    game.on(Commands.C1217, (client, payload) => {
      const key = payload.readInt32();
      if (key in OtherSettingKey) saveNumbers(client, Commands.C1217, { [key]: payload.readInt32() });
    });
  },
};

/** Keeps a text that the client saves with one command and loads with another one. */
export function addText(game: Game, { save, load }: { save: Commands; load: Commands }): void {
  game.on(save, (client, payload) => {
    const text = payload.readUTFString();
    if (client.role && text.length <= LONGEST_TEXT) client.role.settings[load] = text;
  });
  game.on(load, (client) => {
    client.send(load, (bytes) => bytes.writeUTFString(client.role?.settings[load] ?? ''));
  });
}

// Settings that consist of numbers. Each number has a key, and all of them are saved as JSON.

const loadNumbers = (client: Client, command: Commands): Record<string, number> =>
  JSON.parse(client.role?.settings[command] ?? '{}');

/** Adds or changes some numbers. */
function saveNumbers(client: Client, command: Commands, changes: Record<string, number>): void {
  if (!client.role) return;
  const numbers = { ...loadNumbers(client, command), ...changes };
  client.role.settings[command] = JSON.stringify(numbers);
}

/** The client asks only for the settings of drops. The others are sent together with them. */
function sendNumbers(client: Client): void {
  sendPickSettings(client, Commands.C1214, Object.values(loadNumbers(client, Commands.C1214)));
  sendRecyclingSettings(client);
  const others = Object.entries(loadNumbers(client, Commands.C1217));
  client.send(Commands.C1217, (bytes) => {
    bytes.writeInt32(others.length);
    for (const [key, value] of others) bytes.writeUint32(Number(key)).writeUint32(value);
  });
}

// Which drops are picked up. Each setting is one number: the item's id, shifted by two bits, and two flags.

/** Whether a player wants an item to be picked up for him. That is so until he says otherwise. */
export function wantsPicked(client: Client, itemId: number): boolean {
  const setting = loadNumbers(client, Commands.C1214)[itemId];
  return setting === undefined || (setting & 1) === 1;
}

function savePickSettings(client: Client, payload: GameByteArray): void {
  const changed = payload.readList(payload.readUint16(), () => payload.readUint32());
  const ofItems = changed.filter((setting) => rowOf(setting >>> 2));
  const byItem = Object.fromEntries(ofItems.map((setting) => [setting >>> 2, setting]));
  saveNumbers(client, Commands.C1214, byItem);
  sendPickSettings(client, Commands.C1215, changed);
}

function sendPickSettings(client: Client, command: Commands, list: readonly number[]): void {
  client.send(command, (bytes) => {
    bytes.writeUint16(list.length);
    for (const setting of list) bytes.writeUint32(setting);
  });
}

/** Sends what is recycled automatically: see `recycling`. */
function sendRecyclingSettings(client: Client): void {
  const saved = client.role?.settings[Commands.C1216];
  if (saved) client.send(Commands.C1216, (bytes) => bytes.writeArrayBuffer(Buffer.from(saved, 'base64')));
}
