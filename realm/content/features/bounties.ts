import type { FeatureTables } from '../tables/FeatureTables';
import { FIRE_STONE, IRON, JADE, LARGE_POTION } from '../tables/itemIds';
import { spentIn, thing } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { opens } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';

/** The item with which a player gets other edicts to choose from. */
export const TOKEN = 1018190;
/** How many edicts a player can complete in a day. */
export const BOUNTIES_A_DAY = 3;
/** The rewards for an edict, by its number of stars. */
export const bountyRewards: Record<number, readonly Amount[]> = {
  1: [[GOLD, 2000]],
  2: [
    [GOLD, 4000],
    [LARGE_POTION, 5],
  ],
  3: [
    [GOLD, 6000],
    [FIRE_STONE, 2],
  ],
  4: [
    [INGOTS, 30],
    [FIRE_STONE, 3],
    [IRON, 2],
  ],
  5: [
    [INGOTS, 60],
    [JADE, 3],
    [IRON, 4],
  ],
};

const WINDOW = 635;

/** Edicts: small tasks for every day. */
export const bountyTables: FeatureTables = {
  tables: {
    TokenTask: tableOfRecords(
      Object.entries(bountyRewards).map(([star, reward]) => ({
        id: Number(star),
        star: Number(star),
        times: BOUNTIES_A_DAY,
        reward,
      })),
    ),
  },
  items: [thing(TOKEN, '诏令', 20, 3, '交给诏令使，可换一批新的诏令任务', spentIn(WINDOW))],
  openings: [opens(WINDOW, '诏令任务', 8)],
  townspeople: [{ id: 12010, scene: TOWN, x: 80, y: 110, name: '诏令使', look: 1782, window: WINDOW }],
};
