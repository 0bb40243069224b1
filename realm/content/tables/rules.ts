import { attributes } from './attributes';
import { equipment, MELTING_STAGE, plainGear, Slot, suits, TIERS, tierEntry } from './equipment';
import { firstDecorations } from './furnace';
import { boxes, choices } from './items';
import { GOLD } from './money';
import { offers } from './shop';
import { table, tableOfRecords } from './table';
import { HEALING_PRICE, THANKS } from './tasks';
import { FOR_GOLD, toShop } from './ways';

const HIGHEST_LEVEL = 150;
/** Attributes whose gains float over the screen one by one. */
const GAINS_SHOWN = ['luck', 'crit', 'critHurt', 'attackSpeed', 'monsterDamageAdd'];

const JOBS = [1, 2, 3];

/** Experience that a level asks for. */
export const expOf = (level: number): number => Math.round(80 * level ** 1.9);

/** Windows to which the ways to get things lead, with their tabs. */
const BOSSES = [320, 0];
const FURNACE = [9, 0];

/** The way to what the shop sells. */
const shopWay = (item: number) =>
  toShop(offers.find(({ entry }) => entry === item)?.shopType ?? FOR_GOLD, item);

/** What bosses leave too, beside what is sold. */
const STONE = 12_001;
/** What the shop sells; equipment has its ways by its slot. */
const sold = [...new Set(offers.map(({ entry }) => entry))].filter(
  (entry) => entry !== STONE && ![...plainGear, ...equipment].some((piece) => piece.entry === entry),
);

/** Ordinary pieces, a kind for each set and for what is as good: what monsters leave would fill every pack. */
export const recycling = [...plainGear, ...equipment]
  .filter(({ inventorytype }) => inventorytype !== Slot.medal)
  .map(({ entry, quality }) => ({ entry, kind: Math.min(quality, TIERS.length), gold: quality * 100 }));

