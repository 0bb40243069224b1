import { expect, it } from 'vitest';
import { clickNode, drive, enterGame, run, serveClient, waitFor } from './client';

const openPage = serveClient();

const JADE = 26_001;
/** The window with everything that improves equipment. */
const FORGE = 9;
const FUSION_PANEL = `view(${FORGE}).m_panel4`;
const WEAPON = 'BagModel.ins().getItemInfoByIndex(0, 1)';

it('fuses a jade with the worn weapon, and takes it out again', async () => {
  const { page, errors } = await enterGame(openPage, 'fuser', [
    'add_level_20',
    'clearbag',
    `add_items_${JADE}_1`,
  ]);
  await waitFor(page, `findItem(1, ${JADE})`);
  await drive(page, `openWindow(${FORGE})`);
  const jadeData = await run(page, `return findItem(1, ${JADE}).mergeData;`);

  await clickNode(page, `view(${FORGE}).m_label4`);
  const mergePanel = `${FUSION_PANEL}.m_mergePanel`;
  await waitFor(page, `${mergePanel}?.m_selectComp.m_list.numItems === 1`);
  await clickNode(page, `${mergePanel}.m_selectComp.m_list.getItem(0)`);
  await clickNode(page, `${mergePanel}.m_sureBtn`);
  await waitFor(page, `${WEAPON}.mergeData && !findItem(1, ${JADE})`);
  expect(await run(page, `return ${WEAPON}.mergeData;`)).toBe(jadeData);

  await clickNode(page, `${FUSION_PANEL}.m_subTab3`);
  const splitPanel = `${FUSION_PANEL}.m_splitPanel`;
  await waitFor(page, `${splitPanel}.m_list.numItems === 1`);
  await clickNode(page, `${splitPanel}.m_sureBtn`);
  await waitFor(page, `findItem(1, ${JADE}) && !${WEAPON}.mergeData`);
  expect(errors).toEqual([]);
}, 90_000);
