import { GameEvent } from './events/GameEvent';
import { notices } from './notices';
import { Observer } from './Observer';

const question = {
  /** Whoever is elsewhere by now has nothing to decide any more. */
  withdraw(): void {
    question.end();
    notices.withdraw(question);
  },

  end(): void {
    Observer.ins().off(GameEvent.CHANGE_MAP, question, question.withdraw);
  },
};

/**
 * Asks before the player leaves the place where he is; a text that changes is read again each second.
 * @returns what takes the question back.
 */
export function askToLeave(
  text: string | (() => string),
  leave: () => void,
  [sure, cancel]: readonly [sure: string, cancel: string] = ['确定', '取消'],
  title = '',
): () => void {
  const leaveNow = () => {
    question.end();
    leave();
  };
  question.end();
  Observer.ins().register(GameEvent.CHANGE_MAP, question, question.withdraw);
  notices.choose(text, question, { label: sure, run: leaveNow }, { label: cancel, run: question.end }, title);
  return question.withdraw;
}
