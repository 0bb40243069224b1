/** Items and item kinds that features know by number: keys of the table `ItemCfg` unless told otherwise. */
export const ItemConst = {
  /** Money, shown as items among rewards and costs. */
  JIN_BI: 1019000,
  YUAN_BAO: 1019095,
  BINDYUAN_BAO: 1019096,
  DIAMOND: 1010080,
  EXP: 1010058,
  HUI_CHENG_ITEM: 1010056,
  RANDOM_ITEM: 1010055,
  /** The only item whose use starts the cooldown of items. */
  MED_ITEM: 10037,
  MED_ITEM_2: 10038,
  MED_ITEM_3: 10039,
  TreasuryKey: 1010112,
  TreasuryItem: 1010110,
  TreasuryJifen: 1010221,
  WAREHOUSE_ITEM: 1018173,
  GUILD_MATERIAL: 1019112,
  CHANGE_NAME: 10086,
  CHANGE_NAME_GUILD: 10087,
  SEARCH_PLAYER_ORDER: 10088,
  CHANGE_JOB: 10089,
  JINGPO_ID0: 1110010,
  JINGPO_ID1: 1110011,
  JINGPO_ID2: 1110012,
  GOD_EQUIP_1: 21001,
  GOD_EQUIP_2: 21002,
  GOD_EQUIP_3: 21003,
  GOD_EQUIP_4: 21004,
  PET_ZHAN_JI: 13001,
  /** Always announced when it comes into the pack. */
  ZHU_JIU_YIN: 1018180,

  /** A companion that the summon pop-ups skip. */
  JU_JIA_ID: 14001,
  /** Monsters: the bosses of the demon gods, from the first to the last. */
  YAO_SHEN_MONSTER_ID: 37000,
  YAO_SHEN_MONSTER_ID_END: 37003,

  /** Inventory types of two special slots. */
  InventorytypeLinJin: 24,
  InventorytypeShenShi: 27,

  /** Column `type`: things to use, equipment, materials. */
  BIG_TYPE_0: 0,
  BIG_TYPE_1: 1,
  BIG_TYPE_2: 2,
  /** Column `subtype`, by the type that it is written for. */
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
