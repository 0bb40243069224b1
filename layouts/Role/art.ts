/*
 * Makes eleven medals, `text_0` to `text_10`, by passing each rank to `medal`.
 */
import { medal } from '../art/medals';

export const pictures = Object.fromEntries(
  Array.from({ length: 11 }, (_, rank) => [`text_${rank}`, medal(rank)]),
);
