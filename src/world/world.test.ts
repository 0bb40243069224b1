/*
 * Checks which tiles `TileViewport` asks for as the camera moves: `isNewRect` tells whether the
 * set of tiles changed, and `change` then lists them in the order of loading.
 */
import { expect, it } from 'vitest';
import type { Spot } from '../engine';
import { TileViewport } from './TileViewport';

/** The columns and rows of tiles as a text, for example `1,0 1,1`. */
const toText = (tiles: readonly Spot[]) => tiles.map(({ x, y }) => `${x},${y}`).join(' ');

it('loads the tiles that the camera sees, and first those toward which it moves', () => {
  const viewport = new TileViewport(512);
  viewport.initMapSize(5600, 3528);
  const look = (x: number, y: number) => viewport.isNewRect({ x, y, width: 1280, height: 720 });
  const changes = () => {
    const { entering, kept, leaving } = viewport.change;
    return [entering, kept, leaving].map(toText);
  };

  expect(look(0, 0)).toBe(true);
  // With tiles of 512, a view of 1280 × 720 touches the columns 0 to 2 and the rows 0 and 1.
  expect(changes()).toEqual(['1,0 1,1 0,0 2,0 0,1 2,1', '', '']);
  expect(look(200, 100)).toBe(false);
  expect(look(600, 0)).toBe(true);
  // The view now spans 600 to 1880, the columns 1 to 3.
  expect(changes()).toEqual(['3,0 3,1', '2,0 2,1 1,0 1,1', '0,0 0,1']);
});

it('asks for no tile beyond a map that is smaller than the screen', () => {
  const viewport = new TileViewport(512);
  viewport.initMapSize(1000, 600);
  expect(viewport.isNewRect({ x: -140, y: -60, width: 1280, height: 720 })).toBe(true);
  // A map of 1000 × 600 has 2 × 2 tiles.
  expect(viewport.change.entering).toHaveLength(4);
});
