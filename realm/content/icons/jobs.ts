/*
 * Supplies the pictures for choosing or changing a job as pairs of path and canvas. For each of
 * the three jobs `masters` paints the same scene twice, once tall and once wide, with positions
 * derived from the canvas size and the scale. The skills in `jobSkills` add an icon and a written
 * name each. Nothing is drawn until `images` is called.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { armed, cloths, weapons } from '../../../drawing/figures/looks';
import { HUMAN } from '../../../drawing/figures/person';
import { type Pictures, picture, SIDE, writing } from '../../../drawing/icons/fit';
import { jobSkills } from '../features/jobs';
import { skillOf } from '../tables/skills';
import { skillIcons } from './skills';

const TURN = Math.PI * 2;
/**
 * Like NAMES below, this is read at `job - 1`, so both lists must follow the order of the job
 * numbers.
 */
const SPIRITS = ['#c8583c', '#4c80d0', '#5cae6c'];
const NAMES = ['战士', '法师', '道士'];

/** A man and a woman of a job, with rays of light behind them. */
function masters(job: number, wide: number, tall: number, scale: number): Canvas {
  const canvas = createCanvas(wide, tall);
  const pen = canvas.getContext('2d');
  const x = wide / 2;
  const y = tall * 0.46;
  const ground = pen.createLinearGradient(0, 0, 0, tall);
  ground.addColorStop(0, '#120e1c');
  ground.addColorStop(1, '#2a1c24');
  pen.fillStyle = ground;
  pen.fillRect(0, 0, wide, tall);
  // The glow fades to full transparency, so the ground painted before it still shows towards the
  // edges.
  const light = pen.createRadialGradient(x, y, 10, x, y, Math.max(wide, tall) * 0.55);
  light.addColorStop(0, '#fff2c8');
  light.addColorStop(0.2, SPIRITS[job - 1]);
  light.addColorStop(1, 'rgba(10,8,20,0)');
  pen.fillStyle = light;
  pen.fillRect(0, 0, wide, tall);
  pen.strokeStyle = 'rgba(255,240,190,0.3)';
  for (let i = 0; i < 32; i++) {
    const angle = (i / 32) * TURN;
    pen.lineWidth = i % 2 ? 1.2 : 4;
    pen.beginPath();
    // The rays leave a gap of 90 around the centre. Their far end at 460 lies beyond the corners
    // of both sizes in use, so the canvas edge cuts them off.
    pen.moveTo(x + Math.cos(angle) * 90, y + Math.sin(angle) * 90);
    pen.lineTo(x + Math.cos(angle) * 460, y + Math.sin(angle) * 460);
    pen.stroke();
  }
  // The man stands behind the woman.
  for (const [look, aside, back] of [
    [1000 + job, -1, 10],
    [1010 + job, 1, 0],
  ]) {
    const { outfit, build = HUMAN } = cloths[look];
    pen.save();
    // At scale 2.5 the man is moved 52.5 to the left and 140 down, the woman 52.5 to the right and
    // 165 down. He comes first in the list, so she is painted over him.
    pen.translate(x + aside * 21 * scale, y + (66 - back) * scale);
    pen.scale(scale, scale);
    // Both figures carry the same weapon, chosen by job: 310011 for job 1.
    armed(pen, { outfit, build, weapon: weapons[310_010 + job] }, 's', 0, 4, 6);
    pen.restore();
  }
  const name = writing(NAMES[job - 1], 34);
  pen.drawImage(name, 20, 18);
  return canvas;
}

export const jobPictures: Pictures = {
  images: () => [
    ...[1, 2, 3].flatMap((job) => [
      [`ui/transferjob/bg_job${job}.jpg`, masters(job, 332, 564, 2.5)] as const,
      [`ui/transferjob/job_${job}_10${job}`, masters(job, 480, 270, 1.7)] as const,
    ]),
    ...jobSkills.flatMap((id) => [
      [`ui/skill/${id}.jpg`, picture(skillIcons[id], SIDE)] as const,
      [`ui/transferjob/jineng2_${id}`, writing(skillOf(id)?.name ?? '', 22)] as const,
    ]),
  ],
};
