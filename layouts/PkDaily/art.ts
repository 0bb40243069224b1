/*
 * Paints two pictures: a night scene built up from back to front, and a dark silhouette with a
 * warm outline. The scene takes its stars and fires from one seeded sequence, so changing the
 * number of stars also moves the fires. The silhouette is prepared on a canvas of its own and then
 * copied.
 */
import { createCanvas } from '@napi-rs/canvas';
import type { Art, Pen } from '../../drawing/art';
import { armed, cloths, weapons } from '../../drawing/figures/looks';
import { art, down, grain, random } from '../../drawing/paint';

/** A dark tower with battlements. Narrow towers have a lit window. */
function tower(pen: Pen, x: number, ground: number, width: number, height: number, color: string): void {
  pen.fillStyle = color;
  pen.fillRect(x, ground - height, width, height);
  const tooth = width / 7;
  // Four teeth with gaps of the same width fill the seven parts. Each is one pixel taller than
  // wide, so it overlaps the wall without a seam.
  for (let i = 0; i < 7; i += 2) pen.fillRect(x + i * tooth, ground - height - tooth, tooth, tooth + 1);
  if (width > 200) return;
  pen.fillStyle = 'rgba(255,190,90,0.75)';
  pen.fillRect(x + width * 0.42, ground - height * 0.72, width * 0.16, height * 0.12);
}

/** The palace at night, with fires before its walls. */
const citadel = art(764, 482, (pen, w, h) => {
  pen.fillStyle = down(pen, 0, h, ['#141428', '#3a2036', '#7a3420', '#2a1810']);
  pen.fillRect(0, 0, w, h);
  const next = random(88);
  pen.fillStyle = 'rgba(255,240,220,0.7)';
  for (let i = 0; i < 60; i++) pen.fillRect(next() * w, next() * h * 0.4, 1.5, 1.5);
  const ground = h * 0.76;
  for (const [x, width, height] of [
    [0.3, 0.4, 0.42],
    [0.4, 0.2, 0.54],
  ])
    tower(pen, w * x, ground, w * width, h * height, '#2c2028');
  // The wall is 764 wide, so it gets no window. It is painted over the feet of the central towers
  // and before the four side towers, which stand in front of it.
  tower(pen, 0, ground, w, h * 0.22, '#241a20');
  for (const x of [0.06, 0.24, 0.68, 0.86]) tower(pen, w * x, ground, w * 0.08, h * 0.38, '#1c1418');
  pen.fillStyle = down(pen, ground, h - ground, ['#3a2818', '#17100a']);
  pen.fillRect(0, ground, w, h - ground);
  for (let i = 0; i < 14; i++) {
    const x = next() * w;
    const y = ground + next() * (h - ground) * 0.5;
    const size = 18 + next() * 26;
    const fire = pen.createRadialGradient(x, y, 0, x, y, size);
    fire.addColorStop(0, 'rgba(255,180,80,0.55)');
    fire.addColorStop(1, 'rgba(255,90,20,0)');
    pen.fillStyle = fire;
    pen.fillRect(x - size, y - size, size * 2, size * 2);
  }
  grain(pen, w, h, 0.05);
});

/** A dark figure with light around it, where no player stands yet. */
const shade = art(150, 212, (pen, w, h) => {
  // Drawn at double size and halved when copied, which gives smoother edges.
  const figure = createCanvas(w * 2, h * 2);
  const inner = figure.getContext('2d');
  inner.translate(w, h * 2 - 18);
  inner.scale(3.3, 3.3);
  armed(inner, { ...cloths[1001], weapon: weapons[310_011] }, 's', 0, 4, 3.3);
  // The fill below must cover the whole canvas, so the figure's offset and scale have to go first.
  // `source-atop` then colours just the pixels that the figure already covers.
  inner.resetTransform();
  inner.globalCompositeOperation = 'source-atop';
  inner.fillStyle = down(inner, 0, h * 2, ['#2c2a3a', '#14121c']);
  inner.fillRect(0, 0, w * 2, h * 2);
  pen.shadowColor = 'rgba(255,176,96,0.9)';
  pen.shadowBlur = 7;
  pen.drawImage(figure, 0, 0, w, h);
});

export const pictures: Record<string, Art> = { citadel, shade };
