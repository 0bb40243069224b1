/** The number of a pair of jobs: 12 for a warrior who has learned from mages. */
export const pairOf = (job: number, second: number): number => 10 * job + second;
/** The id of the skill for a pair of jobs. */
export const pairSkillOf = (pair: number): number => 4001 + 10 * pair;
/** The id of its awakened form. */
export const awakenedSkillOf = (pair: number): number => 1000 + pairSkillOf(pair);

const POISON = 1;
const SLOW = 3;

/** The skill for each pair of jobs. The range is that of the first job. */
const PAIRS = [
  { job: 12, name: '雷霆剑', awakened: '九霄雷霆剑', text: '剑引天雷，劈向四周', range: 2, buffId: SLOW },
  { job: 13, name: '噬毒剑', awakened: '万毒噬魂剑', text: '淬毒的剑气扫过四周', range: 2, buffId: POISON },
  { job: 21, name: '霜刃', awakened: '千重霜刃', text: '凝冰为刃，削向一片敌人', range: 8, buffId: SLOW },
  { job: 23, name: '幽焰咒', awakened: '九幽焰咒', text: '带毒的幽焰烧向一片敌人', range: 8, buffId: POISON },
  { job: 31, name: '镇岳符', awakened: '五岳镇魔符', text: '灵符化作山石砸落', range: 8, buffId: SLOW },
  { job: 32, name: '雷火符', awakened: '天罚雷火符', text: '灵符招来雷火与毒烟', range: 8, buffId: POISON },
];

/** The skills that players get with their second job. The awakened form replaces a skill that has its highest level. */
export const pairSkills = PAIRS.flatMap(({ job, name, awakened, text, range, buffId }) => {
  const common = { job, index: 8, cd: 12_000, range, buffId, actType: range > 2 ? 1 : 0, needLevel: 15 };
  const id = pairSkillOf(job);
  return [
    { ...common, id, name, effectRange: 2, dec: `${text}，伤害提高{0}%；升到3级即可觉醒` },
    {
      ...common,
      id: awakenedSkillOf(job),
      name: awakened,
      effectRange: 3,
      awakens: id,
      dec: `${text}，范围更大，伤害提高{0}%`,
    },
  ];
});
