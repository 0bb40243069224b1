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
const coins = () => layer.children.filter((child) => child instanceof UIMovie && child.alpha > 0).length;
const run = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};

beforeEach(() => {
  GConst.PACK_POS = { x: 900, y: 600 };
  Object.assign(GConst.GOLD_POS, { x: 640, y: 360 });
  layer.clearFlyArr();
  layer.removeChildren();
});

it('flies one kind of money after the other', () => {
  const starts: number[] = [];
  const play = vi.spyOn(UIMovie.prototype, 'play').mockImplementation((effect) => {
    if (effect === 7032 || effect === 7036) starts.push(Math.round(Clock.now));
  });
  layer.playFlyArr([JIN_BI, 7, DIAMOND]);
  run(1800);
  const [first, second] = starts;
  // Four coins, 220 ms apart, of which the first waits 400 ms and each flies 500 ms.
  expect(Math.abs(second - first - 1560)).toBeLessThan(40);
  run(1700);
  expect([starts.length, coins()]).toEqual([2, 1]);
  play.mockRestore();
});

it('takes back coins that wait or fly, and they never land', () => {
  const onEnd = vi.fn();
  layer.playCurrencyFlyEff(JIN_BI, onEnd);
  run(700);
  layer.clearFlyArr();
  expect(coins()).toBe(1);
  run(2000);
  expect(onEnd).not.toHaveBeenCalled();
});

it('flies an item into the bag, and nothing that isn’t known', () => {
  const onEnd = vi.fn();
  layer.playFlyEff(9, 0, 0, null, 1, 1, 800, onEnd);
  layer.playFlyEff(5, 10, 20, null, 0.4, 0.4, 800, onEnd);
  const [icon, ...more] = layer.children as DisplayNode[];
  expect([icon instanceof PictureLoader && icon.url, more]).toEqual(['res/image/item/small/8.png', []]);
  run(790);
  expect(icon.scaleX).toBeCloseTo(0.4);
  run(50);
  expect([icon.x, icon.y, icon.parent, onEnd.mock.calls.length]).toEqual([910, 610, null, 1]);
});
