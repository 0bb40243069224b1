/*
 * Registers the chat handlers and turns text that starts with gm_ into game master lines. Such a
 * line is split into a name and numbers, looked up in a table, run for the client that sent it,
 * and followed by a save of the roles. Other text goes to everyone under its own command, and a
 * whisper goes to its two sides. Both kinds of chat share one writer, which fixes the order of the
 * fields.
 */
import { Commands } from '../../src/net/Commands';
import type { GameByteArray } from '../../src/net/GameByteArray';
import { creatures } from '../content/tables/world';
import { Container, give, take } from './bag';
import type { Client } from './Client';
import type { Realm } from './Realm';
import { maxHpOf, type Role } from './roles';
import { monster } from './things';

type Line = (client: Client, numbers: number[], realm: Realm) => void;

/**
 * A key must fit the pattern in runLine: letters, then at most one underscore with lowercase
 * letters. Numbers left out of a line arrive as undefined, hence the defaults.
 */
const LINES: Record<string, Line> = {
  add_gold: (client, [amount = 0]) => give(client, 1019000, amount),
  add_gamegold: (client, [amount = 0]) => give(client, 1019095, amount),
  cash_yb: (client, [amount = 0]) => give(client, 1019095, amount),
  add_items: (client, [id, count = 1]) => give(client, id, count),
  add_level(client, [amount = 0], { world }) {
    const { role } = client;
    if (!role) return;
    // A negative amount lowers the level, but not below 1: at level 5, add_level_-10 gives 1.
    role.level = Math.min(Math.max(role.level + amount, 1), 150);
    role.hp = maxHpOf(role);
    client.tellWholeRole();
    world.tellLooks(client);
  },
  clearbag(client) {
    // filter makes a new array first, so the loop isn't disturbed if take removes entries from the
    // role's items.
    for (const item of client.role?.items.filter(({ container }) => container === Container.Pack) ?? [])
      take(client, item, item.num);
  },
  entermap: (client, [scene, x, y], { world }) => world.transfer(client, scene, x, y),
  addmonster({ role }, [entry, look], { world }) {
    // An unknown entry adds nothing. A look of 0 is passed on as undefined, just like a missing
    // one.
    const creature = creatures.find((one) => one.entry === entry);
    if (role && creature)
      world.add(monster(creature, role.sceneid, { x: role.x, y: role.y, reach: 3 }, look || undefined));
  },
  SecKillMon: (client, _numbers, realm) => realm.killAround(client),
};

/** Chat on the open channels; the world channel also carries the lines of game masters. */
export function chat(realm: Realm): void {
  for (const command of [Commands.C1750, Commands.C1751, Commands.C1752, Commands.C1753]) {
    realm.on(command, (client, payload) => {
      const text = payload.readUTFString();
      const { role } = client;
      if (!role) return;
      // Text with this prefix is never shown as chat, even when game master lines are turned off.
      if (text.startsWith('gm_')) {
        if (realm.gm) runLine(realm, client, text);
        return;
      }
      realm.tellAll(command, (bytes) => writeLine(bytes, role, text));
    });
  }
  realm.on(Commands.C1757, (client, payload) =>
    whisper(realm, client, payload.readUint32(), payload.readUTFString()),
  );
}

/** A line for one player: both sides see it. */
function whisper(realm: Realm, client: Client, targetId: number, text: string): void {
  const { role } = client;
  const target = realm.clientOf(targetId);
  if (!role || !target) return;
  // The sender's copy shows the other player's name, the target's copy the sender's. Both begin
  // with the sender's id.
  for (const one of [client, target])
    one.send(Commands.C1757, (bytes) => {
      bytes.writeUint32(role.id);
      writeLine(bytes, one === client ? (target.role ?? role) : role, text)
        .writeByte(1)
        .writeUint32(0);
    });
}

/** A chat line as every channel brings it. */
function writeLine(bytes: GameByteArray, { id, name, job, sex, level }: Role, text: string): GameByteArray {
  bytes.writeUint32(id).writeUTFString(name).writeByte(job).writeByte(sex).writeByte(0);
  return bytes.writeUTFString(text).writeByte(0).writeUTFString('').writeByte(0).writeUint16(level);
}

function runLine(realm: Realm, client: Client, text: string): void {
  // For gm_run_add_items_12002_2 the name is add_items and the rest is _12002_2.
  const line = /^gm_run_([A-Za-z]+(?:_[a-z]+)?)((?:_-?\d+)*)$/.exec(text);
  if (!line) return;
  // The rest starts with an underscore, so the first part of the split is empty and dropped.
  // Without numbers the list is empty.
  const numbers = line[2].split('_').slice(1).map(Number);
  LINES[line[1]]?.(client, numbers, realm);
  realm.roles.save();
}
