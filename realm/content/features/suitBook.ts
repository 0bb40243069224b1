import { SUIT_TURNS, tierEntry, tierOf } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import { GILDED_ARMOUR, LAVA_BLADE, STARTER_BOX } from '../tables/itemIds';
import { thing } from '../tables/itemRows';
import { menuIcon } from '../tables/openingRows';
import { tableOfRecords } from '../tables/table';

const JOBS = [1, 2, 3];
/** The slots of a set, without the weapon and the dress. */
const SLOTS = [3, 4, 5, 6, 7, 8, 9, 10];
/** The first weapon of each job. */
const WEAPONS = [20_001, 20_002, 20_003];
/** The special weapon that the book shows, for all jobs. */
const SUPER_WEAPON = LAVA_BLADE;
/** The dress that the book shows, for all jobs. Men and women look the same in it. */
const DRESS = GILDED_ARMOUR;

/** An item with which the player can paralyse enemies for ten minutes. */
export const TRIAL_CARD = 1_018_180;

/** The gift for the player who opens the book. */
export const BOOK_GIFT = STARTER_BOX;

/** The book of suits, which shows the sets for each reincarnation level. */
export const suitBookTables: FeatureTables = {
  tables: {
    BaFuCfg: tableOfRecords(
      SUIT_TURNS.flatMap((turn) =>
        JOBS.map((job) => ({
          id: turn * 10 + job,
          zsLevel: turn,
          job,
          equipList: [DRESS, ...SLOTS.map((slot) => tierEntry(tierOf(turn), slot))],
          weaponsId: WEAPONS[job - 1],
          superWeaponsId: SUPER_WEAPON,
        })),
      ),
    ),
  },
  items: [
    thing(TRIAL_CARD, '麻痹体验卡', 123, 4, '使用后十分钟内，攻击有几率麻痹目标', {
      subtype: TRIAL_CARD,
      statscountBtn: 1,
    }),
  ],
  forIngots: [[TRIAL_CARD, 50]],
  openings: [menuIcon(511, '套装图鉴', 4)],
  rows: {
    CommonParams: [[30, [BOOK_GIFT], []]],
  },
};
