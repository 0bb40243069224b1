/*
 * Paints the signs of the minimap and the large map, together with the frame, network and battery
 * pictures, and lists them by name. Small builder functions return an Art for given sizes or
 * colours, so variants such as the two skulls or the two chests share one shape. badge draws the
 * disc and its ring and then calls a painter for the sign, which gets the full width and must keep
 * clear of the ring by itself. The pictures are tiny, so radii and line widths are chosen to stay
 * just inside the edges.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';

/** A dot with a bright edge, for players and monsters. */
function dot(size: number, colours: readonly string[], rim = 'rgba(255,255,255,0.85)'): Art {
  // Half of a line lies outside its path, so the radius is reduced to keep it in the picture. At
  // size 10 the dark line has a radius of 3.8 and reaches 4.8 of the 5 available; the bright rim
  // then covers its inner part.
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 1.2, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, w, colours), tone.edge, 2);
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 2.2, 0, Math.PI * 2);
    fillStroke(pen, null, rim, 1);
  });
}

/** A round badge; `draw` paints the sign on it. */
function badge(size: number, colours: readonly string[], draw: (pen: Pen, size: number) => void): Art {
  // At size 20 the dark edge reaches 9.75 of 10, and the bronze ring covers radii from 6.8 to 8.4.
  // The sign is painted last, over both.
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 1, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, w, colours), tone.edge, 1.5);
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 2.4, 0, Math.PI * 2);
    fillStroke(pen, null, down(pen, 0, w, [tone.bronzeLight, tone.bronzeDark]), 1.6);
    draw(pen, w);
  });
}

/**
 * Head and shoulders use the same fill and edge, so they read as one sign even at a size of 20.
 */
function person(pen: Pen, size: number): void {
  pen.beginPath();
  pen.arc(size / 2, size * 0.38, size * 0.14, 0, Math.PI * 2);
  fillStroke(pen, '#fff3d0', tone.edge, 1);
  pen.beginPath();
  pen.moveTo(size * 0.24, size * 0.78);
  pen.quadraticCurveTo(size * 0.26, size * 0.52, size / 2, size * 0.52);
  pen.quadraticCurveTo(size * 0.74, size * 0.52, size * 0.76, size * 0.78);
  pen.closePath();
  fillStroke(pen, '#fff3d0', tone.edge, 1);
}

/**
 * Takes the bone colours first and returns the painter that badge expects, so the bright and the
 * grey skull differ in colour alone.
 */
function skull(bone: readonly string[]): (pen: Pen, size: number) => void {
  return (pen, size) => {
    pen.beginPath();
    // The arc runs clockwise over the top from the left cheek to the right one. The lines add the
    // jaw, and closePath leads back to the left cheek.
    pen.arc(size / 2, size * 0.45, size * 0.25, Math.PI * 0.86, Math.PI * 2.14);
    pen.lineTo(size * 0.64, size * 0.62);
    pen.lineTo(size * 0.62, size * 0.76);
    pen.lineTo(size * 0.38, size * 0.76);
    pen.lineTo(size * 0.36, size * 0.62);
    pen.closePath();
    fillStroke(pen, down(pen, size * 0.2, size * 0.6, bone), tone.edge, 1);
    for (const x of [0.41, 0.59]) {
      pen.beginPath();
      pen.arc(size * x, size * 0.48, size * 0.068, 0, Math.PI * 2);
      fillStroke(pen, tone.edge);
    }
    pen.beginPath();
    for (const x of [0.45, 0.55]) {
      pen.moveTo(size * x, size * 0.65);
      pen.lineTo(size * x, size * 0.75);
    }
    fillStroke(pen, null, tone.edge, 1);
  };
}

/**
 * Both swords are stroked in a dark line of 4 and then in a light one of 2, which leaves an
 * outline of 1. As each pass holds both swords in one path, no dark line cuts through the place
 * where they cross.
 */
