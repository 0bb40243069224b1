import { HtmlText } from '../../core/texts/HtmlText';
import { escapeMarkup, escapeTags, plainText } from '../../toolkit';

/** Writes a link. When the player clicks it, `followChatLink` is called with `target`. */
export const eventLink = (target: string, text: string): string => `<a href='event:${target}'>${text}</a>`;

/** A mention in the form in which clients send it: "@" and the player's name, inside a link. */
const SENT_MENTION = /<a href='event:1'>@([^<>]*)<\/a>/g;
/** Writes a mention in the form in which it is sent. */
export const mentionOf = (name: string): string => eventLink('1', `@${escapeMarkup(name)}`);
/** Writes a mention in the form in which the chat shows it. `name` must be escaped. */
const mentionMarkup = (name: string) => eventLink('1', HtmlText.createColor(`@${name}`, '#ffcc00'));
const SHOWN_MENTION = new RegExp(mentionMarkup('[^<>]*'), 'g');
/** Escapes a name in a received message. The sender's client may have escaped it already. */
const escapeAgain = (name: string) => escapeMarkup(plainText(name));

/** Whether a stored message mentions a player. The writer may have chosen the name from a list, or typed it. */
export function isMentioned(name: string, message: string): boolean {
  if (message.includes(mentionMarkup(escapeMarkup(name)))) return true;
  // Names from the list are complete, so "@Annabel" doesn't mention Anna. They are removed before typed names are
  // searched: after a typed name, the text may continue without a space.
  const typedText = message.replace(SHOWN_MENTION, '');
  return typedText.includes(`@${escapeTags(name)}`);
}

/**
 * Writes a message in which a player asks others to help him fight a boss. `caller` is his id, which a comma and his
 * name may follow. `HELP_CALL` uses this function, too.
 */
const callMarkup = (name: string, boss: string, map: number | string, caller: string) =>
  `<font color='#f3b650'>${name}</font>&nbsp;邀请你来击杀&nbsp;<font color='#ff2222'>${boss}</font>，请速来协助！` +
  `<a href='event:operate,999,${map},${caller}'><font color='#5cac54'>&nbsp;立即前往</font></a>`;
/** Matches a message in which a player asks for help. Some clients leave his name out of the link. */
const HELP_CALL = new RegExp(`^${callMarkup('([^<>]*)', '([^<>]*)', '(\\d+)', '(\\d+)(?:,[^<>]*)?')}$`);

/** The message with which a player asks others to help him fight a boss. A click on its link takes them to him. */
export function helpCall(
  name: string,
  boss: string,
  map: number | string,
  playerId: number | string,
): string {
  const caller = escapeMarkup(name);
  return callMarkup(caller, escapeAgain(boss), map, `${playerId},${caller}`);
}

/**
 * Escapes the tags in a player's message, so that he can't add links or colours. Only mentions and calls for help
 * keep their tags, because the client writes those.
 */
export function escapePlayerText(text: string): string {
  const call = HELP_CALL.exec(text);
  if (call) {
    const [, name, boss, map, playerId] = call;
    return helpCall(plainText(name), boss, map, playerId);
  }
  // While the text is escaped, each mention is replaced with its index between two characters that no message
  // contains.
  const mentions: string[] = [];
  const withIndexes = text.replace(SENT_MENTION, (_whole, name: string) => {
    mentions.push(escapeAgain(name));
    return `\uE000${mentions.length - 1}\uE000`;
  });
  return escapeTags(withIndexes).replace(/\uE000(\d+)\uE000/g, (_whole, index: string) =>
    mentionMarkup(mentions[Number(index)]),
  );
}
