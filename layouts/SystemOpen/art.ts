import type { Art } from '../../drawing/art';
import { art, down, fillStroke, text, tone } from '../../drawing/paint';
import { panelCard } from '../art/cards';

/** Texts of a function, by the name of its icon: its title, and a line that recommends it. */
const FUNCTIONS: Record<string, readonly [name: string, about: string]> = {
  furnace: ['神炉', '千锤百炼，神兵自成'],
  pet: ['宠物', '灵兽相随，同生共战'],
  ride: ['坐骑', '踏云而行，一日千里'],
};

const name = (letters: string): Art =>
  art(160, 32, (pen, w, h) =>
    text(pen, letters, w / 2, h / 2, 22, down(pen, 4, 24, ['#fff3cf', '#f0c674', '#b97a2c']), '#2a1206', 4),
  );

const about = (letters: string): Art =>
  art(170, 24, (pen, w, h) => text(pen, letters, w / 2, h / 2, 14, '#d9c7a0', '#120d08', 2.5));

/** An arrow head that turns the pages: 1 points to the right, -1 to the left. */
const chevron = (turn: 1 | -1): Art =>
  art(24, 24, (pen, w, h) => {
    pen.translate(w / 2, h / 2);
    pen.scale(turn, 1);
    pen.beginPath();
    for (const [x, y] of [
      [-5, -9],
      [6, 0],
      [-5, 9],
      [-1, 0],
    ])
      pen.lineTo(x, y);
    pen.closePath();
    fillStroke(pen, down(pen, -9, 18, ['#fff3cf', '#f0c674', '#a87b43']), tone.edge, 1.5);
  });

export const pictures: Record<string, Art> = {
  card: panelCard(),
  next: chevron(1),
  previous: chevron(-1),
  ...Object.fromEntries(
    Object.entries(FUNCTIONS).flatMap(([icon, [title, words]]) => [
      [`tab_gnkq_text${icon}`, name(title)],
      [`bg_text${icon}`, about(words)],
    ]),
  ),
};
