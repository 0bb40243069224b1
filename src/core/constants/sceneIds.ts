/** The whole numbers from `first` to `last`. */
const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** Ids of maps that the code knows. They are keys of the table `WorldMapInfo`. */
export const sceneIds = {
  /** The main city. Players return here when they leave a dungeon. */
  SCENE_MAIN_CITY: 12,
  /** The outer map of the guild siege. */
  SCENE_GC_W: 13,
  /** The inner map of the guild siege. */
  SCENE_GC_N: 88,
  /** The main map that several servers share. */
  crossSerMapId: 15,
  /** An activity map on which players see no names of others. */
  SCENE_ACTIVITY4_TREASURE: 51,
  /** The map that leads to the loot map. */
  SCENE_AGO_LOOT_MAP: 87,
  /** The map where teams gather before they enter their tower. */
  SCENE_TEAM_TOWER_JIJIE: 89,
  /** The map where players gather before the match between servers. */
  kfmatchJijieSceneid: 97,
  /** The palace in the match between servers. */
  kfmatchHuanggongSceneid: 98,
  /** The imperial city in the match between servers. */
  kfmatchHuangchengSceneid: 99,
  /** The loot map, on which players fight for boxes. */
  SCENE_LOOT_MAP: 160,
  /** The map of the guild boss. */
  SCENE_GUILD_BOSS: 301,
  /** The dungeon that gives experience. */
  SCENE_EXP: 400,
  /** The tower for teams. */
  SCENE_TEAM_TOWER: 416,
  /** The sky tower. */
  SCENE_TOWER: 419,
  /** The secret realm of the companions. It uses the same map as the sky tower. */
  HERO_COPY_BOSS: 419,
  /** The three maps of the chasm activity. */
  SCENE_ACTIVITY4_CHASM1: 461,
  SCENE_ACTIVITY4_CHASM2: 462,
  SCENE_ACTIVITY4_CHASM3: 463,
  /** The last trial for a second job: the hall, and the room with the player's mirror images. */
  SCENE_JOB_HALL: 498,
  SCENE_JOB_MIRRORS: 499,
  /** The map on which the player fights alone against a boss that drops branded pieces (a kind of equipment). */
  PERSON_YAOSHUANG_BOSS: 598,
  /** The two maps of the demon gods. */
  SCENE_YAOSHEN_BOSS: 650,
  SCENE_YAOSHEN_BOSS_1: 651,
  /** The map on which the player fights against a boss alone. */
  PERSON_COPY_BOSS: 838,
  /** The first map of the demon hunt. */
  SCENE_TM_S: 871,
  /** The second map of the demon hunt. */
  SCENE_TM_T: 877,
  /** Another map on which players fight for boxes. */
  SCENE_TIANDI_MAP: 890,
  /** The home of the bosses. */
  SCENE_BOSS_HOME: 1001,
  /** The floors of the peerless tower. */
  SCENE_WUSHUANG_ARR: range(880, 889),
  /** The floors of the peerless tower on which players of several servers meet. */
  SCENE_CROSS_WUSHUANG_ARR: range(791, 800),
  /** Maps on which players of several servers fight automatically. */
  SCENE_CROSS_GUAJI_ARR: range(1101, 1106),
};
