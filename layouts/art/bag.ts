/*
 * Paints pictures for a player's equipment screen. Small painters such as glow, pillar and dais
 * draw into a pen that they are given; the picture builders open a surface through art and call
 * them in an order where later paint covers earlier paint. The painters leave pen settings or the
 * current path changed, so a caller sets what it needs before its next stroke.
 */
import type { Art, Pen } from '../../drawing/art';
import {
  across,
  art,
  clipped,
  down,
  fillStroke,
  grain,
  metalEdge,
  random,
  rounded,
  text,
  tone,
} from '../../drawing/paint';
import { lockIcon } from './cells';
import { gem } from './panels';

const TURN = Math.PI * 2;

/**
 * Draws a round light that fades to nothing at the radius. The colour must have the form #rrggbb,
 * because two hex digits of opacity are appended: '#fff2cc' with 'a8' becomes '#fff2cca8', about
 * 0.66 opaque. The filled square encloses the circle, and its corners stay clear because they take
 * the last stop.
 */
export function glow(pen: Pen, x: number, y: number, radius: number, color: string, strength = 'ff'): void {
  const light = pen.createRadialGradient(x, y, 0, x, y, radius);
  light.addColorStop(0, `${color}${strength}`);
  light.addColorStop(1, `${color}00`);
  pen.fillStyle = light;
  pen.fillRect(x - radius, y - radius, radius * 2, radius * 2);
}

/** A pillar, with light on the side that faces the middle of the hall. */
export function pillar(pen: Pen, x: number, width: number, height: number, lightRight: boolean): void {
  const stops = ['#0d0a0a', '#2b2220', '#4c3a30', '#221a18'];
  // The lightest stop is the third of four, so it lies right of the pillar's middle; reversing the
  // list moves it to the left.
  pen.fillStyle = across(pen, x, width, lightRight ? stops : [...stops].reverse());
  pen.fillRect(x, 0, width, height);
  pen.strokeStyle = 'rgba(0,0,0,0.35)';
  pen.lineWidth = 1;
  for (let i = 1; i < 5; i++) {
    pen.beginPath();
    pen.moveTo(x + (i * width) / 5, 26);
    pen.lineTo(x + (i * width) / 5, height - 22);
    pen.stroke();
  }
  // An entry holds top, height and overhang. The blocks come after the grooves to cover their
  // upper ends at 26, and the last one ends exactly at height.
  for (const [y, tall, out] of [
    [14, 8, 5],
    [24, 4, 2],
    [height - 20, 6, 3],
    [height - 12, 12, 7],
  ]) {
    pen.fillStyle = down(pen, y, tall, ['#8a6238', '#4b321c', '#2a1b10']);
    pen.fillRect(x - out, y, width + out * 2, tall);
  }
}

/** The round platform on which a figure stands. */
export function dais(pen: Pen, x: number, y: number, radius: number): void {
  // Height of an ellipse as a part of its width: a reach of 100 gives a vertical radius of 30.
  const flat = 0.3;
  const ring = (reach: number, rise: number) => {
    pen.beginPath();
    pen.ellipse(x, y + rise, reach, reach * flat, 0, 0, TURN);
  };
  ring(radius + 18, 16);
  fillStroke(pen, 'rgba(0,0,0,0.55)');
  // The wide lower step comes first. A step is painted twice, first 6 pixels lower in a dark tone
  // for its side, then in place for its top, which hides the rest of the dark ellipse.
  for (const [reach, rise, fill] of [
    [radius + 10, 10, ['#4a3826', '#1d1510']],
    [radius, 0, ['#6d5338', '#33261a']],
  ] as const) {
    ring(reach, rise + 6);
    fillStroke(pen, '#120d0a');
    ring(reach, rise);
    fillStroke(pen, down(pen, y - reach * flat, reach * flat * 2, fill), '#c0904e', 1.2);
  }
  for (const [reach, color] of [
    [radius * 0.84, 'rgba(255,206,120,0.75)'],
    [radius * 0.62, 'rgba(255,206,120,0.4)'],
  ] as const) {
    ring(reach, 0);
    fillStroke(pen, null, color, 1.2);
  }
  pen.strokeStyle = 'rgba(255,206,120,0.5)';
  pen.lineWidth = 1.4;
  // Sixteen marks, long and short in turn, between the bright rings at 0.62 and 0.84 of the
  // radius. The factor flat on y lays them on the tilted surface.
  for (let i = 0; i < 16; i++) {
    const angle = (i / 16) * TURN;
    const at = (reach: number) => [x + Math.cos(angle) * reach, y + Math.sin(angle) * reach * flat] as const;
    pen.beginPath();
    pen.moveTo(...at(radius * 0.66));
    pen.lineTo(...at(radius * (i % 2 ? 0.74 : 0.8)));
    pen.stroke();
  }
}

