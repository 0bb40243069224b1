import { pieceNames, tierEntry } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import {
  AMBER,
  COLD_IRON,
  EXPERIENCE_PILL,
  FIRE_STONE,
  IRON,
  LARGE_EXPERIENCE_PILL,
  LORD_BOX,
} from '../tables/itemIds';
import { thing } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { menuIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';

const GUILD = 6;
const BOSS = 25;

/** The level and the ingots that a player needs to found a guild. */
export const FOUNDING = { level: 1, ingots: 100 };
const MOST_LEVELS = 10;
/** The greatest length of a guild's name. */
export const LONGEST_NAME = 6;

/** The posts that have a right, by the right. 0 is the leader, 3 an ordinary member. */
export const rights: Record<number, readonly number[]> = {
  1: [0, 1, 2],
  2: [0, 1],
  3: [0],
  4: [0, 1],
  5: [0, 1],
  6: [0, 1],
  7: [0, 1],
  8: [0, 1],
  9: [0],
  10: [0],
  11: [0],
};
/** Hours until a player can join a guild again, by how often he has left one. */
export const pauses = [0, 0, 1, 2, 6];
/** Days that the leader must be absent before a member can replace him, by the member's post. */
export const patience: Record<number, number> = { 1: 1, 2: 2, 3: 3 };

/** A donation to the guild. */
export interface Gift {
  /** The money that the player gives: `GOLD` or `INGOTS`. */
  money: number;
  cost: number;
  /** The money that the guild gets. */
  fund: number;
  /** The contribution points that the player gets. */
  thanks: number;
}
/** How many donations a player can make in a day. */
export const GIFTS_A_DAY = 5;
export const gifts: Record<number, Gift> = {
  1: { money: GOLD, cost: 200, fund: 100, thanks: 10 },
  2: { money: INGOTS, cost: 20, fund: 400, thanks: 50 },
  3: { money: INGOTS, cost: 100, fund: 2500, thanks: 300 },
};

/** The levels of a guild: their price in guild money, what they give to the members, and how many members there can be. */
export const levels = Array.from({ length: MOST_LEVELS }, (_, i) => ({
  level: i + 1,
  fund: 500 * (i + 1) ** 2,
  loot: 100 * (i + 1),
  hp: 60 * (i + 1),
  attack: 50 * (i + 1),
  room: 20 + 5 * i,
}));

/** A recipe of the guild's smithy. */
interface Work {
  /** The name of the group that lists the recipe. */
  group: string;
  name: string;
  materials: readonly Amount[];
  /** Equipment of which the player must add one piece; empty for none. */
  pieces: readonly number[];
  gold: number;
  /** The pieces that can be the result. The weights are their chances. */
  results: readonly (readonly [weight: number, itemId: number])[];
}

/** The number of the effect for the first recipe. The effects of the others follow. */
export const FIRST_LIGHT = 5911;

/** The pieces of a set for these slots. Sets count from 1. */
const slots = (set: number, ...all: number[]) => all.map((slot) => tierEntry(set - 1, slot));

/** The recipes. From the second set on, each one needs a piece of the set before it. */
const works: readonly Work[] = [
  ...[3, 9, 10].map((slot) => ({
    group: '精铁',
    name: `精铁${pieceNames[slot]}`,
    pieces: [],
    gold: 200,
    materials: [[FIRE_STONE, 1]] as Amount[],
    results: slots(2, slot).map((id) => [1, id] as const),
  })),
  ...[3, 4, 7].map((slot) => ({
    group: '玄冥',
    name: `玄冥${pieceNames[slot]}`,
    gold: 500,
    pieces: slots(2, slot),
    materials: [[IRON, 6]] as Amount[],
    results: slots(3, slot).map((id) => [1, id] as const),
  })),
  {
    group: '紫霄',
    name: '紫霄秘匣',
    gold: 2000,
    pieces: slots(3, 3, 4, 7),
    materials: [
      [COLD_IRON, 3],
      [AMBER, 1],
    ],
    results: slots(4, 3, 4, 7, 9).map((id) => [1, id]),
  },
];

/** The recipes by their numbers, from 1. */
export const recipes = new Map(works.map((work, i) => [i + 1, work]));

/** The scene with the guild boss. */
export const BOSS_SCENE = 301;
/**
 * Seconds between the beginnings of two fights with the guild boss, and the length of a fight. The icon of the calendar
 * shows the running activity that began first, so a longer fight would hide the next activities of the hour.
 */
export const BOSS_FIGHT = { every: 3600, lasts: 480 };
/** The id by which the client knows the fight. The first fight of a day has it. */
const BOSS_ACTIVITY = 123;
/** The other fights of a day have this id plus their hour. */
const LATER_BOSSES = 204;
/** The map that this scene shows. */
const FOREST_MAP = 102;
/** The guild boss. */
export const boss = {
  creature: {
    entry: 2030,
    name: '镇山巨灵',
    look: 2004,
    level: 30,
    hp: 60_000,
    attack: 22,
    drops: [],
    lord: { type: 2, bars: 8 },
  },
  x: 40,
  y: 50,
  /** The prices of blessings, which raise the guild's damage, and how many a player can buy for each kind of money. */
  blessings: { gold: { cost: 200, most: 5 }, ingot: { cost: 20, most: 10 } },
  rewards: [
    [GOLD, 800],
    [IRON, 3],
    [EXPERIENCE_PILL, 1],
  ] as readonly Amount[],
};

/** The items that are auctioned to guilds, by the kind of the auction. */
const auctions: readonly [kind: number, lots: readonly Amount[]][] = [
  [
    7,
    [
      [LORD_BOX, 1],
      [AMBER, 5],
    ],
  ],
  [
    6,
    [
      [22_407, 1],
      [COLD_IRON, 20],
      [LARGE_EXPERIENCE_PILL, 3],
    ],
  ],
  [
    8,
    [
      [22_403, 1],
      [COLD_IRON, 8],
    ],
  ],
];
/** All items of these auctions. */
export const lots = auctions.flatMap(([, items]) => items);
/** The items of one kind of auction. */
export const lotsOf = (kind: number): readonly Amount[] =>
  auctions.find(([auction]) => auction === kind)?.[1] ?? [];

/** The texts for refused requests, by the command. The server answers with the number of the text, from 1. */
const errors: Record<number, readonly string[]> = {
  1870: [
    '你已经有公会，退出公会可创建',
    '名字过长',
    '无创建公会所需道具',
    '等级不足，无法创建',
    '名字含敏感字符，无法创建',
    '公会重复名字，无法创建',
    '离开公会不久，请稍后再试',
  ],
  1871: [
    '您无权限操作',
    '公会资金不足',
    '公会已达最高等级',
    '您没有公会，操作错误',
    '当前公会人数超过下级公会人数,无法升级',
  ],
  1872: [
    '你已经有公会，无法操作',
    '已达申请上限',
    '找不到该公会',
    '等级不足，无法申请',
    '离开公会不久，请稍后再试',
  ],
  1873: ['你没申请该公会'],
  1874: ['没权限操作', '没有该申请记录', '没有公会', '找不到该玩家', '人数已满', '申请者已加入别的公会'],
  1877: ['您无权限操作', '找不到该成员', '不能踢除自己', '该玩家已退出公会'],
  1878: ['您无权限操作', '输入内容过长', '包含敏感字符', '等级不足'],
  1880: ['请先移交会长', '您没有公会'],
  1886: [
    '您无权限操作',
    '不能调整比自己职位高的成员',
    '不能将他人职位调得比自己高',
    '找不到该职位',
    '公会内无该成员',
    '该职位人数已满',
  ],
  1893: ['您无权限操作', '找不到该公会', '已经是盟友'],
  1898: ['您无权限操作', '公会位置不足', '未知错误', '没有该申请记录', '申请者已加入别的公会'],
  1899: ['元宝不足', '没公会', '未知错误', '货币不足', '次数不足'],
  1907: ['已经是最低等级，无法降级', '您未加入公会，无法操作', '您无权限操作', '未知错误'],
  2330: ['活动尚未开启', '您没有公会', '现在无法进入'],
  2332: ['已达鼓舞上限', '货币不足', '您没有公会'],
};

// Beginnings of the lines in the guild's log.
const gift = "<font color='#9c8c74'>{0}</font> <font color='#0097cf'>{1}</font> 捐献了 ";
const who = "<font color='#9c8c74'>{0}</font> <font color='#0097cf'>{1}</font> ";
const other = "<font color='#0097cf'>{2}</font>";

/** Guilds: levels, rights, donations, the smithy and the guild boss. */
export const guildTables: FeatureTables = {
  tables: {
    FactionAuthority: tableOfRecords(
      Object.entries(rights).map(([right, posts]) => ({ id: Number(right), authority: posts })),
    ),
    FactionCD: tableOfRecords(pauses.map((hours, i) => ({ id: i + 1, time: hours }))),
    FactionImpeach: tableOfRecords(
      Object.entries(patience).map(([post, days]) => ({ id: Number(post), time: days })),
    ),
    FactionDonate: tableOfRecords(
      Object.entries(gifts).map(([id, { money, cost, fund, thanks }]) => ({
        id: Number(id),
        type: money === INGOTS ? 1 : 0,
        cost,
        reward1: fund,
        reward2: thanks,
        limit: GIFTS_A_DAY,
      })),
    ),
    GuildLevel: tableOfRecords(
      levels.map(({ level, fund, loot, hp, attack, room }) => ({
        level,
        fund,
        monsterLoot: loot,
        hp,
        attackAdd: attack,
        member: room,
      })),
    ),
    EquipManufacture: tableOfRecords(
      [...recipes].map(([id, { group, name, materials, pieces, gold, results }]) => {
        const type = [...new Set(works.map((work) => work.group))].indexOf(group) + 1;
        return {
          id,
          type,
          typeName: group,
          secondTypeName: name,
          item: materials,
          equip: pieces,
          consumeGold: gold,
          library: results,
          showId: FIRST_LIGHT + id - 1,
          text: name,
        };
      }),
    ),
    FactionBoss: tableOfRecords([
      {
        id: 1,
        mapId: BOSS_SCENE,
        mod: boss.creature.look,
        wintime: 1930,
        startime: 2000,
        endtime: 2000 + BOSS_FIGHT.lasts / 60,
        goldCOINS: boss.blessings.gold.cost,
        wing: boss.blessings.ingot.cost,
        goldCapping: boss.blessings.gold.most,
        yuanbaoCapping: boss.blessings.ingot.most,
      },
    ]),
    EventAuction: tableOfRecords(
      auctions.map(([kind, own], i) => ({
        id: i + 1,
        auctionType: kind,
        tradeCenterID: own.map((lot) => lots.indexOf(lot) + 1),
      })),
    ),
  },
  activities: Array.from({ length: 24 }, (_, hour) => ({
    id: hour === 0 ? BOSS_ACTIVITY : LATER_BOSSES + hour,
    route: BOSS_ACTIVITY,
    name: '公会首领',
    pic: 'giant',
    scene: BOSS_SCENE,
    time: [hour, 0, hour, BOSS_FIGHT.lasts / 60],
    text: '镇山巨灵每小时现身公会禁地，倒下片刻便再度起身。各公会合力讨伐，伤害越高，结束时拍卖所得越丰厚。',
    notice: '镇山巨灵即将现身，请与公会成员一同前往讨伐！',
    rewards: boss.rewards.map((reward) => [...reward, 1] as const),
  })),
  items: [
    thing(1019112, '公会资金', 102, 4, '公会升级所需，成员捐献可得'),
    thing(10_087, '公会改名卡', 121, 5, '会长可为公会取一个新名字', { pageLanguage: 1 }),
  ],
  forIngots: [[10_087, 50]],
  openings: [menuIcon(GUILD, '公会', 4, 1, 2)],
  creatures: [boss.creature],
  scenes: [
    {
      entry: BOSS_SCENE,
      screenId: FOREST_MAP,
      areaName: '公会禁地',
      repopX: 46,
      repopY: 62,
      pkMode: [0],
      level: 1,
    },
  ],
  townspeople: [{ id: 12_020, scene: TOWN, x: 93, y: 108, name: '公会使者', look: 1781, window: BOSS }],
  rows: {
    CommonParams: [
      [1, [FOUNDING.level, FOUNDING.ingots], []],
      [5, [MOST_LEVELS], []],
      // The days after the server's start in which the guild's notice can't be changed.
      [6, [0], []],
      // A notice that is suggested for a new guild.
      [79, [], ['以诚相待，携手同行。']],
      // Names that are suggested for a new guild.
      [80, [], ['青云阁', '踏雪盟', '长歌楼', '明月轩', '沧海阁', '逐风堂', '醉仙居', '听涛阁']],
    ],
  },
  texts: {
    ...Object.fromEntries(
      Object.entries(errors).flatMap(([command, texts]) =>
        texts.map((text, i) => [`err_${command}_${i + 1}`, text]),
      ),
    ),
    factionMember_post_0: '会长|副会长|荣誉长老|普通成员',
    factionMember_txt_0:
      "重新加入公会或创建公会有<font color='#ff0000'>{0}小时</font>冷却时间限制，且<font color='#ff0000'>6小时</font>内无法参与攻城战，确认退出？",
    factionMember_txt_3: '你已经被',
    factionMember_txt_4: '踢出公会',
    factionList_txt_3: '公会：',
    factionList_txt_4: '已经通过了你的入会申请',
    factionLeague_txt_5: '{0} 公会拒绝了您的公会结盟邀请',
    factionLeague_txt_12: '您的公会已与 {0} 公会结盟成功',
    factionLeague_txt_13: '您的公会已与 {0} 公会解除联盟成功',
    factionLeague_txt_14: '{0} 公会已与您的公会解除联盟',
  },
  notices: {
    bag_full: '背包已满',
    guild_bulletin: '会长还没有写下公告',
    guild_chanage_err1: '只有会长可以为公会改名',
    guild_chanage_err4: '公会名已被使用',
    factionLog_txt_5: `${gift}<font color='#ffd366'>{2}</font> 金币，公会资金 +{3}，贡献 +{4}`,
    factionLog_txt_0: `${gift}<font color='#ffd366'>{2}</font> 元宝，公会资金 +{3}，贡献 +{4}`,
    guild_log1: `${who}加入了公会`,
    guild_log2: `${who}将 ${other} 请出了公会`,
    guild_log3: `${who}离开了公会`,
    guild_log4: `${who}任命 ${other} 为{3}`,
    guild_log5: `${who}免去 ${other} 的职位，现为{3}`,
    guild_log6: `${who}接任会长`,
    guild_log7: `${who}将公会升到了{2}级`,
    guild_log8: `${who}打造出 <font color='#ffd366'>{2}</font>`,
    guild_log9: `${who}修改了公告`,
  },
};
