/*
 * Offers painters under two numeric keys: one builds a token from metal, a red loop and a chest on
 * top, the other leaves everything to `starCoin`.
 */
import type { Painter, Pictures } from '../../../drawing/icons/fit';
import { chest, starCoin } from '../../../layouts/art/treasure';

/** A bronze token with a treasure chest on it. */
const token: Painter = (pen) => {
  pen.beginPath();
  pen.moveTo(14, 12);
  pen.lineTo(46, 12);
  pen.lineTo(50, 46);
  pen.lineTo(30, 56);
  pen.lineTo(10, 46);
  pen.closePath();
  // The gradient starts 4 units above the top edge at y 12, so that edge is already slightly
  // darker than the first colour.
  const metal = pen.createLinearGradient(0, 8, 0, 56);
  metal.addColorStop(0, '#ffe9b0');
  metal.addColorStop(0.5, '#c98a3a');
  metal.addColorStop(1, '#5a3010');
  pen.fillStyle = metal;
  pen.fill();
  pen.strokeStyle = '#2a1206';
  pen.lineWidth = 2;
  pen.stroke();
  pen.strokeStyle = '#c2362a';
  pen.lineWidth = 3;
  pen.beginPath();
  pen.moveTo(30, 12);
  pen.quadraticCurveTo(36, 6, 30, 3);
  pen.quadraticCurveTo(24, 6, 30, 12);
  pen.stroke();
  chest(pen, 30, 44, 26);
};

export const treasurePictures: Pictures = {
  things: { 6371: token, 6372: (pen) => starCoin(pen, 60) },
};