function swords(pen: Pen, size: number): void {
  pen.lineCap = 'round';
  for (const [colour, width] of [
    [tone.edge, 4],
    ['#fff3d0', 2],
  ] as const) {
    pen.beginPath();
    for (const side of [-1, 1]) {
      // Mirrors a distance from the middle: for side 1, x(0.22) is 0.72 of the size, and for side
      // -1 it is 0.28.
      const x = (part: number) => size * (0.5 + side * part);
      pen.moveTo(x(0.22), size * 0.26);
      pen.lineTo(x(-0.2), size * 0.72);
      pen.moveTo(x(-0.2), size * 0.56);
      pen.lineTo(x(-0.06), size * 0.7);
    }
    fillStroke(pen, null, colour, width);
  }
}

/**
 * The dark line at 0.42 of the height parts lid and box, and the lock is painted afterwards so
 * that it sits across the line.
 */
function chest(wood: readonly string[]): Art {
  return art(22, 20, (pen, w, h) => {
    rounded(pen, 1.5, 2, w - 3, h - 4, 4);
    fillStroke(pen, down(pen, 0, h, wood), tone.edge, 1.5);
    pen.fillStyle = tone.edge;
    pen.fillRect(2, h * 0.42, w - 4, 1.4);
    rounded(pen, w / 2 - 2.5, h * 0.36, 5, 6, 1);
    fillStroke(pen, tone.gold, tone.edge, 1);
  });
}

/** An arch with blue light in it, for a portal. */
function gate(): Art {
  return art(24, 32, (pen, w, h) => {
    // Sides and curve meet without a step because the radius shrinks with the inset: at w = 24 and
    // inset 4 the left side is at 5, and the arc starts at 12 - 7 = 5. The foot stays at h - 2, so
    // the light reaches the ground.
    const arch = (inset: number) => {
      pen.beginPath();
      pen.moveTo(inset + 1, h - 2);
      pen.lineTo(inset + 1, h * 0.42);
      pen.arc(w / 2, h * 0.42, w / 2 - 1 - inset, Math.PI, 0);
      pen.lineTo(w - 1 - inset, h - 2);
      pen.closePath();
    };
    arch(0);
    fillStroke(pen, down(pen, 0, h, ['#f7deb0', '#b98a4a', '#6a4420']), tone.edge, 1.5);
    arch(4);
    fillStroke(pen, down(pen, 0, h, ['#e8fbff', '#58c8ff', '#1a5fc0']), tone.edge, 1);
    pen.beginPath();
    pen.arc(w / 2, h * 0.52, 3.2, 0.4, Math.PI * 1.6);
    fillStroke(pen, null, 'rgba(255,255,255,0.9)', 1.4);
  });
}

/** The arrow of the own player. It points up; the minimap turns it. */
function arrow(): Art {
  // The notch at 0.7 * 24 = 16.8 lies above the two tails at 21, which gives the shape a clear
  // direction. The height is taken from w, so the picture has to stay square.
  return art(24, 24, (pen, w) => {
    pen.beginPath();
    pen.moveTo(w / 2, 1.5);
    pen.lineTo(w * 0.86, w - 3);
    pen.lineTo(w / 2, w * 0.7);
    pen.lineTo(w * 0.14, w - 3);
    pen.closePath();
    pen.lineJoin = 'round';
    fillStroke(pen, down(pen, 0, w, ['#ffffff', '#ffe27a', '#ff9c1c']), '#3a1500', 2);
  });
}

/** A flag at the player's destination. */
function flag(): Art {
  // The pole ends at h - 3, the centre of the shadow, so the spot that the flag marks is at the
  // bottom middle and not in the centre of the picture.
  return art(24, 32, (pen, w, h) => {
    pen.beginPath();
    pen.ellipse(w / 2, h - 3, 6, 2.4, 0, 0, Math.PI * 2);
    fillStroke(pen, 'rgba(0,0,0,0.45)');
    rounded(pen, w / 2 - 1.4, 2, 2.8, h - 5, 1.4);
    fillStroke(pen, down(pen, 0, h, ['#fff3d0', '#a87b43']), tone.edge, 1);
    pen.beginPath();
    pen.moveTo(w / 2 + 1.4, 3.5);
    pen.quadraticCurveTo(w * 0.8, 1, w - 1, 5);
    pen.lineTo(w - 4, 9.5);
    pen.lineTo(w - 1, 14);
    pen.quadraticCurveTo(w * 0.8, 11, w / 2 + 1.4, 14);
    pen.closePath();
    fillStroke(pen, down(pen, 2, 13, ['#ff8a5c', '#d0311a']), tone.edge, 1.2);
  });
}

