/*
 * Supplies two food and soul pictures as ready painters, and three interface pictures for each
 * pet. `images` is a function, so the pet table is read and the portraits are made when it is
 * called, not when the module loads. Each pet yields three pairs of path and picture, which
 * `flatMap` joins into one flat list.
 */
import { type Painter, type Pictures, picture, writing } from '../../../drawing/icons/fit';
import { pets } from '../features/pets';
import { portrait } from './portraits';

/** A red fruit: food for pets. */
const fruit: Painter = (pen) => {
  pen.strokeStyle = '#5c3a1c';
  pen.lineWidth = 3;
  pen.beginPath();
  pen.moveTo(30, 20);
  pen.quadraticCurveTo(32, 10, 38, 7);
  pen.stroke();
  // The small inner circle lies up and to the left of the outer one, which moves the bright spot
  // there and makes the fruit look round.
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
  // Filling keeps the current path, so this outlines the same body without tracing it again.
  pen.stroke();
  pen.beginPath();
  pen.ellipse(42, 13, 9, 4.5, -0.5, 0, Math.PI * 2);
  pen.fillStyle = '#5cb048';
  pen.fill();
  pen.stroke();
};

/** A blue ball of light with a paw in it. */
const beastSoul: Painter = (pen) => {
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
    // An arc joins itself to the last point with a line. Moving first to its start, 3.6 right of
    // the centre, keeps the toes apart within one path.
    pen.moveTo(x + 3.6, y);
    pen.arc(x, y, 3.6, 0, Math.PI * 2);
  }
  pen.fill();
};

/**
 * The skill text is cut at its first bar: 'a|b' gives 'a', and a text without a bar stays whole.
 */
export const petPictures: Pictures = {
  things: { 62: fruit, 63: beastSoul },
  // Portraits, names and first skills.
  images: () =>
    pets.flatMap(({ id, name, look, skill }) => [
      [`ui/pet/pet_head_${id}`, picture(portrait(look), 96)],
      [`ui/pet/pet_name_${id}`, writing(name, 30)],
      [`ui/pet/pet_function_${id}`, writing(skill.split('|')[0], 17)],
    ]),
};
