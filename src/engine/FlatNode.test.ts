import { expect, it } from 'vitest';
import { FlatNode, Sprite, Texture } from '.';

it('hears of the next change of a picture that changed before it came', () => {
  const flat = new FlatNode();
  const picture = new Sprite(Texture.EMPTY);
  picture.texture = Texture.WHITE;
  flat.content.addChild(picture);
  flat.gather();
  expect(flat.needsGathering).toBe(false);
  picture.texture = Texture.EMPTY;
  expect(flat.needsGathering).toBe(true);
});
