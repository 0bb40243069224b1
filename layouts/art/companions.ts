/*
 * Builds the pictures of a companion screen and gathers them by name in one table. The terrace
 * takes a set of colours from SKIES and paints from the sky forward to the pillars, inside a clip;
 * seals, signs, ribbons and portraits are small pictures made from a word or a colour. The quality
 * tones and the kinds are lists whose order supplies the numbers in the picture names.
 */
import type { Art, Pen } from '../../drawing/art';
import {
  art,
  clipped,
  down,
  fillStroke,
  metalEdge,
  plate,
  random,
  rounded,
  text,
  tone,
} from '../../drawing/paint';
import { dais, glow, pillar } from './bag';
import { lockIcon } from './cells';

const TURN = Math.PI * 2;

/** Colours of the companions' qualities, from the lowest. */
const HERO_TONES = ['#5aa9ff', '#c583ff', '#ff9c33', '#f2584b'];

/** Colours of the picture behind the companions. */
interface Sky {
  /**
   * From the top of the picture down.
   */
  colors: readonly string[];
  /** Colours of three rows of mountains, the farthest first. */
  hills: readonly [string, string, string];
  /**
   * Needs a low opacity, because sixteen ellipses of it can overlap.
   */
  clouds: string;
  /** The moon or the sun: light colour, dark colour, and place (0 to 1 across and down the picture). */
  disc?: readonly [light: string, shade: string, x: number, y: number];
}

/**
 * Has no disc, so a sky that spreads it adds its own or, like mist, goes without.
 */
const VIOLET = {
  colors: ['#0d1026', '#221f4a', '#473a72', '#7a5a80', '#2a1c22'],
  hills: ['#4b4278', '#352e58', '#231e3c'],
  clouds: 'rgba(190,170,236,0.09)',
} as const;
/**
 * The satisfies check compares the entries with Sky but keeps their names in the type, so terrace
 * accepts only these keys. An annotation as a record of Sky would let any string through.
 */
const SKIES = {
  night: { ...VIOLET, disc: ['#fffdf0', '#d8e2f4', 0.5, 0.21] },
  /** The moon stands to the right here, because names and stars cover the middle. */
  aside: { ...VIOLET, disc: ['#fffdf0', '#d8e2f4', 0.79, 0.35] },
  dawn: {
    colors: ['#1c2c54', '#4a5a8c', '#b0788c', '#f0b070', '#4a2c22'],
    hills: ['#8a6684', '#5e4668', '#3a2c46'],
    clouds: 'rgba(255,220,190,0.15)',
    disc: ['#fffbe0', '#ffd890', 0.24, 0.45],
  },
  jade: {
    colors: ['#061c24', '#0e3c44', '#2a6a66', '#5a9484', '#16241e'],
    hills: ['#2c6460', '#1c4848', '#102e30'],
    clouds: 'rgba(190,246,226,0.1)',
    disc: ['#f4fff4', '#bfe8d8', 0.78, 0.17],
  },
  ember: {
    colors: ['#180a14', '#42141e', '#7c2a24', '#b8562c', '#2a120e'],
    hills: ['#6a2826', '#48191c', '#2a0f14'],
    clouds: 'rgba(255,180,130,0.1)',
    disc: ['#ffd8a8', '#e8683c', 0.87, 0.24],
  },
  mist: { ...VIOLET, colors: ['#1a2040', '#3a4470', '#6a6a98', '#8a84a4', '#2a2430'] },
} satisfies Record<string, Sky>;

/**
 * The shade needs the form #rrggbb, because glow appends an opacity to it. The three spots are
 * given in parts of the radius and lie wholly inside the disc, so they need no clip.
 */
function orb(pen: Pen, x: number, y: number, radius: number, [light, shade]: readonly string[]): void {
  glow(pen, x, y, radius * 3.4, shade, '66');
  pen.beginPath();
  pen.arc(x, y, radius, 0, TURN);
  fillStroke(pen, down(pen, y - radius, radius * 2, [light, shade]));
  for (const [dx, dy, size] of [
    [-0.3, -0.2, 0.2],
    [0.25, 0.1, 0.28],
    [-0.1, 0.45, 0.16],
  ]) {
    pen.beginPath();
    pen.arc(x + dx * radius, y + dy * radius, size * radius, 0, TURN);
    fillStroke(pen, 'rgba(110,110,160,0.2)');
  }
}

