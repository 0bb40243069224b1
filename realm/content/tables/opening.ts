import { table } from './table';

/** What opens with the level: key of its rule, level, name, window, picture, and a first reward. */
export const functions = [
  { key: 1, level: 10, name: '熔炉', window: 9, style: 'furnace', reward: [12001, 2] },
  { key: 2, level: 15, name: '宠物', window: 307, style: 'pet', reward: [10039, 5] },
  { key: 3, level: 20, name: '坐骑', window: 308, style: 'ride', reward: [12002, 2] },
] as const;

/** Windows without a row are open. */
export const openingTables = {
  SystemOpenBtnInfo: table(
    'key mid subType pos style type isShow hshow closeWin midType upMid openType needValue name sysType plats',
    functions.map(({ key, level, name, window, style }) => [
      ...[key, window, 0, 0, style, 0, 0, 1, 0, 0, [], 1, [level], name, 0, ''],
    ]),
  ),
  SystemOpen: table(
    'id keyId openLevel openReincarnation icon reward openWin flyType',
    functions.map(({ key, level, window, style, reward }, i) => [
      ...[i + 1, key, level, 0, style, [reward], [[window, 0]], 1],
    ]),
  ),
};
