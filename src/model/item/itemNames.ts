/** Names of the qualities, from the lowest to the highest. */
const QUALITIES = ['普通', '普通', '精良', '稀有', '史诗', '传说', '神话', '曜霜', '圣·曜霜'];
/** Special sources of items, by the server's number for them (`dropSourType`). */
const SOURCES: Record<number, string> = {
  41: '至尊大爆',
  42: '幸运大爆',
  44: '每日寻宝',
  47: '再充礼包',
  49: '首充壕礼',
  69: 'BOSS悬赏',
  102: '宝藏寻宝',
  119: '免费商城',
  155: '宝藏兑换',
  199: '累积充值',
  275: '红装兑换',
};

export const qualityName = (quality: number): string => QUALITIES[quality] ?? QUALITIES[0];

/** The name of the special source that an item came from; empty for ordinary drops. */
export const specialSource = (source: number): string => SOURCES[source] ?? '';
