/*
 * Paints the pictures for notices about new items, skills, functions and companions. Three tables
 * at the end combine the same few builders in different sizes and colours: rays for the light,
 * ribbon for the band and word for the lettering. callingCircle sets up the pen and moves the
 * origin to the middle before it calls runes, which relies on both.
 */
import type { Art, Pen } from '../../drawing/art';
import { across, art, down, fillStroke, metalEdge, tone } from '../../drawing/paint';
import { word } from './digits';
import { gem } from './panels';

const TURN = Math.PI * 2;
const GOLD_LETTERS = ['#fff6d0', '#ffd36a', '#d8871c'];

/** Rays of light around the middle. */
function rays(size: number, color: string, count = 14): Art {
  // `color` must be a hex colour with six digits, because two digits for the opacity are appended
  // to it; the canvas rejects a colour stop that it can't read.
  return art(size, size, (pen, w) => {
    const middle = w / 2;
    pen.translate(middle, middle);
    const light = pen.createRadialGradient(0, 0, w * 0.06, 0, 0, middle);
    light.addColorStop(0, `${color}cc`);
    light.addColorStop(0.45, `${color}55`);
    light.addColorStop(1, `${color}00`);
    pen.fillStyle = light;
    for (let i = 0; i < count; i++) {
      const at = (i / count) * TURN;
      // Rays alternate between 0.64 and 0.4 of their share of the circle. With 14 rays a share is
      // about 25.7 degrees, so they are about 16.5 and 10.3 degrees wide. An odd count would put
      // two wide rays side by side.
      const half = (i % 2 ? 0.2 : 0.32) * (TURN / count);
      pen.beginPath();
      pen.moveTo(0, 0);
      pen.arc(0, 0, middle, at - half, at + half);
      pen.closePath();
      pen.fill();
    }
    const glow = pen.createRadialGradient(0, 0, 2, 0, 0, middle * 0.62);
    glow.addColorStop(0, `${color}b0`);
    glow.addColorStop(1, `${color}00`);
    pen.fillStyle = glow;
    // The square may cover the whole picture, since the gradient is fully transparent from 0.62 of
    // the radius outwards.
    pen.fillRect(-middle, -middle, w, w);
  });
}

/** A dark band between golden lines. It fades out at both ends. */
function ribbon(width: number, height: number): Art {
  return art(width, height, (pen, w, h) => {
    // As in rays, the opacity is appended to a hex colour of six digits. The two outer stops are
    // transparent, which makes the ends fade.
    const fade = (color: string, strength: string) =>
      across(pen, 0, w, [`${color}00`, `${color}${strength}`, `${color}${strength}`, `${color}00`]);
    const band = (color: string, strength: string, y: number, tall: number) => {
      pen.fillStyle = fade(color, strength);
      pen.fillRect(0, y, w, tall);
    };
    band('#140d08', 'e6', 0, h);
    band('#7a3a16', '55', h * 0.2, h * 0.6);
    // A band is measured from its upper edge, so h - 3 with a height of 2 mirrors the line at 1:
    // both leave 1 free at the border.
    for (const y of [1, h - 3]) band('#f0c674', 'ff', y, 2);
    for (const y of [6, h - 7]) band('#f0c674', '66', y, 1);
    for (const y of [2, h - 2])
      gem(pen, w / 2, y < h / 2 ? y + 3 : y - 3, 4, ['#ff9a7a', tone.redLight, tone.redDark]);
  });
}

/** A bronze ring with four stones, around the picture of something new. */
function medallion(size: number): Art {
  return art(size, size, (pen, w) => {
    // The 8 kept free outside the ring leave room for the stones. At size 150 the ring has a
    // radius of 67, and the stones sit at 64, on the right, bottom, left and top.
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(w / 2, w / 2, w / 2 - 8 - inset, 0, TURN);
    };
    circle(0);
    fillStroke(pen, down(pen, 0, w, ['#4a3724', '#261a10', '#120c08']));
    metalEdge(pen, circle, w, 5);
    circle(9);
    fillStroke(pen, null, 'rgba(247,213,138,0.35)', 1);
    for (let i = 0; i < 4; i++) {
      const angle = (i / 4) * TURN;
      const reach = w / 2 - 11;
      gem(pen, w / 2 + Math.cos(angle) * reach, w / 2 + Math.sin(angle) * reach, 5, [
        '#fff3c4',
        tone.bronzeLight,
        tone.bronzeDark,
      ]);
    }
  });
}

