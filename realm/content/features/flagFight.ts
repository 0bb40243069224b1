import type { FeatureTables } from '../tables/FeatureTables';
import { FIRE_STONE } from '../tables/itemIds';
import { GOLD } from '../tables/money';
import type { Amount } from '../tables/rows';
import { table } from '../tables/table';

const ARENA_MAP = 103;
/** The scene of the flag fight. */
export const FLAGS = 1201;
/** The `subType` of scenes for flag fights. */
const KIND = 17;
/** How the client joins the activity. This is also the id of the first fight of a day. */
const ROUTE = 121;
/** The id of the second fight. */
const SECOND = 180;
/** The times of the fights, from and to, as hour × 100 + minute. */
export const hours = [
  [1200, 1210],
  [2000, 2010],
] as const;
/** The field that both sides want to hold: its upper left cell, and its width and height in cells. */
export const field = { x: 20, y: 29, size: 10 };
/** The reward for the players of the winning side. */
export const spoils: readonly Amount[] = [
  [GOLD, 8000],
  [FIRE_STONE, 3],
];

/** The flag fight: two sides fight for a field. The side that holds it longer wins. */
export const flagFightTables: FeatureTables = {
  tables: { FlagFightCoo: table('id coordinate', [[1, [field.x, field.y]]]) },
  rows: { FlagCommon: hours.map((period, i) => [7 + i, period]) },
  scenes: [
    {
      entry: FLAGS,
      screenId: ARENA_MAP,
      areaName: '夺旗场',
      repopX: 25,
      repopY: 42,
      flags: 1,
      minLevelHeroic: 1,
      subType: KIND,
      // An automatic fight stays on the field, which the player's side must hold.
      hangUpLsit: [[field.x + field.size / 2, field.y + field.size / 2]],
    },
  ],
  notices: { red_team: '红方', blue_team: '蓝方' },
  activities: hours.map(([from, to], i) => ({
    id: i === 0 ? ROUTE : SECOND + i - 1,
    route: ROUTE,
    name: '夺旗演武',
    pic: 'flags',
    level: 10,
    scene: FLAGS,
    time: [Math.floor(from / 100), from % 100, Math.floor(to / 100), to % 100],
    text: '红蓝两队争夺场中旗阵，阵中人数多的一方占得上风。占阵更久的一方获胜。',
    notice: '战鼓已响，旗阵无主，谁来占它？',
    rewards: spoils,
  })),
};
