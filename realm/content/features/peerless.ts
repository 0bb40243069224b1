import type { FeatureTables } from '../tables/FeatureTables';
import { FIRE_STONE, GILDED_ARMOUR, IRON } from '../tables/itemIds';
import { GOLD } from '../tables/money';
import type { Amount, Creature } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

const ARENA_MAP = 103;

/** The floors of the tower, by their scenes. */
export const PEERLESS = Array.from({ length: 10 }, (_, i) => 880 + i);
/** So many must fall before one may go up. */
export const FLOOR_KILLS = 6;
export const FLOOR_HERD = 9;

const NAMES = ['灰狼', '骸兵', '青蛇', '巨魔', '恶狼', '骸将', '毒蟒', '魔将', '狼王', '魔君'];
const LOOKS = [2002, 2003, 2005, 2004, 2002, 2003, 2005, 2004, 2008, 2007];

/** Who waits on each floor. */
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

const rewards: readonly (readonly Amount[])[] = floors.map((_floor, i) => [
  ...(i === floors.length - 1 ? [[GILDED_ARMOUR, 1] as const] : []),
  [GOLD, 400 + i * 100],
  ...(i % 2 ? [[FIRE_STONE, 1] as const] : []),
  ...(i % 3 === 2 ? [[IRON, 1] as const] : []),
]);

/** All that whoever has come to a floor is given. */
export const peerlessRewards = (floor: number): Amount[] => rewards.slice(0, floor).flat();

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
