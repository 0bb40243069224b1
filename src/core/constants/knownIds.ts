/** Ids of NPCs and other things that the code knows. */
export const knownIds = {
  /** The statue in the town, which covers several cells. */
  NPCID_DIAOXIANG: 12015,
  /** A flag on the map. It covers as many cells as the statue in the town. */
  NPCID_QIZHI: 14008,
  /** The NPC of the storage. */
  canKuNpc: 12004,
  /** The NPC who recycles equipment. */
  huiShouNpc: 12012,
  /** The NPC who gives the task to escort a cart. */
  YaBiaoTaskNPC: 12048,
  /** The NPC who rewards an escort. */
  YaBiaoRewardNPC: 19001,
  /** The NPC at the entrance of the treasury. */
  TreasuryOutsideNPC: 13001,
  /** The NPC inside the treasury. */
  TreasuryInsideNPC: 13002,
  MEDIC_NPCID: 12052,
  /** An NPC whose dialogue shows the bosses of several servers. */
  MOWANG_NPCID: 12077,
  /** An NPC whose dialogue shows the task for a second job. */
  MOWANG_GONGCHENG_NPCID: 12066,
  /** The NPC to whom edicts lead if they name no other. */
  EdicTaskNpc: 12010,
  /** Number of the item list with the equipment of a player in a ranking. */
  CONTAINER_ID_RANK_EQUIP: 11,
  /** Number of an item list. The panel with the equipment of other players ignores it. */
  CONTAINER_ID_TREASURE: 25,
  /** The red team of the flag fight. The blue team is 2. */
  FLAG_FIGHT_RED_TEAM_ID: 1,
} as const;
