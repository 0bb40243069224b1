/*
 * Checks how figures and effects share a place in a window, when they load pictures and how they
 * use the pool. The methods that would load pictures are replaced by empty spies, so a call of
 * `setClothId` or `play` stands for one loading. Each test works on a fresh component that is
 * already on the stage, because removing it is what sends the nodes back.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '../../figures/pooled';
import { Stage } from '../../engine';
import { UIAvatar } from '../../figures/avatar/UIAvatar';
import { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import { SceneUnit } from '../../figures/SceneUnit';
import { Component } from '../../toolkit';
import { UiEffect } from './UiEffect';
import { heroLook, petLook, playerLook, UiFigure } from './UiFigure';

SceneUnit.recycleHandler = PoolAnimation.recycle;
for (const part of ['setWeaponId', 'setShieldId'] as const)
  vi.spyOn(UIAvatar.prototype, part).mockImplementation(() => {});
const setCloth = vi.spyOn(UIAvatar.prototype, 'setClothId').mockImplementation(() => {});
const play = vi.spyOn(UIMovie.prototype, 'play').mockImplementation(() => {});
let place: Component;

beforeEach(() => {
  // Resets the call counts but keeps the empty implementations, so each test counts from zero.
  vi.clearAllMocks();
  place = Stage.root.addChild(new Component());
});

test('a figure loads pictures only for another look, and is drawn behind the effects at its place', () => {
  const figure = new UiFigure(place, { y: 5 });
  const light = new UiEffect(place);
  // The effect comes first on purpose: the figure must still be inserted below it.
  light.loop(1);
  figure.show(heroLook({ heroModel: 7, weapon: 8 }));
  figure.show(heroLook({ heroModel: 7, weapon: 8 }), { x: 3, scaleX: -1, scaleY: 1 });
  expect(setCloth).toHaveBeenCalledOnce();
  const [avatar, movie] = place.children;
  expect([avatar, movie]).toEqual([expect.any(UIAvatar), expect.any(UIMovie)]);
  // `y` comes from the constructor's stance, the rest from the second call, which moves the figure
  // without loading it again.
  expect([avatar.x, avatar.y, avatar.scale.x, avatar.scale.y]).toEqual([3, 5, -1, 1]);
  figure.show(heroLook({ heroModel: 7, weapon: 9 }));
  // The cloth id is still 7, but the other `kind` makes it a different look.
  figure.show(petLook({ mod: 7 }));
  expect(setCloth).toHaveBeenCalledTimes(3);
  expect(place.children).toEqual([avatar, movie]);
});

test('figures and effects return to the pool when a window closes, and are shown again when it opens', () => {
  const figure = new UiFigure(place);
  const effect = new UiEffect(place);
  const look = playerLook({ clothtid: 1, swordid: 2, shieldid: 3, dragonid: 0 });
  const fill = () => {
    figure.show(look);
    effect.loop(4);
  };
  fill();
  const held = [...place.children];
  place.removeSelf();
  expect(place.children).toEqual([]);
  const other = Stage.root.addChild(new Component());
  new UiFigure(other).show(look, { scaleX: 2 });
  // The second window gets the very avatar that the closed one gave back.
  expect(held).toContain(other.children[0]);
  Stage.root.addChild(place);
  fill();
  expect(place.children).toHaveLength(2);
  expect(place.children[0].scale.x).toBe(1);
  // One loading per `show`: closing forgets the look, so even the same one loads again.
  expect(setCloth).toHaveBeenCalledTimes(3);
});

test('an endless effect continues when it is started again, and a single one starts from its beginning', () => {
  const effect = new UiEffect(place);
  effect.loop(4);
  effect.loop(4, { x: 9 });
  expect(play).toHaveBeenCalledOnce();
  expect(place.children[0].x).toBe(9);
  effect.play(5);
  effect.play(5);
  // `play` forgot the earlier loop, so effect 4 has to start anew.
  effect.loop(4);
  expect(play.mock.calls.map(([id, , repeat]) => [id, repeat])).toEqual([
    [4, true],
    [5, false],
    [5, false],
    [4, true],
  ]);
});
