import { eventName } from '../Observer';

export const EquipTransferEvent = {
  FORGING_TRANSFER_RESULT: eventName<[result: number]>('forging_transfer_result'),
  /** Offers to hand on what is grafted onto a piece of equipment; nothing closes the offer. */
  SHOW_TRANSFER_ALERT: eventName<[item: unknown]>('show_transfer_alert'),
};
