import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { pets as known, petCost } from '../../content/features/pets';
import { hasRoom, pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import { Kind, pet } from '../base/things';
import type { Feature } from '../world/Game';
import { wantsPicked } from './settings';

declare module '../base/records' {
  interface Role {
    /** Called pets with their levels, and the one that walks beside the player. */
    pets: { id: number; level: number }[];
    shownPet: number;
  }
}

const FETCH_MS = 1000;
const FETCH_REACH = 12;

/** Pets: called with an item, raised with fruit, and one of them walks beside the player. */
export const pets: Feature = {
  fields: () => ({ pets: [], shownPet: 0 }),
  bonus: ({ pets: own }, column) =>
    bonusFromRows(
      'PetCreate',
      own.map(({ id, level }) => id * 100 + level),
      column,
    ),

  start(game) {
    const { world } = game;
    const tell = (client: Client) => {
      const own = client.role?.pets ?? [];
      client.send(Commands.C2160, (bytes) => {
        bytes.writeUint16(own.length);
        for (const { id, level } of own) bytes.writeInt32(id).writeInt32(level);
        bytes.writeInt32(0);
      });
    };
    const tellShown = (client: Client) =>
      client.send(Commands.C2164, (bytes) => bytes.writeInt32(client.role?.shownPet ?? 0).writeInt32(0));

    const bring = ({ role }: Client) => {
      if (!role) return;
      const shown = known.find(({ id }) => id === role.shownPet);
      let isHere = false;
      for (const one of [...world.things.values()]) {
        if (one.kind !== Kind.Pet || one.ownerId !== role.id) continue;
        if (one.clothtid === shown?.look) isHere = true;
        else world.remove(one);
      }
      if (shown && !isHere)
        world.add(pet({ id: role.id, scene: role.sceneid, x: role.x, y: role.y }, shown.name, shown.look));
    };

    // The pet fetches what has fallen for its player.
    game.every(FETCH_MS, () => {
      for (const role of game.players()) {
        const client = game.clientOf(role.id);
        if (!client || role.shownPet === 0 || role.hp <= 0) continue;
        for (const drop of [...world.drops.values()]) {
          const isNear = client.seen.has(drop.id) && ZelMapUtil.getDistance(drop, role) <= FETCH_REACH;
          if (
            isNear &&
            drop.belong === role.id &&
            wantsPicked(client, drop.itemId) &&
            hasRoom(role, [[drop.itemId, drop.num]])
          )
            world.pickUp(client, drop.id);
        }
      }
    });

    game.on(Commands.C2160, tell);
    game.on(Commands.C2161, (client) => client.send(Commands.C2161, (bytes) => bytes.writeUint16(0)));
    game.on(
      Commands.C2162,
      (client, payload) => {
        const id = payload.readUint32();
        const { role } = client;
        const row = known.find((one) => one.id === id);
        if (!role || !row) return;
        const own = role.pets.find((one) => one.id === id);
        const [item, num] = petCost(row, own?.level ?? 0);
        // The highest level costs nothing, because there is no next one.
        if (num === 0 || !pay(client, [[item, num]])) return;
        if (own) own.level++;
        else role.pets.push({ id, level: 1 });
        if (role.shownPet === 0) role.shownPet = id;
        client.tellWholeRole();
        bring(client);
        client.send(Commands.C2162, (bytes) => bytes.writeInt32(role.shownPet));
      },
      tell,
    );
    game.on(Commands.C2164, (client, payload) => {
      const [isChoice, id] = [payload.readUint32() === 1, payload.readUint32()];
      const { role } = client;
      // Chosen again, the one that shows goes home.
      if (role && isChoice && role.pets.some((one) => one.id === id))
        role.shownPet = role.shownPet === id ? 0 : id;
      bring(client);
      tellShown(client);
    });
  },
};
