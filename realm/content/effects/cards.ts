import { drawMonster } from '../../../drawing/figures/monster';
import { glow, pool, sparks } from '../../../drawing/light';
import { cards } from '../features/cards';
import type { SheetPlan } from '../sheets';
import { HEIGHTS } from '../tables/heights';
import { effect, room } from './effect';

const LIGHTS = ['rgba(130,240,130,A)', 'rgba(110,190,255,A)', 'rgba(220,130,255,A)'];
/** Height to which every monster is scaled, in pixels. */
const HEIGHT = 250;
/** Small monsters aren't enlarged more than this. */
const LARGEST_SCALE = 3;

/** The monster of each card, in the light of its set. */
export const cardSpirits = (): SheetPlan[] =>
  cards.map(({ monster, group }) => {
    const light = LIGHTS[group - 1];
    const scale = Math.min(HEIGHT / HEIGHTS[monster], LARGEST_SCALE);
    return effect(`showg/${monster}/${monster}`, 6, 180, room(230, 340, 80), (pen, t) => {
      glow(pen, 0, -110, 200, light, 0.5);
      pool(pen, 0, 0, 150, light, 0.8);
      pen.save();
      pen.scale(scale, scale);
      drawMonster(pen, monster, scale, 's', t);
      pen.restore();
      sparks(pen, t, 16, 110, 190, light);
    });
  });
