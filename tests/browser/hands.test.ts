import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, enterGame, run, serveClient, waitFor, waitForValue } from './client';

const openPage = serveClient();

const CHAT = 9999;
const CHAT_FIELD = `view(${CHAT}).m_inputText`;

const findPoint = (page: Page, node: string) =>
  run(page, `return pointOf(${node});`) as Promise<[number, number]>;

/** Presses keys on the element with the focus. Returns those that the page has kept from the browser. */
const findKept = (page: Page, ...keys: readonly KeyboardEventInit[]) =>
  run(
    page,
    `return ${JSON.stringify(keys)}.filter((key) => {
      const event = new KeyboardEvent('keydown', { ...key, bubbles: true, cancelable: true });
      return !document.activeElement.dispatchEvent(event);
    }).map(({ key }) => key);`,
  );

it('handles both mouse buttons at once, a touchpad, keys of the browser, and a page that changes its size', async () => {
  const { page, errors } = await enterGame(openPage, 'hands');

  // The player walks while the right button is held. Meanwhile, the left button opens the bag.
  const { x: startX } = (await drive(page, 'place()')) as { x: number };
  await page.mouse.move(440, 460);
  await page.mouse.down({ button: 'right' });
  await waitForValue(page, `GConst.curSceneX !== ${startX}`, true);
  const bagIcon = 'WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN).getbagIcon()';
  await page.mouse.move(...(await findPoint(page, bagIcon)));
  await page.mouse.down();
  await page.mouse.up();
  await waitFor(page, 'bag?.m_list.numItems');
  expect(await run(page, 'return client.lead.isMouseDown;')).toBe(true);
  await page.mouse.up({ button: 'right' });
  await waitForValue(page, 'client.lead.isMouseDown', false);

  // A touchpad sends many small wheel events. The list must scroll only by their sum.
  await waitFor(page, 'bag.m_list.scroll.maxY > 200');
  await page.mouse.move(...(await findPoint(page, 'bag.m_list')));
  // The page has a quarter of the usual pixels, which makes each wheel event four times as long.
  for (let i = 0; i < 30; i++) await page.mouse.wheel(0, 5 / 4);
  await waitForValue(page, 'Math.round(bag.m_list.scrolled)', 90);

  // Some browsers search the page for a character that is pressed. Their shortcuts and text fields must still work.
  const keys = [{ key: '/' }, { key: "'" }, { key: 'r', ctrlKey: true }, { key: 'F5' }];
  expect(await findKept(page, ...keys)).toEqual(['/', "'"]);
  // The page around the game may have fields of its own.
  await run(page, "document.body.appendChild(document.createElement('input')).focus();");
  expect(await findKept(page, ...keys)).toEqual([]);
  await run(page, 'document.activeElement.remove();');

  // While the player types, an element of the page lies over the text field. It must follow a change of the page's size.
  await drive(page, `openWindow(${CHAT})`);
  await run(page, `${CHAT_FIELD}.focus();`);
  expect(await findKept(page, ...keys)).toEqual([]);
  await page.setViewportSize({ width: 900, height: 640 });
  await waitForValue(page, 'client.Stage.toPage(client.Stage.width, 0).x', 900);
  const differenceInXAndWidth = `(() => {
    const { x, y, zoom } = client.Stage.toPage(...Object.values(${CHAT_FIELD}.toStage(0, 0)));
    const element = document.activeElement.getBoundingClientRect();
    return [element.x - x, element.width - ${CHAT_FIELD}.width * zoom].map(Math.round);
  })()`;
  await waitForValue(page, differenceInXAndWidth, [0, 0]);

  // The keyboard of a phone makes the page lower. The game keeps its size, and the text field stays above the keyboard.
  await run(page, "Object.defineProperty(client.Host, 'isTouch', { value: true });");
  const stageWidth = await run(page, 'return client.Stage.width;');
  await page.setViewportSize({ width: 900, height: 260 });
  const isFieldVisible = 'document.activeElement.getBoundingClientRect().bottom <= innerHeight + 1';
  await waitForValue(page, isFieldVisible, true);
  expect(await run(page, 'return client.Stage.width;')).toBe(stageWidth);
  expect(errors).toEqual([]);
}, 90_000);
