/*
 * Walks `Ground.nextStep` cell by cell between all pairs of meeting places, with one cell
 * occupied.
 */
import { expect, it } from 'vitest';
import { mapPlans } from '../../content/maps/plan';
import { meetingPlaces } from '../../content/tables/world';
import { Ground } from './Ground';

it('finds a way from every meeting place to every other, around walls and people', () => {
  const ground = new Ground(mapPlans()[0]);
  const inTheWay = { x: 84, y: 109 };
  for (const from of meetingPlaces) {
    for (const to of meetingPlaces) {
      let at = from;
      for (let steps = 0; at.x !== to.x || at.y !== to.y; steps++) {
        const next = ground.nextStep(at, to, ({ x, y }) => x === inTheWay.x && y === inTheWay.y);
        // A step aside brings the walk no nearer to the goal, so it could swing between two cells
        // forever; the limit makes that fail.
        if (!next || steps > 60) throw new Error(`stuck at ${at.x},${at.y} on the way to ${to.x},${to.y}`);
        expect(ground.isFree(next)).toBe(true);
        expect(next).not.toEqual(inTheWay);
        at = next;
      }
    }
  }
});
