import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { UI_MultiTreasureDetailView } from '../../../gen/Main';
import { IllusionStay } from '../../../model/map/IllusionStay';
import { type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { MultiTreasureDetailView } from './MultiTreasureDetailView';
import { MultiTreasureNpcWin } from './MultiTreasureNpcWin';
import { MultiTreasureService } from './MultiTreasureService';

const service = () => MultiTreasureService.ins();

/** Brings the illusion realm: maps that open for a while to whoever has the key. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MULTI_TREASURE_NPC, MultiTreasureNpcWin);
  registries.services.add(54, 'illusion realm', service);

  let rules: MultiTreasureDetailView | undefined;
  waysOut.push((): WayOut | undefined => {
    const { ins: stay } = IllusionStay;
    if (!stay.isInMultiTreasureTime()) return undefined;
    rules ??= makePart(UI_MultiTreasureDetailView, MultiTreasureDetailView);
    const leave = () => service().sendC2721();
    return { endsAt: stay.endTime, more: rules, quit: () => stay.showExitConfirmAlert(leave) };
  });
}
