import { measureFight } from './fight';

/** Many players fight on one screen, each one against a neighbour. */
export default {
  name: '300 fighters of a siege / their pictures with the bare renderer',
  target: 1.5,
  run: () => measureFight(300, (crowd, fighter) => crowd[(fighter + 2) % crowd.length]),
};
