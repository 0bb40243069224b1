import { drawMonster } from '../../../drawing/figures/monster';
import { glow, pool, sparks } from '../../../drawing/light';
import { cards } from '../features/cards';
import type { SheetPlan } from '../sheets';
import { HEIGHTS } from '../tables/heights';
import { effect, room } from './effect';

const LIGHTS = ['rgba(130,240,130,A)', 'rgba(110,190,255,A)', 'rgba(220,130,255,A)'];
/** How tall they all stand, and how far small ones are enlarged at most. */
const [TALL, LARGEST] = [250, 3];

/** Whom a card holds, as he steps out of its light. */
export const cardSpirits = (): SheetPlan[] =>
  cards.map(({ monster, group }) => {
    const light = LIGHTS[group - 1];
    const scale = Math.min(TALL / HEIGHTS[monster], LARGEST);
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
