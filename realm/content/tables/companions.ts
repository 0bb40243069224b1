import { table } from './table';

/** Companions by the row of their table; quality 3 is the highest. */
export const companions = [
  { id: 14001, name: '凤鸣', quality: 3, look: 3001, weapon: 310_013, skill: 3061 },
  { id: 14002, name: '玄甲', quality: 2, look: 3002, weapon: 310_014, skill: 3081 },
];

/** Slots in which talismans become things: open by level (0), turn (1), for ingots (2), by rank (3) or privilege (4). */
export const summonSlots = [
  { slot: 1, kind: 0, value: 1 },
  { slot: 2, kind: 0, value: 20 },
  { slot: 3, kind: 2, value: 100 },
  { slot: 4, kind: 2, value: 300 },
  { slot: 5, kind: 1, value: 2 },
  { slot: 6, kind: 4, value: 1 },
];

export const companionTables = {
  HeroInfo: table(
    'index name quality quality2 signs order skill show loginEffect icon heroModel weapon maxStar positionDes',
    companions.map(({ id, name, quality, look, weapon, skill }, i) => [
      id,
      name,
      quality,
      quality,
      i + 1,
      i + 1,
      skill,
      1,
      601,
      look,
      look,
      weapon,
      5,
      '',
    ]),
  ),
  HeroStar: table(
    'key skill skillLevel skill2 skillLevel2 grow cost heroModel signs heroSkillName',
    companions.flatMap(({ id, name, look, skill }) =>
      [0, 1, 2, 3, 4, 5].map((star) => [
        id * 100 + star,
        skill,
        star + 1,
        0,
        0,
        10_000 + star * 1500,
        [[12_002, star + 1]],
        look,
        1,
        name,
      ]),
    ),
  ),
  HeroPosition: table('index type open change item', [
    [1, 0, [0, 1], 10_000, []],
    [2, 1, [0, 40], 8000, []],
    [3, 2, [0, 60], 6000, []],
  ]),
  HuanshenPosition: table(
    'index open',
    summonSlots.map(({ slot, kind, value }) => [slot, [kind, value]]),
  ),
  JiangChi: table('id item', [[1, 12_002]]),
  // Soul cards: the lights that always go round their bearer, and the figure that shows from time to time.
  SoulLevel: table(
    'id soul soulLevel cost1 cost2 soulName ghostId changeId attackSpeed',
    [1, 2, 3].flatMap((soul) =>
      [1, 2].map((level) => [
        soul * 100 + level,
        soul,
        level,
        [12_001, level],
        level * 1000,
        ['炎魂', '冰魂', '风魂'][soul - 1],
        5000 + soul,
        5010 + soul,
        soul === 3 ? level * 100 : 0,
      ]),
    ),
  ),
};
