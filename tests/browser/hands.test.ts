import { expect, it } from 'vitest';
import { becomes, drive, run, serveClient, until } from './client';

const newPage = serveClient();

it('obeys both buttons at once, a touchpad and a window that changes its size', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('hands${Date.now()}')`);

  // The right button leads over the ground while the left one opens the bag.
  const place = (await drive(page, 'place()')) as { x: number };
  await page.mouse.move(440, 460);
  await page.mouse.down({ button: 'right' });
  await becomes(page, `client.GConst.curSceneX !== ${place.x}`, true);
  const bag = 'WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN).getbagIcon()';
  const at = (await run(page, `return point(${bag});`)) as [number, number];
  await page.mouse.move(...at);
  await page.mouse.down();
  await page.mouse.up();
  await until(page, 'bag?.m_list.numItems');
  expect(await run(page, 'return client.lead.isMouseDown;')).toBe(true);
  await page.mouse.up({ button: 'right' });
  await becomes(page, 'client.lead.isMouseDown', false);

  // A light swipe moves the list by as much, not to its end.
  await until(page, 'bag.m_list.scroll.maxY > 200');
  await page.mouse.move(...((await run(page, 'return point(bag.m_list);')) as [number, number]));
  // The page has a quarter of the usual pixels, which makes each turn four times as long.
  for (let i = 0; i < 30; i++) await page.mouse.wheel(0, 5 / 4);
  await becomes(page, 'Math.round(bag.m_list.scrolled)', 90);

  // What is being typed stays in its place, and is written as large as all else.
  await drive(page, 'openWindow(9999)');
  const field = 'view(GConst.WINDOW_MODULE_CHAT).m_inputText';
  await run(page, `${field}.focus();`);
  await page.setViewportSize({ width: 900, height: 640 });
  await becomes(page, 'client.Stage.toPage(client.Stage.width, 0).x', 900);
  await becomes(
    page,
    `(() => {
      const { x, y, zoom } = client.Stage.toPage(...Object.values(${field}.toStage(0, 0)));
      const place = document.activeElement.getBoundingClientRect();
      return [place.x - x, place.width - ${field}.width * zoom].map(Math.round);
    })()`,
    [0, 0],
  );

  // The keyboard of a phone comes up: the game keeps its size, and what is typed is seen above the keys.
  const size = await run(
    page,
    "Object.defineProperty(client.Host, 'isTouch', { value: true }); return client.Stage.width;",
  );
  await page.setViewportSize({ width: 900, height: 260 });
  await becomes(page, 'document.activeElement.getBoundingClientRect().bottom <= innerHeight + 1', true);
  expect(await run(page, 'return client.Stage.width;')).toBe(size);
  expect(complaints).toEqual([]);
}, 90_000);
