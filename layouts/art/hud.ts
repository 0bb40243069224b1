import type { Art, Pen } from '../art';
import { qualityTones } from './cells';
import { pouchIcon } from './fight';
import { companions, letter } from './mail';
import { art, down, fillStroke, metalEdge, plate, rounded, text, tone } from './paint';

/** A dark, see-through plate with a metal edge: what lies on the map stays out of its way. */
export function glass(cut = 8): Art {
  return art(
    80,
    60,
    (pen, w, h) => {
      plate(pen, 1, 1, w - 2, h - 2, cut);
      fillStroke(pen, down(pen, 0, h, ['rgba(44,36,29,0.86)', 'rgba(20,16,13,0.82)']));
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
      pen.fillRect(0, 0, w * 0.6, 1);
    },
    [20, 2, 90, 2],
  );
}

/** How fights with other players stand: one sign on its colour for each mode. */
const MODES: Record<number, [string, readonly string[]]> = {
  0: ['和', ['#8fe06a', '#3f7d22']],
  1: ['全', ['#ff7a5c', '#8f1f10']],
  2: ['恶', ['#ffa95c', '#9a4a10']],
  4: ['会', ['#6fd0ff', '#175f92']],
  5: ['队', ['#5fd6a4', '#11664a']],
  6: ['跨', ['#ff9cff', '#8a2390']],
};

function seal(sign: string, colours: readonly string[], width = 26): Art {
  return art(width, 26, (pen, w, h) => {
    rounded(pen, 1, 1, w - 2, h - 2, 5);
    fillStroke(pen, down(pen, 0, h, colours), tone.edge, 1.5);
    rounded(pen, 2.5, 2.5, w - 5, h - 5, 4);
    fillStroke(pen, null, 'rgba(255,255,255,0.35)', 1);
    text(pen, sign, w / 2, h / 2, 14, '#ffffff', 'rgba(0,0,0,0.6)', 2.5);
  });
}

/** A hexagonal plate for the icons of the function menu. */
function menuFace(draw: (pen: Pen, size: number) => void): Art {
  return art(54, 54, (pen, w) => {
    const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, w - inset * 2, 12);
    shape(1);
    fillStroke(pen, down(pen, 0, w, ['#5a4634', '#33271d', '#1a1410']));
    metalEdge(pen, shape, w, 2);
    pen.translate(10, 7);
    draw(pen, 34);
  });
}

const METAL = ['#fff3d0', '#d6a65e', '#7c5426'];

export function gear(pen: Pen, size: number): void {
  const middle = size / 2;
  pen.translate(middle, middle);
  pen.beginPath();
  for (let tooth = 0; tooth < 16; tooth++) {
    const from = (tooth * Math.PI) / 8;
    const radius = tooth % 2 === 0 ? size * 0.48 : size * 0.36;
    pen.arc(0, 0, radius, from - 0.16, from + 0.16);
  }
  pen.closePath();
  fillStroke(pen, down(pen, -middle, size, METAL), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(0, 0, size * 0.15, 0, Math.PI * 2);
  fillStroke(pen, '#2a2019', tone.edge, 1.2);
}

function book(pen: Pen, size: number): void {
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size / 2, size * 0.2);
    pen.quadraticCurveTo(size * (0.5 + side * 0.25), size * 0.06, size * (0.5 + side * 0.48), size * 0.16);
    pen.lineTo(size * (0.5 + side * 0.48), size * 0.8);
    pen.quadraticCurveTo(size * (0.5 + side * 0.25), size * 0.7, size / 2, size * 0.86);
    pen.closePath();
    fillStroke(pen, down(pen, 0, size, ['#fff6df', '#d9c7a0', '#8f7750']), tone.edge, 1.2);
  }
  pen.beginPath();
  for (const y of [0.32, 0.44, 0.56]) {
    pen.moveTo(size * 0.12, size * y);
    pen.lineTo(size * 0.4, size * (y + 0.05));
    pen.moveTo(size * 0.88, size * y);
    pen.lineTo(size * 0.6, size * (y + 0.05));
  }
  fillStroke(pen, null, '#6b4f2c', 1.4);
}

/** A pennant on its pole: news of what is to come. */
function banner(pen: Pen, size: number): void {
  pen.beginPath();
  pen.moveTo(size * 0.3, size * 0.12);
  pen.lineTo(size * 0.9, size * 0.2);
  pen.lineTo(size * 0.72, size * 0.37);
  pen.lineTo(size * 0.9, size * 0.56);
  pen.lineTo(size * 0.3, size * 0.6);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.1, size * 0.5, ['#ff8a5c', '#c2492e', '#7a1f12']), tone.edge, 1.2);
  rounded(pen, size * 0.2, size * 0.06, size * 0.11, size * 0.88, 2);
  fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.2);
}

