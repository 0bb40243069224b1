/*
 * Connects the branded equipment to the registries that the rest of the program reads. The model
 * is the shared centre: its grade announcements open a popup, its highest grade is saved and
 * restored with the other settings, and answers from the forge go to its `onMade`.
 */
import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { YaoShuangSuitEvent } from '../../../core/events/YaoShuangSuitEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { otherSettings } from '../../../model/settings/otherSettings';
import { OtherRimeglowEquip } from './OtherRimeglowEquip';
import { RimeglowEquipView } from './RimeglowEquipView';
import { RimeglowSuitAlert } from './RimeglowSuitAlert';

/** Registers the branded equipment: its windows, the saved grade of the suit, and the answers for new pieces. */
export function contribute(): void {
  const model = YaoShuangEquipModel.ins();
  registries.windows.register(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP, RimeglowEquipView);
  let popup: RimeglowSuitAlert | undefined;
  Observer.ins().register(YaoShuangSuitEvent.ACT_YAOSHUANG_SUIT, model, (tier) => {
    // The popup is created at the first announcement and used again for later grades.
    popup ??= new RimeglowSuitAlert();
    popup.open(tier);
  });
  featurePopups.register('OtherRimeglowEquip', () => new OtherRimeglowEquip());
  otherSettings.lastYaoShuangLv = {
    read: () => model.lastYaoShuangLv,
    restore: (tier) => {
      // A missing or unreadable value becomes 0: `Number('none')` is NaN, which no grade could be
      // compared with.
      model.lastYaoShuangLv = Number(tier) || 0;
    },
  };
  // Both kinds of answers lead to the same method, so it can run more than once for a single
  // piece.
  for (const answer of [ForgeEvent.UPDATE_DA_ZAO, ForgeEvent.COMPOSE_UP_BACK])
    Observer.ins().register(answer, model, model.onMade);
}
