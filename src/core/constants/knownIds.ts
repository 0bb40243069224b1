/** NPCs, containers and other things that features know by number. */
export const knownIds = {
  /** A large NPC. */
  NPCID_DIAOXIANG: 12015,
  /** A large NPC treated like the statue on the map. */
  NPCID_QIZHI: 14008,
  /** The storage NPC the bag window leads to. */
  canKuNpc: 12004,
  /** The recycling NPC the bag window leads to. */
  huiShouNpc: 12012,
  /** The escort task NPC. */
  YaBiaoTaskNPC: 12048,
  /** The escort reward NPC. */
  YaBiaoRewardNPC: 19001,
  /** The treasury NPC outside the treasury map. */
  TreasuryOutsideNPC: 13001,
  /** The treasury NPC inside it. */
  TreasuryInsideNPC: 13002,
  /** The medic NPC. */
  MEDIC_NPCID: 12052,
  /** An NPC with a dialogue page of its own. */
  MOWANG_NPCID: 12077,
  /** An NPC with a dialogue page of its own. */
  MOWANG_GONGCHENG_NPCID: 12066,
  /** The NPC the edict task leads to by default. */
  EdicTaskNpc: 12010,
  /** The container asked for when viewing a ranked player's equipment. */
  CONTAINER_ID_RANK_EQUIP: 11,
  /** A container excluded from one equipment-cell refresh rule. */
  CONTAINER_ID_TREASURE: 25,
  /** The red team of the flag fight (the other team is 2). */
  FLAG_FIGHT_RED_TEAM_ID: 1,
} as const;
