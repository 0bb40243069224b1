/*
 * Answers requests for role records, for what a role wears or carries, for a new name, and for
 * several counters. Records are taken from the kept roles, whether online or not, and otherwise
 * from the strangers of the world. The handlers at the end send fixed values that don't depend on
 * the role.
 */
import { Commands } from '../../src/net/Commands';
import { writeList } from './bag';
import type { Realm } from './Realm';
import { LONGEST_NAME, maxHpOf, recordOf } from './roles';

/** The own role's counters, and what one may see of others. */
export function players(realm: Realm): void {
  realm.on(Commands.C1402, (session, payload) => {
    // A negative count is read as 0, which gives an empty list.
    const ids = Array.from({ length: Math.max(payload.readInt16(), 0) }, () => payload.readInt32());
    // For a role without a session the spread of undefined adds nothing, so the key MaxHP is
    // absent instead of empty.
    const records = ids.flatMap((id) => {
      const role = realm.roles.find(id);
      if (!role) return realm.world.strangerOf(id);
      // Only who is online has this key.
      return [{ ...recordOf(role), ...(realm.sessionOf(id) && { MaxHP: maxHpOf(role) }) }];
    });
    session.sendJson(Commands.C1402, records);
  });
  realm.on(Commands.C1403, (session, payload) => {
    // An id that belongs to no role gets no answer.
    const role = realm.roles.find(payload.readInt32());
    if (role)
      session.send(Commands.C1403, (bytes) => writeList(bytes.writeUint32(role.id).writeUint8(0), role, 0));
  });
  realm.on(Commands.C1720, (session, payload) => {
    const name = payload.readUTFString().trim();
    // The role's present name counts as taken too, so asking for it again answers 1.
    const isFree = name !== '' && name.length <= LONGEST_NAME && !realm.roles.isTaken(name);
    if (session.role && isFree) {
      session.role.name = name;
      session.tellRole(['name']);
    }
    session.send(Commands.C1720, (bytes) => bytes.writeByte(isFree ? 0 : 1));
  });
  realm.on(Commands.C2565, (session) =>
    session.send(Commands.C2565, (bytes) => bytes.writeUint32(0).writeUint32(0)),
  );
  realm.on(Commands.C2251, (session) =>
    session.send(Commands.C2251, (bytes) =>
      bytes.writeUTFString('[]').writeUint32(0).writeUint32(0).writeUint32(0).writeUint32(0),
    ),
  );
  realm.on(Commands.C2621, (session) => session.send(Commands.C2621, (bytes) => bytes.writeInt32(0)));
  realm.on(Commands.C2685, (session) => session.send(Commands.C2685, (bytes) => bytes.writeInt32(0)));
  realm.on(Commands.C1940, (session) =>
    session.sendJson(Commands.C1940, { data: [], kill_boss: 0, honor: 0 }),
  );
}
