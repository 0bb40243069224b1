import { ChatModel } from '../../features/chat/ChatModel';

/** A value that a feature keeps among the player's stored settings. */
interface Kept {
  read(): unknown;
  restore(value: unknown): void;
}

/** Holds a stored value for a feature that isn't there, so that saving doesn't lose it. */
function held(value: unknown): Kept {
  let now = value;
  return {
    read: () => now,
    restore: (stored) => {
      now = stored ?? now;
    },
  };
}

const OWN_PHRASES = 2;

/** What several features keep in the settings document, each under its key. */
export const otherSettings: Record<string, Kept> = {
  chatEdit: {
    read: () => ChatModel.ins().getQuckMsg(OWN_PHRASES),
    restore(phrases) {
      if (Array.isArray(phrases) && phrases.length > 0)
        ChatModel.ins().updateServerQuickAry(phrases.map(String));
      else ChatModel.ins().initQuick();
    },
  },
  /** The highest level of the branded set that was announced. */
  lastYaoShuangLv: held(0),
  /** Functions whose opening was announced. */
  systemFunOpen: held(''),
  /** The day on which the player silenced the notice of first drops. */
  firstDropTodayTip: held(0),
};
