/*
 * Paints the pictures of activities as scenes in one shared valley, plus enlarged window icons for
 * the daily list. `draw` does the work for both sizes of scene: valley, tint of light, things
 * behind, then monsters. `view` gives it a plain canvas, while `wideView` first scales the pen and
 * adds a name. The tables hold functions, so no scene is painted until `images` is called.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';
import { drawMonster } from '../../../drawing/figures/monster';
import type { Pictures } from '../../../drawing/icons/fit';
import { text } from '../../../drawing/paint';
import { paintValley } from '../../../drawing/valley';
import { windowIcons } from '../../../layouts/art/windowIcons';
import { liveness } from '../features/copies';
import { carts } from '../figures/carts';

const WIDTH = 400;
const HEIGHT = 270;

/** The monsters in a picture: which, where, how large, and in which direction they look. */
type Cast = readonly (readonly [look: number, x: number, y: number, zoom: number, direction: number])[];

/** Draws monsters in the valley, in coloured light. `behind` paints something behind them. */
function view(light: string, cast: Cast, behind: (pen: Pen) => void = () => {}): Canvas {
  const canvas = createCanvas(WIDTH, HEIGHT);
  draw(canvas.getContext('2d'), light, cast, behind);
  return canvas;
}

/**
 * Works in units of 400 by 270 and keeps any scale already set on the pen, which `wideView` relies
 * on.
 */
function draw(pen: Pen, light: string, cast: Cast, behind: (pen: Pen) => void): void {
  pen.save();
  pen.translate(-60, 0);
  pen.scale(0.82, 0.82);
  paintValley(pen);
  pen.restore();
  // Tints the valley only. The mode must go back to normal before anything else is drawn, or the
  // monsters would blend into the ground.
  pen.globalCompositeOperation = 'soft-light';
  pen.fillStyle = light;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  pen.globalCompositeOperation = 'source-over';
  behind(pen);
  // Later monsters cover earlier ones, so those nearer to the viewer belong at the end of the
  // cast.
  for (const [look, x, y, zoom, direction] of cast) {
    pen.save();
    pen.translate(x, y);
    pen.scale(zoom, zoom);
    // The zoom is passed on as well as set on the pen, as both must agree.
    drawMonster(pen, look, zoom, 's', 0, direction);
    pen.restore();
  }
}

/** A wide picture with the name of an activity. */
function wideView(name: string, light: string, cast: Cast): Canvas {
  const canvas = createCanvas(832, 440);
  const pen = canvas.getContext('2d');
  // 832 / 2.08 is 400, so the usual coordinates still fit the width. The height holds only about
  // 211 units, and the shift by 34 shows the part from y = 34 to about 245.
  pen.scale(2.08, 2.08);
  pen.translate(0, -34);
  // `aa` is appended as opacity, so the light must be written as `#rrggbb`.
  draw(pen, light, cast, (below) => glow(below, 200, 220, 200, `${light}aa`, 0.5));
  text(pen, name, 200, 54, 20, '#ffe9a0', '#2a1206', 4);
  return canvas;
}

/** Pictures of activities that several servers will share. */
const previews: Readonly<Record<string, () => Canvas>> = {
  // Names may repeat those in `views`, because the two tables are saved in different folders.
  flags: () =>
    wideView('跨服夺旗', '#d04a2c', [
      [2003, 120, 216, 1.1, 3],
      [2004, 200, 232, 1.08, 4],
      [2003, 285, 216, 1.1, 5],
    ]),
  arena: () =>
    wideView('跨服武道会', '#3c8ad8', [
      [2007, 130, 226, 1.2, 3],
      [2004, 275, 226, 1.25, 5],
    ]),
  siege: () =>
    wideView('跨服攻城战', '#c89a2c', [
      [2008, 105, 216, 1, 3],
      [2007, 205, 236, 1.15, 4],
      [2008, 305, 216, 1, 5],
    ]),
};

/** A round light. `flat` below 1 makes it lie on the ground. */
function glow(pen: Pen, x: number, y: number, reach: number, color: string, flat = 1): void {
  // The gradient is centred on 0, 0 and follows the pen's transformation when it is filled, so
  // `flat` squashes the light together with its square.
  const light = pen.createRadialGradient(0, 0, 0, 0, 0, reach);
  light.addColorStop(0, color);
  // Fades to the same colour with no opacity, so the square that is filled shows no edge. The
  // colour needs the form `#rrggbb`, with or without two more digits.
  light.addColorStop(1, `${color.slice(0, 7)}00`);
  pen.save();
  pen.translate(x, y);
  pen.scale(1, flat);
  pen.fillStyle = light;
  pen.fillRect(-reach, -reach, reach * 2, reach * 2);
  pen.restore();
}

/** A hot spring with rings of water and steam. */
function spring(pen: Pen): void {
  glow(pen, 200, 200, 190, '#7fe8ffdd', 0.34);
  for (const ring of [150, 108, 66]) {
    // Smaller rings are stronger: the opacity is about 0.22 at 150 and 0.55 at 66.
    pen.strokeStyle = `rgba(225,250,255,${0.8 - ring / 260})`;
    pen.lineWidth = 3;
    pen.beginPath();
    pen.ellipse(200, 200, ring, ring * 0.3, 0, 0, Math.PI * 2);
    pen.stroke();
  }
  // Nine puffs of steam from x = 90 to 314, at three heights and in two sizes. A `flat` of 1.5
  // stretches them upwards.
  for (let i = 0; i < 9; i++) glow(pen, 90 + i * 28, 170 - (i % 3) * 34, 34 + (i % 2) * 16, '#eaffff55', 1.5);
}

