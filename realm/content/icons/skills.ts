/*
 * Turns a table of skill ids into icon painters. A row pairs a ground colour with a motif, and
 * `together` combines several motifs where one would not tell skills apart. The motifs are made
 * once, when the module loads, but drawing waits until a painter is called with a pen. It then
 * lays down the ground and lets the motif paint over it. Ids without a row have no painter, so a
 * caller has to check for the id or accept undefined.
 */
import { type Painter, SIDE } from '../../../drawing/icons/fit';
import {
  blade,
  bolt,
  boulder,
  bubbles,
  chain,
  charm,
  demon,
  feather,
  flame,
  heart,
  lotus,
  type Motif,
  meteors,
  orb,
  rift,
  rush,
  shards,
  shield,
  skull,
  snowfall,
  snowflake,
  spirit,
  sprout,
  sweep,
  tiger,
  together,
  unseen,
  wheel,
  whirl,
  wildfire,
} from './motifs';

/** Background colour and sign of a skill, by the id of its first level. */
const motifs: Record<number, readonly [ground: string, motif: Motif]> = {
  100: ['#4a3a2a', together(sweep('#d8d0c0', 1), blade('#d0d8e4'))],
  101: ['#6a2414', together(shards('#c89060'), blade('#ffb070'))],
  111: ['#1c3c6a', wheel('#8ad0ff')],
  121: ['#6a1c08', together(flame('#e8441c', '#ffb030'), blade('#ffe0a0'))],
  131: ['#5a3a10', rush('#ffc040')],
  161: ['#4a3420', rift('#ff9a30')],
  171: ['#5a1c1c', together(boulder('#c88868'), heart('#ff8a6a'))],
  191: ['#34343e', unseen('#b8b8d0')],
  200: ['#34386a', orb('#a8b4ff')],
  201: ['#1c286a', bolt('#9ab0ff')],
  211: ['#0c3c5a', snowflake('#7ae0ff')],
  221: ['#5a2408', wildfire('#ff6a1c', '#ffd048')],
  231: ['#1c3868', shield('#70c0ff')],
  261: ['#5a1010', meteors('#ff7030')],
  271: ['#1c3060', together(lotus('#a0d0ff'), orb('#e0f0ff'))],
  281: ['#1c4a5a', whirl('#a0e4ff')],
  300: ['#3c4a2c', charm('#e0d090')],
  301: ['#5a2a0c', together(flame('#e85a1c', '#ffb840'), charm('#ff8030'))],
  311: ['#1c4a10', bubbles('#70d030')],
  321: ['#1c4a34', skull('#c8f0d8')],
  331: ['#5a4010', tiger('#ffb040')],
  351: ['#0c4a30', sprout('#70f090')],
  361: ['#3a4a1c', together(lotus('#e8e0a0'), shield('#b0d870'))],
  371: ['#4a3a5a', chain('#e0c8ff')],
  // Skills for two jobs, each one followed by its awakened form.
  4121: ['#3c2c6a', together(bolt('#a8b4ff'), blade('#fff0b0'))],
  5121: ['#7a5a10', together(wheel('#ffd860'), bolt('#c8d0ff'), blade('#fff0b0'))],
  4131: ['#24501c', together(bubbles('#80d840'), blade('#d8f0c0'))],
  5131: ['#7a5a10', together(wheel('#ffd860'), skull('#b0f070'))],
  4211: ['#14446a', together(sweep('#8ad8ff', 1), blade('#c8f4ff'))],
  5211: ['#7a5a10', together(wheel('#ffd860'), blade('#a0e8ff'))],
  4231: ['#2c2458', together(wildfire('#7048e0', '#b0ff70'), charm('#c8b0ff'))],
  5231: ['#7a5a10', together(wheel('#ffd860'), wildfire('#8050f0', '#c0ff80'))],
  4311: ['#54401c', together(boulder('#d0a060'), charm('#ffe0a0'))],
  5311: ['#7a5a10', together(wheel('#ffd860'), boulder('#e0b070'))],
  4321: ['#4a1c40', together(bolt('#ff90d0'), charm('#ffd0a0'))],
  5321: ['#7a5a10', together(wheel('#ffd860'), meteors('#ff80c0'))],
  3061: ['#5a3a10', lotus('#ffd080')],
  3081: ['#3a3a48', together(shield('#8ca0b8'), blade('#e8f0ff'))],
  3101: ['#0c4a44', feather('#5ae0c0')],
  3121: ['#4a1040', heart('#ff70b0')],
  3141: ['#4a3a24', boulder('#d8b480')],
  3161: ['#1c4a6a', snowfall('#d0f0ff')],
  3501: ['#3c1050', together(flame('#7a20c8', '#c050ff'), demon('#c8302c'))],
  // Skills of quenched decorations.
  9001: ['#4a3c10', spirit(51, '#f0d890')],
  9002: ['#243c5a', spirit(52, '#a8c8e8')],
  9003: ['#14485a', spirit(53, '#8ae8ff')],
  9004: ['#144a34', spirit(54, '#60d890')],
  9005: ['#5a1014', spirit(55, '#ff6a5a')],
  9006: ['#3c105a', spirit(56, '#d0a0ff')],
};

/**
 * `Object.entries` gives the ids as strings, which is why the result is keyed by string; looking
 * up a number still works, because property keys are turned into strings. The painter keeps its
 * own `ground` and `motif` from the row, so adding a skill takes no more than a new row in
 * `motifs`.
 */
export const skillIcons: Record<string, Painter> = Object.fromEntries(
  Object.entries(motifs).map(([id, [ground, motif]]): [string, Painter] => [
    id,
    (pen) => {
      // The inner circle sits 4 units above the centre of the outer one, so the light seems to
      // come from above. The outer radius of 42 is about the distance from (30, 30) to a corner of
      // a 60-unit square, which puts the darkest tone in the corners.
      const light = pen.createRadialGradient(30, 26, 4, 30, 30, 42);
      light.addColorStop(0, ground);
      light.addColorStop(1, '#060508');
      pen.fillStyle = light;
      // The ground fills the whole square and would cover anything drawn before it, so the motif
      // has to come afterwards.
      pen.fillRect(0, 0, SIDE, SIDE);
      motif(pen);
    },
  ]),
);