export const ruleTables = {
  // Races and offers that last for some days; features have their rows.
  CommercialActivity: table('id type name sort timeType openTime duration funcOpen treasureOpen', []),
  PlayerLevelUpInfo: tableOfRecords(
    JOBS.flatMap((job) =>
      Array.from({ length: HIGHEST_LEVEL }, (_, i) => ({
        key: 10_000 * job + i + 1,
        nextExp: expOf(i + 1),
        level: i + 1,
      })),
    ),
  ),
  CommonParams: table('id Params Params2', [
    [2, [3000], []],
    [3, [40, 120, 100], []],
    [4, [0, HEALING_PRICE], []],
    // Milliseconds between two beats of a war soul's wings.
    [20, [2000], []],
    [51, [10038, 10039, 10040], []],
    // What gives companions experience, and how much.
    [67, [13_023, 10_000], []],
    [68, [13_022, 1000], []],
    [69, [13_021, 100], []],
    [74, [], ['主动', '群攻', '被动', '召唤']],
    [81, [], ['有人一起练级吗？', '谢谢！', '救命！']],
    [90, [1000], []],
    // From which level on each slot of the skill bar is open.
    [92, [1, 1, 5, 12, 25], []],
    // Kinds of equipment that are recycled unless the player says otherwise.
    [99, [1, 2], []],
    [100, [80], []],
    [101, [2, 20], []],
    [107, [0, 1], []],
    [117, firstDecorations, []],
    [118, [0, 0, 0, 0, 0, 0, 0, 0, 0], []],
    [122, [1], []],
    [123, [2], []],
    [125, [0, 1], []],
    [126, [0, 20], []],
    [127, [0, 40], []],
    [128, THANKS.flat(), ['雾岭百姓凑了一份谢礼，请收下']],
  ]),
  // Two lists of the character window; a "job" row is shown to its job only.
  attribute: table('row id key name number type explain', [
    [1, 1, 'job', '攻击', 1, 0, '造成的物理伤害'],
    [2, 1, 'job', '魔攻', 2, 0, '造成的魔法伤害'],
    [3, 1, 'job', '道术', 3, 0, '造成的道术伤害'],
    [4, 1, 'mindefence', '物防', 0, 0, '减少受到的物理伤害'],
    [5, 1, 'minmagicdefence', '魔防', 0, 0, '减少受到的魔法伤害'],
    [6, 1, 'luck', '幸运', 0, 0, '更容易打出最高攻击'],
    [7, 2, 'crit', '暴击率', 0, 1, '打出暴击的机会'],
    [8, 2, 'crithurt', '暴击伤害', 0, 1, '暴击时额外造成的伤害'],
    [9, 2, 'monsterdamageadd', '对怪增伤', 0, 1, '对怪物的伤害按比例提高'],
    [10, 2, 'attackspeed', '攻速', 0, 1, '攻击的间隔更短'],
  ]),
  PlayerBattleNum: tableOfRecords(
    attributes.map(([name2, , special, isPer2, value], i) => ({
      id: i + 1,
      type: i + 1,
      name2,
      sign: `att_${name2}`,
      AttributeShow: 1,
      special,
      isPer: isPer2,
      isPer2,
      colour: 'ddccaa',
      value,
      AttributeTip: GAINS_SHOWN.includes(name2) ? 1 : 0,
    })),
  ),
  EquipSuit: table(suits.turn.columns, suits.turn.rows),
  EquipSuitInfo: table(suits.decoration.columns, suits.decoration.rows),
  // What the things of a box are, for its tip.
  show: tableOfRecords(
    Object.entries(boxes).map(([entry, { text, rewards }]) => ({
      entry: Number(entry),
      Text: text,
      reward: rewards,
    })),
  ),
  equipRecover: tableOfRecords(
    recycling.map(({ entry, kind, gold }) => ({
      id: entry,
      type: kind,
      name: `${TIERS[kind - 1].name}装备`,
      allChoose: kind < 5 ? 1 : 0,
      item: entry,
      bindings: 0,
      defaultBindings: 1,
      reward: [[GOLD, gold]],
    })),
  ),
  EquipPage: table('index subType tabName inventorytypeS inventorytypeE showTurn wearMax advanceE', [
    // Ten pieces of one set can melt into the soul of the page.
    [0, 9, '凡装', 1, 10, 0, 0, MELTING_STAGE],
    // What is worn after that.
    [99, 0, '灵装', 1, 10, 0, 0, 0],
  ]),
  // Ways to get a thing; those with small numbers are of equipment slots, with what is typical there by job.
  ItemWay: table('id way des icon priority equipId', [
    [1, [BOSSES], '领主掉落', ['boss'], [0], [20004]],
    [2, [BOSSES], '领主掉落', ['boss'], [0], [20104]],
    [3, [BOSSES], '领主掉落', ['boss'], [0], [20201]],
    [7, [BOSSES, FURNACE], '领主掉落|神炉打造', ['boss', 'furnace'], [0, 3], [20301]],
    [10, [shopWay(20401)], '商城购买', ['shop'], [0], [20401]],
    ...[Slot.necklace, Slot.bracelet, Slot.gauntlet, Slot.fingerRing, Slot.belt].map((slot) => [
      ...[slot, [BOSSES], '领主掉落', ['boss'], [0]],
      [tierEntry(1, slot)],
    ]),
    // Decorations of the first stage.
    ...[22, 23, 24, 25, 26, 27].map((slot) => [slot, [BOSSES], '领主掉落', ['boss'], [0], [23_100 + slot]]),
    [STONE, [BOSSES, shopWay(STONE)], '领主掉落|商城购买', ['boss', 'shop'], [5, 0], []],
    [1019000, [BOSSES], '领主掉落', ['boss'], [0], []],
    [1010080, [BOSSES], '领主掉落', ['boss'], [0], []],
    ...sold.map((item) => [item, [shopWay(item)], '商城购买', ['shop'], [0], []]),
  ]),
  Gift: tableOfRecords(
    Object.entries(choices).map(([box, things]) => ({ id: Number(box), type: 2, Rewards: things })),
  ),
  // Skills lie on 0 to 4, items on 8 to 10, companions' skills on 13 to 15. The slots A and S of the bottom
  // bar are used by the keys 6 and 7: those letters walk, as the last four slots say.
  KeyCode: tableOfRecords(
    [...'12345QERAS8', '空格', ...'FZXCVGHJ', 'Tab', ...'↑←↓→'].map((key, i) => ({
      index: i,
      keyCode:
        { 空格: 32, Tab: 9, A: 54, S: 55, '↑': 87, '←': 65, '↓': 83, '→': 68 }[key] ?? key.charCodeAt(0),
      key,
      data: '',
      tips: '',
    })),
  ),
  // Body and weapon of the blue team, then of the red.
  FlagCommon: table('id parameter', [
    [1, [1002, 310012]],
    [2, [1001, 310011]],
  ]),
  // Who may speak where, and how often.
  ChatOpen: table('id chatId other openLevel failTip intervalTime intervalTip', [
    [1, 1, 1, 1, '级开放聊天', 1, '秒后可再次发言'],
    [2, 2, 1, 1, '级开放世界聊天', 5, '秒后可再次发言'],
    [3, 3, 3, 1, '您还没有队伍', 1, '秒后可再次发言'],
    [4, 8, 1, 1, '级开放私聊', 1, '秒后可再次发言'],
    [5, 4, 2, 1, '您还没有加入公会', 1, '秒后可再次发言'],
  ]),
  FirstEquip: table('id', [[1]]),
  // Scrolls along the top every ten minutes, for players who have turned once.
  Broadcast: table('entry startWeek time level openday priority interval text', [
    [
      1,
      [0, 1, 2, 3, 4, 5, 6],
      [0, 2400],
      1,
      [1, 0],
      1,
      10,
      '焚天殿的焚天魔尊在等二转的勇士，领主窗口可以前往',
    ],
  ]),
};
