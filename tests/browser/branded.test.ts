import { expect, it } from 'vitest';
import { clickNode, drive, enterGame, run, serveClient, waitFor } from './client';

const openPage = serveClient();

/** The window of the branded pieces. */
const BRANDED = 600;
const DIAMOND = 1_010_080;
const FIRST_BLADE = 28_128;
const SECOND_BLADE = 28_228;
/** Number of the place where a branded weapon is worn. */
const SLOT = 28;

const CELL = `view(${BRANDED}).m_Equip.m_item1`;
const MENU = 'Root.topWindow.view.m_popList';
const WORN_ID = `BagModel.ins().getItemInfoByInventorytype(0, ${SLOT})?.configId`;
const DIAMONDS = 'RoleModel.ins().info.diamond';

it('forges a branded piece, which is worn at once, and upgrades it', async () => {
  const { page, errors } = await enterGame(openPage, 'brand', [
    'add_level_20',
    'clearbag',
    `add_items_${DIAMOND}_30`,
  ]);
  await waitFor(page, `${DIAMONDS} === 30`);
  await drive(page, `openWindow(${BRANDED})`);
  const chooseFirstEntry = async () => {
    await clickNode(page, CELL);
    await waitFor(page, `${MENU}?.numItems === 1`);
    await clickNode(page, `${MENU}.getItem(0)`);
  };

  await chooseFirstEntry();
  await waitFor(page, `${WORN_ID} === ${FIRST_BLADE}`);
  await waitFor(page, `${CELL}.info?.configId === ${FIRST_BLADE}`);

  await chooseFirstEntry();
  await waitFor(page, `${WORN_ID} === ${SECOND_BLADE}`);
  expect(await run(page, `return ${DIAMONDS};`)).toBe(0);
  expect(errors).toEqual([]);
}, 90_000);
