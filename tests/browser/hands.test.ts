import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

/** Keys for which some browsers search the page, and the keys of two shortcuts. */
const KEYS = [{ key: '/' }, { key: "'" }, { key: 'r', ctrlKey: true }, { key: 'F5' }];

/** Presses `KEYS` on the element with the focus. Returns those that the page has kept from the browser. */
const findKept = (page: Page) =>
  page.evaluate((keys) => {
    const isKept = (key: KeyboardEventInit) =>
      !document.activeElement?.dispatchEvent(
        new KeyboardEvent('keydown', { ...key, bubbles: true, cancelable: true }),
      );
    return keys.filter(isKept).map(({ key }) => key);
  }, KEYS);

it('handles both mouse buttons at once, a touchpad, keys of the browser, and a page that changes its size', async () => {
  const { player, page, errors } = await enterGame(openPage, 'hands');

  // The player walks while the right button is held. Meanwhile, the left button opens the bag.
  const start = await player.place();
  await page.mouse.move(440, 460);
  await page.mouse.down({ button: 'right' });
  await expect.poll(player.place).not.toMatchObject({ x: start.x });
  const bagButton = await player.hands.findBagButton();
  await page.mouse.move(bagButton.x, bagButton.y);
  await page.mouse.down();
  await page.mouse.up();
  await expect.poll(player.hands.isBagOpen).toBe(true);
  expect(await player.hands.isMapPressed()).toBe(true);
  await page.mouse.up({ button: 'right' });
  await expect.poll(player.hands.isMapPressed).toBe(false);

  // A touchpad sends many small wheel events. The list must scroll only by their sum.
  const bagList = await player.hands.findBagList();
  await page.mouse.move(bagList.x, bagList.y);
  // The page has a quarter of the usual pixels, which makes each wheel event four times as long.
  for (let i = 0; i < 30; i++) await page.mouse.wheel(0, 5 / 4);
  await expect.poll(player.hands.bagScrolled).toBe(90);

  // Some browsers search the page for a character that is pressed. Their shortcuts and text fields must still work.
  expect(await findKept(page)).toEqual(['/', "'"]);
  // The page around the game may have fields of its own.
  await page.evaluate(() => document.body.appendChild(document.createElement('input')).focus());
  expect(await findKept(page)).toEqual([]);
  await page.evaluate(() => document.activeElement?.remove());

  // While the player types, an element of the page lies over the text field. It must follow a change of the page's size.
  await player.hands.openChat();
  expect(await findKept(page)).toEqual([]);
  await page.setViewportSize({ width: 900, height: 640 });
  await expect.poll(player.hands.stageWidth).toMatchObject({ onPage: 900 });
  await expect.poll(player.hands.compareFieldWithElement).toEqual({ x: 0, width: 0 });

  // The keyboard of a phone makes the page lower. The game keeps its size, and the text field stays above the keyboard.
  await player.hands.pretendPhone();
  const stageWidth = await player.hands.stageWidth();
  await page.setViewportSize({ width: 900, height: 260 });
  const isFieldVisible = () =>
    page.evaluate(() => Number(document.activeElement?.getBoundingClientRect().bottom) <= innerHeight + 1);
  await expect.poll(isFieldVisible).toBe(true);
  expect(await player.hands.stageWidth()).toMatchObject({ own: stageWidth.own });
  expect(errors).toEqual([]);
}, 90_000);
