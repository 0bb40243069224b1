import { createCanvas } from '@napi-rs/canvas';
import { type Painter, type Pictures, writing } from '../../../drawing/icons/fit';

/** A tablet of green jade on a red cord. */
const tablet: Painter = (pen) => {
  pen.strokeStyle = '#c2362a';
  pen.lineWidth = 3;
  pen.beginPath();
  pen.moveTo(24, 12);
  pen.quadraticCurveTo(30, 0, 36, 12);
  pen.stroke();
  const jade = pen.createLinearGradient(0, 8, 0, 56);
  jade.addColorStop(0, '#d8ffe8');
  jade.addColorStop(0.5, '#4ab08a');
  jade.addColorStop(1, '#12483a');
  pen.beginPath();
  pen.roundRect(15, 10, 30, 44, 6);
  pen.fillStyle = jade;
  pen.fill();
  pen.strokeStyle = '#0a2a20';
  pen.lineWidth = 2;
  pen.stroke();
  const word = writing('荒', 20, '#f4ffe8', '#0f4a38');
  pen.drawImage(word, 30 - word.width / 2, 32 - word.height / 2);
};

/** Golden words in the rules of the shared maps: text, and the width and height that the layout has for it. */
const WORDS: Record<string, [words: string, width: number, height: number]> = {
  btn_hhcj_text1: ['获得稀有坐骑装备', 186, 24],
  btn_hhcj_text21: ['三倍的经验', 105, 30],
  btn_hhcj_text31: ['大量稀有元宝', 131, 31],
};

const fill = (words: string, width: number, height: number) => {
  const written = writing(words, Math.floor(width / words.length));
  const canvas = createCanvas(width, height);
  canvas.getContext('2d').drawImage(written, (width - written.width) / 2, (height - written.height) / 2);
  return canvas;
};

export const crossPictures: Pictures = {
  things: { 6373: tablet },
  images: () => Object.entries(WORDS).map(([name, room]) => [`ui/guaji/${name}`, fill(...room)] as const),
};
