import type { Amount } from './items';
import { table } from './table';

/** What has other bounties offered, how many pay in a day, and what each star pays. */
export const TOKEN = 1018190;
export const BOUNTIES_A_DAY = 3;
export const bountyRewards: Record<number, readonly Amount[]> = {
  1: [[1019000, 2000]],
  2: [
    [1019000, 4000],
    [10039, 5],
  ],
  3: [
    [1019000, 6000],
    [12001, 2],
  ],
  4: [
    [1019095, 30],
    [12001, 3],
    [15200, 2],
  ],
  5: [
    [1019095, 60],
    [12002, 3],
    [15200, 4],
  ],
};

export const bountyTables = {
  TokenTask: table(
    'id star times reward',
    Object.entries(bountyRewards).map(([star, reward]) => [
      Number(star),
      Number(star),
      BOUNTIES_A_DAY,
      reward,
    ]),
  ),
};