function paw(pen: Pen, size: number): void {
  const toes = [
    [0.18, 0.42],
    [0.38, 0.2],
    [0.62, 0.2],
    [0.82, 0.42],
  ];
  for (const [x, y] of toes) {
    pen.beginPath();
    pen.ellipse(size * x, size * y, size * 0.1, size * 0.13, 0, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.ellipse(size / 2, size * 0.7, size * 0.27, size * 0.22, 0, 0, Math.PI * 2);
  fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.2);
}

function horseshoe(pen: Pen, size: number): void {
  for (const [color, width] of [
    [tone.edge, 0.24],
    ['#d6a65e', 0.18],
  ] as const) {
    pen.strokeStyle = color;
    pen.lineWidth = size * width;
    pen.beginPath();
    pen.arc(size / 2, size * 0.46, size * 0.3, Math.PI * 0.75, Math.PI * 2.25);
    pen.stroke();
  }
  pen.fillStyle = tone.edge;
  for (let i = 0; i < 5; i++) {
    const angle = Math.PI * (0.9 + i * 0.3);
    pen.fillRect(size * (0.47 + Math.cos(angle) * 0.3), size * (0.43 + Math.sin(angle) * 0.3), 3, 3);
  }
}

/** A hammer over its anvil. */
function anvil(pen: Pen, size: number): void {
  pen.beginPath();
  for (const [x, y] of [
    [0.04, 0.52],
    [0.96, 0.52],
    [0.9, 0.66],
    [0.66, 0.7],
    [0.66, 0.8],
    [0.82, 0.94],
    [0.2, 0.94],
    [0.36, 0.8],
    [0.36, 0.7],
    [0.16, 0.66],
  ])
    pen.lineTo(size * x, size * y);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.5, size * 0.45, ['#dfe8f0', '#8696a6', '#44525f']), tone.edge, 1.2);
  pen.save();
  pen.translate(size * 0.5, size * 0.28);
  pen.rotate(-0.5);
  rounded(pen, -size * 0.05, -size * 0.06, size * 0.56, size * 0.11, 2);
  fillStroke(pen, '#a8642c', tone.edge, 1);
  rounded(pen, -size * 0.2, -size * 0.2, size * 0.22, size * 0.4, 2);
  fillStroke(pen, down(pen, -size * 0.2, size * 0.4, METAL), tone.edge, 1.2);
  pen.restore();
}

