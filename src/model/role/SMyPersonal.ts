/**
 * Counters that the server keeps for the player, for example how often he has logged in. Each constant is the number of a
 * counter; `getValue` returns its value.
 */
export class SMyPersonal {
  // Counters whose changes the client reacts to

  /** Honour points. They pay for the levels of the medal. */
  readonly index_rongyu = 401;
  /** Days on which the player has logged in. */
  readonly index_achieve_loginday = 501;
  /** Bosses that the player has killed. */
  readonly index_achieve_killboss = 229;
  /** Progress in the achievements about battles. */
  readonly index_achieve_battle = 503;
  /** How often the player has strengthened equipment. */
  readonly index_achieve_strengnum = 358;
  /** The first of two counters for votes in the guild. */
  readonly index_faction_vote1 = 404;
  /** The second of two counters for votes in the guild. */
  readonly index_faction_vote2 = 405;

  // Counters that the client only stores

  /** Position in the dragon soul: 8 × (layer − 1) + slot. */
  readonly index_longhun = 250;
  /** The reincarnation level. */
  readonly index_zhuansheng = 258;
  /** Cultivation points for reincarnation. */
  readonly index_zhuanshengxiuwei = 259;
  /** Keys for the treasure hunt. The same counter as `index_baozangKey`. */
  readonly index_treasure_key = 268;
  /** Keys for the treasure hunt. The same counter as `index_treasure_key`. */
  readonly index_baozangKey = 268;
  /** Treasure hunts in this week. */
  readonly index_treasure_weeknum = 235;
  /** Treasure hunts today. */
  readonly index_treasure_daynum = 236;
  /** State of the gift for treasure hunts. */
  readonly index_treasure_getgift = 237;
  /** Points from treasure hunts. */
  readonly index_baozangjifen = 261;
  /** Divinity level. */
  readonly index_divinity_level = 242;
  /** Divinity points. */
  readonly index_divinity_value = 243;
  /** Layer of the player's awakening. */
  readonly index_awake_layer = 244;
  /** Awakening points. */
  readonly index_awake_value = 245;
  /** Soldier level. */
  readonly index_soldier_level = 256;
  /** Soldier points. */
  readonly index_soldier_value = 257;
  /** Training points. */
  readonly index_lilan = 246;
  /** Spirit power. */
  readonly index_lingli = 247;
  /** Merit points. */
  readonly index_gongxun = 251;
  /** Fragments of jade. */
  readonly index_yushisuipian = 253;
  /** Dragon essence. */
  readonly index_longyuan = 254;
  /** Tokens. */
  readonly index_lingpai = 255;
  /** Star soul. */
  readonly index_xinghun = 266;
  /** Ingots that the player has bought. */
  readonly index_chongzhiyuanbao = 333;
  /** Ingots that the player has got back as a rebate. */
  readonly index_fanliyuanbao = 355;
  readonly index_boss = 260;
  readonly index_levelup88 = 350;
  readonly index_equipment = 351;
  readonly index_getflag = 352;

  private readonly values = new Map<number, number>();

  setData(index: number, value: number): void {
    this.values.set(index, value);
  }

  /** The value of a counter; `undefined` if the server has never sent it. */
  getValue(index: number): number | undefined {
    return this.values.get(index);
  }
}
