/*
 * Keeps the monsters in one array and derives from it, once at import, the rows for their looks,
 * places and loot. `creatures` joins the rows written here with those from `rowsOf`, `bosses`
 * narrows it to entries with a `boss`, and `creatureTables` maps both. The `drops` of ordinary
 * monsters go into none of these tables. The four shielded bosses built by `map` take slots 3 + 2i
 * and 4 + 2i of one set: the first drops 22_503 and 22_504, and together they cover slots 3 to 10.
 */
import { frameOf } from './bossKinds';
import { tierEntry } from './equipment';
import { rowsOf } from './features';
import { HEIGHTS, scaleAmongBounties, stanceIn } from './heights';
import {
  BONE_AXE,
  COLD_IRON,
  FIRE_STONE,
  FLAME_BLADE,
  GILDED_ARMOUR,
  IRON,
  IRON_HELMET,
  JADE,
  LARGE_EXPERIENCE_PILL,
  LARGE_POTION,
  LAVA_BLADE,
  LEATHER_BOOTS,
  MANA_POTION,
  RUBY_RING,
  SKILL_PAGE,
  SMALL_POTION,
  SWAN_SWORD,
  WOLF_SKIN,
} from './itemIds';
import { DIAMONDS, GOLD, INGOTS } from './money';
import type { Creature } from './rows';
import { FOREST, TOWN } from './scenes';
import { table, tableOfRecords } from './table';

/** Groups of bosses without a shield: the name, and the two pictures of the caption. */
const groups: readonly { title: string; caption: readonly [string, string] }[] = [
  { title: '林缘狼群', caption: ['pack', 'wolves'] },
  { title: '密林凶兽', caption: ['wild', 'beasts'] },
  { title: '荒冢骸王', caption: ['bone', 'undead'] },
];

/** The position of the set 赤焰 in `TIERS`. Bosses with a branded shield drop it. */
const FLAMES = 4;

