import { measureFight } from './fight';

/** All fighters attack the same monster, whose health bar and damage numbers change all the time. */
export default {
  name: '200 fighters around a world boss / their pictures with the bare renderer',
  target: 1.5,
  run: () => measureFight(200, (crowd) => crowd[1]),
};
