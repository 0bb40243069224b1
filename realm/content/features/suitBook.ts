import { SUIT_TURNS, tierEntry, tierOf } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import { thing } from '../tables/itemRows';
import { menuIcon } from '../tables/openingRows';
import { tableOfRecords } from '../tables/table';

const JOBS = [1, 2, 3];
/** Slots of a set beside weapon and dress. */
const SLOTS = [3, 4, 5, 6, 7, 8, 9, 10];
const DRESSES = [20_101, 20_102, 20_103];
const WEAPONS = [20_001, 20_002, 20_003];
/** For all jobs, and seen on their figures. */
const SUPER_WEAPON = 20_005;
const LATER_DRESS = 20_104;

/** Lends the power to paralyse for a while. */
export const TRIAL_CARD = 1_018_180;

/** The gift for who looks into the book. */
export const BOOK_GIFT = 10_202;

export const suitBookTables: FeatureTables = {
  tables: {
    BaFuCfg: tableOfRecords(
      SUIT_TURNS.flatMap((turn) =>
        JOBS.map((job) => ({
          id: turn * 10 + job,
          zsLevel: turn,
          job,
          equipList: [
            turn > 1 ? LATER_DRESS : DRESSES[job - 1],
            ...SLOTS.map((slot) => tierEntry(tierOf(turn), slot)),
          ],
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
