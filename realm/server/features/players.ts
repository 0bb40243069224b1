import { Commands } from '../../../src/net/Commands';
import { pay, writeList } from '../base/bag';
import { LONGEST_NAME, maxHpOf, recordOf } from '../base/roles';
import type { Feature } from '../world/Game';
import { isNameTaken } from './absent';

/** The card that a new name takes. */
const RENAMING = 10_086;

/** The own role's counters, and what one may see of others. */
export const players: Feature = {
  start(game) {
    game.on(Commands.C1402, (client, payload) => {
      const ids = payload.readList(payload.readInt16(), () => payload.readInt32());
      const records = ids.flatMap((id) => {
        const stranger = game.world.computerPlayerAsRole(id);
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
      const owner = game.roles.find(id) ?? game.world.computerPlayerAsRole(id);
      if (owner)
        client.send(Commands.C1403, (bytes) => writeList(bytes.writeUint32(id).writeUint8(0), owner, 0));
    });
    game.on(Commands.C1720, (client, payload) => {
      const name = payload.readUTFString().trim();
      const isFree = name !== '' && name.length <= LONGEST_NAME && !isNameTaken(game, name);
      const isChanged = isFree && pay(client, [[RENAMING, 1]]);
      if (client.role && isChanged) {
        const { name: before } = client.role;
        client.role.name = name;
        client.tellRole(['name']);
        game.world.events.emit('rename', client.role, before);
        game.world.tellProperties(client.role.id, { name });
      }
      client.send(Commands.C1720, (bytes) => bytes.writeByte(isChanged ? 0 : 1));
    });
    game.on(Commands.C2565, (client) =>
      client.send(Commands.C2565, (bytes) => bytes.writeUint32(0).writeUint32(0)),
    );
  },
};
