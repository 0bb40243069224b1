import type { Pen } from '../../../drawing/art';
import { type Painter, SIDE } from '../../../drawing/icons/fit';

const TURN = Math.PI * 2;

type Motif = (pen: Pen) => void;

/** Strokes of light, wide and dim below, thin and white above. */
function shine(pen: Pen, color: string, width: number, path: () => void): void {
  pen.lineCap = 'round';
  pen.lineJoin = 'round';
  for (const [share, style, alpha] of [
    [2.4, color, 0.25],
    [1.5, color, 0.6],
    [0.8, color, 1],
    [0.35, '#ffffff', 0.95],
  ] as const) {
    pen.globalAlpha = alpha;
    pen.strokeStyle = style;
    pen.lineWidth = width * share;
    pen.beginPath();
    path();
    pen.stroke();
  }
  pen.globalAlpha = 1;
}

const arcs =
  (color: string, count: number): Motif =>
  (pen) => {
    for (let i = 0; i < count; i++)
      shine(pen, color, 5 - i, () => pen.arc(20 + i * 3, 40 - i * 2, 14 + i * 9, -1.5, 0.35));
  };
const bolts =
  (color: string): Motif =>
  (pen) => {
    shine(pen, color, 4, () => {
      for (const [i, [x, y]] of [
        [36, 4],
        [22, 24],
        [36, 28],
        [20, 56],
      ].entries())
        i ? pen.lineTo(x, y) : pen.moveTo(x, y);
    });
    shine(pen, color, 2, () => {
      pen.moveTo(36, 28);
      pen.lineTo(46, 36);
      pen.lineTo(43, 48);
    });
  };
const flame =
  (outer: string, inner: string): Motif =>
  (pen) => {
    for (const [color, size] of [
      [outer, 1],
      [inner, 0.66],
      ['#fffbe0', 0.34],
    ] as const) {
      pen.fillStyle = color;
      pen.beginPath();
      pen.moveTo(30, 54 - 46 * size);
      pen.bezierCurveTo(30 + 34 * size, 54 - 22 * size, 30 + 18 * size, 54, 30, 54);
      pen.bezierCurveTo(30 - 22 * size, 54, 30 - 26 * size, 54 - 16 * size, 30 - 10 * size, 54 - 30 * size);
      pen.quadraticCurveTo(30 - 6 * size, 54 - 20 * size, 30, 54 - 46 * size);
      pen.fill();
    }
  };
const crystals =
  (color: string): Motif =>
  (pen) => {
    for (let i = 0; i < 6; i++)
      shine(pen, color, 3, () => {
        const angle = (i / 6) * TURN + 0.5;
        const [x, y] = [Math.cos(angle), Math.sin(angle)];
        pen.moveTo(30, 30);
        pen.lineTo(30 + x * 23, 30 + y * 23);
        for (const side of [-1, 1]) {
          pen.moveTo(30 + x * 13, 30 + y * 13);
          pen.lineTo(30 + x * 19 - y * 6 * side, 30 + y * 19 + x * 6 * side);
        }
      });
  };
const rings =
  (color: string): Motif =>
  (pen) => {
    shine(pen, color, 4, () => pen.arc(30, 30, 21, 0, TURN));
    shine(pen, color, 2.4, () => {
      for (let i = 0; i <= 3; i++) {
        const angle = (i / 3) * TURN - TURN / 4;
        const [x, y] = [30 + Math.cos(angle) * 15, 30 + Math.sin(angle) * 15];
        i ? pen.lineTo(x, y) : pen.moveTo(x, y);
      }
    });
  };
const charm =
  (ink: string): Motif =>
  (pen) => {
    pen.translate(30, 30);
    pen.rotate(0.3);
    pen.fillStyle = '#f6d878';
    pen.shadowColor = ink;
    pen.shadowBlur = 12;
    pen.fillRect(-11, -23, 22, 46);
    pen.shadowBlur = 0;
    pen.strokeStyle = '#b02a1c';
    pen.lineWidth = 2.6;
    pen.beginPath();
    pen.arc(0, -10, 6, 0.6, 5.4);
    pen.moveTo(0, -4);
    pen.lineTo(0, 16);
    pen.moveTo(-6, 3);
    pen.lineTo(6, 3);
    pen.moveTo(-6, 10);
    pen.lineTo(6, 10);
    pen.stroke();
  };