/** A winged spirit. */
function spirit(pen: Pen, size: number): void {
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size * 0.5, size * 0.62);
    pen.quadraticCurveTo(size * (0.5 + side * 0.5), size * 0.6, size * (0.5 + side * 0.5), size * 0.12);
    pen.quadraticCurveTo(size * (0.5 + side * 0.3), size * 0.22, size * (0.5 + side * 0.1), size * 0.4);
    pen.closePath();
    fillStroke(pen, down(pen, 0, size * 0.6, ['#f0e0ff', '#b080f0', '#50288c']), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(size * 0.5, size * 0.34);
  pen.quadraticCurveTo(size * 0.78, size * 0.7, size * 0.5, size * 0.98);
  pen.quadraticCurveTo(size * 0.22, size * 0.7, size * 0.5, size * 0.34);
  fillStroke(pen, down(pen, size * 0.3, size * 0.7, METAL), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(size * 0.5, size * 0.26, size * 0.13, 0, Math.PI * 2);
  fillStroke(pen, down(pen, size * 0.1, size * 0.3, ['#ffffff', '#ffe0a0']), tone.edge, 1.2);
}

/** The horned skull of a boss. */
function hornedSkull(pen: Pen, size: number): void {
  const at = (x: number, y: number) => [size * x, size * y] as const;
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(...at(0.5 + side * 0.16, 0.34));
    pen.quadraticCurveTo(...at(0.5 + side * 0.52, 0.34), ...at(0.5 + side * 0.44, 0.02));
    pen.quadraticCurveTo(...at(0.5 + side * 0.3, 0.2), ...at(0.5 + side * 0.06, 0.2));
    pen.closePath();
    fillStroke(pen, down(pen, 0, size * 0.4, ['#fff0c0', '#d8943c', '#6b3418']), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(...at(0.5, 0.16));
  pen.quadraticCurveTo(...at(0.84, 0.18), ...at(0.78, 0.56));
  pen.lineTo(...at(0.64, 0.68));
  pen.lineTo(...at(0.62, 0.92));
  pen.lineTo(...at(0.38, 0.92));
  pen.lineTo(...at(0.36, 0.68));
  pen.lineTo(...at(0.22, 0.56));
  pen.quadraticCurveTo(...at(0.16, 0.18), ...at(0.5, 0.16));
  fillStroke(pen, down(pen, size * 0.16, size * 0.76, METAL), tone.edge, 1.2);
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.ellipse(...at(0.5 + side * 0.14, 0.48), size * 0.085, size * 0.07, side * 0.5, 0, Math.PI * 2);
    fillStroke(pen, '#c8261a', tone.edge, 1.4);
  }
}

/** A cauldron on three legs over its fire. */
function cauldron(pen: Pen, size: number): void {
  for (const [width, colors] of [
    [0.34, ['#ffd86a', '#ff7a1c', '#c2300c']],
    [0.16, ['#fffbe0', '#ffe27a', '#ffb03c']],
  ] as const) {
    pen.beginPath();
    pen.moveTo(size * 0.5, size * (0.36 - width));
    pen.quadraticCurveTo(size * (0.5 + width), size * 0.2, size * (0.5 + width * 0.8), size * 0.44);
    pen.lineTo(size * (0.5 - width * 0.8), size * 0.44);
    pen.quadraticCurveTo(size * (0.5 - width), size * 0.2, size * 0.5, size * (0.36 - width));
    fillStroke(pen, down(pen, 0, size * 0.44, colors));
  }
  for (const x of [0.24, 0.5, 0.76]) {
    rounded(pen, size * (x - 0.06), size * 0.74, size * 0.12, size * 0.24, 2);
    fillStroke(pen, down(pen, size * 0.7, size * 0.3, METAL), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(size * 0.1, size * 0.46);
  pen.quadraticCurveTo(size * 0.12, size * 0.86, size * 0.5, size * 0.88);
  pen.quadraticCurveTo(size * 0.88, size * 0.86, size * 0.9, size * 0.46);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.4, size * 0.5, METAL), tone.edge, 1.4);
  rounded(pen, size * 0.03, size * 0.38, size * 0.94, size * 0.13, 3);
  fillStroke(pen, down(pen, size * 0.36, size * 0.16, METAL), tone.edge, 1.2);
}

/** A star on a ribbon. */
function medal(pen: Pen, size: number): void {
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size * (0.5 + side * 0.06), size * 0.4);
    pen.lineTo(size * (0.5 + side * 0.32), size * 0.94);
    pen.lineTo(size * (0.5 + side * 0.12), size * 0.9);
    pen.lineTo(size * (0.5 - side * 0.08), size * 0.5);
    pen.closePath();
    fillStroke(pen, '#b03428', tone.edge, 1);
  }
  pen.beginPath();
  for (let i = 0; i < 20; i++) {
    const reach = size * (i % 2 ? 0.28 : 0.36);
    const angle = (i / 10) * Math.PI;
    pen.lineTo(size / 2 + Math.cos(angle) * reach, size * 0.38 + Math.sin(angle) * reach);
  }
  pen.closePath();
  fillStroke(pen, down(pen, 0, size * 0.75, METAL), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(size / 2, size * 0.38, size * 0.15, 0, Math.PI * 2);
  fillStroke(pen, '#fff3d0', tone.edge, 1);
}

function helmet(pen: Pen, size: number): void {
  pen.beginPath();
  pen.moveTo(size * 0.16, size * 0.92);
  pen.quadraticCurveTo(size * 0.08, size * 0.12, size / 2, size * 0.12);
  pen.quadraticCurveTo(size * 0.92, size * 0.12, size * 0.84, size * 0.92);
  pen.lineTo(size * 0.62, size * 0.92);
  pen.lineTo(size * 0.62, size * 0.6);
  pen.lineTo(size * 0.38, size * 0.6);
  pen.lineTo(size * 0.38, size * 0.92);
  pen.closePath();
  fillStroke(pen, down(pen, 0, size, ['#ffffff', '#9fb0c0', '#4d5b6a']), tone.edge, 1.2);
  rounded(pen, size * 0.2, size * 0.42, size * 0.6, size * 0.1, 2);
  fillStroke(pen, '#1b1512', tone.bronze, 1);
  rounded(pen, size * 0.46, 0, size * 0.08, size * 0.34, 2);
  fillStroke(pen, '#d1402a', tone.edge, 1);
}

