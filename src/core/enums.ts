/** Where the client is on its way, as `GConst.sceneStep` says. */
export enum SceneStep {
  Login = 0,
  CreateRole = 1,
  Loading = 2,
  Game = 3,
}

/** What the chat window opens for: words to one player, or an item to show. */
export enum ChatStart {
  Whisper = 1,
  Item = 3,
}

/** Kinds of money as costs name them. */
export enum MoneyType {
  GOLD = 0,
  VCOIN = 1,
}

/** How the own player moves. */
export enum MoveType {
  Walk = 1,
  Run = 2,
  Teleport = 3,
  Trans = 4,
  SendStone = 6,
}

/** The three jobs. */
export enum JobEnum {
  None = 0,
  Warrior = 1,
  Master = 2,
  Taoist = 3,
}

/** How a figure moves when it uses a skill. */
export enum SkillActEnum {
  Magic = 1,
  Cut = 2,
  No = 3,
}

/** Whom a skill is for. */
export enum SkillLockType {
  Against = 0,
  Friendly = 1,
  OnlyMe = 2,
  All = 3,
  MeAndPet = 6,
  Monster = 7,
  AgainstPlayer = 8,
  Active = 9,
}

/** States that keep an object from acting. */
export enum SKillStateEnum {
  noAttack = 0,
  noRun = 1,
  noWalk = 2,
  silence = 3,
  shield = 4,
  dizziness = 5,
  god = 6,
  morphology = 7,
  tieup = 8,
  guide = 9,
  flashAttack = 11,
  mabi = 12,
}

/** Floors of the scene, lowest first. */
export enum AssectFloorEnum {
  Bottom = 1,
  Item = 2,
  Avatar = 3,
  SkillEff = 4,
}

/** What a red point may depend on. */
export enum RedConditionType {
  item = 0,
  gold = 1,
  vcoin = 2,
  level = 3,
  day = 4,
}

/** Skills by how many they hit. */
export enum HarmSkill {
  Single = 1,
  Group = 2,
}

/** Skill groups that rules are about. */
export enum SkillGroupEnum {
  WarriorCiSha = 101,
  WarriorIceMoon = 111,
  WarriorFireFlame = 121,
  Warriorbarbarous = 131,
  WarriorBrokenSword = 141,
  WarriorSmitesShield = 151,
  WarriorKingKong = 161,
  WarriorBreakSky = 171,
  WarriorLion = 181,
  WarriorGod = 191,
  MasterThunder = 201,
  MasterIceRoar = 211,
  MasterFirePrairie = 221,
  // biome-ignore lint/suspicious/noDuplicateEnumValues: two names of one group
  MasterFirePrairieX = 221,
  MasterIceShadow = 231,
  MasterDestoryThunder = 241,
  MasterMantra = 251,
  MasterIceDragon = 261,
  MasterFlyFire = 271,
  MasterWindShadow = 281,
  MasterFireFinch = 291,
  TaoistFireRune = 301,
  TaoistGroupPoision = 311,
  TaoistCallTherion = 321,
  TaoistCallTiger = 331,
  TaoistGodProBody = 341,
  TaoistGroupCure = 351,
  TaoistWindBreak = 361,
  TaoistLockDemon = 371,
  TaoistCrazy = 381,
  TaoistExchange = 391,
  HeroMumboAngry = 3501,
  HeroVelmora = 3141,
  HeroKestrand = 3081,
  HeroMyBuddyMercy = 3061,
  HeroOneSmile = 3121,
}

/** Kinds of copies with a panel of their own. */
export enum CopyType {
  Unknown = 0,
  Experience = 1,
  GuildBoss = 2,
  Tower = 3,
  GuildWar = 4,
  BossHome = 5,
  WuShuangArr = 6,
  YaoShenBoss = 7,
  CrossGuaJi = 8,
  TeamTower = 9,
  DemonLand = 10,
  YaBiao = 11,
  Type12 = 12,
  MultiTreasure = 13,
  PersonalMap = 14,
  Treasury = 15,
  /** On the scene of `Tower`. */
  SkyTower = 16,
  FlagFight = 17,
  /** The last trial for a second job. */
  Mirrors = 18,
}

/** What the window of results tells of; these have numbers of their own. */
export enum CopyResultType {
  Experience = 1,
  GuildBoss = 2,
  SkyTower = 3,
  WuShuang = 4,
  TeamTower = 5,
  PersonalBoss = 8,
  WorldBoss = 9,
}

/** What the own player can be told to do, by action record or by link. */
export enum EnumPlayerAction {
  EXECUTE_ACTION_CLEAR = 'executeAction_clear',
  EXECUTE_MOVE_ONCE_MOUSE = 'execute_move_once_mouse',
  EXECUTE_ACTION_ATTACK_NULL = 'executeAction_attackNull',
  EXECUTE_MOVE_ONECE_DIR = 'execute_move_onece_dir',
  EXECUTE_ACTION_ATTACK_ONCE = 'executeAction_attackOnce',
  EXECUTE_ACTION_ATTACK_TRACE = 'executeAction_attackTrace',
  EXECUTE_ACTION_ATTACK_SKILL = 'executeAction_attackMagic',
  EXECUTE_ACTION_TRANSIT = 'executeAction_transit',
  EXECUTE_ACTION_PICK = 'executeAction_pick',
  TEXTLINK_TRACE_SCENE = 'task_track_link_scene',
  AUTO_FIND_PATH = 'auto_find_path',
  MOUSE_CLICK_TARGET_MOVE = 'mouse_click_target_move',
  TEXTLINK_TRACE_AUTOFIGHT = 'task_track_link_monster',
  TEXTLINK_MONSTER_AUTOFIGHT = 'textlink_monster_autofight',
  KILL_MONSTER_ENTRYID = 'kill_monster_entryid',
  AUTO_RAND_KILL_MONSTER = 'auto_rand_kill_monster',
  TEXTLINK_TRACE_NPC = 'task_track_link_npc',
  TEXTLINK_TRACE_BC = 'task_track_link_bc',
  TEXTLINK_TRACE_COLLECT = 'task_track_link_item',
  TEXTLINK_TRANSFER = 'transfer',
  EXECUTE_ACTION_SET_PATHS = 'EXECUTE_ACTION_SET_PATHS',
  TEXTLINK_TRACE_SHOP = 'LINK_NPC_SHOP',
  TEXTLINK_TRACE_STORE = 'LINK_NPC_STORE',
  NEWBIE_CARD = 'NEWBIE_CARD',
  operate = 'operate',
  send2666 = 'send2666',
  GUIDE_TASK_LINK = 'guide_task_link',
}
