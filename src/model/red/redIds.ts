/** Ids of red dots that are used in several files. All other red dots get the ids after the last one of these. */
export enum RedUnitEnum {
  RoleRankUpgrade = 1,
  TradeMyAuctionRecord = 2,
  FashionNode = 3,
}

/** Ids of red dots that combine several others. */
export enum RedGroupEnum {
  RoleRank = 1001,
  Role = 1002,
  Forging = 1003,
  Strength = 1004,
  Quench = 1005,
  Grow = 1006,
  Artifact = 1007,
  Soul = 1008,
  SkillEntrance = 1009,
  SkillUpgrade = 1010,
  TradeEntrance = 1011,
  Fashion = 1012,
  Recharge = 1013,
  FirstReCharge = 1014,
}
