import { eventName } from '../Observer';

/** The transfer of attributes from one piece of equipment to another. */
export const EquipTransferEvent = {
  /** The server has answered a transfer. 0 if it succeeded. */
  FORGING_TRANSFER_RESULT: eventName<[result: number]>('forging_transfer_result'),
  /** Opens the pop-up that offers a transfer for this item; a missing item closes it. */
  SHOW_TRANSFER_ALERT: eventName<[item: unknown]>('show_transfer_alert'),
};
