/** The directions in which a character can look, clockwise from the top of the screen. */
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

/** Returns the direction whose pictures are used. Pictures exist for the right side; the left side mirrors them. */
export const drawnDirection = (direction: Direction): Direction =>
  direction > Direction.bottom ? 8 - direction : direction;

/** Kinds of objects on a map. The server uses the same numbers. */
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

/** What a character on the map does. */
export enum StateInputType {
  idle = 0,
  walk = 1,
  run = 2,
  attack = 3,
  /** Picks up a drop. */
  getgood = 4,
  /** Uses a skill. */
  magic = 5,
  /** Was hit, and can't act for a moment. */
  stuck = 6,
  dead = 7,
  attackOver = 8,
}

/** The letters that stand for actions in the names of sprite sheets. */
export enum EntityAction {
  IDLE = 's',
  ATTACK = 'a',
  CAST = 'c',
  WALK = 'w',
  RUN = 'r',
  DIE = 'd',
  STUCK = 'h',
}

/** What a layer of an animation shows. The folder of its sprite sheets depends on it. */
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

/** Kinds of animations: folders of effects, and ways to draw a character in a window. */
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

/** The parts of a skill's effect, in the order in which they are played. */
export enum SkillStage {
  start = 1,
  fly = 2,
  target = 3,
  holdOn = 4,
}

/** The layers of a character's picture, from back to front. */
export enum CharMcOrder {
  BODY = 1,
  WEAPON = 2,
  SHIELD = 3,
  SOUL = 4,
}

/** File formats of tables. */
export enum Config2 {
  CSV = 0,
  JSON = 1,
}

/** Folders of the resource tree. */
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
