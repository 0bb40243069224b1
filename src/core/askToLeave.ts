import { GameEvent } from './events/GameEvent';
import { notices } from './notices';
import { Observer } from './Observer';

/** The labels of the two buttons, and the title of the question. */
interface LeaveLabels {
  sure?: string;
  cancel?: string;
  title?: string;
}

/** The question is shown and hidden in the name of this object. Only one question is open at a time. */
const question = {
  /** Hides the question. Runs also when the player leaves the map, because the question is about that map. */
  withdraw(): void {
    question.stopListening();
    notices.withdraw(question);
  },

  stopListening(): void {
    Observer.ins().off(GameEvent.CHANGE_MAP, question, question.withdraw);
  },
};

/** Hides the question of `askToLeave` if it is open, because the fight is over. */
export const stopAskingToLeave = (): void => question.withdraw();

/**
 * Asks the player whether he wants to leave a dungeon or activity, and calls `leave` if he agrees. If `text` is a
 * function, it is called every second, so that the question can show a countdown.
 * Returns a function that hides the question.
 */
export function askToLeave(
  text: string | (() => string),
  leave: () => void,
  { sure = '确定', cancel = '取消', title = '' }: LeaveLabels = {},
): () => void {
  const leaveNow = () => {
    question.stopListening();
    leave();
  };
  question.stopListening();
  Observer.ins().register(GameEvent.CHANGE_MAP, question, question.withdraw);
  const sureButton = { label: sure, run: leaveNow };
  const cancelButton = { label: cancel, run: question.stopListening };
  notices.choose(text, question, sureButton, cancelButton, title);
  return question.withdraw;
}
