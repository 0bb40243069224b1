import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { UI_MultiTreasureDetailView } from '../../../gen/Main';
import { neighbours } from '../../../model/neighbours';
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
  Object.assign(neighbours.activity, {
    isMultiTreasureItem: (id) => service().isMultiTreasureItem(id),
    isInMultiTreasureMap: () => service().isInMultiTreasureMap(),
    showExitConfirmAlert: (owner, leave) => service().showExitConfirmAlert(owner, leave),
  } satisfies Partial<typeof neighbours.activity>);
  neighbours.dungeon.isTreasureTimed = () => service().isInMultiTreasureTime();

  let rules: MultiTreasureDetailView | undefined;
  waysOut.push((): WayOut | undefined => {
    if (!service().isInMultiTreasureTime()) return undefined;
    rules ??= makePart(UI_MultiTreasureDetailView, MultiTreasureDetailView);
    return { endsAt: service().endTime, more: rules, quit: () => service().showExitConfirmAlert() };
  });
}
