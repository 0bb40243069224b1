import { createCanvas } from '@napi-rs/canvas';
import { canvasOf } from '../../../drawing/icons/fit';
import { text } from '../../../drawing/paint';
import { word } from '../../../layouts/art/digits';
import { windowIcons } from '../../../layouts/art/windowIcons';
import { savePng } from '../../../tools/painting/pictures';
import { functions, openings } from '../tables/opening';
import { skills } from '../tables/skills';
import { writeHints } from './hints';
import { skillIcons } from './skills';

const GOLD = ['#fff6d0', '#ffd36a', '#d8871c'];

/** The picture that announces a new function: its icon and its name. */
function announced(window: number) {
  const canvas = createCanvas(96, 96);
  const pen = canvas.getContext('2d');
  const { size, paint } = windowIcons[`btn_menu_${window}`];
  pen.save();
  pen.translate(10, 0);
  pen.scale(76 / size[0], 76 / size[1]);
  paint(pen, ...size);
  pen.restore();
  text(
    pen,
    openings.find(({ mid, subType }) => mid === window && !subType)?.name as string,
    48,
    81,
    23,
    '#fff0c0',
    '#2a1206',
    5,
  );
  return canvas;
}

/** Writes the pictures of the notices about new functions and skills, and the hints for new players. */
export function writeNews(root: string): void {
  writeHints(root);
  for (const { window, style } of functions)
    savePng(`${root}/image/ui/newfuns/${style}.png`, announced(window));
  for (const { id, name } of skills.filter((skill) => skill.id in skillIcons)) {
    savePng(`${root}/image/ui/skill/skillName_${id}.png`, canvasOf(word(name, 20, GOLD)));
  }
}
