import { Commands } from '../../../src/net/Commands';
import { writeList } from '../base/bag';
import { LONGEST_NAME, maxHpOf, recordOf } from '../base/roles';
import type { Realm } from '../Realm';

/** The own role's counters, and what one may see of others. */
export function players(realm: Realm): void {
  realm.on(Commands.C1402, (client, payload) => {
    const ids = Array.from({ length: Math.max(payload.readInt16(), 0) }, () => payload.readInt32());
    const records = ids.flatMap((id) => {
      const stranger = realm.world.strangerOf(id);
      const role = stranger ?? realm.roles.find(id);
      if (!role) return [];
      // Only who is online has this key.
      const isOnline = stranger || realm.clientOf(id);
      return [{ ...recordOf(role), ...(isOnline && { MaxHP: maxHpOf(role) }) }];
    });
    client.sendJson(Commands.C1402, records);
  });
  realm.on(Commands.C1403, (client, payload) => {
    const id = payload.readInt32();
    const owner = realm.roles.find(id) ?? realm.world.strangerOf(id);
    if (owner)
      client.send(Commands.C1403, (bytes) => writeList(bytes.writeUint32(id).writeUint8(0), owner, 0));
  });
  realm.on(Commands.C1720, (client, payload) => {
    const name = payload.readUTFString().trim();
    const isFree = name !== '' && name.length <= LONGEST_NAME && !realm.roles.isTaken(name);
    if (client.role && isFree) {
      client.role.name = name;
      client.tellRole(['name']);
    }
    client.send(Commands.C1720, (bytes) => bytes.writeByte(isFree ? 0 : 1));
  });
  realm.on(Commands.C2565, (client) =>
    client.send(Commands.C2565, (bytes) => bytes.writeUint32(0).writeUint32(0)),
  );
  realm.on(Commands.C2621, (client) => client.send(Commands.C2621, (bytes) => bytes.writeInt32(0)));
}
