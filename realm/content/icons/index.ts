/*
 * Draws pictures for the game's interface and saves them below `${root}/image`. `writeIcons` is
 * the entry: it walks through tables of painters and table rows, renders each painter at the size
 * its place in the interface needs, and then calls `writeSigns` and `writeNews`. A painter works
 * on a square of SIDE units and knows nothing of the final size, so one painter can serve several
 * files. File names are built from table keys, row numbers or positions in a list, so reordering a
 * list changes which picture lands under which name.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { armed, cloths, monsters } from '../../../drawing/figures/looks';
import { drawPerson, HUMAN } from '../../../drawing/figures/person';
import { ACTIONS } from '../../../drawing/figures/rig';
import { canvasOf, type Painter, picture, SIDE, slotPictures, writing } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { compareArrow } from '../../../layouts/art/cells';
import { writeIfChanged } from '../../../tools/layout/files';
import { savePng } from '../../../tools/painting/pictures';
import { stillFire } from '../effects/marks';
import { companions } from '../tables/companions';
import { mounts as mountRows } from '../tables/equipment';
import { skillOf } from '../tables/skills';
import { companionHeads } from './companions';
import { faces } from './faces';
import { fashionIcons } from './fashions';
import { writeNews } from './news';
import { portrait } from './portraits';
import { skillIcons } from './skills';
import { tipCard, wayIcons } from './tips';
import { buffIcons, memberBadge, titles, vipBadge } from './titles';

/**
 * The position is the number in the file names: the first colour gives `s_0`, `b_0` and
 * `itemTip_bg0`, the last one `s_8`, `b_8` and `itemTip_bg8`. A colour inserted in the middle
 * would shift the ones after it.
 */
const QUALITY = [
  '#8a8478',
  '#b8b4a8',
  '#4ea84a',
  '#3f86e0',
  '#a052d8',
  '#e88a2c',
  '#e0423a',
  '#d83aa8',
  '#e8c030',
];
/** The item whose faded picture fills an empty equipment slot, by the number of the slot. */
const SLOTS: Record<number, number> = {
  1: 310011,
  2: 1001,
  3: 31,
  4: 41,
  5: 42,
  6: 43,
  7: 33,
  8: 44,
  9: 45,
  10: 32,
  11: 21,
  12: 22,
  // Decorations.
  22: 51,
  23: 52,
  24: 53,
  25: 54,
  26: 55,
  27: 56,
  // The mount and its equipment.
  17: 64,
  18: 66,
  19: 67,
  20: 68,
  21: 69,
};

/** The portrait of a player, by job and sex (1 man, 2 woman). */
function head(job: number, sex: number): Painter {
  // Women's looks lie 10 above the men's: job 2 gives look 1002 for a man and 1012 for a woman. A
  // look without a build of its own gets HUMAN.
  const { outfit, build = HUMAN } = cloths[1000 + job + (sex === 2 ? 10 : 0)];
  return (pen) => {
    const light = pen.createRadialGradient(30, 24, 4, 30, 30, 44);
    // Jobs count from 1 and the colour lists from 0. A job above 3 would find no colour here.
    light.addColorStop(0, ['#a8563c', '#4a78b0', '#6a9454'][job - 1]);
    light.addColorStop(1, ['#2c100c', '#0c1a30', '#142210'][job - 1]);
    pen.fillStyle = light;
    pen.fillRect(0, 0, SIDE, SIDE);
    const zoom = 2.5;
    // The offset is multiplied by `zoom` because the move comes before the scaling. The point at
    // 0.725 of the build's height above the origin lands at y 36 for any height, so tall and short
    // builds are framed alike.
    pen.translate(30, 36 + build.height * 0.725 * zoom);
    pen.scale(zoom, zoom);
    armed(pen, { outfit, build }, 's', 0, 4, 6);
  };
}

const quality =
  (color: string): Painter =>
  (pen) => {
    const light = pen.createLinearGradient(0, 0, 0, SIDE);
    light.addColorStop(0, '#14100c');
    light.addColorStop(1, color);
    // The opaque dark ground comes first, because the gradient above it is laid on at 0.55 and
    // would otherwise leave the background half transparent.
    pen.fillStyle = '#14100c';
    pen.fillRect(0, 0, SIDE, SIDE);
    pen.globalAlpha = 0.55;
    pen.fillStyle = light;
    pen.fillRect(0, 0, SIDE, SIDE);
    // Full opacity again, or the frame would be as faint as the gradient.
    pen.globalAlpha = 1;
    pen.strokeStyle = color;
    pen.lineWidth = 2;
    // A line of width 2 lies half on either side of its path, so the inset of 1 keeps the whole
    // frame inside the square.
    pen.strokeRect(1, 1, SIDE - 2, SIDE - 2);
  };

