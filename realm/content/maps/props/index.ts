import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { Solid } from '../../../../drawing/figures/solid';
import { random } from '../../../../drawing/paint';
import type { Prop } from '../plan';
import { gate, house, stall, well } from './buildings';
import { banner, crates, fountain, lamp, lion, rock } from './objects';
import { blossom, bush, pine, tree } from './plants';
import type { PropMaker } from './shapes';

/** Pixels around the foot of a prop in its picture: left, up, right, down. */
const ROOM: [number, number, number, number] = [210, 330, 210, 60];
/** The point of a prop's picture where it touches the ground. */
export const FOOT = { x: ROOM[0], y: ROOM[1] };
/** Number of different pictures of each kind. */
const VARIANTS = 5;
/** Props face the viewer. */
const FRONT = 4;

/** Flowers are missing here: they are painted on the ground. */
const MAKERS: Partial<Record<Prop['kind'], PropMaker>> = {
  tree,
  blossom,
  pine,
  bush,
  rock,
  house,
  lamp,
  well,
  stall,
  banner,
  lion,
  crates,
  fountain,
  gate,
};

/** The pictures that have been drawn, by kind and variant. */
const pictures = new Map<string, Canvas>();

/** Returns the picture of a prop; `null` for a kind that has none. */
export function propPicture({ kind, seed }: Prop): Canvas | null {
  const make = MAKERS[kind];
  if (!make) return null;
  const variant = seed % VARIANTS;
  const key = `${kind}${variant}`;
  const picture = pictures.get(key) ?? drawProp(make, variant);
  pictures.set(key, picture);
  return picture;
}

function drawProp(make: PropMaker, variant: number): Canvas {
  const [left, up, right, down] = ROOM;
  const solid = new Solid(FRONT, ROOM);
  make(solid, random(variant * 97 + 5), variant);
  const picture = createCanvas(left + right, up + down);
  const pen = picture.getContext('2d');
  pen.translate(left, up);
  solid.draw(pen);
  return picture;
}
