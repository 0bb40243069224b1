const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** Scenes that features know by number: keys of the table `WorldMapInfo`. */
export const sceneIds = {
  /** The main city; leaving a copy leads back here. */
  SCENE_MAIN_CITY: 12,
  /** The outer map of the guild siege. */
  SCENE_GC_W: 13,
  /** The inner map of the guild siege. */
  SCENE_GC_N: 88,
  /** The cross-server main map. */
  crossSerMapId: 15,
  /** An activity map whose side panel opens on page 1. */
  SCENE_ACTIVITY4_TREASURE: 51,
  /** The earlier PK loot map. */
  SCENE_AGO_LOOT_MAP: 87,
  /** The gathering map of the tower for teams. */
  SCENE_TEAM_TOWER_JIJIE: 89,
  /** The gathering map of the cross-server match. */
  kfmatchJijieSceneid: 97,
  /** The palace map of the cross-server match. */
  kfmatchHuanggongSceneid: 98,
  /** The imperial-city map of the cross-server match. */
  kfmatchHuangchengSceneid: 99,
  /** The PK loot map. */
  SCENE_LOOT_MAP: 160,
  /** The guild boss map. */
  SCENE_GUILD_BOSS: 301,
  /** The experience copy. */
  SCENE_EXP: 400,
  /** The tower for teams. */
  SCENE_TEAM_TOWER: 416,
  /** One scene under two names: the tower copy and the companion secret-realm boss map. */
  SCENE_TOWER: 419,
  HERO_COPY_BOSS: 419,
  /** The three chasm activity maps. */
  SCENE_ACTIVITY4_CHASM1: 461,
  SCENE_ACTIVITY4_CHASM2: 462,
  SCENE_ACTIVITY4_CHASM3: 463,
  /** The last trial for a second job, before the mirrors and in them. */
  SCENE_JOB_HALL: 498,
  SCENE_JOB_MIRRORS: 499,
  /** The personal branded boss map. */
  PERSON_YAOSHUANG_BOSS: 598,
  /** The demon-god boss maps. */
  SCENE_YAOSHEN_BOSS: 650,
  SCENE_YAOSHEN_BOSS_1: 651,
  /** The personal boss map. */
  PERSON_COPY_BOSS: 838,
  /** A demon-slaying event map. */
  SCENE_TM_S: 871,
  /** A demon-slaying event map. */
  SCENE_TM_T: 877,
  /** A PK map counted with the loot maps. */
  SCENE_TIANDI_MAP: 890,
  /** The boss home. */
  SCENE_BOSS_HOME: 1001,
  SCENE_WUSHUANG_ARR: range(880, 889),
  SCENE_CROSS_WUSHUANG_ARR: range(791, 800),
  /** Cross-server maps for idle fighting. */
  SCENE_CROSS_GUAJI_ARR: range(1101, 1106),
};