/** Writes the pictures of skills, players, monsters, equipment slots, fashions, faces and quality backgrounds. */
export function writeIcons(root: string): void {
  const write = (path: string, paint: Painter, size: number) =>
    savePng(`${root}/image/${path}.png`, picture(paint, size));
  for (const [id, paint] of fashionIcons) write(`ui/fashion/fashion_${id}`, paint, 60);
  // Faces are numbered from 1 in their file names, while the quality pictures count from 0.
  for (const [i, paint] of faces.entries()) write(`ui/chat/exprs${i + 1}`, paint, 44);
  for (const { id, name } of mountRows) savePng(`${root}/image/ui/mount/name_${id}.png`, writing(name, 30));
  for (const [i, color] of QUALITY.entries()) {
    write(`item/quality/s_${i}`, quality(color), 60);
    write(`item/quality/b_${i}`, quality(color), 90);
  }
  // `Object.entries` turns the slot numbers into strings; the item number stays a number and picks
  // the painter.
  for (const [slot, id] of Object.entries(SLOTS)) {
    for (const [path, canvas] of slotPictures(slot, itemIcons[id]))
      savePng(`${root}/image/${path}.png`, canvas);
  }
  for (const [i, color] of QUALITY.entries())
    savePng(`${root}/image/ui/common/itemTip_bg${i}.png`, tipCard(color));
  for (const [name, paint] of Object.entries(wayIcons)) write(`ui/itemWay/${name}`, paint, 60);
  for (const [id, paint] of Object.entries(skillIcons)) write(`ui/skill/${id}`, paint, 60);
  // The companions' windows load these skills as JPEG files.
  for (const { skill } of companions) {
    // `savePng` is for PNG files, so the JPEG is encoded here, at quality 92, and handed over as
    // bytes.
    writeIfChanged(
      `${root}/image/ui/skill/${skill}.jpg`,
      picture(skillIcons[skill], 60).toBuffer('image/jpeg', 92),
    );
  }
  // Heads and companions are matched by position: the head at `i` belongs to the row at `i`. Both
  // lists must keep the same order, and a head without a row would stop the run at the
  // destructuring below.
  for (const [i, [look, paint]] of companionHeads.entries()) {
    write(`ui/heroskin/${look}`, paint, 96);
    // The banner that appears when a companion uses his skill: portrait and name of the skill.
    const { skill } = companions[i];
    // The ending tells the two parts apart: `_2` is the portrait and `_1` the written name. A
    // skill without a row gets an empty name instead of an error.
    write(`ui/heroSkillName/${skill}_2`, paint, 96);
    savePng(`${root}/image/ui/heroSkillName/${skill}_1.png`, writing(skillOf(skill)?.name ?? '', 30));
  }
  for (const job of [1, 2, 3]) {
    for (const sex of [1, 2]) {
      // The two names put job and sex in opposite order: a woman of job 3 is `2_3` here and
      // `head_3_2` in the next line.
      write(`ui/main/${sex}_${job}`, head(job, sex), 96);
      write(`ui/role/head_${job}_${sex}`, head(job, sex), 96);
    }
  }
  for (const look of Object.keys(monsters)) write(`boss/${look}`, portrait(look), 180);
  writeSigns(root);
  writeNews(root);
}

/** Writes titles, status icons, badges, and the pictures that are shown while others load. */
function writeSigns(root: string): void {
  // Takes a finished canvas, unlike the helper of the same name in `writeIcons`, which takes a
  // painter and a size.
  const write = (path: string, canvas: Canvas) => savePng(`${root}/image/${path}.png`, canvas);
  for (const [path, paint] of Object.entries(titles)) write(path, paint());
  // The icons are drawn anew for either size instead of being scaled down from the larger set.
  for (const [folder, size] of [
    ['buffer/small', 24],
    ['buffer', 40],
  ] as const) {
    for (const [i, icon] of buffIcons(size).entries()) write(`${folder}/${i + 1}`, icon);
  }
  for (let level = 1; level <= 12; level++) write(`ui/main/clip_V${level}`, vipBadge(level));
  write('ui/plat/sardo_logo', memberBadge());
  write('ui/main/itemTip_up', canvasOf(compareArrow(true)));
  write('ui/main/itemTip_down', canvasOf(compareArrow(false)));
  const fire = createCanvas(64, 64);
  stillFire(fire.getContext('2d'));
  write('scene/19001', fire);
  write('scene/load_samll', someone());
}

/** A blurred dark figure, shown while the picture of a player loads. */
function someone(): Canvas {
  const figure = createCanvas(64, 96);
  const pen = figure.getContext('2d');
  pen.translate(32, 84);
  pen.scale(0.72, 0.72);
  drawPerson(pen, HUMAN, cloths[1002].outfit, ACTIONS.s.pose(0), 4);
  // Drops the move and the scaling, so that the rectangle below covers the whole canvas. With them
  // it would start at (32, 84) and miss most of the figure.
  pen.setTransform(1, 0, 0, 1, 0, 0);
  // Paints where the figure already has pixels, so the tint keeps its outline and the background
  // stays transparent.
  pen.globalCompositeOperation = 'source-atop';
  pen.fillStyle = 'rgba(40,52,70,0.9)';
  pen.fillRect(0, 0, 64, 96);
  const canvas = createCanvas(64, 96);
  const soft = canvas.getContext('2d');
  // Opacity and blur act on what is drawn after they are set, not on existing pixels. That is why
  // the tinted figure is copied to a second canvas.
  soft.globalAlpha = 0.6;
  soft.filter = 'blur(1px)';
  soft.drawImage(figure, 0, 0);
  return canvas;
}
