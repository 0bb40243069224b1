import { attributes } from './attributes';
import { equipment, MELTING_STAGE, plainGear, Slot, suits, TIERS, tierEntry } from './equipment';
import { FIRST_ACCESSORY_SLOT, firstAccessories, recipes } from './furnace';
import {
  BONE_AXE,
  COMPANION_ELIXIR,
  COMPANION_PILL,
  COMPANION_POWDER,
  FIRE_STONE,
  GILDED_ARMOUR,
  IRON_HELMET,
  LARGE_POTION,
  LEATHER_BOOTS,
  MANA_POTION,
  RANDOM_SCROLL,
  RUBY_RING,
  SMALL_POTION,
  TOWN_SCROLL,
} from './itemIds';
import { boxes, choices } from './items';
import { DIAMONDS, GOLD } from './money';
import { offers } from './shop';
import { table, tableOfRecords } from './table';
import { HEALING_PRICE, THANKS } from './tasks';
import { FOR_GOLD, toShop } from './ways';

const HIGHEST_LEVEL = 150;
/** The attributes for which a gain is shown as a floating message of its own. */
const GAINS_SHOWN = ['luck', 'crit', 'critHurt', 'attackSpeed', 'monsterDamageAdd'];

const JOBS = [1, 2, 3];

/** The experience that a player needs to complete a level. */
export const expOf = (level: number): number => Math.round(80 * level ** 1.9);

// Links to windows, for the table of ways to get an item. Each one is the window and its page.
const BOSSES = [320, 0];
const FURNACE = [9, 0];
const REINCARNATION = [622, 0];

/** The link to the page of the shop that sells the item. */
const shopWay = (item: number) =>
  toShop(offers.find(({ entry }) => entry === item)?.shopType ?? FOR_GOLD, item);

/**
 * The items that players can get only in the shop. Fire stones are left out, because bosses drop them, too, and so is
 * equipment, because it has a row for each slot.
 */
const sold = [...new Set(offers.map(({ entry }) => entry))].filter(
  (entry) => entry !== FIRE_STONE && ![...plainGear, ...equipment].some((piece) => piece.entry === entry),
);

/** Players who can't pay for one of these pieces see the ways to get diamonds. */
const madeWithDiamonds = recipes.flatMap(({ target, diamonds }) => (diamonds ? [target] : []));

/** The equipment that players can recycle for gold. `kind` is the number of the set that has the same quality. */
export const recycling = [...plainGear, ...equipment]
  .filter(({ inventorytype }) => inventorytype !== Slot.medal)
  .map(({ entry, quality }) => ({ entry, kind: Math.min(quality, TIERS.length), gold: quality * 100 }));

/** The codes of keys whose label isn't the character that they type. */
const SPECIAL_KEY_CODES: Record<string, number> = {
  空格: 32,
  Tab: 9,
  A: 54,
  S: 55,
  '↑': 87,
  '←': 65,
  '↓': 83,
  '→': 68,
};

