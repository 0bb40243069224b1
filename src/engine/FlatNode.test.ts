/*
 * Checks without a renderer that a flat node notices changes in its branch and builds the right
 * triangles. The tests call `collectPictures` themselves: it clears `needsCollecting`, which the
 * next change must set again.
 */
import { NineSliceSprite, TextureSource } from 'pixi.js';
import { expect, it } from 'vitest';
import { DisplayNode, FlatNode, Sprite, Texture } from '.';

it('notices changes of a picture that had already changed before it was added', () => {
  const flat = new FlatNode();
  const picture = new Sprite(Texture.EMPTY);
  // This change marks the picture as updated before any group watches it. Collecting must clear
  // that mark, or the next change wouldn't be reported.
  picture.texture = Texture.WHITE;
  flat.content.addChild(picture);
  flat.collectPictures();
  expect(flat.needsCollecting).toBe(false);
  picture.texture = Texture.EMPTY;
  expect(flat.needsCollecting).toBe(true);
});

it('notices each move of a node in the branch', () => {
  const flat = new FlatNode();
  const group = flat.content.addChild(new DisplayNode());
  group.addChild(new Sprite(Texture.WHITE));
  // One move isn't enough: a mark left over from the first would only hide the later ones.
  for (const x of [5, 6, 7]) {
    flat.collectPictures();
    expect(flat.needsCollecting).toBe(false);
    group.x = x;
    expect(flat.needsCollecting).toBe(true);
  }
});

it.each([
  [40, 40],
  [90, 40],
  [40, 90],
  [90, 70],
])('draws a nine-part picture of 40 × 40 without gaps or overlaps at %i × %i', (width, height) => {
  const texture = new Texture({ source: new TextureSource({ width: 40, height: 40 }) });
  const flat = new FlatNode();
  const slices = { leftWidth: 10, rightWidth: 10, topHeight: 10, bottomHeight: 10 };
  flat.content.addChild(new NineSliceSprite({ texture, ...slices, width, height }));
  flat.collectPictures();
  const [{ positions, uvs, indices }] = flat.pictures;
  let area = 0;
  for (let i = 0; i < indices.length; i += 3) {
    const [a, b, c] = [...indices.slice(i, i + 3)].map((at) => [positions[at * 2], positions[at * 2 + 1]]);
    // Half the cross product is the triangle's signed area, so one with reversed corners would be
    // subtracted. At 90 × 40, three rectangles make six triangles with a sum of 3600.
    area += ((b[0] - a[0]) * (c[1] - a[1]) - (c[0] - a[0]) * (b[1] - a[1])) / 2;
  }
  expect(area).toBeCloseTo(width * height);
  expect([Math.max(...uvs), Math.min(...uvs)]).toEqual([1, 0]);
});
