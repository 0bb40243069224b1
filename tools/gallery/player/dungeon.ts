import { GConst } from '../../../src/core/GConst';
import { CopyResultPanel } from '../../../src/features/dungeon/copies/CopyResultPanel';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { CopyTypeModel } from '../../../src/model/map/CopyTypeModel';
import { contentOf, waitFor } from '../controls';

const TOWN = 12;

const exit = () => contentOf(GameMainView)?.m_copyContainer;
const result = () => contentOf(CopyResultPanel);

/**
 * The player's map, the kind of dungeon or event in which he is (0 for none), and whether the button to leave it and the
 * window with the result are shown.
 */
export const state = () => ({
  map: GConst.curSceneId,
  kind: CopyTypeModel.ins().copyType,
  hasExit: exit()?.visible,
  hasResult: Boolean(result()),
});

/** Clicks beside the window with the result, which leads back to the town. */
export async function closeResult(): Promise<void> {
  await clickPage(640, 700);
  await waitFor(() => GConst.curSceneId === TOWN && !result());
}