/** All monsters, those of the features included. */
export const creatures: readonly Creature[] = [
  {
    entry: 2001,
    name: '梅花鹿',
    look: 2001,
    level: 3,
    hp: 60,
    attack: 3,
    drops: [GOLD, SMALL_POTION, SKILL_PAGE],
  },
  {
    entry: 2002,
    name: '灰狼',
    look: 2002,
    level: 8,
    hp: 130,
    attack: 5,
    drops: [GOLD, WOLF_SKIN, SKILL_PAGE, LEATHER_BOOTS],
  },
  {
    entry: 2006,
    name: '野猪',
    look: 2006,
    level: 10,
    hp: 200,
    attack: 6,
    drops: [GOLD, SMALL_POTION, IRON_HELMET],
  },
  {
    entry: 2005,
    name: '青鳞蛇',
    look: 2005,
    level: 13,
    hp: 190,
    attack: 7,
    drops: [GOLD, MANA_POTION, JADE],
  },
  {
    entry: 2003,
    name: '骷髅战士',
    look: 2003,
    level: 15,
    hp: 280,
    attack: 9,
    drops: [GOLD, BONE_AXE, LARGE_POTION, 25_181],
    isWild: true,
  },
  {
    entry: 2004,
    name: '食人魔',
    look: 2004,
    level: 25,
    hp: 1200,
    attack: 30,
    drops: [INGOTS, LAVA_BLADE, GILDED_ARMOUR, RUBY_RING, 25_191],
    isWild: true,
  },
  {
    entry: 2007,
    name: '焚天魔君',
    look: 2007,
    level: 40,
    hp: 24_000,
    attack: 48,
    drops: [INGOTS, INGOTS, SWAN_SWORD, FLAME_BLADE, IRON, COLD_IRON, LARGE_EXPERIENCE_PILL],
    isWild: true,
    boss: {
      type: 2,
      bars: 8,
      shield: 1,
      hasTitle: true,
      isProof: true,
      hasFootLight: true,
      scene: FOREST,
      x: 28,
      y: 36,
      group: 1,
    },
  },
  {
    entry: 2008,
    name: '狼王',
    look: 2008,
    level: 18,
    hp: 3200,
    attack: 16,
    drops: [GOLD, INGOTS, WOLF_SKIN, BONE_AXE, FIRE_STONE, 22_208, 22_209],
    boss: { type: 1, bars: 1, hasTitle: true, scene: TOWN, x: 40, y: 66 },
  },
  {
    entry: 2010,
    name: '赤瞳狼后',
    look: 2008,
    level: 19,
    hp: 5600,
    attack: 22,
    drops: [GOLD, INGOTS, WOLF_SKIN, FIRE_STONE, LEATHER_BOOTS, 23_122, 25_181],
    boss: { type: 1, bars: 1, scene: FOREST, x: 34, y: 90, group: 1 },
  },
  {
    entry: 2011,
    name: '苍牙头狼',
    look: 2002,
    level: 16,
    hp: 4200,
    attack: 20,
    drops: [GOLD, WOLF_SKIN, FIRE_STONE, IRON_HELMET, 22_204, 23_123, 25_191],
    boss: { type: 1, bars: 1, scene: FOREST, x: 30, y: 82, group: 1 },
  },
  {
    entry: 2012,
    name: '碧鳞蛇王',
    look: 2005,
    level: 20,
    hp: 6400,
    attack: 22,
    drops: [GOLD, MANA_POTION, JADE, RUBY_RING, 22_205, 23_124, 25_201],
    boss: { type: 1, bars: 1, scene: FOREST, x: 12, y: 80, group: 2 },
  },
  {
    entry: 2013,
    name: '獠牙猪王',
    look: 2006,
    level: 22,
    hp: 7200,
    attack: 24,
    drops: [GOLD, SMALL_POTION, LAVA_BLADE, 22_206, 23_125, 25_211],
    boss: { type: 1, bars: 1, scene: FOREST, x: 16, y: 90, group: 2 },
  },
  {
    entry: 2014,
    name: '白骨统领',
    look: 2003,
    level: 30,
    hp: 11_000,
    attack: 34,
    drops: [INGOTS, LARGE_POTION, GILDED_ARMOUR, FIRE_STONE, 23_126],
    boss: { type: 2, bars: 3, scene: FOREST, x: 64, y: 14, group: 3 },
  },
  {
    entry: 2015,
    name: '噬魂巨魔',
    look: 2004,
    level: 32,
    hp: 13_000,
    attack: 38,
    drops: [INGOTS, FIRE_STONE, 23_127, 25_002],
    boss: { type: 2, bars: 3, scene: FOREST, x: 44, y: 12, group: 3 },
  },
  // Four bosses with branded shields. Each one drops the material for branded pieces, two pieces of the set 赤焰, and one
  // for the mount.
  ...(
    [
      { entry: 2021, name: '霜骨将军', look: 2003, x: 40, y: 42 },
      { entry: 2022, name: '寒渊巨魔', look: 2004, x: 36, y: 32 },
      { entry: 2023, name: '玄冰蛇皇', look: 2005, x: 44, y: 36 },
      { entry: 2024, name: '雪域狼尊', look: 2008, x: 34, y: 46 },
    ] as const
  ).map(({ entry, name, look, x, y }, i) => ({
    entry,
    name,
    look,
    level: 45 + i,
    hp: 26_000 + i * 2000,
    attack: 58,
    drops: [
      DIAMONDS,
      FLAME_BLADE,
      IRON + (i % 2),
      28_001,
      28_001,
      25_182 + i * 10,
      ...[3, 4].map((slot) => tierEntry(FLAMES, slot + i * 2)),
    ],
    boss: { type: 2, bars: 6, shield: i + 2, isProof: true, scene: FOREST, x, y, group: 2, place: i + 1 },
  })),
  // Beasts that players summon.
  { entry: 4019, name: '骷髅仆从', look: 2003, level: 10, hp: 300, attack: 12, drops: [] },
  { entry: 4135, name: '神兽', look: 2202, level: 20, hp: 900, attack: 26, drops: [] },
  ...rowsOf('creatures'),
];

/**
 * A creature whose `boss` is certain to be present. The type guard in the filter below gives its
 * result this type, so the tables can read `boss.scene` without a check. The compiler doesn't
 * verify the guard, so the filter must really test `boss`.
 */
interface Boss extends Creature {
  boss: NonNullable<Creature['boss']>;
}

/** The bosses that stand at fixed places of the maps. */
export const bosses = creatures.filter((creature): creature is Boss => creature.boss !== undefined);

/** Players below this level pay the entry fee for the forest. */
export const ENTRY_LEVEL = 10;
/** The entry fee, in gold. */
export const ENTRY_FEE = 500;
/** The kind of limit in `EnterMapLimit` that asks for gold. */
const GOLD_LIMIT = 20;

/** The text about the forest in the window of bosses, line by line. */
const FOREST_TALES = [
  '林缘狼群与密林凶兽，独行亦可一战',
  '荒冢骸王苏醒时，最好结伴同行',
  '焚天魔君盘踞西北，护盾须先击破',
  '四位霜将各守一宝，身死片刻即归',
]
  .map((tale) => `<font color='#d9c7a0'>${tale}</font>`)
  .join('<br>');

/** The colour of a monster's name, which shows how strong it is. */
function nameColorOf(level: number): number {
  // The higher limit has to be tested first, since a level above 20 is also above 12. Both limits
  // are exclusive: 碧鳞蛇王 at level 20 still gets 1, while 獠牙猪王 at 22 gets 4.
  if (level > 20) return 4;
  return level > 12 ? 1 : 0;
}