/** A terrace between two pillars, before mountains and thin clouds. Companions stand on it. */
export function terrace(width: number, height: number, sky: keyof typeof SKIES = 'night'): Art {
  // Typed as Sky so that disc may be missing, as it is for mist.
  const { colors, hills, clouds, disc }: Sky = SKIES[sky];
  return art(width, height, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, colors));
    clipped(pen, () => {
      const next = random(29);
      for (let i = 0; i < 90; i++) {
        pen.fillStyle = `rgba(255,250,230,${0.2 + next() * 0.6})`;
        pen.fillRect(next() * w, next() * h * 0.5, 1 + next(), 1 + next());
      }
      // The radius is the smallest of three limits: a terrace of 278 by 340 gets 33.36 from its
      // width, and one of 896 by 562 stops at 44.
      if (disc)
        orb(pen, w * disc[2], h * disc[3], Math.min(44, w * 0.12, h * 0.16), disc.slice(0, 2) as string[]);
      for (let i = 0; i < 16; i++) {
        pen.beginPath();
        pen.ellipse(next() * w, h * (0.12 + next() * 0.4), 60 + next() * 90, 5 + next() * 9, 0, 0, TURN);
        fillStroke(pen, clouds);
      }
      for (const [i, color] of hills.entries()) {
        // The levels 0.54, 0.61 and 0.68 descend to the floor at 0.7, which then covers the foot
        // of the mountains.
        const level = 0.54 + i * 0.07;
        pen.beginPath();
        pen.moveTo(0, h);
        // Running on to w + 16 puts the last point past the right edge, at 384 for a width of 374,
        // so the ridge has no gap there.
        for (let x = 0; x <= w + 16; x += 16)
          pen.lineTo(x, h * level - Math.abs(Math.sin(x * 0.017 + level * 31)) * 52 - next() * 8);
        pen.lineTo(w, h);
        fillStroke(pen, color);
      }
      const floor = h * 0.7;
      pen.fillStyle = down(pen, floor, h - floor, ['#3d3140', '#251c25', '#120e12']);
      pen.fillRect(0, floor, w, h - floor);
      pen.strokeStyle = 'rgba(226,184,140,0.12)';
      pen.lineWidth = 1;
      // The lines are 0.055 of the width apart at the horizon and 0.15 at the lower edge, which
      // gives depth. The outermost leave the picture at the sides, where the clip cuts them.
      for (let i = -9; i <= 9; i++) {
        pen.beginPath();
        pen.moveTo(w / 2 + i * w * 0.055, floor);
        pen.lineTo(w / 2 + i * w * 0.15, h);
        pen.stroke();
      }
      for (const share of [0.1, 0.26, 0.52]) {
        pen.beginPath();
        pen.moveTo(0, floor + (h - floor) * share);
        pen.lineTo(w, floor + (h - floor) * share);
        pen.stroke();
      }
      pen.fillStyle = 'rgba(226,184,120,0.5)';
      pen.fillRect(0, floor, w, 1.5);
      glow(pen, w / 2, floor + 40, w * 0.42, '#b08cff', '38');
      const column = Math.min(26, w * 0.06);
      // The pillars go over the floor and end 16 pixels below its edge, so their feet stand on it.
      pillar(pen, 10, column, floor + 16, true);
      pillar(pen, w - 10 - column, column, floor + 16, false);
    });
    rounded(pen, 1, 1, w - 2, h - 2, 5);
    fillStroke(pen, null, down(pen, 0, h, [tone.bronzeLight, tone.bronzeDark, tone.bronze]), 1.5);
  });
}

/** The round platform under a companion. */
const stand = (): Art => art(186, 84, (pen) => dais(pen, 93, 34, 66));

/** A letter on a coloured disc, with a dark edge. */
function seal(word: string, [light, dark]: readonly string[], size = 22): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 1, 0, TURN);
    fillStroke(pen, down(pen, 0, w, [light, dark]), tone.edge, 1.2);
    text(pen, word, w / 2, w / 2 + 0.5, w * 0.55, '#ffffff', 'rgba(0,0,0,0.6)', 2);
  });
}

/** The frame of a portrait, in the colour of the companion's quality. */
function portrait(color: string): Art {
  return art(
    72,
    72,
    (pen, w) => {
      // Three nested strokes without a fill leave the middle clear for the face: dark, the
      // quality's colour, then a thin dark line.
      rounded(pen, 1, 1, w - 2, w - 2, 5);
      fillStroke(pen, null, tone.edge, 2);
      rounded(pen, 2.5, 2.5, w - 5, w - 5, 4);
      fillStroke(pen, null, color, 2.4);
      rounded(pen, 4.5, 4.5, w - 9, w - 9, 3);
      fillStroke(pen, null, 'rgba(0,0,0,0.6)', 1);
    },
    12,
  );
}

