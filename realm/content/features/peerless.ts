import type { FeatureTables } from '../tables/FeatureTables';
import { FIRE_STONE, GILDED_ARMOUR, IRON } from '../tables/itemIds';
import { GOLD } from '../tables/money';
import type { Amount, Creature } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

const ARENA_MAP = 103;

/** The scenes of the ten floors. */
export const PEERLESS = Array.from({ length: 10 }, (_, i) => 880 + i);
/** How many monsters a player must kill before he can go to the next floor. */
export const FLOOR_KILLS = 6;
/** How many monsters there are on a floor. */
export const FLOOR_HERD = 9;

const NAMES = ['灰狼', '骸兵', '青蛇', '巨魔', '恶狼', '骸将', '毒蟒', '魔将', '狼王', '魔君'];
const LOOKS = [2002, 2003, 2005, 2004, 2002, 2003, 2005, 2004, 2008, 2007];

/** The monster of each floor. */
export const floors: readonly Creature[] = NAMES.map((name, i) => ({
  entry: 8801 + i,
  name: `塔中${name}`,
  look: LOOKS[i],
  level: 18 + i * 4,
  hp: 120 + i * i * 40,
  attack: 4 + i * 3,
  drops: [GOLD],
  isWild: true,
}));

/** The rewards for reaching each floor. */
const rewards: readonly (readonly Amount[])[] = floors.map((_floor, i) => [
  ...(i === floors.length - 1 ? [[GILDED_ARMOUR, 1] as const] : []),
  [GOLD, 400 + i * 100],
  ...(i % 2 ? [[FIRE_STONE, 1] as const] : []),
  ...(i % 3 === 2 ? [[IRON, 1] as const] : []),
]);

/** All rewards for a player who has reached this floor. */
export const peerlessRewards = (floor: number): Amount[] => rewards.slice(0, floor).flat();

/** The tower of Wushuang, an activity with ten floors. */
export const peerlessTables: FeatureTables = {
  tables: {
    ActivityTower: tableOfRecords(rewards.map((reward, i) => ({ id: i + 1, reward, kills: FLOOR_KILLS }))),
  },
  scenes: PEERLESS.map((entry, i) => ({
    entry,
    areaName: `无双塔${i + 1}层`,
    screenId: ARENA_MAP,
    repopX: 25,
    repopY: 42,
    pkMode: [0],
    level: 1,
  })),
  notices: { error_2511_2: '活动尚未开启！' },
};
