/**
 * Special abilities that equipment, souls and cards give to a player, with the text about each one. The values of an
 * ability are added up like those of an attribute. They are percentages, in hundredths of a percent.
 */
export const powers = {
  crit: '暴击率提高{0}%',
  monsterDamageAdd: '对怪物伤害提高{0}%',
  monsterDamageDec: '受到怪物的伤害降低{0}%',
  hpAdd: '生命上限提高{0}%',
  speedAdd: '移动速度提高{0}%',
  paralysis: '攻击时有{0}%几率使目标无法动弹（领主除外）',
  bossDamageAdd: '对领主的伤害提高{0}%',
  finishing: '对残血敌人的伤害提高{0}%',
  doubling: '攻击时有{0}%的几率造成双倍伤害',
  thunder: '攻击时有{0}%几率引动天雷，追加一次重击',
  suck: '造成伤害的{0}%转为生命',
  harvest: '击败怪物后恢复{0}%生命',
  fortune: '击败领主时，有{0}%几率多得一件珍宝',
  lastStand: '受到致命一击时，有{0}%几率保留一丝生命',
  farDamageDec: '受到的远程伤害降低{0}%',
  block: '有{0}%的几率格挡一次攻击',
  damageReflex: '受到的法术伤害有{0}%反弹给敌人',
  mending: '生命低于30%时，每秒恢复{0}%生命',
} as const;

export type Power = keyof typeof powers;
/** An ability and its value. */
export type Gain = readonly [power: Power, value: number];

/** The text about an ability, with its value in percent. */
export const powerText = ([power, value]: Gain): string => powers[power].replace('{0}', `${value / 100}`);
