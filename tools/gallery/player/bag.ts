import { BagView } from '../../../src/features/bag/BagView';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { BagModel } from '../../../src/model/item/BagModel';
import { RoleModel } from '../../../src/model/role/RoleModel';
import { PopItemTips } from '../../../src/ui/menus/PopItemTips';
import { click, contentOf, type FindNode, waitFor } from '../controls';

const { ID_EQUIP, ID_PACK, ID_STORE } = BagModel;

const bag = () => contentOf(BagView);
const findItem = (container: number, id: number) => BagModel.ins().getSItemByConfigId(id, container);
const cellNumber = (container: number, id: number) => (findItem(container, id)?.index ?? 0) - 1;
const bagCell = (id: number) => bag()?.m_list.getItem(cellNumber(ID_PACK, id));
const storageCell = (id: number) => bag()?.m_storagePnl.m_listItem.getItem(cellNumber(ID_STORE, id));

/** Opens the menu of a cell and chooses the first entry. */
async function chooseFirstEntry(findCell: FindNode): Promise<void> {
  const menu = () => contentOf(PopItemTips)?.m_popList;
  await click(findCell);
  await waitFor(() => menu()?.numItems);
  await click(() => menu()?.getItem(0));
}

/** Opens the bag with the button of the main window. */
export async function open(): Promise<void> {
  contentOf(GameMainView)?.m_fight.m_bagBtn.click();
  await waitFor(() => bag()?.m_list.numItems);
}

/** Puts on clothes from the bag, and waits until the player looks different. */
export async function wear(clothes: number): Promise<void> {
  const { info } = RoleModel.ins();
  const lookBefore = info.clothtid;
  await chooseFirstEntry(() => bagCell(clothes));
  await waitFor(() => findItem(ID_EQUIP, clothes) && info.clothtid !== lookBefore);
}

/** Drinks a potion from the bag. */
export async function drink(potion: number): Promise<void> {
  const count = () => findItem(ID_PACK, potion)?.num ?? 0;
  const countBefore = count();
  await chooseFirstEntry(() => bagCell(potion));
  await waitFor(() => count() < countBefore);
}

/** Shows the storage beside the bag. */
export async function openStorage(): Promise<void> {
  // From the second reincarnation on, players can open their storage everywhere.
  RoleModel.ins().info.zslevel = 2;
  await click(() => bag()?.m_storehouseBtn);
  await waitFor(() => bag()?.m_c1.selectedIndex === 1);
}

/** Moves an item from the bag to the storage. */
export async function store(item: number): Promise<void> {
  await chooseFirstEntry(() => bagCell(item));
  await waitFor(() => findItem(ID_STORE, item) && !findItem(ID_PACK, item));
}

/** Moves an item from the storage to the bag. */
export async function takeBack(item: number): Promise<void> {
  await chooseFirstEntry(() => storageCell(item));
  await waitFor(() => findItem(ID_PACK, item) && !findItem(ID_STORE, item));
}
