import { RimeglowEquipView } from '../../../src/features/forge/branded/RimeglowEquipView';
import { BagModel } from '../../../src/model/item/BagModel';
import { PopItemTips } from '../../../src/ui/menus/PopItemTips';
import { click, contentOf, waitFor } from '../controls';

/** Number of the place where a branded weapon is worn. */
const SLOT = 28;

/** Chooses the only entry in the menu of the weapon's cell. Waits until the player wears the weapon that this makes. */
export async function makeWeapon(weapon: number): Promise<void> {
  const cell = () => contentOf(RimeglowEquipView)?.m_Equip.m_item1;
  const menu = () => contentOf(PopItemTips)?.m_popList;
  await click(cell);
  await waitFor(() => menu()?.numItems === 1);
  await click(() => menu()?.getItem(0));
  const { ID_EQUIP } = BagModel;
  await waitFor(() => BagModel.ins().getItemInfoByInventorytype(ID_EQUIP, SLOT)?.configId === weapon);
  await waitFor(() => cell()?.info?.configId === weapon);
}
