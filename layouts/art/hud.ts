/*
 * Paints the small pictures of the main screen and gathers them by name in `hudPictures`. Each
 * helper returns an `Art`, and colour lists are spread from top to bottom by `down`. The tables of
 * modes and levels become entries whose names end in a key or an index, so changing a key or the
 * order renames pictures. The result is built while the module loads, so `MODES`,
 * `COMPANION_MODES` and `rebirths` must be declared before it.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, plate, rounded, text, tone } from '../../drawing/paint';
import { qualityTones } from './cells';

/** A dark plate with a metal edge. The map shows through it. */
export function glass(cut = 8): Art {
  return art(
    80,
    60,
    (pen, w, h) => {
      plate(pen, 1, 1, w - 2, h - 2, cut);
      fillStroke(pen, down(pen, 0, h, ['rgba(44,36,29,0.86)', 'rgba(20,16,13,0.82)']));
      // The edge repeats the plate's outline with the same `cut`, so that it follows the filled
      // shape.
      metalEdge(pen, (inset) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, cut), h, 1.5);
    },
    14,
  );
}

/** A dark strip that fades out to the right. */
function strip(): Art {
  return art(
    120,
    22,
    (pen, w, h) => {
      const fade = pen.createLinearGradient(0, 0, w, 0);
      fade.addColorStop(0, 'rgba(12,9,7,0.78)');
      fade.addColorStop(0.6, 'rgba(12,9,7,0.6)');
      fade.addColorStop(1, 'rgba(12,9,7,0)');
      pen.fillStyle = fade;
      pen.fillRect(0, 0, w, h);
      pen.fillStyle = 'rgba(214,166,94,0.35)';
      // The light line covers the first 60%, 72 of 120, and ends where the strip begins to fade
      // faster.
      pen.fillRect(0, 0, w * 0.6, 1);
    },
    [20, 2, 90, 2],
  );
}

/** Letters and colours of the attack modes. */
const MODES: Record<number, [string, readonly string[]]> = {
  0: ['和', ['#8fe06a', '#3f7d22']],
  1: ['全', ['#ff7a5c', '#8f1f10']],
  2: ['恶', ['#ffa95c', '#9a4a10']],
  4: ['会', ['#6fd0ff', '#175f92']],
  5: ['队', ['#5fd6a4', '#11664a']],
  6: ['跨', ['#ff9cff', '#8a2390']],
  // The two sides of a flag fight.
  7: ['红', ['#ff6a4c', '#7c140a']],
  8: ['蓝', ['#5c9cff', '#12357c']],
};

/**
 * A badge with a second, paler outline 2.5 inside the first. The text comes last so that nothing
 * covers it. Its size is fixed at 14, so longer text needs a larger `width`; the rebirth signs use
 * 40.
 */
export function seal(sign: string, colours: readonly string[], width = 26): Art {
  return art(width, 26, (pen, w, h) => {
    rounded(pen, 1, 1, w - 2, h - 2, 5);
    fillStroke(pen, down(pen, 0, h, colours), tone.edge, 1.5);
    rounded(pen, 2.5, 2.5, w - 5, h - 5, 4);
    fillStroke(pen, null, 'rgba(255,255,255,0.35)', 1);
    text(pen, sign, w / 2, h / 2, 14, '#ffffff', 'rgba(0,0,0,0.6)', 2.5);
  });
}

/** Letters and colours of the modes in which companions behave: attack, follow, guard. */
const COMPANION_MODES: [string, readonly string[]][] = [
  ['攻', ['#ff8a5c', '#8f2a10']],
  ['跟', ['#8fe06a', '#3f7d22']],
  ['守', ['#6fc0ff', '#17508f']],
];

function companionMode([sign, colours]: (typeof COMPANION_MODES)[number]): Art {
  return art(40, 40, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, 17, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, w, colours), tone.edge, 2);
    text(pen, sign, w / 2, w / 2, 18, '#ffffff', 'rgba(0,0,0,0.6)', 2.5);
  });
}

