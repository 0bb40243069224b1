import { fight } from './fight';

/** Everybody in view strikes his neighbour. */
export default {
  name: '300 fighters of a siege / their pictures with the bare renderer',
  target: 1.5,
  run: () => fight(300, (crowd, i) => crowd[(i + 2) % crowd.length]),
};
