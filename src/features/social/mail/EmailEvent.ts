import { eventName } from '../../../core/Observer';

/** What became of the player's mail. */
export const EmailEvent = {
  ARRIVED: eventName('mailArrived'),
  GET_SEND_RESULT: eventName<[result: number]>('getSendResult'),
  GET_DELETE_RESULT: eventName<[result: number]>('getDeleteResult'),
  GET_EMAIL_LIST: eventName('getEmailList'),
  GET_READ: eventName('getRead'),
  /** The mail is 0 when the answer came too late to tell. */
  GET_ATTACHMENT_RESULT: eventName<[result: number, mail: number]>('getattachmentResult'),
  GET_MAILNUM: eventName<[count: number]>('getMailNum'),
  GET_ALL_ATTACHMENT_RESULT: eventName<[result: number]>('getAllattachmentResult'),
};
