import { HtmlText } from '../../core/texts/HtmlText';
import { escapeMarkup, plainText } from '../../toolkit';

/** A link that `followChatLink` follows when the player clicks it. */
export const eventLink = (target: string, text: string): string => `<a href='event:${target}'>${text}</a>`;

// Mentions

/** A mention as clients send it: "@" and the player's name, in a link without a target. */
const SENT_MENTION = /<a href='event:1'>(@[^<>]*)<\/a>/g;
/** Writes a mention as the chat shows it. `mention` is "@" and the player's name. */
const mentionMarkup = (mention: string) => eventLink('1', HtmlText.createColor(mention, '#ffcc00'));
const SHOWN_MENTION = new RegExp(mentionMarkup('@[^<>]*'), 'g');

/** Whether a stored line mentions a player. The writer may have chosen his name from a list, or typed it. */
export function isMentioned(name: string, message: string): boolean {
  if (message.includes(mentionMarkup(`@${name}`))) return true;
  // A name from the list is complete: "@Annabel" doesn't mention Anna. Behind a typed name, the text may go on at once.
  const typedText = message.replace(SHOWN_MENTION, '');
  return typedText.includes(`@${escapeMarkup(name)}`);
}

// Calls for help

/**
 * Writes a call for help with a boss. `caller` is the id of the player who needs help, and his name after a comma. The
 * function also writes the pattern below.
 */
const callMarkup = (name: string, boss: string, map: number | string, caller: string) =>
  `<font color='#f3b650'>${name}</font>&nbsp;邀请你来击杀&nbsp;<font color='#ff2222'>${boss}</font>，请速来协助！` +
  `<a href='event:operate,999,${map},${caller}'><font color='#5cac54'>&nbsp;立即前往</font></a>`;
/** Matches a call for help. Some clients leave the name out of the link. */
const HELP_CALL = new RegExp(`^${callMarkup('([^<>]*)', '([^<>]*)', '(\\d+)', '(\\d+)(?:,[^<>]*)?')}$`);

/** Returns the line with which a player calls for help with a boss. A click on its link leads to him. */
export function helpCall(
  name: string,
  boss: string,
  map: number | string,
  playerId: number | string,
): string {
  const clean = (text: string) => escapeMarkup(plainText(text));
  return callMarkup(clean(name), clean(boss), map, `${playerId},${clean(name)}`);
}

// All lines of players

/**
 * Escapes the tags in a line of a player, so that he can't write links or colours. Only mentions and calls for help keep
 * their tags: clients write them.
 */
export function escapePlayerText(text: string): string {
  const call = HELP_CALL.exec(text);
  if (call) {
    const [, name, boss, map, playerId] = call;
    return helpCall(name, boss, map, playerId);
  }
  // While the text is escaped, the index of each mention stands in its place, between two unused characters.
  const mentions: string[] = [];
  const withIndexes = text.replace(SENT_MENTION, (_whole, mention: string) => {
    mentions.push(mention);
    return `\uE000${mentions.length - 1}\uE000`;
  });
  return escapeMarkup(withIndexes).replace(/\uE000(\d+)\uE000/g, (_whole, index: string) =>
    mentionMarkup(mentions[Number(index)]),
  );
}