/** Magic signs along a circle. */
function runes(pen: Pen, radius: number, count: number, size: number): void {
  // Expects the origin in the middle of the circle and the line style already set. Turning before
  // moving up by the radius makes each sign stand upright from the centre, and restore keeps the
  // turns from adding up.
  for (let i = 0; i < count; i++) {
    pen.save();
    pen.rotate((i / count) * TURN);
    pen.translate(0, -radius);
    pen.beginPath();
    pen.moveTo(-size / 2, size / 2);
    // The remainders by 3, 2 and 4 vary the strokes, so the signs repeat after 12; a circle of 24
    // shows the series twice.
    pen.lineTo(i % 3 ? 0 : size / 2, -size / 2);
    pen.lineTo(size / 2, i % 2 ? size / 2 : 0);
    if (i % 4 === 0) pen.lineTo(-size / 2, 0);
    pen.stroke();
    pen.restore();
  }
}

/** The circle of magic signs in which a companion appears. */
function callingCircle(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.translate(w / 2, w / 2);
    pen.strokeStyle = '#bfe4ff';
    // The shadow stays set for all strokes that follow and gives them their blue glow.
    pen.shadowColor = '#58a8ff';
    pen.shadowBlur = 12;
    const ring = (radius: number, width: number) => {
      pen.lineWidth = width;
      pen.beginPath();
      pen.arc(0, 0, radius, 0, TURN);
      pen.stroke();
    };
    // The margin of 14 leaves space for the glow. At size 400 `outer` is 186, and the signs at 166
    // lie midway between the rings at 180 and 152.
    const outer = w / 2 - 14;
    for (const [radius, width] of [
      [outer, 2.5],
      [outer - 6, 1],
      [outer - 34, 1],
      [outer - 38, 2],
      [outer * 0.5, 1.2],
    ])
      ring(radius, width);
    pen.lineWidth = 1.6;
    runes(pen, outer - 20, 24, 15);
    for (let turn = 0; turn < 2; turn++) {
      pen.beginPath();
      for (let i = 0; i < 3; i++) {
        // The second triangle is turned by a sixth of a circle, so the two form a star with six
        // points, whose corners touch the ring at `outer - 38`.
        const angle = (i / 3 + turn / 6) * TURN;
        pen.lineTo(Math.cos(angle) * (outer - 38), Math.sin(angle) * (outer - 38));
      }
      pen.closePath();
      pen.stroke();
    }
  });
}

/** Pictures of the notices about new items and skills. */
export const newsPictures: Record<string, Art> = {
  news_rays: rays(260, '#ffd070'),
  news_ribbon: ribbon(460, 104),
  news_item: word('获得新物品', 20, GOLD_LETTERS),
  news_gear: word('获得新装备', 20, GOLD_LETTERS),
  news_skill: word('领悟新技能', 22, GOLD_LETTERS),
};

/** Pictures of the notice about a new function. */
export const functionPictures: Record<string, Art> = {
  rays: rays(380, '#ffd070', 18),
  ribbon: ribbon(560, 60),
  medallion: medallion(150),
  title: word('新功能开启', 26, GOLD_LETTERS),
};

/** Pictures of the window that presents a gift or a new companion. */
export const previewPictures: Record<string, Art> = {
  circle: callingCircle(400),
  rays: rays(460, '#78b8ff', 20),
  ribbon: ribbon(620, 56),
  title: word('幻神降临', 30, ['#ffffff', '#bfe4ff', '#4a8ad8']),
  reward: word('恭喜获得', 30, GOLD_LETTERS),
};