/** Tables with general rules, and the first rows of tables that many features share. */
export const ruleTables = {
  // Activities that last for some days, such as races and sales. The features add the rows.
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
    // The cooldown of potions, in milliseconds.
    [2, [3000], []],
    // The numbers of storage cells: the free ones, and all. The price of a cell follows.
    [3, [40, 120, 100], []],
    // The price of a healing, in gold.
    [4, [0, HEALING_PRICE], []],
    // Milliseconds between two appearances of a war soul's wings.
    [20, [2000], []],
    // The items that the quick purchase sells. The first three are on the quick keys of a new player.
    [51, [SMALL_POTION, LARGE_POTION, MANA_POTION, RANDOM_SCROLL, TOWN_SCROLL], []],
    // The items that give experience to companions, and the experience.
    [67, [COMPANION_ELIXIR, 10_000], []],
    [68, [COMPANION_PILL, 1000], []],
    [69, [COMPANION_POWDER, 100], []],
    // The names of the kinds of skills.
    [74, [], ['主动', '群攻', '被动', '召唤']],
    // The quick phrases of new players in the chat.
    [81, [], ['有人一起练级吗？', '谢谢！', '救命！']],
    // Milliseconds between two skills of companions.
    [90, [1000], []],
    // The levels from which the slots of the skill bar are open.
    [92, [1, 1, 5, 12, 25], []],
    // The kinds of equipment that are chosen for recycling when a player is new.
    [99, [1, 2], []],
    // Up to this level other players can't attack the player.
    [100, [80], []],
    // The lowest and the highest grade of the pieces that are announced when the player puts them on.
    [101, [2, 20], []],
    // The reincarnation level and the level from which automatic fights are possible.
    [107, [0, 1], []],
    // The first accessory for each slot.
    [117, firstAccessories, []],
    // The reincarnation skill of each job, its level and its reincarnation level. There are none here.
    [118, [0, 0, 0, 0, 0, 0, 0, 0, 0], []],
    // The reincarnation level from which players can recycle equipment anywhere.
    [122, [1], []],
    // The reincarnation level from which players can open the storage anywhere.
    [123, [2], []],
    // The reincarnation levels and levels from which the three skill plans are open.
    [125, [0, 1], []],
    [126, [0, 20], []],
    [127, [0, 40], []],
    // The gift of the town, and the text with it.
    [128, THANKS.flat(), ['雾岭百姓凑了一份谢礼，请收下']],
  ]),
  // The two lists of attributes in the character window. Rows with the key "job" are shown only to the job `number`.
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
  EquipSuitInfo: table(suits.accessory.columns, suits.accessory.rows),
  // The contents of boxes, for their tips.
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
    // Ten pieces of one set can be melted into the equipment soul of this page.
    [0, 9, '凡装', 1, 10, 0, 0, MELTING_STAGE],
    // The equipment that players wear after that.
    [99, 0, '灵装', 1, 10, 0, 0, 0],
  ]),
  // The ways to get an item, by the item. Rows below 100 are for the slots of equipment; their last column is an example.
  ItemWay: table('id way des icon priority equipId', [
    [Slot.weapon, [BOSSES], '领主掉落', ['boss'], [0], [BONE_AXE]],
    [Slot.dress, [BOSSES], '领主掉落', ['boss'], [0], [GILDED_ARMOUR]],
    [Slot.helmet, [BOSSES], '领主掉落', ['boss'], [0], [IRON_HELMET]],
    [Slot.ring, [BOSSES, FURNACE], '领主掉落|神炉打造', ['boss', 'furnace'], [0, 3], [RUBY_RING]],
    [Slot.boots, [shopWay(LEATHER_BOOTS)], '商城购买', ['shop'], [0], [LEATHER_BOOTS]],
    ...[Slot.necklace, Slot.bracelet, Slot.gauntlet, Slot.fingerRing, Slot.belt].map((slot) => [
      slot,
      [BOSSES],
      '领主掉落',
      ['boss'],
      [0],
      [tierEntry(1, slot)],
    ]),
    ...firstAccessories.map((entry, i) => [
      FIRST_ACCESSORY_SLOT + i,
      [BOSSES],
      '领主掉落',
      ['boss'],
      [0],
      [entry],
    ]),
    [FIRE_STONE, [BOSSES, shopWay(FIRE_STONE)], '领主掉落|商城购买', ['boss', 'shop'], [5, 0], []],
    [GOLD, [BOSSES], '领主掉落', ['boss'], [0], []],
    [DIAMONDS, [REINCARNATION, BOSSES], '转生任务|领主掉落', ['turn', 'boss'], [5, 0], []],
    ...madeWithDiamonds.map((item) => [
      item,
      [REINCARNATION, BOSSES],
      '转生任务送钻石|击败领主得钻石',
      ['turn', 'boss'],
      [5, 0],
      [],
    ]),
    ...sold.map((item) => [item, [shopWay(item)], '商城购买', ['shop'], [0], []]),
  ]),
  Gift: tableOfRecords(
    Object.entries(choices).map(([box, things]) => ({ id: Number(box), type: 2, Rewards: things })),
  ),
  // The keys of the quick slots: skills are in the slots 0 to 4, items in 8 to 10, skills of companions in 13 to 15.
  // The last four slots move the player with the keys W, A, S and D. So the slots that are labelled A and S react to the
  // keys 6 and 7.
  KeyCode: tableOfRecords(
    [...'12345QERAS8', '空格', ...'FZXCVGHJ', 'Tab', ...'↑←↓→'].map((key, i) => ({
      index: i,
      keyCode: SPECIAL_KEY_CODES[key] ?? key.charCodeAt(0),
      key,
      data: '',
      tips: '',
    })),
  ),
  // The look of the body and of the weapon in flag fights: the blue team, then the red one.
  FlagCommon: table('id parameter', [
    [1, [1002, 310012]],
    [2, [1001, 310011]],
  ]),
  // The level from which players can write in each chat channel, and the seconds between two messages.
  ChatOpen: table('id chatId other openLevel failTip intervalTime intervalTip', [
    [1, 1, 1, 1, '级开放聊天', 1, '秒后可再次发言'],
    [2, 2, 1, 1, '级开放世界聊天', 5, '秒后可再次发言'],
    [3, 3, 3, 1, '您还没有队伍', 1, '秒后可再次发言'],
    [4, 8, 1, 1, '级开放私聊', 1, '秒后可再次发言'],
    [5, 4, 2, 1, '您还没有加入公会', 1, '秒后可再次发言'],
  ]),
  FirstEquip: table('id', [[1]]),
  // A text that scrolls along the top every ten minutes, for players with a reincarnation level of 1 or more.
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
