import { pets } from '../../content/features/pets';
import type { Point } from '../../content/maps/plan';
import { companions } from '../../content/tables/companions';
import { bosses, creatures } from '../../content/tables/creatures';
import { FOREST, meetingPlaces, TOWN } from '../../content/tables/world';
import type { Looks } from '../base/records';
import { hero, Kind, monster, type NewThing, pet, type Thing } from '../base/things';

/** Names of the first computer players. */
const NAMES =
  '云游客 青锋 听雨 石敢当 阿蛮 白露 孤舟 长风 小满 铁山 南星 半夏 松烟 拾荒人 夜行者 老酒 山鬼 折柳 归燕 寒江 木鱼 流萤 半山 晚舟 问剑 墨染 朝歌 知秋'.split(
    ' ',
  );
/** The other computer players get a family name and a given name: more than five hundred combinations. */
const FAMILIES = [...'赵钱孙李周吴郑王冯陈卫蒋沈韩杨朱秦许何吕施张孔'];
const GIVEN =
  '云山 长庚 子墨 若水 怀瑾 清秋 逸之 伯言 景行 小楼 思远 无咎 望舒 明夷 含章 秋白 临渊 照夜 守拙 九歌 初晴 飞白 故园'.split(
    ' ',
  );
const nameOf = (i: number): string =>
  NAMES[i] ??
  `${FAMILIES[i % FAMILIES.length]}${GIVEN[(i + Math.floor(i / FAMILIES.length)) % GIVEN.length]}`;

/** Computer players who fight in the forest. */
const HUNTERS = ['猎影', '断弦', '白鹿', '青衫客', '火舞'];
/** The places where they fight, as x and y. */
const CAMPS = [
  [57, 73],
  [50, 68],
  [43, 57],
  [60, 40],
  [34, 44],
];
/** Levels of the strongest computer players, by their number. */
const VETERANS: Record<number, number> = { 1: 74, 2: 71, 5: 88, 11: 80, 17: 92, 23: 76 };
/** Guilds of the computer players, by id; an empty name for those without a guild. */
const GUILDS = ['', '雾岭盟', '', '听雪楼', '', '铁血堂'];

/**
 * Titles, mounts and other looks. Each list is repeated over all computer players; its zeros leave most of them without
 * that look.
 */
const RARE_LOOKS: Record<string, readonly number[]> = {
  titleId: [0, 301, 0, 0, 0, 0, 0, 302, 0, 0, 0, 304, 0, 0, 0, 0, 303, 0, 0],
  viplevel: [0, 3, 0, 0, 0, 6, 0, 0, 9, 0, 1],
  meritorious: [0, 0, 12, 0, 0, 0, 28, 0, 0, 0, 0, 41, 0],
  mount: [0, 0, 0, 0, 2101, 0, 0, 0, 0, 0, 0, 2102],
  cardid: [0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 0, 0, 1],
  dragonid: [0, 0, 0, 0, 0, 0, 0, 0, 0, 6001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6002],
  shieldid: [320_001, 0, 0, 320_002, 0, 0, 0, 0, 0],
  hatid: [0, 0, 0, 0, 0, 0, 0, 0, 4001, 0, 0, 0, 0, 0, 0, 0, 0, 4002],
  job_blend: [0, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 0, 0, 1, 0, 0],
  sardo: [0, 0, 0, 0, 0, 0, 0, 0, 0, 1],
  color: [0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2],
};

const looksOfNumber = (i: number): Partial<Looks> =>
  Object.fromEntries(Object.entries(RARE_LOOKS).map(([key, values]) => [key, values[i % values.length]]));

/** Describes a computer player of the town. The number decides on his name, profession, level and looks. */
export function townsman(i: number, at: Point = meetingPlaces[i % meetingPlaces.length]): NewThing {
  const job = (i % 3) + 1;
  const sex = (Math.floor(i / 3) % 2) + 1;
  const guild = i % GUILDS.length;
  // The bodies of women have numbers that are ten higher.
  const ordinaryBody = 1000 + job + (sex === 2 ? 10 : 0);
  const specialBody = [1004, 1005, 1006][Math.floor(i / 4) % 3];
  return {
    kind: Kind.Player,
    scene: TOWN,
    home: { ...at, reach: 2 },
    name: nameOf(i),
    job,
    sex,
    clothtid: i % 4 === 3 ? specialBody : ordinaryBody,
    swordid: i % 7 === 6 ? 310_015 : 310_010 + job,
    level: VETERANS[i] ?? 10 + i * 2,
    hp: 500 + i * 40,
    faction: GUILDS[guild],
    guildid: guild,
    mind: 'stroll',
    ...looksOfNumber(i),
  };
}

type Add = (one: NewThing) => Thing;

/** Puts the computer players, their followers and the monsters on the maps when the server starts. */
export function populate(add: Add): void {
  addTownsmen(add);
  addMonsters(add);
  addHunters(add);
  for (const creature of bosses) {
    const { scene, x, y } = creature.boss;
    add(monster(creature, scene, { x, y, reach: 3 }));
  }
}

/** Adds the computer players of the town. Some of them have a pet or a companion. */
function addTownsmen(add: Add): void {
  const people = NAMES.map((_name, i) => add(townsman(i)));
  for (const [i, { name, look }] of pets.entries()) {
    for (const owner of [1 + i * 5, 12 + i * 7]) add(pet(people[owner], name, look));
  }
  for (const [i, companion] of companions.slice(0, 2).entries())
    add(hero(people[3 + i * 6], companion, i + 2));
}

/** Adds the ordinary monsters. In the forest, the stronger ones live farther from the entrance. */
function addMonsters(add: Add): void {
  const [deer, wolf, boar, snake, skeleton, ogre] = creatures;
  for (let i = 0; i < 46; i++) add(monster([deer, wolf, boar][i % 3], TOWN, { x: 46, y: 72, reach: 32 }));
  for (let i = 0; i < 30; i++) add(monster([snake, wolf, snake][i % 3], FOREST, { x: 52, y: 70, reach: 14 }));
  for (let i = 0; i < 14; i++) add(monster(skeleton, FOREST, { x: 62, y: 34, reach: 12 }));
  for (let i = 0; i < 10; i++) add(monster(ogre, FOREST, { x: 30, y: 38, reach: 18 }));
}

function addHunters(add: Add): void {
  for (const [i, [x, y]] of CAMPS.entries()) {
    const home = { x, y, reach: 10 };
    add({
      ...townsman(i + 20),
      level: 24 + i * 3,
      hp: 2400,
      name: HUNTERS[i],
      scene: FOREST,
      home,
      mount: 0,
      mind: 'adventure',
    });
  }
}
