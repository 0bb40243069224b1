import { expect, it } from 'vitest';
import { clickAt, drive, run, serveClient, until } from './client';

const newPage = serveClient();

it('melts a jade into the worn weapon, and takes it out again', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('fuser${Date.now()}')`);
  const JADE = 26_001;
  for (const line of ['add_level_20', 'clearbag', `add_items_${JADE}_1`])
    await drive(page, `command('${line}')`);
  await until(page, `find(1, ${JADE})`);
  await drive(page, 'openWindow(9)');
  const weapon = 'BagModel.ins().getItemInfoByIndex(0, 1)';
  const jade = await run(page, `return find(1, ${JADE}).mergeData;`);

  await clickAt(page, 'view(9).m_label4');
  const fuse = 'view(9).m_panel4.m_mergePanel';
  await until(page, `${fuse}?.m_selectComp.m_list.numItems === 1`);
  await clickAt(page, `${fuse}.m_selectComp.m_list.getItem(0)`);
  await clickAt(page, `${fuse}.m_sureBtn`);
  await until(page, `${weapon}.mergeData && !find(1, ${JADE})`);
  expect(await run(page, `return ${weapon}.mergeData;`)).toBe(jade);

  await clickAt(page, 'view(9).m_panel4.m_subTab3');
  await until(page, 'view(9).m_panel4.m_splitPanel.m_list.numItems === 1');
  await clickAt(page, 'view(9).m_panel4.m_splitPanel.m_sureBtn');
  await until(page, `find(1, ${JADE}) && !${weapon}.mergeData`);
  expect(complaints).toEqual([]);
}, 90_000);
