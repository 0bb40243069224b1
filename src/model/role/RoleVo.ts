import { Logger } from '../../core/Logger';

type Fields = Record<string, unknown>;

/**
 * The record of one character: identity, look, level, attributes and money.
 * The own role's is `RoleModel.ins().info`; other players' are filled by `setDetail`.
 * Field names are those of the server's records in lower case.
 */
export class RoleVo {
  id = 0;
  name = '';
  partnername = '';
  /** Map and cell where the role stands. */
  sceneid = 0;
  x = 0;
  y = 0;
  /** Look ids of the figure's layers. */
  clothtid = 0;
  swordid = 0;
  shieldid = 0;
  hatid = 0;
  dragonid = 0;
  /** Other players only: 1 when their record came with its attributes. */
  ison = 0;
  pk = 0;
  /** 1 while the role leads a team. */
  group = 0;
  _groupid = 0;
  title = 0;
  /** A `JobEnum` value; 0 until the first record. */
  job = 0;
  /** The merged job. */
  job_blend = 0;
  sex = 0;
  level = 0;
  exp = 0;
  needexp = 0;
  /** Turn level. */
  zslevel = 0;
  /** Guild name. */
  faction = '';
  guildid = 0;
  factionlevel = 0;
  guildrank = 0;
  hp = 0;
  maxhp = 0;
  mp = 0;
  maxmp = 0;
  /** Inner force. */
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
  /** Combat attributes; percentages are hundredths of a percent. */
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
  /** Membership level of a publisher platform. */
  sardo = 0;
  cut = 0;
  dayloginingold = 0;
  loginingoldday = 0;
  vipallcharge = 0;
  viplevel = 0;
  vipchargelevel = 0;
  /** Battle power. */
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
  /** True until the first whole record has been applied: what it brings is no gain. */
  isinit = true;
  _VipInfo: unknown = null;
  /** Free entries left of a cross-server contest. */
  qxzbLessfreetimes = 0;
  /** How often the role has left a guild. */
  exitguildnum = 0;
  /** The worn soul skin. */
  cardid = 0;
  /** Updates that brought attribute gains; the first one isn't shown. */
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
   * Stores a value that the server sent for the own role. Keys match in any letter case, but only
   * fields whose own name has no capitals are the server's to fill.
   * @returns what the field held, or nothing when the record has no such field.
   */
  store(key: string, value: unknown): { before: unknown } | null {
    const field = key.toLowerCase();
    if (!Object.hasOwn(this, field)) return null;
    const fields = this as unknown as Fields;
    const before = fields[field];
    fields[field] = value;
    return { before };
  }

  /** Fills another player's record; keys in any letter case. */
  setDetail(detail: Fields): void {
    this.ison = detail.MaxHP ? 1 : 0;
    const fields = this as unknown as Fields;
    for (const [key, value] of Object.entries(detail)) {
      const field = key.toLowerCase();
      if (field !== '__proto__' && typeof fields[field] !== 'function') fields[field] = value;
    }
  }
}
