/*
 * Registers on the realm the handlers for a player's requests about his map. Entering, stepping,
 * changing maps and striking are passed on to the shared `world`, while the remaining requests are
 * answered directly to the session, partly with fixed values. The payload is a stream, so each
 * handler has to read its fields in the order in which they were written.
 */
import { Commands } from '../../src/net/Commands';
import type { Realm } from './Realm';
import { recordOf } from './roles';

/** Everything about the map that the player stands on. */
export function scene(realm: Realm): void {
  const { world } = realm;
  realm.on(Commands.C1500, (session) => {
    const { role } = session;
    if (!role) return;
    const record = recordOf(role);
    session.sendJson(Commands.C1500, [{ ...record, maxhp: record.maxHp, maxmp: record.maxMp }]);
    world.enter(session);
    // `greeted` is saved with the role, so a later entry stops here and C1989 isn't sent again.
    if (role.greeted) return;
    role.greeted = true;
    realm.roles.save();
    session.send(Commands.C1989, (bytes) => bytes.writeUint32(99));
  });
  realm.on(Commands.C1503, (session, payload) => {
    world.step(session, payload.readInt16(), payload.readInt16(), payload.readByte());
  });
  for (const command of [Commands.C1505, Commands.C1510]) {
    realm.on(command, (session, payload) => {
      world.transfer(session, payload.readInt16(), payload.readInt16(), payload.readInt16());
    });
  }
  realm.on(Commands.C1605, (session, payload) => {
    // Skips the first number, because the id that `strike` needs comes second.
    payload.readUint32();
    world.strike(session, payload.readUint32());
  });
  realm.on(Commands.C1616, (session, payload) => {
    const mode = payload.readByte();
    session.send(Commands.C1616, (bytes) => bytes.writeByte(0));
    session.send(Commands.C1615, (bytes) => bytes.writeUint8(mode));
  });
  realm.on(Commands.C1618, (session) => session.send(Commands.C1618, (bytes) => bytes.writeUint16(0)));
  realm.on(Commands.C1712, (session, payload) => {
    const container = payload.readUint8();
    // Container 1 lists the role's items; any other number gets an empty list under the same
    // number.
    const items = container === 1 ? (session.role?.items ?? []) : [];
    session.send(Commands.C1712, (bytes) => {
      bytes.writeUint8(container).writeUint16(0).writeUint16(items.length);
      for (const item of items) {
        bytes.writeUint32(item.id).writeUint32(item.configId).writeUint16(item.index).writeInt32(item.num);
        bytes.writeUint16(0).writeUint8(0).writeUint8(0).writeUint32(0);
      }
    });
  });
}
