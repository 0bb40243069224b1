import { expect, it } from 'vitest';
import { clickAt, drive, run, serveClient, until } from './client';

const newPage = serveClient();

it('forges a branded piece, wears it, and lets it grow where it is', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('brand${Date.now()}')`);
  const [DIAMOND, BLADE, BETTER, SLOT] = [1_010_080, 28_128, 28_228, 28];
  for (const line of ['add_level_20', 'clearbag', `add_items_${DIAMOND}_30`])
    await drive(page, `command('${line}')`);
  await until(page, 'RoleModel.ins().info.diamond === 30');
  await drive(page, 'openWindow(600)');
  const cell = 'view(600).m_Equip.m_item1';
  const menu = 'Root.topWindow.view.m_popList';
  const worn = `BagModel.ins().getItemInfoByInventorytype(0, ${SLOT})?.configId`;

  await clickAt(page, cell);
  await until(page, `${menu}?.numItems === 1`);
  await clickAt(page, `${menu}.getItem(0)`);
  // A first piece is put on where it is made.
  await until(page, `${worn} === ${BLADE}`);
  await until(page, `${cell}.info?.configId === ${BLADE}`);

  await clickAt(page, cell);
  await until(page, `${menu}?.numItems === 1`);
  await clickAt(page, `${menu}.getItem(0)`);
  await until(page, `${worn} === ${BETTER}`);
  expect(await run(page, 'return RoleModel.ins().info.diamond;')).toBe(0);
  expect(complaints).toEqual([]);
}, 90_000);
