import { Commands } from '../../../src/net/Commands';
import { writeList } from '../base/bag';
import { LONGEST_NAME, maxHpOf, recordOf } from '../base/roles';
import type { Feature } from '../world/Game';

/** The own role's counters, and what one may see of others. */
export const players: Feature = {
  start(game) {
    game.on(Commands.C1402, (client, payload) => {
      const ids = Array.from({ length: Math.max(payload.readInt16(), 0) }, () => payload.readInt32());
      const records = ids.flatMap((id) => {
        const stranger = game.world.strangerOf(id);
        const role = stranger ?? game.roles.find(id);
        if (!role) return [];
        // Only who is online has this key.
        const isOnline = stranger || game.clientOf(id);
        return [{ ...recordOf(role), ...(isOnline && { MaxHP: maxHpOf(role) }) }];
      });
      client.sendJson(Commands.C1402, records);
    });
    game.on(Commands.C1403, (client, payload) => {
      const id = payload.readInt32();
      const owner = game.roles.find(id) ?? game.world.strangerOf(id);
      if (owner)
        client.send(Commands.C1403, (bytes) => writeList(bytes.writeUint32(id).writeUint8(0), owner, 0));
    });
    game.on(Commands.C1720, (client, payload) => {
      const name = payload.readUTFString().trim();
      const isFree = name !== '' && name.length <= LONGEST_NAME && !game.roles.isTaken(name);
      if (client.role && isFree) {
        client.role.name = name;
        client.tellRole(['name']);
      }
      client.send(Commands.C1720, (bytes) => bytes.writeByte(isFree ? 0 : 1));
    });
    game.on(Commands.C2565, (client) =>
      client.send(Commands.C2565, (bytes) => bytes.writeUint32(0).writeUint32(0)),
    );
  },
};