/** A dark ribbon behind a name, in the colour of the companion's quality. */
function ribbon(color: string): Art {
  return art(
    150,
    28,
    (pen, w, h) => {
      const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 9);
      shape(0.5);
      fillStroke(pen, down(pen, 0, h, ['rgba(30,24,34,0.94)', 'rgba(14,10,16,0.94)']));
      clipped(pen, () => {
        // The tint needs #rrggbb and grows from about 0.06 to 0.4 in opacity towards the bottom;
        // the dark ground shows through it.
        pen.fillStyle = down(pen, 0, h, [`${color}10`, `${color}66`]);
        pen.fillRect(0, 0, w, h);
      });
      metalEdge(pen, shape, h, 1.4);
    },
    [16, 8, 16, 8],
  );
}

/** A plus in a circle, for an empty place of the formation. */
function plusButton(): Art {
  return art(96, 96, (pen, w) => {
    const middle = w / 2;
    glow(pen, middle, middle, middle, '#b08cff', '88');
    pen.beginPath();
    pen.arc(middle, middle, 31, 0, TURN);
    fillStroke(pen, 'rgba(26,18,40,0.82)', tone.bronzeLight, 2);
    pen.beginPath();
    pen.arc(middle, middle, 26, 0, TURN);
    fillStroke(pen, null, 'rgba(226,184,120,0.4)', 1);
    rounded(pen, middle - 14, middle - 3, 28, 6, 2);
    fillStroke(pen, '#fff0c4');
    rounded(pen, middle - 3, middle - 14, 6, 28, 2);
    fillStroke(pen, '#fff0c4');
  });
}

/** A round button with a letter, for the buttons over the terrace. */
function sign(word: string, colors: readonly string[]): Art {
  return art(44, 44, (pen, w) => {
    const shape = (inset: number) => {
      pen.beginPath();
      pen.arc(w / 2, w / 2, w / 2 - inset, 0, TURN);
    };
    shape(0.5);
    fillStroke(pen, down(pen, 0, w, colors));
    metalEdge(pen, shape, w, 2.4);
    text(pen, word, w / 2, w / 2 + 1, 19, '#fff6dc', '#1a0f08', 3);
  });
}

/**
 * The place in the list plus one becomes the number in the picture's name, so 攻 is kind_1; a
 * change of order changes what the names mean.
 */
const KINDS: [word: string, colors: readonly string[]][] = [
  ['攻', ['#ff8a5c', '#8f1f10']],
  ['守', ['#7cc4ff', '#175f92']],
  ['辅', ['#9ce07a', '#2f6a1c']],
];

/**
 * The builders run once, when the module loads. The four tones yield two entries apiece,
 * portrait_1 and ribbon_1 up to portrait_4 and ribbon_4, so 1 stands for the lowest quality.
 */
export const companionPictures: Record<string, Art> = {
  terrace: terrace(560, 562),
  terrace_tall: terrace(374, 562, 'aside'),
  terrace_tips: terrace(362, 420, 'aside'),
  terrace_slim: terrace(318, 554, 'dawn'),
  terrace_low: terrace(278, 340, 'jade'),
  terrace_wide: terrace(896, 562),
  terrace_card: terrace(211, 245, 'mist'),
  stand: stand(),
  waiting: plusButton(),
  lock: lockIcon(44),
  sign_summon: sign('唤', ['#9a6ae0', '#3a1c78']),
  sign_book: sign('鉴', ['#d89a3c', '#6a3a0c']),
  sign_advice: sign('荐', ['#4fae8a', '#14503c']),
  sign_look: sign('览', ['#5a8ad8', '#1c3a78']),
  sign_shop: sign('店', ['#d8683c', '#6a220c']),
  first: seal('主', ['#ffd36a', '#a8641c']),
  second: seal('辅', ['#b8c4d4', '#4c5a6e']),
  ...Object.fromEntries(KINDS.map(([word, colors], i) => [`kind_${i + 1}`, seal(word, colors)])),
  ...Object.fromEntries(
    HERO_TONES.flatMap((color, i) => [
      [`portrait_${i + 1}`, portrait(color)],
      [`ribbon_${i + 1}`, ribbon(color)],
    ]),
  ),
};
