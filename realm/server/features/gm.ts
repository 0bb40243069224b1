import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Client } from '../base/Client';
import type { Role } from '../base/roles';
import type { Realm } from '../Realm';
import { whisperToStranger } from './friends';
import { lines } from './lines';

/** Chat on the open channels; the world channel also carries the lines of game masters. */
export function chat(realm: Realm): void {
  for (const command of [Commands.C1750, Commands.C1751, Commands.C1752, Commands.C1753]) {
    realm.on(command, (client, payload) => {
      const text = payload.readUTFString();
      const { role } = client;
      if (!role) return;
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
  if (!target) whisperToStranger(realm, client, targetId, text);
  if (!role || !target) return;
  for (const one of [client, target])
    one.send(Commands.C1757, (bytes) => {
      bytes.writeUint32(role.id);
      writeLine(bytes, one === client ? (target.role ?? role) : role, text)
        .writeByte(1)
        .writeUint32(0);
    });
}

type Speaker = Pick<Role, 'id' | 'name' | 'job' | 'sex' | 'level'>;

/** A chat line as every channel brings it. */
export function writeLine(
  bytes: GameByteArray,
  { id, name, job, sex, level }: Speaker,
  text: string,
  guild = '',
): GameByteArray {
  bytes.writeUint32(id).writeUTFString(name).writeByte(job).writeByte(sex).writeByte(0);
  return bytes.writeUTFString(text).writeByte(0).writeUTFString(guild).writeByte(0).writeUint16(level);
}

function runLine(realm: Realm, client: Client, text: string): void {
  const line = /^gm_run_([A-Za-z]+(?:_[a-z]+)?)((?:_-?\d+)*)$/.exec(text);
  const { role } = client;
  if (!line || !role) return;
  const numbers = line[2].split('_').slice(1).map(Number);
  lines[line[1]]?.({ client, role, realm }, ...numbers);
  realm.roles.save();
}
