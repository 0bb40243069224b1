/*
 * Draws guild crests in three ranks and gift cards in three colours, and adds two scenes from
 * shared helpers. `crest` and `card` both take their colours as arguments, so a rank or a gift is
 * just another call in the table at the end. Within each drawing the layers go from back to front,
 * and the metal parts share one list of colours.
 */
import type { Art } from '../../drawing/art';
import { art, clipped, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';
import { glow, hall } from '../art/bag';
import { smithy } from '../art/forge';
import { BRONZE, SILVER, star } from '../art/medals';
import { METAL } from '../art/menu';

const TURN = Math.PI * 2;

/** The guild's banner. A higher guild has a finer cloth, a nobler metal and more stars. */
const crest = (cloth: readonly string[], metal: readonly string[], stars: number): Art =>
  art(160, 200, (pen, w, h) => {
    glow(pen, w / 2, h * 0.45, 96, '#ffd890', '50');
    // Traces the cloth, whose lower edge is cut upwards in the middle. With inset 0 the tips reach
    // y = 186 and the cut y = 156; with inset 5 they are at 177 and 151. The top stays at 22 for
    // any inset, as the rod drawn later covers it.
    const edge = (inset: number) => {
      pen.beginPath();
      pen.moveTo(22 + inset, 22);
      pen.lineTo(w - 22 - inset, 22);
      pen.lineTo(w - 22 - inset, h - 14 - inset * 1.8);
      pen.lineTo(w / 2, h - 44 - inset);
      pen.lineTo(22 + inset, h - 14 - inset * 1.8);
      pen.closePath();
    };
    // The metal shape goes first and the smaller cloth on top of it, so that what remains visible
    // of the metal forms the border.
    edge(0);
    fillStroke(pen, down(pen, 22, h - 36, metal), tone.edge, 1.5);
    edge(5);
    fillStroke(pen, down(pen, 22, h - 36, cloth), 'rgba(0,0,0,0.5)', 1);
    // Folds of the cloth.
    for (const x of [0.3, 0.44, 0.6, 0.72]) {
      // The strips run from y = 26 to 140 and so end above the cut in the cloth, which begins at
      // 151.
      pen.fillStyle = 'rgba(0,0,0,0.12)';
      pen.fillRect(w * x, 26, 7, h - 86);
    }
    rounded(pen, 10, 12, w - 20, 12, 5);
    fillStroke(pen, down(pen, 12, 12, metal), tone.edge, 1.5);
    // The knobs are centred on y = 18, the middle of the rod that spans 12 to 24.
    for (const x of [10, w - 10]) {
      pen.beginPath();
      pen.arc(x, 18, 9, 0, TURN);
      fillStroke(pen, down(pen, 9, 18, metal), tone.edge, 1.5);
    }
    pen.beginPath();
    pen.arc(w / 2, 84, 36, 0, TURN);
    // Takes the second colour of the metal, so a list passed to `crest` needs at least two.
    fillStroke(pen, 'rgba(0,0,0,0.3)', metal[1], 3);
    star(pen, w / 2, 84, 28);
    // The gradient starts at 56 and is 56 long, exactly the height of a star of radius 28 around y
    // = 84.
    fillStroke(pen, down(pen, 56, 56, metal), tone.edge, 1.5);
    for (let i = 0; i < stars; i++) {
      // Keeps the row centred for any number of stars: three stand at x = 56, 80 and 104, two at
      // 68 and 92, one at 80.
      star(pen, w / 2 + (i - (stars - 1) / 2) * 24, 136, 9);
      fillStroke(pen, down(pen, 127, 18, metal), tone.edge, 1);
    }
  });

/** An upright card behind a gift, with rays of light. */
const card = (light: string, walls: readonly string[]): Art =>
  art(212, 340, (pen, w, h) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 6);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, walls));
    // Uses the path left by `shape(0.5)`, so no other path may be started in between. The rays
    // reach 240 from their centre while the card is 106 wide on either side, and the clip cuts
    // them off.
    clipped(pen, () => {
      glow(pen, w / 2, 110, 120, light, '80');
      for (let i = 0; i < 18; i++) {
        const angle = (i / 18) * TURN;
        pen.beginPath();
        pen.moveTo(w / 2 + Math.cos(angle) * 48, 112 + Math.sin(angle) * 48);
        pen.lineTo(w / 2 + Math.cos(angle) * 240, 112 + Math.sin(angle) * 240);
        // Even rays are 10 wide and odd ones 4, at steps of 20 degrees. The low opacity keeps them
        // faint behind the gift.
        fillStroke(pen, null, 'rgba(255,240,200,0.06)', i % 2 ? 4 : 10);
      }
    });
    // Drawn after the clip has ended, so that the border lies over the ends of the rays and is not
    // cut itself.
    metalEdge(pen, shape, h, 2);
  });

export const pictures: Record<string, Art> = {
  hall: hall(322, 250),
  forge: smithy(550, 562, 154, 94),
  crest_1: crest(['#4c7a3c', '#1c3a1c'], BRONZE, 1),
  crest_2: crest(['#3c6ca8', '#14284c'], SILVER, 2),
  crest_3: crest(['#d8442c', '#6c1414'], METAL, 3),
  chest_1: card('#e8b04a', ['#4a3520', '#2c2014', '#1a130c']),
  chest_2: card('#ff9c5a', ['#5a2c1c', '#341810', '#1a0d0a']),
  chest_3: card('#c07aff', ['#3c2458', '#221436', '#120a1e']),
};
