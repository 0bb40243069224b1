import { operationEvents } from './events/operationEvents';
import { Observer } from './Observer';

/** Who wants something of the player; the numbers are those of the icons. */
export enum CallerKind {
  Team = 0,
  Guild = 1,
  Auction = 2,
  Friend = 3,
  Mail = 4,
  Whisper = 5,
}

export interface Caller {
  kind: CallerKind;
  id: number;
  /** Who asks. */
  name: string;
}

/** What waits for the player, each with an icon at the lower edge. */
export const callers = {
  list: [] as readonly Caller[],

  add(kind: CallerKind, id = 0, name = ''): void {
    if (!callers.list.some((one) => one.kind === kind && one.id === id))
      callers.list = [...callers.list, { kind, id, name }];
    Observer.ins().notify(operationEvents.MESSAGE_UPDATE);
  },

  /** Answered or taken back; without an id all of a kind. */
  remove(kind: CallerKind, id?: number): void {
    callers.list = callers.list.filter((one) => one.kind !== kind || (id !== undefined && one.id !== id));
    Observer.ins().notify(operationEvents.MESSAGE_UPDATE);
  },

  /** Says whether such a request waits. */
  show(isWaiting: boolean, kind: CallerKind, id = 0): void {
    if (isWaiting) callers.add(kind, id);
    else callers.remove(kind, id);
  },
};
