import { createCanvas } from '@napi-rs/canvas';
import { drawBeast } from '../../../drawing/figures/beast';
import { monsters } from '../../../drawing/figures/looks';
import { fitted, type Painter, picture } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { word } from '../../../layouts/art/digits';
import { writeIfChanged } from '../../../tools/layout/files';
import { skills } from '../tables/skills';
import { writeHints } from './hints';
import { skillIcons } from './skills';

const GOLD = ['#fff6d0', '#ffd36a', '#d8871c'];

const animal = (look: number): Painter =>
  fitted((pen) => {
    const { beast } = monsters[look];
    pen.scale(3, 3);
    if (beast) drawBeast(pen, beast, 's', 0, 3, 3);
  });

/** What a function that opens shows, by the name that the tables give it. */
const functionIcons: Record<string, Painter> = {
  furnace: itemIcons['21'],
  pet: animal(2002),
  ride: animal(2001),
};

/** Pictures of the notices of new functions and skills, and of hints. */
export function writeNews(root: string): void {
  writeHints(root);
  for (const [name, paint] of Object.entries(functionIcons))
    writeIfChanged(`${root}/image/ui/newfuns/${name}.png`, picture(paint, 96).toBuffer('image/png'));
  for (const { id, name } of skills.filter((skill) => skill.id in skillIcons)) {
    const art = word(name, 20, GOLD);
    const canvas = createCanvas(...art.size);
    art.paint(canvas.getContext('2d'), ...art.size);
    writeIfChanged(`${root}/image/ui/skill/skillName_${id}.png`, canvas.toBuffer('image/png'));
  }
}
