/** Counters that the server keeps for the player. The constants are the numbers of the counters. */
export class SMyPersonal {
  readonly index_treasure_key = 268;
  readonly index_treasure_weeknum = 235;
  readonly index_treasure_daynum = 236;
  readonly index_treasure_getgift = 237;
  readonly index_divinity_level = 242;
  readonly index_divinity_value = 243;
  readonly index_awake_layer = 244;
  readonly index_awake_value = 245;
  readonly index_lilan = 246;
  readonly index_lingli = 247;
  readonly index_baozangKey = 268;
  readonly index_longhun = 250;
  readonly index_gongxun = 251;
  readonly index_yushisuipian = 253;
  readonly index_longyuan = 254;
  readonly index_lingpai = 255;
  readonly index_soldier_level = 256;
  readonly index_soldier_value = 257;
  readonly index_zhuansheng = 258;
  readonly index_zhuanshengxiuwei = 259;
  readonly index_boss = 260;
  readonly index_baozangjifen = 261;
  readonly index_xinghun = 266;
  readonly index_chongzhiyuanbao = 333;
  readonly index_levelup88 = 350;
  readonly index_equipment = 351;
  readonly index_getflag = 352;
  readonly index_fanliyuanbao = 355;
  /** Honour points. They pay for the levels of the medal. */
  readonly index_rongyu = 401;
  readonly index_achieve_loginday = 501;
  readonly index_achieve_killboss = 229;
  readonly index_achieve_battle = 503;
  readonly index_achieve_strengnum = 358;
  readonly index_faction_vote1 = 404;
  readonly index_faction_vote2 = 405;

  private readonly values = new Map<number, number>();

  setData(index: number, value: number): void {
    this.values.set(index, value);
  }

  /** The value of a counter; `undefined` if the server has never sent it. */
  getValue(index: number): number | undefined {
    return this.values.get(index);
  }
}
