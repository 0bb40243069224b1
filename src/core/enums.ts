/** The steps on the way into the game. `GConst.sceneStep` has the current one. */
export enum SceneStep {
  Login = 0,
  CreateRole = 1,
  Loading = 2,
  Game = 3,
}

/** Why the chat window is opened. It is the first value of the data with which the window opens. */
export enum ChatStart {
  /** The player wants to write to one other player. */
  Whisper = 1,
  /** The player wants to show an item to others. */
  Item = 3,
}

/** Kinds of money. */
export enum MoneyType {
  /** Gold coins. */
  GOLD = 0,
  /** Ingots. */
  VCOIN = 1,
}

/** How the player gets to another cell. */
export enum MoveType {
  Walk = 1,
  Run = 2,
  Teleport = 3,
  Trans = 4,
  SendStone = 6,
}

/** The jobs of players. */
export enum JobEnum {
  None = 0,
  Warrior = 1,
  /** Mage. */
  Master = 2,
  Taoist = 3,
}

/** The animation with which a character uses a skill. */
export enum SkillActEnum {
  /** The character casts a spell. */
  Magic = 1,
  /** The character strikes with his weapon. */
  Cut = 2,
  No = 3,
}

/** The targets that a skill may have. */
export enum SkillLockType {
  /** Enemies. */
  Against = 0,
  Friendly = 1,
  OnlyMe = 2,
  All = 3,
  MeAndPet = 6,
  Monster = 7,
  AgainstPlayer = 8,
  Active = 9,
}

/** Effects of skills that change what a character can do. */
export enum SKillStateEnum {
  noAttack = 0,
  noRun = 1,
  noWalk = 2,
  silence = 3,
  shield = 4,
  dizziness = 5,
  god = 6,
  /** The character is turned into something else. */
  morphology = 7,
  tieup = 8,
  guide = 9,
  flashAttack = 11,
  /** The character is paralysed. */
  mabi = 12,
}

/** The layers in which the objects of a map are drawn, from the lowest to the highest. */
export enum AssectFloorEnum {
  Bottom = 1,
  Item = 2,
  Avatar = 3,
  SkillEff = 4,
}

/** What a red dot may depend on. */
export enum RedConditionType {
  item = 0,
  gold = 1,
  /** Ingots. */
  vcoin = 2,
  level = 3,
  /** Days since the server was opened. */
  day = 4,
}

/** Whether a skill hits one target or a group. */
export enum HarmSkill {
  Single = 1,
  Group = 2,
}

/** The groups of skills that the code knows. A group contains all levels of a skill. */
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

/** Kinds of dungeons. Each one has its own panel in the main window. */
export enum CopyType {
  Unknown = 0,
  Experience = 1,
  GuildBoss = 2,
  /** The secret realm of the companions. */
  Tower = 3,
  /** The guild siege. */
  GuildWar = 4,
  BossHome = 5,
  /** The peerless tower. */
  WuShuangArr = 6,
  /** The demon gods. */
  YaoShenBoss = 7,
  /** Maps on which players of several servers fight automatically. */
  CrossGuaJi = 8,
  TeamTower = 9,
  /** The chasm activity. */
  DemonLand = 10,
  /** The escort of a cart. */
  YaBiao = 11,
  /** The loot maps. */
  Type12 = 12,
  /** The illusion realm. */
  MultiTreasure = 13,
  /** The player fights against a boss alone. */
  PersonalMap = 14,
  Treasury = 15,
  /** The sky tower. It uses the same map as `Tower`. */
  SkyTower = 16,
  FlagFight = 17,
  /** The last trial for a second job. */
  Mirrors = 18,
}

/** The kinds of results that the result window of a dungeon can show. These numbers differ from those of `CopyType`. */
export enum CopyResultType {
  Experience = 1,
  GuildBoss = 2,
  SkyTower = 3,
  WuShuang = 4,
  TeamTower = 5,
  PersonalBoss = 8,
  WorldBoss = 9,
}

/** Names of the actions of the player's character, and the first words of links in texts. */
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
