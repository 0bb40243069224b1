import { operationEvents } from './events/operationEvents';
import { Observer } from './Observer';

/** Kinds of messages. The number is part of the name of the icon's picture. */
export enum MessageKind {
  Team = 0,
  Guild = 1,
  Auction = 2,
  Friend = 3,
  Mail = 4,
  Whisper = 5,
}

/** Something that waits for an answer or a look of the player, for example a letter or an invitation into a team. */
export interface PendingMessage {
  kind: MessageKind;
  /** Tells messages of the same kind apart, for example by the id of the sender. 0 if there is only one. */
  id: number;
  /** Name of the player or guild that the message comes from; '' for none. */
  name: string;
}

/** The messages that wait for the player. Each one has an icon at the lower edge of the screen. */
export const pendingMessages = {
  list: [] as readonly PendingMessage[],

  /** Adds a message. Does nothing if one with the same kind and id is already waiting. */
  add(kind: MessageKind, id = 0, name = ''): void {
    if (!pendingMessages.list.some((message) => message.kind === kind && message.id === id))
      pendingMessages.list = [...pendingMessages.list, { kind, id, name }];
    Observer.ins().notify(operationEvents.MESSAGE_UPDATE);
  },

  /** Removes a message; without an `id`, all messages of the kind. */
  remove(kind: MessageKind, id?: number): void {
    const isRemoved = (message: PendingMessage) =>
      message.kind === kind && (id === undefined || message.id === id);
    pendingMessages.list = pendingMessages.list.filter((message) => !isRemoved(message));
    Observer.ins().notify(operationEvents.MESSAGE_UPDATE);
  },

  /** Adds a message, or removes it if `isWaiting` is false. */
  setWaiting(isWaiting: boolean, kind: MessageKind, id = 0): void {
    if (isWaiting) pendingMessages.add(kind, id);
    else pendingMessages.remove(kind, id);
  },
};
