import { FurnaceView } from '../../../src/features/forge/furnace/FurnaceView';
import { BagModel } from '../../../src/model/item/BagModel';
import { click, contentOf, waitFor } from '../controls';

const furnace = () => contentOf(FurnaceView);
const findJade = (jade: number) => BagModel.ins().getSItemByConfigId(jade);

/** The record of the jade that is fused with the worn weapon; '' for none. */
export const weaponFusion = () => BagModel.ins().getItemInfoByIndex(BagModel.ID_EQUIP, 1)?.mergeData;
/** The record that a weapon gets when it is fused with this jade from the bag. */
export const jadeFusion = (jade: number) => findJade(jade)?.mergeData;

/** Fuses the only jade in the bag with the worn weapon. The window of the furnace must be open. */
export async function fuse(jade: number): Promise<void> {
  const panel = () => furnace()?.m_panel4.m_mergePanel;
  await click(() => furnace()?.m_label4);
  await waitFor(() => panel()?.m_selectComp.m_list.numItems === 1);
  await click(() => panel()?.m_selectComp.m_list.getItem(0));
  await click(() => panel()?.m_sureBtn);
  await waitFor(() => weaponFusion() && !findJade(jade));
}

/** Takes the jade out of the weapon. */
export async function takeOut(jade: number): Promise<void> {
  const panel = () => furnace()?.m_panel4.m_splitPanel;
  await click(() => furnace()?.m_panel4.m_subTab3);
  await waitFor(() => panel()?.m_list.numItems === 1);
  await click(() => panel()?.m_sureBtn);
  await waitFor(() => findJade(jade) && !weaponFusion());
}
