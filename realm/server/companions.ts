/*
 * Registers the handlers for a role's companions, with their stars and places in the formation,
 * and for the slots that turn a talisman into an item after a wait. Requests change
 * `role.companions` or `role.hatching` in place, and the client then gets the whole list again
 * instead of a difference. Formation requests also bring the things in the world in line with the
 * role. Hatching needs no timer: a slot stores the second at which it is ready, which is compared
 * with the clock on collection.
 */
import { Commands } from '../../src/net/Commands';
import { companions as known, summonSlots } from '../content/tables/companions';
import { give, take } from './bag';
import type { Client } from './Client';
import type { Realm } from './Realm';
import type { Role } from './roles';
import { hero, Kind } from './things';

const SLOTS = [1, 2, 3];
const HIGHEST_STAR = 5;
const HATCH_SECONDS = 20;
const TALISMAN = 13_001;
const HATCHED = { pool: 1, item: 12_002 };

const seconds = () => Math.floor(Date.now() / 1000);

/** Companions that follow their player, and the slots in which talismans become things. */
export function companions(realm: Realm): void {
  const { world } = realm;

  /** Whoever stands in the formation walks beside the player, and nobody else. */
  const gather = (role: Role) => {
    // Walks over a copy, so that removing things can't disturb the loop.
    for (const one of [...world.things.values()]) {
      const isPlaced = role.companions.some(({ id, slot }) => slot > 0 && id === one.heroEnId);
      if (one.kind === Kind.SceneHero && one.ownerId === role.id && !isPlaced) world.remove(one);
    }
    for (const { id, star, slot } of role.companions) {
      const isHere = [...world.things.values()].some((one) => one.ownerId === role.id && one.heroEnId === id);
      const companion = known.find((one) => one.id === id);
      if (slot > 0 && !isHere && companion)
        world.add(hero({ id: role.id, scene: role.sceneid, x: role.x, y: role.y }, companion, star));
    }
  };
  const tellFormation = (client: Client) => {
    const own = client.role?.companions ?? [];
    // Empty places are sent with id 0: if only companion 7 stands, in slot 2, this gives [[1, 0],
    // [2, 7], [3, 0]].
    const pos = SLOTS.map((slot) => [slot, own.find((one) => one.slot === slot)?.id ?? 0]);
    client.sendJson(Commands.C2644, { pos, state: 0 });
  };
  const tellStars = (client: Client) => {
    // The third number grows with the stars: 3 stars give 1000 + 3 * 800 = 3400.
    const star = client.role?.companions.map((one) => [one.id, one.star, 1000 + one.star * 800]);
    client.sendJson(Commands.C2640, { star });
  };

  realm.on(Commands.C2646, (client) =>
    client.send(Commands.C2646, (bytes) => bytes.writeInt32(client.role?.level ?? 1).writeInt32(0)),
  );
  realm.on(Commands.C2640, tellStars);
  realm.on(Commands.C2642, (client) => client.sendJson(Commands.C2642, { card: [] }));
  realm.on(Commands.C2644, (client) => {
    tellFormation(client);
    if (client.role) gather(client.role);
  });
  realm.on(Commands.C2641, (client, payload) => {
    const id = payload.readInt32();
    const companion = client.role?.companions.find((one) => one.id === id);
    if (companion && companion.star < HIGHEST_STAR) companion.star++;
    client.send(Commands.C2641, (bytes) => bytes.writeInt32(0));
    tellStars(client);
  });
  realm.on(Commands.C2645, (client, payload) => {
    const [slot, id] = [payload.readInt32(), payload.readInt32()];
    const own = client.role?.companions ?? [];
    const companion = own.find((one) => one.id === id);
    // Id 0 clears a slot. An id that the player doesn't own is refused before anything changes.
    const mayStand = SLOTS.includes(slot) && (id === 0 || companion !== undefined);
    if (mayStand) {
      // Must come before the new slot is set, or a companion would lose the place it has just got.
      // As each one holds a single slot number, moving from 1 to 3 also frees 1.
      for (const one of own) if (one.slot === slot) one.slot = 0;
      if (companion) companion.slot = slot;
    }
    client.send(Commands.C2645, (bytes) => bytes.writeByte(mayStand ? 0 : 1));
    tellFormation(client);
    if (client.role) gather(client.role);
  });

  /** Slots that open by themselves join those that were bought. */
  const openSlots = ({ hatching, level }: Role) => {
    for (const { slot, kind, value } of summonSlots)
      if (kind === 0 && level >= value && !hatching.some((one) => one.slot === slot))
        hatching.push({ slot, readyAt: 0 });
  };
  const tellHatching = (client: Client) => {
    if (client.role) openSlots(client.role);
    client.send(Commands.C2650, (bytes) => {
      const slots = client.role?.hatching ?? [];
      bytes.writeInt32(slots.length);
      for (const { slot, readyAt } of slots)
        bytes
          .writeInt32(slot)
          .writeInt32(readyAt > 0 ? HATCHED.pool : 0)
          .writeInt32(readyAt);
    });
  };
  realm.on(Commands.C2650, tellHatching);
  realm.on(Commands.C2651, (client, payload) => {
    const [slot, itemId] = [payload.readInt32(), payload.readInt32()];
    // `readyAt` 0 marks an open, empty slot, so a running or finished one can't be filled again.
    const one = client.role?.hatching.find((other) => other.slot === slot && other.readyAt === 0);
    const talisman = client.role?.items.find(({ configId }) => configId === itemId && itemId === TALISMAN);
    if (one && talisman) {
      take(client, talisman, 1);
      one.readyAt = seconds() + HATCH_SECONDS;
    }
    client.send(Commands.C2653, (bytes) => bytes.writeByte(one && talisman ? 0 : 1));
    tellHatching(client);
  });
  realm.on(Commands.C2652, (client, payload) => {
    const slot = payload.readInt32();
    const price = summonSlots.find((one) => one.slot === slot && one.kind === 2)?.value;
    const { role } = client;
    // Slots without a price in the table, such as those that open by level, fail here, and so does
    // a second purchase.
    if (role && price && role.ingot >= price && !role.hatching.some((one) => one.slot === slot)) {
      role.ingot -= price;
      role.hatching.push({ slot, readyAt: 0 });
      client.tellRole(['ingot']);
    }
    tellHatching(client);
  });
  realm.on(Commands.C2655, (client, payload) => {
    const slot = payload.readInt32();
    const one = client.role?.hatching.find((other) => other.slot === slot);
    const isReady = one !== undefined && one.readyAt > 0 && one.readyAt <= seconds();
    const isTaken = isReady && give(client, HATCHED.item, 1);
    // Emptied only after `give` has succeeded; otherwise the slot stays ready and the player can
    // try again.
    if (isTaken) one.readyAt = 0;
    client.send(Commands.C2655, (bytes) => bytes.writeByte(isTaken ? 0 : 1));
    tellHatching(client);
  });
}