/** A scroll with a letter on it. */
function scroll(sign: string, colours: readonly string[]): Art {
  return art(40, 40, (pen, w) => {
    rounded(pen, 7, 6, 26, 28, 2);
    fillStroke(pen, down(pen, 0, w, ['#fff1cf', '#d9b983', '#a37d45']), tone.edge, 1.2);
    // Two rods of height 6, at 3 and 31, cover the ends of the sheet, which runs from 6 to 34.
    // They must be painted after it.
    for (const y of [3, 31]) {
      rounded(pen, 4, y, 32, 6, 3);
      fillStroke(pen, down(pen, y, 6, colours), tone.edge, 1);
    }
    // The letter takes the second colour, so `colours` needs at least two.
    text(pen, sign, w / 2, w / 2, 15, colours[1], '#fff1cf', 2);
  });
}

/** A golden light that flies to the experience bar. */
function experience(): Art {
  return art(48, 48, (pen, w) => {
    const glow = pen.createRadialGradient(w / 2, w / 2, 2, w / 2, w / 2, w / 2);
    glow.addColorStop(0, 'rgba(255,255,235,1)');
    glow.addColorStop(0.25, 'rgba(255,226,110,0.9)');
    // The light reaches opacity 0 at half the width, so the filled square shows no edges.
    glow.addColorStop(1, 'rgba(255,170,40,0)');
    pen.fillStyle = glow;
    pen.fillRect(0, 0, w, w);
  });
}

/** A light that runs along a bar. */
function shine(): Art {
  return art(36, 10, (pen, w, h) => {
    const light = pen.createLinearGradient(0, 0, w, 0);
    for (const [at, alpha] of [
      [0, 0],
      [0.5, 0.55],
      [1, 0],
    ]) {
      light.addColorStop(at, `rgba(255,255,255,${alpha})`);
    }
    pen.fillStyle = light;
    pen.fillRect(0, 0, w, h);
  });
}

/** Two arrow heads that point up. */
function rise(): Art {
  return art(24, 24, (pen, w) => {
    // The paler arrow head spans 12 to 21 and the upper one 3 to 12, so one starts where the other
    // ends.
    for (const [y, alpha] of [
      [12, 0.75],
      [3, 1],
    ]) {
      pen.globalAlpha = alpha;
      pen.beginPath();
      pen.moveTo(w / 2, y);
      pen.lineTo(w - 3, y + 9);
      pen.lineTo(w / 2, y + 6);
      pen.lineTo(3, y + 9);
      pen.closePath();
      fillStroke(pen, down(pen, y, 9, ['#d8ff9c', '#58c030']), tone.edge, 1);
    }
    pen.globalAlpha = 1;
  });
}

/** An open hand. */
function hand(): Art {
  return art(30, 30, (pen, w) => {
    pen.lineCap = 'round';
    const strokes: [number, number, number, number][] = [
      [0.3, 0.5, 0.26, 0.22],
      [0.44, 0.46, 0.43, 0.12],
      [0.58, 0.46, 0.6, 0.14],
      [0.7, 0.52, 0.75, 0.26],
      [0.3, 0.7, 0.12, 0.52],
    ];
    // The whole hand is painted dark first and then in skin colour on top. The thinner second
    // strokes leave a rim of (6.5 - 4) / 2 = 1.25 along the fingers. Finishing each finger in turn
    // would instead leave dark lines where they meet the palm.
    for (const [colour, width] of [
      [tone.edge, 6.5],
      ['#ecd3ac', 4],
    ] as const) {
      for (const [fromX, fromY, toX, toY] of strokes) {
        pen.beginPath();
        pen.moveTo(w * fromX, w * fromY);
        pen.lineTo(w * toX, w * toY);
        fillStroke(pen, null, colour, width);
      }
      rounded(pen, w * 0.26, w * 0.46, w * 0.48, w * 0.42, 6);
      fillStroke(pen, colour, colour, width > 5 ? 2.5 : 0);
    }
  });
}

