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

/** Folders of the sheets, below the resource root. */
export const ResPathConst = {
  RES_ATLAS_BODY: 'atlas/body/',
  RES_ATLAS_EFFECT: 'atlas/effect/',
  RES_ATLAS_MONSTER: 'atlas/monster/',
  RES_ATLAS_NPC: 'atlas/npc/',
  RES_ATLAS_WEAPON: 'atlas/weapon/',
} as const;
