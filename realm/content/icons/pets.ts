import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { drawBeast } from '../figures/beast';
import { monsters } from '../figures/looks';
import { pets } from '../tables/pets';
import { fitted, type Painter, picture } from './fit';

const FONT = '"SimHei", "WenQuanYi Micro Hei", "Noto Sans CJK SC", sans-serif';

/** Golden letters with a dark edge. */
export function writing(text: string, size: number): Canvas {
  const draft = createCanvas(1, 1).getContext('2d');
  draft.font = `bold ${size}px ${FONT}`;
  const canvas = createCanvas(Math.ceil(draft.measureText(text).width) + 12, size + 14);
  const pen = canvas.getContext('2d');
  const gold = pen.createLinearGradient(0, 4, 0, size + 6);
  gold.addColorStop(0, '#fff6d8');
  gold.addColorStop(1, '#e0a848');
  pen.font = draft.font;
  pen.textBaseline = 'middle';
  pen.lineJoin = 'round';
  pen.lineWidth = 5;
  pen.strokeStyle = '#2a1206';
  pen.strokeText(text, 6, canvas.height / 2);
  pen.fillStyle = gold;
  pen.fillText(text, 6, canvas.height / 2);
  return canvas;
}

const head = (look: number): Painter =>
  fitted((pen) => {
    const beast = monsters[look]?.beast;
    pen.scale(3, 3);
    if (beast) drawBeast(pen, beast, 's', 0, 4, 3);
  });

/** Heads, names and first skills of the pets, by file name. */
export const petPictures = (): [name: string, picture: Canvas][] =>
  pets.flatMap(({ id, name, look, skill }) => [
    [`pet_head_${id}`, picture(head(look), 96)],
    [`pet_name_${id}`, writing(name, 30)],
    [`pet_function_${id}`, writing(skill.split('|')[0], 17)],
  ]);

/** Fruit that pets like. */
export const fruit: Painter = (pen) => {
  pen.strokeStyle = '#5c3a1c';
  pen.lineWidth = 3;
  pen.beginPath();
  pen.moveTo(30, 20);
  pen.quadraticCurveTo(32, 10, 38, 7);
  pen.stroke();
  const skin = pen.createRadialGradient(24, 28, 2, 30, 35, 20);
  skin.addColorStop(0, '#fff0c0');
  skin.addColorStop(0.3, '#ff9c4c');
  skin.addColorStop(1, '#b8301c');
  pen.beginPath();
  pen.moveTo(30, 20);
  pen.bezierCurveTo(48, 12, 56, 34, 40, 50);
  pen.quadraticCurveTo(30, 56, 20, 50);
  pen.bezierCurveTo(4, 34, 12, 12, 30, 20);
  pen.fillStyle = skin;
  pen.fill();
  pen.strokeStyle = '#2a0e06';
  pen.lineWidth = 1.6;
  pen.stroke();
  pen.beginPath();
  pen.ellipse(42, 13, 9, 4.5, -0.5, 0, Math.PI * 2);
  pen.fillStyle = '#5cb048';
  pen.fill();
  pen.stroke();
};

/** The soul of a beast, caught in a crystal. */
export const beastSoul: Painter = (pen) => {
  const glow = pen.createRadialGradient(30, 30, 3, 30, 30, 27);
  glow.addColorStop(0, 'rgba(255,255,255,1)');
  glow.addColorStop(0.45, 'rgba(130,200,255,0.95)');
  glow.addColorStop(1, 'rgba(40,70,180,0)');
  pen.fillStyle = glow;
  pen.fillRect(0, 0, 60, 60);
  pen.beginPath();
  pen.arc(30, 30, 19, 0, Math.PI * 2);
  pen.strokeStyle = '#d8efff';
  pen.lineWidth = 2;
  pen.stroke();
  pen.fillStyle = '#1c3a7c';
  pen.beginPath();
  pen.ellipse(30, 36, 8, 6.5, 0, 0, Math.PI * 2);
  for (const [x, y] of [
    [19, 27],
    [26, 21],
    [34, 21],
    [41, 27],
  ]) {
    pen.moveTo(x + 3.6, y);
    pen.arc(x, y, 3.6, 0, Math.PI * 2);
  }
  pen.fill();
};
