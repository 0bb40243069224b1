import { Logger } from '../../core/Logger';

type Fields = Record<string, unknown>;

/**
 * The data of a player: name, look, level, attributes and money. `RoleModel.ins().info` holds that of the own player;
 * `setDetail` fills that of others. The fields are named like the server's, but in lower case.
 */
export class RoleVo {
  id = 0;
  name = '';
  partnername = '';
  /** Id of the map on which the player is. */
  sceneid = 0;
  /** The cell of the map on which he stands. */
  x = 0;
  y = 0;
  // Ids of the looks of his clothes, weapon, shield, hat and dragon.
  clothtid = 0;
  swordid = 0;
  shieldid = 0;
  hatid = 0;
  dragonid = 0;
  /** For other players: 1 if the server has sent their attributes, too. */
  ison = 0;
  pk = 0;
  /** 1 while the player leads a team. */
  group = 0;
  /** Id of the player's team; 0 for none. Use `groupid` instead, which logs each change. */
  _groupid = 0;
  title = 0;
  /** A value of `JobEnum`; 0 until the server has sent it. */
  job = 0;
  /** The second job, which the player has merged with his first one; 0 for none. */
  job_blend = 0;
  /** 0 until the server has sent it. */
  sex = 0;
  level = 0;
  exp = 0;
  needexp = 0;
  /** The reincarnation level. */
  zslevel = 0;
  /** The name of the guild. */
  faction = '';
  /** 0 if the player has no guild. */
  guildid = 0;
  /** The level of the guild. */
  factionlevel = 0;
  /** The player's post in the guild. */
  guildrank = 0;
  hp = 0;
  maxhp = 0;
  mp = 0;
  maxmp = 0;
  /** The inner force, a third kind of energy besides health and mana. */
  inter = 0;
  maxinter = 0;
  minattack = 0;
  maxattack = 0;
  minmagicattack = 0;
  maxmagicattack = 0;
  mintao = 0;
  maxtao = 0;
  mindefence = 0;
  maxdefence = 0;
  minmagicdefence = 0;
  maxmagicdefence = 0;
  // Attributes for fights. Percentages are in hundredths of a percent.
  hit = 0;
  hitProb = 0;
  dodge = 0;
  dodgeProb = 0;
  attackadd = 0;
  magicattackadd = 0;
  taoattackadd = 0;
  magicdefenceadd = 0;
  defenceadd = 0;
  hpadd = 0;
  manaadd = 0;
  crit = 0;
  anticrit = 0;
  critadd = 0;
  crithurt = 0;
  anticrithurt = 0;
  hprecover = 0;
  manarecover = 0;
  interrecover = 0;
  damageadd = 0;
  damagedec = 0;
  interreduce = 0;
  playerdamageadd = 0;
  playerdamagedec = 0;
  monsterdamageadd = 0;
  monsterdamagedec = 0;
  defenceignore = 0;
  magicdefenceignore = 0;
  antidefenceignore = 0;
  antimagicdefenceignore = 0;
  suck = 0;
  antisuck = 0;
  attackspeed = 0;
  luck = 0;
  damagereflex = 0;
  antidamagereflex = 0;
  light = 0;
  antilight = 0;
  dark = 0;
  antidark = 0;
  fire = 0;
  antifire = 0;
  ice = 0;
  antiice = 0;
  movespeed = 450;
  speedadd = 0;
  speedsub = 0;
  expadd = 0;
  paralysis = 0;
  antiparalysis = 0;
  monsterloot = 0;
  antiloot = 0;
  gold = 0;
  ingot = 0;
  bind_ingot = 0;
  diamond = 0;
  serverId = 0;
  /** The player's membership level on the publisher's platform. */
  sardo = 0;
  cut = 0;
  dayloginingold = 0;
  loginingoldday = 0;
  vipallcharge = 0;
  viplevel = 0;
  vipchargelevel = 0;
  /** The battle power. */
  power = 0;
  effectstr = '';
  protpass = 0;
  itempass = 0;
  yvlevel = 0;
  isyearvip = 0;
  redbagNoticeday = 0;
  privilegelevel = 0;
  invisibleLevel = 0;
  loginday = 0;
  killbossnum = 0;
  strengnum = 0;
  bosspoint = 0;
  fationContributionCoinNum = 0;
  fationContributionMoneyNum = 0;
  strengThenNum = 0;
  attackMaxNum = 0;
  recycleBoxItem: number[] = [];
  recycleBoxNum: number[] = [];
  rewardSituation = 0;
  privilegeArr: number[] = [];
  /** True until the server has sent all data for the first time. Until then, nothing counts as gained. */
  isinit = true;
  _VipInfo: unknown = null;
  /** How often the player can still enter a contest between servers for free. */
  qxzbLessfreetimes = 0;
  /** How often the player has left a guild. */
  exitguildnum = 0;
  /** Id of the worn card, which changes the player's look. */
  cardid = 0;
  /** The number of updates that have raised attributes. The first one isn't shown to the player. */
  isTheFist = 0;
  unparalleled = 0;
  maxcutattack = 0;
  mincutattack = 0;

  get groupid(): number {
    return this._groupid;
  }

  set groupid(value: number) {
    Logger.info('RoVo.groupid', value);
    if (value === 0 && this._groupid !== 0) Logger.info('RoVo.groupid change', value);
    this._groupid = value;
  }

  /**
   * Stores a value that the server has sent for the own player. The field has the name of the key in lower case. Fields
   * with capital letters can't be filled by the server. Returns the value that the field had before; `null` if there is
   * no such field.
   */
  store(key: string, value: unknown): { before: unknown } | null {
    const field = key.toLowerCase();
    if (!Object.hasOwn(this, field)) return null;
    const fields = this as unknown as Fields;
    const before = fields[field];
    fields[field] = value;
    return { before };
  }

  /** Stores the data of another player. The fields have the names of the keys in lower case. */
  setDetail(detail: Fields): void {
    this.ison = detail.MaxHP ? 1 : 0;
    const fields = this as unknown as Fields;
    for (const [key, value] of Object.entries(detail)) {
      const field = key.toLowerCase();
      // Methods of this class must not be overwritten.
      if (field !== '__proto__' && typeof fields[field] !== 'function') fields[field] = value;
    }
  }
}
