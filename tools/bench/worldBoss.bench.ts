import { fight } from './fight';

/** Everybody in view strikes the one boss, whom numbers and health leave no moment. */
export default {
  name: '200 fighters around a world boss / their pictures with the bare renderer',
  target: 1.5,
  run: () => fight(200, (crowd) => crowd[1]),
};
