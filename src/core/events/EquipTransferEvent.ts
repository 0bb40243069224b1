import { eventName } from '../Observer';

/** The transfer of attributes from one piece of equipment to another. */
export const EquipTransferEvent = {
  /** The server has answered a request to transfer attributes. `result` is 0 if it succeeded. */
  FORGING_TRANSFER_RESULT: eventName<[result: number]>('forging_transfer_result'),
  /** Opens the pop-up that suggests to transfer attributes to this item. Without an item, the pop-up closes. */
  SHOW_TRANSFER_ALERT: eventName<[item: unknown]>('show_transfer_alert'),
};