/** A flag on a pole. */
function banner(pen: Pen, x: number, color: string): void {
  // `x` is the middle of the pole. The cloth reaches to x + 104, so 296 is the largest `x` that
  // still fits the picture.
  pen.fillStyle = '#4a3018';
  pen.fillRect(x - 4, 70, 8, 180);
  pen.beginPath();
  pen.moveTo(x + 4, 78);
  pen.bezierCurveTo(x + 40, 60, x + 60, 104, x + 104, 84);
  pen.lineTo(x + 88, 122);
  // The edge turns inwards to x + 88 between two tips, which gives the cloth a forked end.
  pen.lineTo(x + 104, 158);
  pen.bezierCurveTo(x + 60, 176, x + 40, 132, x + 4, 152);
  pen.closePath();
  pen.fillStyle = color;
  pen.fill();
  pen.strokeStyle = '#1c0e06';
  pen.lineWidth = 2.5;
  pen.stroke();
}

const views: Readonly<Record<string, () => Canvas>> = {
  flags: () =>
    view('#d0603a', [[2003, 205, 250, 1.2, 4]], (pen) => {
      glow(pen, 205, 240, 200, '#ffd08088', 0.4);
      banner(pen, 70, '#d43a22');
      banner(pen, 262, '#2a72d0');
    }),
  chasm: () =>
    view(
      '#c02a10',
      [
        [2003, 96, 236, 1.25, 3],
        [2007, 214, 262, 1.7, 4],
        [2003, 328, 236, 1.25, 5],
      ],
      (pen) => glow(pen, 205, 240, 210, '#ff5a1ecc', 0.5),
    ),
  spring: () => view('#2a90c8', [], spring),
  pigs: () =>
    view(
      '#e8b030',
      [
        [2006, 100, 212, 1.5, 3],
        [2006, 300, 214, 1.5, 5],
        [2006, 205, 254, 2.1, 3],
      ],
      (pen) => glow(pen, 200, 230, 200, '#ffd860bb', 0.5),
    ),
  valley: () =>
    view(
      '#2c9a58',
      [
        [2005, 120, 226, 1.5, 3],
        [2005, 268, 250, 1.9, 5],
      ],
      (pen) => glow(pen, 200, 232, 190, '#ffe27aaa', 0.42),
    ),
  tower: () =>
    view(
      '#8a6ae0',
      [
        [2008, 130, 236, 1.15, 3],
        [2003, 300, 250, 1.5, 5],
      ],
      (pen) => glow(pen, 200, 90, 150, '#fff0b0aa', 1.4),
    ),
  carts: () =>
    view('#d8a050', [], (pen) => {
      // Carts are not monsters, so the cast stays empty and they are painted here; the larger one
      // comes second and stands in front.
      for (const [look, x, y, zoom] of [
        [5460, 100, 196, 1.3],
        [5463, 270, 236, 1.9],
      ]) {
        pen.save();
        pen.translate(x, y);
        pen.scale(zoom, zoom);
        carts[look](pen, 's', 0, 3);
        pen.restore();
      }
    }),
  siege: () =>
    view('#8a3a2a', [[2004, 205, 250, 1.6, 4]], (pen) => {
      glow(pen, 205, 240, 200, '#ff8a3a99', 0.5);
      banner(pen, 40, '#c02a1a');
      banner(pen, 290, '#c02a1a');
    }),
  redbags: () =>
    view('#c0502a', [], (pen) => {
      for (const [x, y] of [
        [70, 80],
        [170, 150],
        [280, 90],
        [110, 220],
        [300, 210],
      ]) {
        pen.fillStyle = '#d42a1a';
        pen.fillRect(x, y, 52, 70);
        pen.fillStyle = '#f0c860';
        pen.fillRect(x + 18, y + 24, 16, 16);
      }
    }),
  giant: () => view('#6a4ac0', [[2004, 200, 268, 1.85, 4]], (pen) => glow(pen, 200, 150, 170, '#c8a0ff88')),
};

/** The icon of a window, twice as large. */
function windowIcon(window: number): Canvas {
  // The name must exist in `windowIcons`, otherwise taking it apart throws.
  const { size, paint } = windowIcons[`btn_menu_${window}`];
  const canvas = createCanvas(size[0] * 2, size[1] * 2);
  const pen = canvas.getContext('2d');
  // The painter keeps working in the icon's own size; only the pen is enlarged, so the lines stay
  // sharp.
  pen.scale(2, 2);
  paint(pen, ...size);
  return canvas;
}

/** Pictures of the activity calendar. */
export const dayPictures: Pictures = {
  // Only the previews end in `.jpg`, which makes `writeBrought` save them as JPEG; the other paths
  // get `.png` added.
  images: () => [
    ...Object.entries(views).map(([name, paint]) => [`ui/activity/${name}`, paint()] as const),
    ...Object.entries(previews).map(
      ([name, paint]) => [`ui/crossService/${name}_yugao.jpg`, paint()] as const,
    ),
    ...liveness.map(({ id, icon }) => [`ui/dailyicon/${id}`, windowIcon(icon)] as const),
  ],
};