function pouch(pen: Pen, size: number): void {
  pouchIcon(size).paint(pen, size, size);
}

/** A scroll with a sign in the middle. */
function scroll(sign: string, colours: readonly string[]): Art {
  return art(40, 40, (pen, w) => {
    rounded(pen, 7, 6, 26, 28, 2);
    fillStroke(pen, down(pen, 0, w, ['#fff1cf', '#d9b983', '#a37d45']), tone.edge, 1.2);
    for (const y of [3, 31]) {
      rounded(pen, 4, y, 32, 6, 3);
      fillStroke(pen, down(pen, y, 6, colours), tone.edge, 1);
    }
    text(pen, sign, w / 2, w / 2, 15, colours[1], '#fff1cf', 2);
  });
}

/** Experience on its way into the bar. */
function experience(): Art {
  return art(48, 48, (pen, w) => {
    const glow = pen.createRadialGradient(w / 2, w / 2, 2, w / 2, w / 2, w / 2);
    glow.addColorStop(0, 'rgba(255,255,235,1)');
    glow.addColorStop(0.25, 'rgba(255,226,110,0.9)');
    glow.addColorStop(1, 'rgba(255,170,40,0)');
    pen.fillStyle = glow;
    pen.fillRect(0, 0, w, w);
  });
}

/** A shine that runs along a bar. */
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

/** Upwards, twice. */
function rise(): Art {
  return art(24, 24, (pen, w) => {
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

/** Three bars: folds the menu out. */
function bars(): Art {
  return art(24, 24, (pen, w) => {
    for (const y of [4, 10, 16]) {
      rounded(pen, 3, y, w - 6, 4, 2);
      fillStroke(pen, down(pen, y, 4, METAL), tone.edge, 1);
    }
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

/** Fills while something is gathered. */
function collectRing(): Art {
  return art(58, 58, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 3, 0, Math.PI * 2);
    fillStroke(pen, null, '#8dff7a', 4);
  });
}

/** Speech bubbles: what others say, and what the player says. */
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

/** Darkens the map a little behind the last lines of the chat. */
function chatBack(): Art {
  return art(
    60,
    40,
    (pen, w, h) => {
      rounded(pen, 0, 0, w, h, 6);
      fillStroke(pen, 'rgba(10,8,6,0.42)');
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
    pen.arc(w / 2, w * 0.5, w * 0.2, 0.3, Math.PI - 0.3);
    fillStroke(pen, null, '#3a2008', 2);
  });
}

function thinRing(): Art {
  return art(42, 42, (pen, w) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, w - inset * 2, 5);
    metalEdge(pen, shape, w, 2);
  });
}

const rebirths = Object.fromEntries(
  Array.from({ length: 13 }, (_, level) => [
    `bg_zhuan_${level}`,
    level === 0
      ? art(40, 26, () => {})
      : seal(`${level}转`, [qualityTones[Math.min(2 + (level >> 1), 6)], '#2a1810'], 40),
  ]),
);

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
  menu: bars(),
  rise: rise(),
  hand: hand(),
  collect_ring: collectRing(),
  full: seal('满', ['#ff7a5c', '#8f1f10'], 22),
  sign_buff: seal('益', ['#ffd98a', '#8a5a12']),
  icon_huicheng: scroll('回', ['#7fb8ff', '#1f4f8f']),
  icon_suiji: scroll('随', ['#d3a2ff', '#5d2a92']),
  btn_menu_1: menuFace(helmet),
  btn_menu_2: menuFace(pouch),
  btn_menu_3: menuFace(book),
  btn_menu_9: menuFace(cauldron),
  btn_menu_4: menuFace(companions),
  btn_menu_13: menuFace(gear),
  btn_menu_15: menuFace((pen, size) => letter(pen, size, false)),
  btn_menu_307: menuFace(paw),
  btn_menu_308: menuFace(horseshoe),
  btn_menu_320: menuFace(hornedSkull),
  btn_menu_348: menuFace(medal),
  btn_menu_371: menuFace(banner),
  btn_menu_603: menuFace(anvil),
  btn_menu_606: menuFace(spirit),
  ...Object.fromEntries(
    Object.entries(MODES).map(([mode, [sign, colours]]) => [`pk_mode_${mode}`, seal(sign, colours)]),
  ),
  ...rebirths,
};