/** The hall in which the player's figure stands, between his equipment. */
export function hall(width: number, height: number): Art {
  return art(width, height, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, ['#141a24', '#233040', '#3a3a3c', '#2a211c', '#120e0c']));
    // clipped gets no outline as an argument, so it relies on the rounded path that is still
    // current here.
    clipped(pen, () => {
      // One generator feeds the ridges, the mist and the motes in turn, so an added or removed
      // draw changes the places of what follows.
      const next = random(17);
      // The arch, with the night sky behind it.
      pen.beginPath();
      pen.moveTo(w * 0.24, h);
      pen.lineTo(w * 0.24, h * 0.34);
      pen.quadraticCurveTo(w * 0.26, h * 0.08, w / 2, h * 0.05);
      pen.quadraticCurveTo(w * 0.74, h * 0.08, w * 0.76, h * 0.34);
      pen.lineTo(w * 0.76, h);
      fillStroke(pen, down(pen, 0, h, ['#1c2c46', '#35557a', '#7f8f96', '#c79a64']), '#a87b43', 2);
      pen.save();
      // The arch is still the current path after its stroke and becomes the clip for the sky. The
      // restore further down ends this clip; without it the pillars, the floor and the side
      // shadows would be cut off at the arch.
      pen.clip();
      glow(pen, w / 2, h * 0.3, h * 0.34, '#fff2cc', 'a8');
      pen.beginPath();
      pen.arc(w / 2, h * 0.28, 46, 0, TURN);
      fillStroke(pen, 'rgba(255,248,226,0.55)');
      for (const [level, color] of [
        [0.56, '#4f6a82'],
        [0.64, '#3a4c5e'],
        [0.73, '#28323d'],
      ] as const) {
        pen.beginPath();
        pen.moveTo(0, h);
        // The absolute sine makes round peaks with sharp valleys, up to 42 pixels high plus 9 of
        // chance. Adding level * 40 shifts the wave, so the three ridges don't run in step.
        for (let x = 0; x <= w; x += 16)
          pen.lineTo(x, h * level - Math.abs(Math.sin(x * 0.021 + level * 40)) * 42 - next() * 9);
        pen.lineTo(w, h);
        fillStroke(pen, color);
      }
      for (let i = 0; i < 12; i++) {
        pen.beginPath();
        pen.ellipse(next() * w, h * (0.52 + next() * 0.24), 50 + next() * 60, 4 + next() * 6, 0, 0, TURN);
        fillStroke(pen, 'rgba(214,226,234,0.13)');
      }
      pen.restore();
      // The pillars cover the edges of the arch: at a width of 400 the left one spans 74 to 102,
      // and the arch begins at 96.
      for (const [x, lightRight] of [
        [w * 0.185, true],
        [w * 0.745, false],
      ] as const)
        pillar(pen, x, w * 0.07, h * 0.86, lightRight);
      pen.fillStyle = down(pen, h * 0.8, h * 0.2, ['#2b211a', '#17110d']);
      pen.fillRect(0, h * 0.82, w, h * 0.18);
      pen.fillStyle = 'rgba(200,150,84,0.5)';
      pen.fillRect(0, h * 0.82, w, 1);
      // Light that falls on the middle.
      pen.beginPath();
      pen.moveTo(w * 0.44, 0);
      pen.lineTo(w * 0.56, 0);
      pen.lineTo(w * 0.74, h * 0.9);
      pen.lineTo(w * 0.26, h * 0.9);
      fillStroke(pen, down(pen, 0, h * 0.9, ['rgba(255,238,196,0.3)', 'rgba(255,224,160,0.03)']));
      dais(pen, w / 2, h * 0.875, w * 0.185);
      glow(pen, w / 2, h * 0.86, w * 0.2, '#ffcf7a', '3c');
      for (let i = 0; i < 46; i++) {
        pen.fillStyle = `rgba(255,226,150,${0.15 + next() * 0.5})`;
        const size = 0.8 + next() * 1.6;
        pen.fillRect(w * (0.24 + next() * 0.52), h * (0.12 + next() * 0.76), size, size);
      }
      // The hall is darker at the sides, behind the equipment.
      for (const [x, from, to] of [
        [0, 'rgba(8,6,5,0.85)', 'rgba(8,6,5,0)'],
        [w * 0.74, 'rgba(8,6,5,0)', 'rgba(8,6,5,0.85)'],
      ] as const) {
        // The shadows take 0.26 of the width on either side, which leaves the middle 0.48 at full
        // brightness.
        pen.fillStyle = across(pen, x, w * 0.26, [from, to]);
        pen.fillRect(x, 0, w * 0.26, h);
      }
      grain(pen, w, h, 0.05, 3);
    });
    // The edge comes last so that the side shadows don't darken it.
    metalEdge(pen, (inset) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5), h, 1.4);
  });
}