/** The frame around the minimap. Its middle is empty. */
function frame(): Art {
  return art(
    60,
    60,
    (pen, w, h) => {
      // Seven lines, 1 apart and 1.4 wide, overlap into a shadow that fades inwards, from an
      // opacity of 0.5 to 0.08. With more than eight steps the opacity would drop below zero.
      for (let inset = 0; inset < 7; inset++) {
        rounded(pen, 3 + inset, 3 + inset, w - 6 - inset * 2, h - 6 - inset * 2, 4);
        fillStroke(pen, null, `rgba(8,5,3,${0.5 - inset * 0.07})`, 1.4);
      }
      metalEdge(pen, (inset) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5), h, 2.5);
    },
    16,
  );
}

/** Three arcs for the strength of the network; `lit` of them are green. */
function waves(lit: number): Art {
  // The radii are 2, 5.8 and 9.6, and the arcs turn green from the inside out. The table passes
  // one more than the number in the name, so wifi_0 still has one green arc.
  return art(18, 14, (pen, w, h) => {
    pen.lineCap = 'round';
    for (let arc = 0; arc < 3; arc++) {
      pen.beginPath();
      pen.arc(w / 2, h - 2.5, 2 + arc * 3.8, Math.PI * 1.25, Math.PI * 1.75);
      fillStroke(pen, null, arc < lit ? '#8fe06a' : 'rgba(217,199,160,0.3)', 2);
    }
  });
}

/**
 * Draws the empty case and its contact. The charge is a separate picture of 18 by 7, small enough
 * to fit inside the outline.
 */
function battery(): Art {
  return art(26, 12, (pen, w, h) => {
    rounded(pen, 1, 1, w - 5, h - 2, 2);
    fillStroke(pen, 'rgba(8,6,4,0.7)', '#d9c7a0', 1.4);
    rounded(pen, w - 3.4, 3.8, 2.6, 4.4, 1);
    fillStroke(pen, '#d9c7a0');
  });
}

function charge(): Art {
  return art(18, 7, (pen, w, h) => {
    rounded(pen, 0, 0, w, h, 1);
    fillStroke(pen, down(pen, 0, h, ['#b6f08a', '#4f9a2c']));
  });
}

/**
 * Fill of the badge behind the bright skull, from top to bottom; GREY does the same for the dull
 * one.
 */
const RED = ['#d0402a', '#5a120a'];
const GREY = ['#6d6a66', '#2a2826'];

/** Signs and frames of the minimap and the large map. */
export const minimapPictures: Record<string, Art> = {
  icon_radar_0: dot(10, ['#8fe8ff', '#1c8ad0']),
  icon_radar_1: dot(9, ['#ff8a6b', '#c01f10'], 'rgba(255,220,200,0.6)'),
  icon_radar_2: badge(20, ['#5f9a3c', '#20451a'], person),
  icon_radar_3: gate(),
  icon_radar_5: dot(13, ['#b6ff8a', '#3c9a1c']),
  icon_radar_7: badge(26, RED, skull(['#ffffff', '#e8d2a8'])),
  icon_radar_8: badge(26, GREY, skull(['#c8c4bc', '#8a857c'])),
  icon_radar_9: badge(24, ['#d8a03c', '#6a3d0c'], swords),
  icon_radar_11: chest(['#e8a84a', '#8a4f1c']),
  icon_radar_11_01: chest(['#a8a49c', '#55514b']),
  icon_radar_me: arrow(),
  img_dian2: dot(8, ['#ffffff', '#ffd84a'], 'rgba(255,255,255,0.4)'),
  img_mbd: flag(),
  map_frame: frame(),
  wifi_0: waves(1),
  wifi_1: waves(2),
  wifi_2: waves(3),
  battery: battery(),
  charge: charge(),
};
