/** Ids of items that the code knows, and values of the columns `type` and `subtype` of the item table. */
export const ItemConst = {
  // Kinds of money, as they appear among rewards and costs.
  /** Gold coins. */
  JIN_BI: 1019000,
  /** Ingots. */
  YUAN_BAO: 1019095,
  /** Bound ingots. */
  BINDYUAN_BAO: 1019096,
  DIAMOND: 1010080,
  /** Experience points. */
  EXP: 1010058,

  /** The scroll that takes the player back to the main city. */
  HUI_CHENG_ITEM: 1010056,
  /** The scroll that takes the player to a random place. */
  RANDOM_ITEM: 1010055,
  /** A potion. Only its use starts the cooldown of items. */
  MED_ITEM: 10037,
  MED_ITEM_2: 10038,
  MED_ITEM_3: 10039,
  TreasuryKey: 1010112,
  TreasuryItem: 1010110,
  /** Points that the player earns in the treasury dungeon. */
  TreasuryJifen: 1010221,
  /** The item that adds cells to the player's storage. */
  WAREHOUSE_ITEM: 1018173,
  GUILD_MATERIAL: 1019112,
  CHANGE_NAME: 10086,
  CHANGE_NAME_GUILD: 10087,
  /** The item that finds the place of another player. */
  SEARCH_PLAYER_ORDER: 10088,
  CHANGE_JOB: 10089,
  /** Materials from which items are composed. */
  JINGPO_ID0: 1110010,
  JINGPO_ID1: 1110011,
  JINGPO_ID2: 1110012,
  GOD_EQUIP_1: 21001,
  GOD_EQUIP_2: 21002,
  GOD_EQUIP_3: 21003,
  GOD_EQUIP_4: 21004,
  /** The item that activates pets. */
  PET_ZHAN_JI: 13001,
  /** An item that is always announced when it comes into the bag. */
  ZHU_JIU_YIN: 1018180,

  /** Not an item: the companion that the guide gives to the player. */
  JU_JIA_ID: 14001,
  /** Not an item: the lowest monster id of the demon gods. */
  YAO_SHEN_MONSTER_ID: 37000,
  /** Not an item: the highest monster id of the demon gods. */
  YAO_SHEN_MONSTER_ID_END: 37003,

  /** Values of the column `inventorytype` for two special equipment slots. */
  InventorytypeLinJin: 24,
  InventorytypeShenShi: 27,

  /** `type` of items that can be used. */
  BIG_TYPE_0: 0,
  /** `type` of equipment. */
  BIG_TYPE_1: 1,
  /** `type` of materials. */
  BIG_TYPE_2: 2,
  // Values of `subtype`. The first number of the name is the `type`, the second is the value.
  SUBTYPE_0_7: 7,
  SUBTYPE_0_12: 12,
  SUBTYPE_0_25: 25,
  SUBTYPE_1_0: 0,
  SUBTYPE_1_5: 5,
  SUBTYPE_1_7: 7,
  SUBTYPE_1_8: 8,
  SUBTYPE_1_9: 9,
  SUBTYPE_1_10: 10,
  SUBTYPE_1_11: 11,
  SUBTYPE_1_12: 12,
  SUBTYPE_1_13: 13,
  SUBTYPE_1_15: 15,
  SUBTYPE_2_6: 6,
} as const;