/** A row of round, empty settings for jewels. */
export function sockets(count: number, pitch: number, size: number): Art {
  // The extra 16 is a margin of 8 at both ends. Five settings at a pitch of 30 make 166, with
  // centres from 23 to 143.
  return art(count * pitch + 16, size + 10, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, h / 2);
    fillStroke(pen, down(pen, 0, h, ['#0c0a09', '#231c16']), '#4c3a26', 1);
    for (let i = 0; i < count; i++) {
      const x = 8 + i * pitch + pitch / 2;
      pen.beginPath();
      pen.arc(x, h / 2, size / 2 - 3, 0, TURN);
      fillStroke(pen, down(pen, 0, h, ['#060504', '#2c231b']), '#6a5033', 1.4);
      gem(pen, x, h / 2, 5, ['#4a4038', '#2c2520', '#1a1613']);
    }
  });
}

/** A flame in a golden ring. */
export function soulFlame(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 2, 0, TURN);
    const ground = pen.createRadialGradient(w / 2, w * 0.6, 0, w / 2, w / 2, w / 2);
    ground.addColorStop(0, '#ffb347');
    ground.addColorStop(0.55, '#8c2f14');
    ground.addColorStop(1, '#2a0c08');
    fillStroke(pen, ground);
    // The small inner flame shares the base at 0.82, so it stands at the foot of the large one: at
    // size 100 the tips lie at 20 and about 48.
    for (const [reach, colors] of [
      [1, ['#ffe9a0', '#ff8a2e', '#d8341c']],
      [0.55, ['#ffffff', '#ffe58a', '#ffb03c']],
    ] as const) {
      const x = w / 2;
      const base = w * 0.82;
      const tall = w * 0.62 * reach;
      const half = w * 0.22 * reach;
      pen.beginPath();
      pen.moveTo(x, base - tall);
      pen.bezierCurveTo(
        x + half * 0.3,
        base - tall * 0.6,
        x + half * 1.5,
        base - tall * 0.5,
        x + half,
        base - 4,
      );
      pen.quadraticCurveTo(x, base + 3, x - half, base - 4);
      pen.bezierCurveTo(
        x - half * 1.5,
        base - tall * 0.45,
        x - half * 0.2,
        base - tall * 0.6,
        x,
        base - tall,
      );
      fillStroke(pen, down(pen, base - tall, tall, colors));
    }
    // The flame has replaced the path, so the circle is traced again for the ring.
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 2, 0, TURN);
    fillStroke(pen, null, down(pen, 0, w, ['#fbe3a6', tone.bronze, tone.bronzeDark]), 2.4);
  });
}

