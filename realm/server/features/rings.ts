import { Commands } from '../../../src/net/Commands';
import { FIRST_PEARL, FIRST_RING, PEARL_SUIT, RING, ringEntry } from '../../content/features/rings';
import { RING_WAIT } from '../../content/tables/buffs';
import { rowOf, wearNew } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';
import { gradeOf } from './wornGear';

/** Type of equipment in the table of items. */
const EQUIPMENT = 1;
/** Time for which a new ring can't be replaced by another one. */
const COOLDOWN_MS = 10_000;
/** There are six slots for special rings, and six for pearls. */
const SIX = [0, 1, 2, 3, 4, 5];
const PEARL_SLOTS = SIX.map((i) => FIRST_PEARL + i);

/** Special rings, which have a cooldown, and pearls, which form a suit. */
export const rings: Feature = {
  bonus: (role, column) => bonusFromRows('EquipSuitInfo', [PEARL_SUIT + gradeOf(role, PEARL_SLOTS)], column),

  start(game) {
    game.when('wear', showCooldown);
    game.gmCommand('rings_[GRADE]', 'puts on all special rings and pearls', ({ client }, grade = 1) => {
      for (const i of SIX) {
        wearNew(client, ringEntry(grade, FIRST_RING + i));
        wearNew(client, ringEntry(grade, FIRST_PEARL + i));
      }
      client.tellWholeRole();
    });
  },
};

/** The client shows the cooldown of a new ring as a buff, and refuses another ring for the same slot until it ends. */
function showCooldown(client: Client, itemId: number): void {
  const row = rowOf(itemId);
  if (row?.type !== EQUIPMENT || row.subtype !== RING) return;
  client.send(Commands.C1619, (bytes) => {
    bytes
      .writeUint32(client.role?.id ?? 0)
      .writeUint32(RING_WAIT)
      .writeInt32(COOLDOWN_MS);
    bytes.writeInt32(0).writeInt32(Number(row.inventorytype));
  });
}
