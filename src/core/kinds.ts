/** Facing, clockwise from the top of the screen. */
export enum Direction {
  top = 0,
  rightTop = 1,
  right = 2,
  rightBottom = 3,
  bottom = 4,
  leftBottom = 5,
  left = 6,
  leftTop = 7,
}

/** Only five directions are drawn; those on the left are the mirrored right. */
export const drawnDirection = (direction: Direction): Direction =>
  direction > Direction.bottom ? 8 - direction : direction;

/** What stands on the map, as the server names it. */
export enum AnimaType {
  Player = 0,
  Monster = 1,
  Effect = 2,
  MagicMonster = 3,
  Pet = 4,
  Skill = 5,
  Port = 7,
  NPC = 9,
  ITEM = 10,
  IMG = 11,
  Collection = 12,
  SceneHero = 13,
}

/** What a figure can be asked to do; records keep the same numbers. */
export enum StateInputType {
  idle = 0,
  walk = 1,
  run = 2,
  attack = 3,
  getgood = 4,
  magic = 5,
  stuck = 6,
  dead = 7,
  attackOver = 8,
}

/** Letters of the actions in the names of sheets. */
export enum EntityAction {
  IDLE = 's',
  ATTACK = 'a',
  CAST = 'c',
  WALK = 'w',
  RUN = 'r',
  DIE = 'd',
  STUCK = 'h',
}

/** What a layer shows: it decides in which folder its sheets lie. */
export enum RenderType {
  player = 'P',
  monster = 'M',
  hero = 'hero',
  npc = 'Npc',
  port = 'port',
  pet = 'pet',
  other = 'other',
  map = 'Map',
  actCterMnager = 'acm',
  showPlayer = 'splayer',
  showWeapon = 'sweapon',
  showShield = 'showShield',
  showHat = 'showHat',
  weapon = 'weapon',
  shield = 'shield',
  hat = 'hat',
  skill = 'skill',
  eff = 'eff',
  shadow = 'shadow',
}

/** Folders of the effects that are named by a number, and the ways in which windows draw figures. */
export enum MovieUIType {
  SkillUI = 'skill',
  EffUI = 'uieff',
  SceneEff = 'effect',
  Showc = 'showc',
  PlayerUI = 'PlayerUI',
  PlayerScene = 'PlayerScene',
  MonsterUI = 'MonsterUI',
  PetUI = 'petUI',
  Title = 'title',
  Showa = 'showa',
  ShowCS = 'npc',
  Buff = 'buff',
}

/** The parts of a skill's effect, in the order in which they show. */
export enum SkillStage {
  start = 1,
  fly = 2,
  target = 3,
  holdOn = 4,
}

/** Layers of a drawn character, deepest first. */
export enum CharMcOrder {
  BODY = 1,
  WEAPON = 2,
  SHIELD = 3,
  SOUL = 4,
}

/** Ways in which a table may be written. */
export enum Config2 {
  CSV = 0,
  JSON = 1,
}

/** Folders below the resource root. */
export const ResPathConst = {
  RES_ATLAS: 'atlas/',
  RES_ATLAS_BODY: 'atlas/body/',
  RES_ATLAS_EFFECT: 'atlas/effect/',
  RES_ATLAS_MONSTER: 'atlas/monster/',
  RES_ATLAS_NPC: 'atlas/npc/',
  RES_ATLAS_SCENE_EFF: 'atlas/sceneeffect/',
  RES_ATLAS_SHOWC: 'atlas/showc/',
  RES_ATLAS_SHOWH: 'atlas/showh/',
  RES_ATLAS_SHOWS: 'atlas/shows/',
  RES_ATLAS_SHOWW: 'atlas/showw/',
  RES_ATLAS_SKILL: 'atlas/skill/',
  RES_ATLAS_WEAPON: 'atlas/weapon/',
  RES_ATLAS_WING: 'atlas/wing/',
  RES_ATLAS_SHIELD: 'atlas/shield/',
  RES_ATLAS_HAT: 'atlas/hat/',
  RES_CONF: 'config/',
  RES_IMAGE: 'image/',
  RES_IMAGE_TITLE_PLAYER: 'image/title/player/',
  RES_IMAGE_TITLE_NPC: 'image/title/npc/',
  RES_IMAGE_TITLE_MONSTER: 'image/title/monster/',
  RES_SCENE: 'scene/',
  RES_SOUND: 'sound/',
  RES_EFFECT_TITLE_PLAYER: 'atlas/title/',
  RES_ATKAS_A: 'atlas/showa/',
  RES_ATKAS_GHOST: 'atlas/ghost/',
  RES_ATKAS_GHOST_SHOW: 'atlas/showg/',
} as const;