const DIGITS = ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十'];
/**
 * Index and value agree up to ten, and a larger page gets a ten in front of its last digit: 14
 * becomes 十四. This form holds up to 19.
 */
const numeral = (page: number) => (page > 10 ? `十${DIGITS[page - 10]}` : DIGITS[page]);
const TIERS = ['#8b8378', '#5fae4a', '#4a90d8', '#a45be6', '#f08a28', '#e8432f', '#58c8e8', '#ffd95a'];

/** The shield on the button of an equipment page. Page 99 shows all equipment. `isLit` when the page is selected. */
export function pageShield(page: number, isLit: boolean): Art {
  // 99 is tested first because 99 % 8 would pick the fourth tone. Other pages wrap around the
  // eight tones, so page 9 has the tone of page 1.
  const color = page === 99 ? '#ffd95a' : TIERS[page % TIERS.length];
  return art(36, 40, (pen, w, h) => {
    const shape = (inset: number) => {
      pen.beginPath();
      pen.moveTo(w / 2, inset);
      pen.lineTo(w - inset, 6 + inset * 0.5);
      pen.quadraticCurveTo(w - inset, h * 0.74, w / 2, h - inset);
      pen.quadraticCurveTo(inset, h * 0.74, inset, 6 + inset * 0.5);
      pen.closePath();
    };
    if (isLit) {
      pen.shadowColor = color;
      pen.shadowBlur = 5;
    }
    shape(2);
    fillStroke(pen, down(pen, 0, h, isLit ? [color, '#2a1c12'] : ['#3c342c', '#1c1814']));
    // The shadow must end here, or the outline and the letters would glow too.
    pen.shadowBlur = 0;
    shape(2);
    fillStroke(
      pen,
      null,
      down(pen, 0, h, isLit ? ['#fff0c0', tone.bronzeDark] : ['#8a6c44', '#3d2c18']),
      1.8,
    );
    const letters = page === 99 ? '全' : numeral(page);
    text(pen, letters, w / 2, h * 0.47, letters.length > 1 ? 12 : 16, isLit ? '#fff6d8' : '#a8977a');
  });
}

/** A round button: a snow crystal for branded equipment, a ring for the special rings. */
export function jewelButton(kind: 'frost' | 'ring', size: number): Art {
  return art(size, size, (pen, w) => {
    const middle = w / 2;
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(middle, middle, middle - 1 - inset, 0, TURN);
    };
    circle(0);
    const ground = pen.createRadialGradient(middle, w * 0.4, 0, middle, middle, middle);
    ground.addColorStop(0, kind === 'frost' ? '#3f88b4' : '#9a4a2a');
    ground.addColorStop(1, kind === 'frost' ? '#0a1c2c' : '#2a0e08');
    fillStroke(pen, ground);
    metalEdge(pen, circle, w, 2.4);
    if (kind === 'frost') {
      pen.translate(middle, middle);
      // A wide dark pass and a narrow light one give the crystal an outline. Six turns of 60
      // degrees make a full circle, so the second pass starts from the same angle as the first.
      for (const [width, color] of [
        [5, '#08304a'],
        [2.2, '#dcf6ff'],
      ] as const) {
        pen.strokeStyle = color;
        pen.lineWidth = width;
        pen.lineCap = 'round';
        for (let i = 0; i < 6; i++) {
          pen.rotate(TURN / 6);
          pen.beginPath();
          pen.moveTo(0, 0);
          pen.lineTo(0, -w * 0.3);
          pen.moveTo(-w * 0.08, -w * 0.24);
          pen.lineTo(0, -w * 0.16);
          pen.lineTo(w * 0.08, -w * 0.24);
          pen.stroke();
        }
      }
      return;
    }
    // The same circle is stroked three times, ever narrower: the dark rim shows (8 - 5.4) / 2 =
    // 1.3 pixels on either side of the gold.
    for (const [width, color] of [
      [8, tone.edge],
      [5.4, '#e8ac2e'],
      [1.6, '#fff0b4'],
    ] as const) {
      pen.beginPath();
      pen.ellipse(middle, w * 0.59, w * 0.2, w * 0.2, 0, 0, TURN);
      pen.strokeStyle = color;
      pen.lineWidth = width;
      pen.stroke();
    }
    gem(pen, middle, w * 0.33, w * 0.13, ['#ffc6ff', '#c23ae0', '#5a0f78']);
  });
}

