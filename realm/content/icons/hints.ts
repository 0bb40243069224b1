import { createCanvas } from '@napi-rs/canvas';
import { down, fillStroke, metalEdge, text } from '../../../drawing/paint';
import { savePng } from '../../../tools/painting/pictures';

const WIDTH = 250;
const HEIGHT = 96;
/** Edges of the bubble. The picture is empty below it, because a countdown covers that part. */
const BUBBLE = { left: 14, right: 248, top: 4, bottom: 78 };

/** A speech bubble that points to the left. */
function bubble(words: string) {
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  const { left, right, top, bottom } = BUBBLE;
  const shape = (inset: number) => {
    const middle = (top + bottom) / 2;
    pen.beginPath();
    pen.moveTo(left + inset + 6, top + inset);
    pen.lineTo(right - inset - 6, top + inset);
    pen.lineTo(right - inset, top + inset + 6);
    pen.lineTo(right - inset, bottom - inset - 6);
    pen.lineTo(right - inset - 6, bottom - inset);
    pen.lineTo(left + inset + 6, bottom - inset);
    pen.lineTo(left + inset, bottom - inset - 6);
    pen.lineTo(left + inset, middle + 10);
    pen.lineTo(2 + inset, middle);
    pen.lineTo(left + inset, middle - 10);
    pen.lineTo(left + inset, top + inset + 6);
    pen.closePath();
  };
  shape(1);
  fillStroke(pen, down(pen, top, bottom, ['rgba(74,50,28,0.96)', 'rgba(30,22,16,0.95)']));
  metalEdge(pen, shape, HEIGHT, 2);
  text(pen, words, (left + right) / 2, top + 24, 17, '#ffe2a8');
  return canvas;
}

/** Hints for new players, by the number in the name of their picture. */
const hints: Record<number, string> = {
  1: '点击任务，自动前往',
  5: '设置里可以开启全图挂机',
};

export function writeHints(root: string): void {
  for (const [type, words] of Object.entries(hints))
    savePng(`${root}/image/ui/push/push_${type}.png`, bubble(words));
}
