import type { Art, Pen } from '../art';
import { across, art, clipped, down, fillStroke, grain, metalEdge, plate, rounded, tone } from './paint';

/** A forged ornament in a corner, drawn for the top left one. */
function corner(pen: Pen, size: number): void {
  pen.beginPath();
  pen.moveTo(2, size);
  pen.lineTo(2, 8);
  pen.lineTo(8, 2);
  pen.lineTo(size, 2);
  pen.lineTo(size - 7, 7);
  pen.lineTo(11, 7);
  pen.lineTo(7, 11);
  pen.lineTo(7, size - 7);
  pen.closePath();
  fillStroke(pen, down(pen, 0, size, [tone.gold, tone.bronze, tone.bronzeDark]), tone.edge, 1);
  pen.beginPath();
  pen.arc(11.5, 11.5, 2.6, 0, Math.PI * 2);
  fillStroke(pen, tone.redLight, tone.bronzeDark, 1);
}

function corners(pen: Pen, width: number, height: number, size: number): void {
  for (const [x, y, flipX, flipY] of [
    [0, 0, 1, 1],
    [width, 0, -1, 1],
    [0, height, 1, -1],
    [width, height, -1, -1],
  ]) {
    pen.save();
    pen.translate(x, y);
    pen.scale(flipX, flipY);
    corner(pen, size);
    pen.restore();
  }
}

/** The body of a window: stone framed in bronze, with ornaments in the corners. */
export function windowBody(cut = 8): Art {
  return art(
    120,
    120,
    (pen, w, h) => {
      const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, cut);
      shape(0.5);
      fillStroke(pen, down(pen, 0, h, ['#2f2924', '#211c18', '#191512']));
      metalEdge(pen, shape, h, 3);
      corners(pen, w, h, 30);
    },
    44,
  );
}

/** The head of a window, with a darker field for its title. */
export function titleBar(): Art {
  return art(
    200,
    44,
    (pen, w, h) => {
      plate(pen, 0.5, 0.5, w - 1, h - 1, 8);
      fillStroke(pen, down(pen, 0, h, ['#5a4128', '#38281a', '#241a12']));
      clipped(pen, () => {
        grain(pen, w, h, 0.05, 3);
        pen.fillStyle = across(pen, 0, w, [
          'rgba(0,0,0,0)',
          'rgba(0,0,0,0.45)',
          'rgba(0,0,0,0)',
        ]) as unknown as string;
        pen.fillRect(0, 0, w, h);
        pen.fillStyle = 'rgba(255,226,170,0.16)';
        pen.fillRect(0, 1, w, 1.5);
      });
      metalEdge(pen, (inset) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 8), h, 2);
    },
    [60, 14, 60, 14],
  );
}

/** A wing at each side of a title. */
export function flourish(): Art {
  return art(70, 16, (pen, w, h) => {
    pen.beginPath();
    pen.moveTo(0, h / 2);
    pen.quadraticCurveTo(w * 0.55, h / 2 - 5, w - 12, h / 2 - 1);
    pen.lineTo(w - 12, h / 2 + 1);
    pen.quadraticCurveTo(w * 0.55, h / 2 + 5, 0, h / 2);
    fillStroke(pen, across(pen, 0, w, ['rgba(226,184,120,0)', tone.bronzeLight]));
    pen.save();
    pen.translate(w - 7, h / 2);
    pen.rotate(Math.PI / 4);
    pen.beginPath();
    pen.rect(-4, -4, 8, 8);
    fillStroke(pen, down(pen, -6, 12, [tone.gold, tone.bronze]), tone.edge, 1);
    pen.restore();
  });
}

/** A field sunk into the stone, for lists and details. */
export function inset(fill: readonly string[] = ['#12100e', '#1a1613'], radius = 4): Art {
  return art(
    40,
    40,
    (pen, w, h) => {
      rounded(pen, 0.5, 0.5, w - 1, h - 1, radius);
      fillStroke(pen, down(pen, 0, h, fill));
      clipped(pen, () => {
        pen.fillStyle = down(pen, 0, 6, ['rgba(0,0,0,0.55)', 'rgba(0,0,0,0)']) as unknown as string;
        pen.fillRect(0, 0, w, 6);
      });
      rounded(pen, 0.5, 0.5, w - 1, h - 1, radius);
      fillStroke(pen, null, '#4c3a26', 1);
      rounded(pen, 1.5, 1.5, w - 3, h - 3, radius);
      fillStroke(pen, null, 'rgba(0,0,0,0.5)', 1);
    },
    12,
  );
}

/** A raised plate, for rows and small panels. */
export function raised(fill: readonly string[] = ['#463a2e', '#2f2720', '#261f19']): Art {
  return art(
    40,
    40,
    (pen, w, h) => {
      rounded(pen, 0.5, 0.5, w - 1, h - 1, 4);
      fillStroke(pen, down(pen, 0, h, fill), tone.edge, 1);
      rounded(pen, 1.5, 1.5, w - 3, h - 3, 3);
      fillStroke(pen, null, down(pen, 0, h, ['rgba(226,184,120,0.6)', 'rgba(120,84,44,0.55)']), 1);
    },
    12,
  );
}

/** The dark card behind tips, edged in a colour. */
export function tipBody(edge: string): Art {
  return art(
    60,
    60,
    (pen, w, h) => {
      const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5);
      shape(0.5);
      fillStroke(pen, down(pen, 0, h, ['rgba(34,28,23,0.97)', 'rgba(16,13,11,0.97)']), tone.edge, 1);
      shape(2);
      fillStroke(pen, null, edge, 1.5);
      shape(4);
      fillStroke(pen, null, 'rgba(0,0,0,0.6)', 1);
    },
    20,
  );
}

/** A line that fades at both ends. */
export function ruler(width = 300, color: string = tone.bronze): Art {
  return art(width, 2, (pen, w) => {
    pen.fillStyle = across(pen, 0, w, ['rgba(0,0,0,0)', color, color, 'rgba(0,0,0,0)']) as unknown as string;
    pen.fillRect(0, 0, w, 1);
    pen.fillStyle = 'rgba(0,0,0,0.4)';
    pen.fillRect(w * 0.1, 1, w * 0.8, 1);
  });
}

/** A soft band behind headings. */
export function band(color: string): Art {
  return art(
    120,
    28,
    (pen, w, h) => {
      pen.fillStyle = across(pen, 0, w, [color, 'rgba(0,0,0,0)']) as unknown as string;
      pen.fillRect(0, 0, w, h);
      pen.fillStyle = across(pen, 0, w, [tone.bronzeLight, 'rgba(0,0,0,0)']) as unknown as string;
      pen.fillRect(0, 0, w, 1);
      pen.fillRect(0, h - 1, w, 1);
    },
    [20, 4, 60, 4],
  );
}