/** A red veil over an item that the player's job can't use. */
export function forbidden(size: number): Art {
  return art(size, size, (pen, w) => {
    rounded(pen, 3, 3, w - 6, w - 6, 4);
    fillStroke(pen, 'rgba(150,20,12,0.3)');
    for (const [width, color] of [
      [5, tone.edge],
      [3, '#ff5a42'],
    ] as const) {
      pen.beginPath();
      pen.arc(w - 14, 14, 6.5, 0, TURN);
      pen.moveTo(w - 18.5, 9.5);
      pen.lineTo(w - 9.5, 18.5);
      pen.strokeStyle = color;
      pen.lineWidth = width - 0.8;
      pen.stroke();
    }
  });
}

/** The altar behind a summon slot. */
export function altar(width: number, height: number): Art {
  return art(width, height, (pen, w, h) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 6);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, ['#1c1630', '#2c2144', '#3a2430', '#171110']));
    clipped(pen, () => {
      glow(pen, w / 2, h * 0.42, w * 0.62, '#8f6bff', '66');
      pen.strokeStyle = 'rgba(214,190,255,0.22)';
      pen.lineWidth = 1;
      for (const radius of [0.2, 0.3, 0.38]) {
        pen.beginPath();
        pen.arc(w / 2, h * 0.42, w * radius, 0, TURN);
        pen.stroke();
      }
      // A point is joined to the one three eighths of a turn further, 0 to 3, 1 to 4 and so on,
      // which makes an eight-pointed star with its tips on the middle ring.
      for (let i = 0; i < 8; i++) {
        const angle = (i / 8) * TURN;
        pen.beginPath();
        pen.moveTo(w / 2 + Math.cos(angle) * w * 0.3, h * 0.42 + Math.sin(angle) * w * 0.3);
        pen.lineTo(
          w / 2 + Math.cos(angle + TURN * 0.375) * w * 0.3,
          h * 0.42 + Math.sin(angle + TURN * 0.375) * w * 0.3,
        );
        pen.stroke();
      }
      dais(pen, w / 2, h * 0.62, w * 0.27);
      grain(pen, w, h, 0.05, 21);
    });
    metalEdge(pen, shape, h, 1.8);
    shape(5);
    fillStroke(pen, null, 'rgba(247,213,138,0.2)', 1);
  });
}

/** A white hand that points down. */
export function pointer(): Art {
  return art(34, 34, (pen, w, h) => {
    pen.beginPath();
    // Corners as parts of the size. On an empty path the first lineTo acts as a moveTo.
    for (const [x, y] of [
      [0.5, 0.96],
      [0.1, 0.5],
      [0.33, 0.5],
      [0.33, 0.06],
      [0.67, 0.06],
      [0.67, 0.5],
      [0.9, 0.5],
    ])
      pen.lineTo(x * w, y * h);
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, ['#fff6c8', '#ffc83c', '#e07b14']), '#4a1d00', 1.6);
  });
}

export const padlock = (size: number): Art => lockIcon(size);
