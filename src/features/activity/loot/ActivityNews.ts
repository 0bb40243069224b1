import { DailyEvent } from '../../../core/events/DailyEvent';
import { BagModel } from '../../../model/item/BagModel';
import { ItemService } from '../../../model/item/ItemService';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';

/** The notices of the calendar, among others of the same command. */
const [CALENDAR, ACTIVITY] = [1, 12];
const [RAID, IS_OVER, RAID_BOX] = [113, 3, 10_148];

/** Hears which activities begin and end; when the raid for treasure is over, its boxes are opened. */
export class ActivityNews extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C2410, (_command, payload) => {
      const { group, kind, activity, state, time } = readFields(
        payload,
        'u8:group u8:kind u8:activity u8:state u32:time',
      );
      if (group !== CALENDAR || kind !== ACTIVITY) return;
      this.notify(DailyEvent.GET_ACTIVITY_OPEN, activity, state, time);
      if (activity === RAID && state === IS_OVER) this.useDbqbBox();
    });
  }

  private useDbqbBox(): void {
    for (const { id, num } of BagModel.ins.getItemListByCfgId(RAID_BOX) ?? [])
      ItemService.ins().reqUseItem(id, num);
  }
}
