import { eventName } from '../../../core/Observer';

/** What became of the player's mail. */
export const EmailEvent = {
  GET_SEND_RESULT: eventName<[result: number]>('getSendResult'),
  GET_DELETE_RESULT: eventName<[result: number]>('getDeleteResult'),
  GET_EMAIL_LIST: eventName('getEmailList'),
  GET_READ: eventName('getRead'),
  GET_ATTACHMENT_RESULT: eventName<[result: number]>('getattachmentResult'),
  GET_MAILNUM: eventName<[count: number]>('getMailNum'),
  GET_ALL_ATTACHMENT_RESULT: eventName<[result: number]>('getAllattachmentResult'),
};