/** A green circle that fills while the player collects something. */
function collectRing(): Art {
  return art(58, 58, (pen, w) => {
    pen.beginPath();
    // Radius 26 plus half the line of 4 reaches 28, within the 29 from the middle to the edge.
    pen.arc(w / 2, w / 2, w / 2 - 3, 0, Math.PI * 2);
    fillStroke(pen, null, '#8dff7a', 4);
  });
}

/** The background of a speech bubble. */
function bubble(colours: readonly string[]): Art {
  return art(
    60,
    30,
    (pen, w, h) => {
      rounded(pen, 1, 1, w - 2, h - 2, 8);
      fillStroke(pen, down(pen, 0, h, colours), 'rgba(214,166,94,0.5)', 1);
    },
    10,
  );
}

/** A dark background behind the last lines of the chat. */
function chatBack(): Art {
  return art(
    60,
    40,
    (pen, w, h) => {
      rounded(pen, 0, 0, w, h, 6);
      fillStroke(pen, 'rgba(10,8,6,0.6)');
    },
    10,
  );
}

function face(): Art {
  return art(34, 34, (pen, w) => {
    const circle = (x: number, y: number, radius: number) => {
      pen.beginPath();
      pen.arc(w * x, w * y, w * radius, 0, Math.PI * 2);
    };
    circle(0.5, 0.5, 0.42);
    fillStroke(pen, down(pen, 0, w, ['#fff0a8', '#ffcf4a', '#d9902a']), tone.edge, 1.5);
    for (const x of [0.36, 0.64]) {
      circle(x, 0.42, 0.055);
      fillStroke(pen, '#3a2008');
    }
    pen.beginPath();
    // Canvas angles grow clockwise because y points down, so this arc passes through the bottom
    // and makes a smile.
    pen.arc(w / 2, w * 0.5, w * 0.2, 0.3, Math.PI - 0.3);
    fillStroke(pen, null, '#3a2008', 2);
  });
}

/**
 * Despite the name, the shape is a square with rounded corners, and it is given no fill here.
 */
function thinRing(): Art {
  return art(42, 42, (pen, w) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, w - inset * 2, 5);
    metalEdge(pen, shape, w, 2);
  });
}

/**
 * Level 0 gets an empty picture of the same size, so its name can be looked up like the others.
 * Level 1 uses tone 2, levels 2 and 3 use tone 3, 4 and 5 tone 4, 6 and 7 tone 5; from 8 on the
 * index stays at 6.
 */
const rebirths = Object.fromEntries(
  Array.from({ length: 13 }, (_, level) => [
    `bg_zhuan_${level}`,
    level === 0
      ? art(40, 26, () => {})
      : seal(`${level}转`, [qualityTones[Math.min(2 + (level >> 1), 6)], '#2a1810'], 40),
  ]),
);

/**
 * The spread entries take their names from the tables: mode 4 becomes 'pk_mode_4' and the first
 * companion mode 'beast_0'. `MODES` has no 3, so there is no 'pk_mode_3' either.
 */
export const hudPictures: Record<string, Art> = {
  glass: glass(),
  strip: strip(),
  shine: shine(),
  exp_Effect_1: experience(),
  chat_other: bubble(['#3b4657', '#29313f']),
  chat_own: bubble(['#4d6136', '#35452a']),
  chat_back: chatBack(),
  chat_ring: thinRing(),
  face: face(),
  rise: rise(),
  hand: hand(),
  collect_ring: collectRing(),
  full: seal('满', ['#ff7a5c', '#8f1f10'], 22),
  sign_buff: seal('益', ['#ffd98a', '#8a5a12']),
  ...Object.fromEntries(COMPANION_MODES.map((mode, i) => [`beast_${i}`, companionMode(mode)])),
  icon_huicheng: scroll('回', ['#7fb8ff', '#1f4f8f']),
  icon_suiji: scroll('随', ['#d3a2ff', '#5d2a92']),
  ...Object.fromEntries(
    Object.entries(MODES).map(([mode, [sign, colours]]) => [`pk_mode_${mode}`, seal(sign, colours)]),
  ),
  ...rebirths,
};
