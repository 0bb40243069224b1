/**
 * The attributes, in the order in which tips list them:
 * - the column that the attribute has in all tables, and its name
 * - 1 if it is a special attribute
 * - 1 if its value is a percentage
 * - how much one point adds to the battle power
 */
export const attributes: readonly [
  column: string,
  name: string,
  special: number,
  isPer2: number,
  value: number,
][] = [
  ['minAttack', '攻击下限', 0, 0, 2],
  ['maxAttack', '攻击', 0, 0, 2],
  ['minMagicAttack', '魔法下限', 0, 0, 2],
  ['maxMagicAttack', '魔攻', 0, 0, 2],
  ['minTao', '道术下限', 0, 0, 2],
  ['maxTao', '道术', 0, 0, 2],
  ['minDefence', '物防下限', 0, 0, 2],
  ['maxDefence', '物防', 0, 0, 2],
  ['minMagicDefence', '魔防下限', 0, 0, 2],
  ['maxMagicDefence', '魔防', 0, 0, 2],
  ['hp', '生命', 0, 0, 0.2],
  ['crit', '暴击率', 0, 1, 1],
  ['critHurt', '暴击伤害', 0, 1, 1],
  ['luck', '幸运', 0, 0, 50],
  ['attackSpeed', '攻速', 0, 1, 0.2],
  ['monsterDamageAdd', '对怪增伤', 1, 1, 1],
  ['zhansha', '攻击生命低于{0}%的敌人时有几率将其斩杀', 1, 1, 1],
  ['monsterDamageDec', '怪物减伤', 1, 1, 1],
  ['defenceAdd', '物防加成', 0, 1, 1],
  ['magicDefenceAdd', '魔防加成', 0, 1, 1],
];

/** The columns with the highest attack of warriors, mages and taoists. */
const ATTACKS = ['', 'maxAttack', 'maxMagicAttack', 'maxTao'];
/** The battle power for each point of the attack of the player's own job. The other attacks add nothing. */
const ATTACK_WORTH = 20;

/** The battle power that attributes give to a player of this job. `get` returns the value of a column. */
export function powerFrom(job: number, get: (column: string) => number): number {
  let power = get(ATTACKS[job]) * ATTACK_WORTH;
  for (const [column, , , , worth] of attributes) {
    if (!/Attack$|Tao$/.test(column)) power += get(column) * worth;
  }
  return power;
}
