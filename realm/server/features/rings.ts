import { Commands } from '../../../src/net/Commands';
import { FIRST_PEARL, FIRST_RING, PEARL_SUIT, RING, ringEntry } from '../../content/features/rings';
import { RING_WAIT } from '../../content/tables/buffs';
import { rowOf, wearNew } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Feature } from '../world/Game';
import { gradeOf } from './wornGear';

const WAIT_MS = 10_000;
const SIX = [0, 1, 2, 3, 4, 5];
const PEARLS = SIX.map((i) => FIRST_PEARL + i);

/** Special rings, which can't be changed again at once, and the suit of pearls. */
export const rings: Feature = {
  bonus: (role, column) => bonusFromRows('EquipSuitInfo', [PEARL_SUIT + gradeOf(role, PEARLS)], column),

  start(game) {
    game.when('wear', (client, itemId) => {
      const row = rowOf(itemId);
      if (row?.type !== 1 || row.subtype !== RING) return;
      client.send(Commands.C1619, (bytes) =>
        bytes
          .writeUint32(client.role?.id ?? 0)
          .writeUint32(RING_WAIT)
          .writeInt32(WAIT_MS)
          .writeInt32(0)
          .writeInt32(Number(row.inventorytype)),
      );
    });
    game.gmCommand('rings_[GRADE]', 'puts on all special rings and pearls', ({ client }, grade = 1) => {
      for (const i of SIX) {
        wearNew(client, ringEntry(grade, FIRST_RING + i));
        wearNew(client, ringEntry(grade, FIRST_PEARL + i));
      }
      client.tellWholeRole();
    });
  },
};