/** The frame of the health bar at the top of the screen; 0 for monsters without such a bar. */
function bloodOf(boss?: { type: number; bars: number }): number {
  // The caller passes `boss ?? lord`, so a creature with neither, such as 梅花鹿, arrives as
  // undefined and must leave before `bars` is read.
  if (!boss) return 0;
  // One bar gives frame 1 whatever the type is. With more bars the type decides: 狼王 has one bar
  // and gets 1, 白骨统领 has three and gets `frameOf(2)`.
  return boss.bars === 1 ? 1 : frameOf(boss.type);
}

/**
 * `CreatureSpawns` and `CreatureDropInfo` number their rows by the position in `bosses`, so a boss
 * inserted in the middle of `creatures` shifts the ids of all later ones in both. Each `[1, id]`
 * in `CreatureDropInfo` matches the row of `CreatureDropPackageInfo` with that `dropId`. The
 * latter is deduplicated across bosses, because several drop GOLD and would otherwise repeat its
 * row. A creature with a `lord` but no `boss` gets a `bloodId`, but no row in the tables made from
 * `bosses`.
 */
export const creatureTables = {
  CreatureProto: tableOfRecords(
    creatures.map(({ entry, name, look, level, boss, lord }) => ({
      entry,
      name,
      displayId: look,
      colorId: nameColorOf(level),
      level,
      atlasId: boss?.hasFootLight ? 100 : 0,
      antiZhanshaShow: boss?.isProof ? 1 : 0,
      bloodId: bloodOf(boss ?? lord),
      shield: boss?.shield ? [boss.shield] : [],
    })),
  ),
  BloodHigh: tableOfRecords(
    Object.entries(HEIGHTS).map(([look, height]) => ({ displayId: Number(look), topY: height })),
  ),
  CreatureSpawns: tableOfRecords(
    bosses.map(({ entry, boss }, i) => ({
      id: i + 1,
      entry,
      map: boss.scene,
      positionX: boss.x,
      positionY: boss.y,
      title: boss.hasTitle ? 1 : 0,
    })),
  ),
  Boss: tableOfRecords(
    bosses.map(({ entry, name, look, level, drops, boss }) => {
      // 狼王 has no `group` and falls back to 0, which means no tab below. Among the rows written
      // here, only the four shielded bosses built by `map` set `place`, from 1 to 4.
      const { group = 0, place = 1, shield, scene } = boss;
      // Groups count from 1, so 赤瞳狼后 with group 1 reads `groups[0]`, 林缘狼群. Group 0 reads index -1,
      // which is undefined, and ends with an empty title and caption. A shield skips the lookup,
      // because its group numbers belong to another tab: 霜骨将军 has group 2 and would otherwise be
      // titled 密林凶兽.
      const { title = '', caption = [] } = shield ? {} : (groups[group - 1] ?? {});
      // `tab` stays 0 without a group; otherwise a shield selects tab 2, as for 焚天魔君, and no
      // shield tab 1. The Set lists each drop once, in the order of its first mention: 焚天魔君 has
      // INGOTS twice in `drops`, but one entry here.
      return {
        id: entry,
        tab: group && (shield ? 2 : 1),
        subTab: group,
        subTab2: place,
        creatureId: entry,
        mapId: [scene],
        item: [...new Set(drops)].map((id) => [id, 1]),
        breatureRelation: [entry],
        name,
        listName: name,
        // From 3 on, the window shows that the boss has a branded shield.
        type: shield ? 3 : 1,
        level,
        mod: look,
        title,
        tabname: caption,
        bossFightXY: stanceIn(look),
        modleScale: scaleAmongBounties(look),
      };
    }),
  ),
  EnterMapLimit: table('id limitType limitValue limitType2 limitValue2 doubleLimit taskRestrict', [
    [FOREST, 0, 0, GOLD_LIMIT, ENTRY_FEE, 0, ''],
  ]),
  BossFightMap: table('id mapId sign name level type param text transId', [
    [FOREST, FOREST, 1, '迷雾林', `${ENTRY_LEVEL}级可入`, 1, ENTRY_LEVEL, FOREST_TALES, [2]],
  ]),
  CreatureDropInfo: tableOfRecords(
    bosses.map(({ entry, drops }, i) => ({
      id: i + 1,
      entryid: entry,
      dropId: [...new Set(drops)].map((id) => [1, id]),
      showNum: 1,
    })),
  ),
  CreatureDropPackageInfo: tableOfRecords(
    [...new Set(bosses.flatMap(({ drops }) => drops))].map((id) => ({ dropId: id, itemId: id })),
  ),
  GameObjectName: table('entry name displayId', [
    [501, '灵草', 501],
    [502, '宝箱', 502],
  ]),
};
