import { eventName } from '../../../core/Observer';

/** Events about the player's letters. If an event has a `result`, 0 means success. */
export const EmailEvent = {
  /** A new letter has arrived. */
  ARRIVED: eventName('mailArrived'),
  GET_SEND_RESULT: eventName<[result: number]>('getSendResult'),
  GET_DELETE_RESULT: eventName<[result: number]>('getDeleteResult'),
  GET_EMAIL_LIST: eventName('getEmailList'),
  GET_READ: eventName('getRead'),
  /** `mail` is the id of the letter whose attachments were taken; 0 if it is unknown. */
  GET_ATTACHMENT_RESULT: eventName<[result: number, mail: number]>('getattachmentResult'),
  GET_MAILNUM: eventName<[count: number]>('getMailNum'),
  GET_ALL_ATTACHMENT_RESULT: eventName<[result: number]>('getAllattachmentResult'),
};