const claws =
  (color: string): Motif =>
  (pen) => {
    for (const x of [0, 12, 24])
      shine(pen, color, 3.4, () => {
        pen.moveTo(14 + x, 10);
        pen.quadraticCurveTo(24 + x, 28, 12 + x, 50);
      });
  };
const drops =
  (color: string): Motif =>
  (pen) => {
    for (const [x, y, size] of [
      [22, 34, 13],
      [40, 26, 9],
      [40, 46, 6],
    ]) {
      const light = pen.createRadialGradient(x - size * 0.3, y - size * 0.4, 1, x, y, size);
      light.addColorStop(0, '#f4ffd8');
      light.addColorStop(0.4, color);
      light.addColorStop(1, '#10300c');
      pen.fillStyle = light;
      pen.beginPath();
      pen.arc(x, y, size, 0, TURN);
      pen.fill();
    }
  };

/** Colour of the ground, and what shines on it, by the id of a skill's first level. */
const motifs: Record<number, [ground: string, motif: Motif]> = {
  100: ['#3a2c20', arcs('#d8d0c0', 1)],
  101: ['#4a1c14', arcs('#ff9a50', 2)],
  111: ['#1c2c4a', arcs('#8ad0ff', 3)],
  121: ['#4a1408', flame('#e8441c', '#ffb030')],
  131: ['#3a2a10', claws('#ffd060')],
  161: ['#3a2c18', crystals('#ffc870')],
  191: ['#24242c', rings('#b8b8d0')],
  200: ['#2a2c40', rings('#c0c8ff')],
  201: ['#141c4a', bolts('#9ab0ff')],
  211: ['#0c2c44', crystals('#7ae0ff')],
  221: ['#4a1c08', flame('#ff6a1c', '#ffd048')],
  231: ['#182a50', rings('#70b0ff')],
  261: ['#440c10', bolts('#ffb060')],
  281: ['#16384a', arcs('#a0e4ff', 2)],
  300: ['#2c3420', charm('#e0d090')],
  301: ['#40200c', charm('#ff8030')],
  311: ['#14300c', drops('#70d030')],
  321: ['#1c3428', claws('#80f0b0')],
  331: ['#3c3010', claws('#ffc040')],
  351: ['#0c3424', rings('#70ffb0')],
  371: ['#3a2c10', claws('#f0d070')],
  3061: ['#4a2c10', rings('#ffd080')],
  3081: ['#3a2c18', crystals('#ffc870')],
  3101: ['#0c3a34', arcs('#7af0d0', 3)],
  3121: ['#260c3c', drops('#d890ff')],
  3141: ['#3a2e1c', rings('#e8c48a')],
  3161: ['#12304a', crystals('#c0ecff')],
  3501: ['#2c0c40', flame('#a030f0', '#f080e0')],
  // What grows in quenched pieces.
  9001: ['#3a3010', rings('#f0d890')],
  9002: ['#1c2c44', crystals('#a8c8e8')],
  9003: ['#103040', rings('#8ae8ff')],
  9004: ['#103424', drops('#60d890')],
  9005: ['#440c10', claws('#ff6a5a')],
  9006: ['#280c44', bolts('#d0a0ff')],
};

export const skillIcons: Record<string, Painter> = Object.fromEntries(
  Object.entries(motifs).map(([id, [ground, motif]]): [string, Painter] => [
    id,
    (pen) => {
      const light = pen.createRadialGradient(30, 26, 4, 30, 30, 42);
      light.addColorStop(0, ground);
      light.addColorStop(1, '#060508');
      pen.fillStyle = ground;
      pen.fillRect(0, 0, SIDE, SIDE);
      pen.fillStyle = light;
      pen.fillRect(0, 0, SIDE, SIDE);
      motif(pen);
    },
  ]),
);
