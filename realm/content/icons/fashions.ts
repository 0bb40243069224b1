/*
 * Chooses a painter for each fashion by its type and pairs it with the fashion's id. The meaning
 * of `avatar` depends on the type: it is a key of the clothes, the item icons, the titles or the
 * dragon colours.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { armed, cloths } from '../../../drawing/figures/looks';
import { fitted, type Painter, type Pictures, SIDE, writing } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { dragon } from '../effects/auras';
import { fashions } from '../tables/growth';
import { titles } from './titles';

type Fashion = (typeof fashions)[number];

/**
 * Not usable as colours as they stand: the letter A holds the place of the opacity, and `dragon`
 * receives the text in this form.
 */
const DRAGON_COLOURS: Record<number, string> = {
  6001: 'rgba(255,110,70,A)',
  6002: 'rgba(120,240,150,A)',
};

/** The picture of a title, scaled to the width of an icon. */
const wide =
  (name: string): Painter =>
  (pen) => {
    // A title without a picture gives an empty square instead of an error.
    const picture = titles[name]?.() ?? createCanvas(SIDE, SIDE);
    // Keeps the proportions: 200 by 50 pixels become 60 by 15 units, placed at y = 22.5.
    const height = (picture.height * SIDE) / picture.width;
    pen.drawImage(picture, 0, (SIDE - height) / 2, SIDE, height);
  };

/** How to draw a fashion, by its type: 1 clothes, 2 weapon, 3 title, 4 dragon soul. */
const PAINTERS: Record<number, (fashion: Fashion) => Painter> = {
  1: ({ avatar }) =>
    fitted((pen) => {
      pen.scale(4, 4);
      armed(pen, cloths[avatar], 's', 0, 4, 4);
    }),
  2: ({ avatar }) => itemIcons[avatar],
  3: ({ avatar }) => wide(`title/player/${avatar}`),
  4: ({ avatar }) =>
    fitted((pen) => {
      pen.scale(3, 3);
      dragon(DRAGON_COLOURS[avatar])(pen, 0.3);
    }),
};

/**
 * The painters are chosen while the module loads, so a type missing from `PAINTERS` fails there at
 * once.
 */
export const fashionIcons: readonly (readonly [id: number, paint: Painter])[] = fashions.map((fashion) => [
  fashion.id,
  PAINTERS[fashion.type](fashion),
]);

/** Letters below each other. */
function column(words: string): Canvas {
  // Each letter has 40 pixels of height, so four letters make a canvas of 44 by 160.
  const letters = [...words].map((letter) => writing(letter, 30));
  const canvas = createCanvas(44, letters.length * 40);
  const pen = canvas.getContext('2d');
  for (const [i, letter] of letters.entries()) pen.drawImage(letter, (44 - letter.width) / 2, i * 40);
  return canvas;
}

export const fashionPictures: Pictures = {
  images: () => [['ui/fashion/art_words_1', column('烈焰焚天')]],
};
