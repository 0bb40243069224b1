/*
 * Checks when money and item flights start, end and are cancelled, by stepping the engine's clock
 * by hand. The tests share one `FlyLayer`, which is emptied before each of them. Loading is
 * stubbed, and the item table holds nothing but item 5.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { Clock, type DisplayNode, Loader } from '../../engine';
import { PictureLoader } from '../../toolkit';
import { FlyLayer } from './FlyLayer';
import '../../figures/pooled';
import { UIMovie } from '../../figures/movies/UIMovie';

const { JIN_BI, DIAMOND } = ItemConst;
vi.spyOn(Loader, 'load').mockImplementation(() => {});
vi.spyOn(ConfigData, 'ins').mockReturnValue({
  ItemCfg: { 5: { displayId: 8 } },
} as unknown as ConfigTables);

const layer = new FlyLayer();
const countCoins = () => layer.children.filter((child) => child instanceof UIMovie && child.alpha > 0).length;
/**
 * Small steps matter: a timer or tween that starts during the wait still begins within 10 ms of
 * its due time.
 */
const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 10) Clock.step(10);
};

beforeEach(() => {
  GConst.PACK_POS = { x: 900, y: 600 };
  Object.assign(GConst.GOLD_POS, { x: 640, y: 360 });
  // `clearFlyArr` can leave a visible movie in the layer, as the second test shows, so
  // `removeChildren` must follow.
  layer.clearFlyArr();
  layer.removeChildren();
});

it('shows one kind of money after the other', () => {
  const starts: number[] = [];
  const play = vi.spyOn(UIMovie.prototype, 'play').mockImplementation((effect) => {
    if (effect === 7032 || effect === 7036) starts.push(Math.round(Clock.now));
  });
  layer.playFlyArr([JIN_BI, 7, DIAMOND]);
  wait(1800);
  const [first, second] = starts;
  // Four coins fly one after the other. The first starts after 400 ms, the others 220 ms apart, and each flies for
  // 500 ms.
  expect(Math.abs(second - first - 1560)).toBeLessThan(40);
  wait(1700);
  // After 3500 ms both runs of 1560 ms are over. Two starts in all mean that the 7 in the list
  // triggered neither effect.
  expect([starts.length, countCoins()]).toEqual([2, 1]);
  play.mockRestore();
});

it('removes coins that wait or fly, without calling the function for their arrival', () => {
  const onEnd = vi.fn();
  layer.playCurrencyFlyEff(JIN_BI, onEnd);
  // At 700 ms two coins are in flight, started at 400 and 620 ms, and two still wait.
  wait(700);
  layer.clearFlyArr();
  expect(countCoins()).toBe(1);
  wait(2000);
  expect(onEnd).not.toHaveBeenCalled();
});

it('lets an item fly into the bag, but not an unknown one', () => {
  const onEnd = vi.fn();
  layer.playFlyEff(9, 0, 0, null, 1, 1, 800, onEnd);
  layer.playFlyEff(5, 10, 20, null, 0.4, 0.4, 800, onEnd);
  const [icon, ...more] = layer.children as DisplayNode[];
  expect([icon instanceof PictureLoader && icon.url, more]).toEqual(['res/image/item/small/8.png', []]);
  wait(790);
  expect(icon.scaleX).toBeCloseTo(0.4);
  // This passes the end of the 800 ms flight. The icon lands 10 pixels beyond `PACK_POS` on both
  // axes.
  wait(50);
  expect([icon.x, icon.y, icon.parent, onEnd.mock.calls.length]).toEqual([910, 610, null, 1]);
});
