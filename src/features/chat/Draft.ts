import { GameTextLink } from '../../core/texts/GameTextLink';
import type { SItem } from '../../model/item/SItem';
import { mentionOf } from './playerText';

/**
 * Stores the items and players that the player names in a message while he is writing it. Before the message is sent,
 * `finish` replaces their names with links.
 */
export class Draft {
  private readonly items: SItem[] = [];
  /** Names of the mentioned players, longest first. Otherwise "Annabel" would be taken for "Anna". */
  private people: string[] = [];

  /**
   * Adds an item to the message. Returns the text that must be added to the input field, whose present text is
   * `text`; '' if the item is in it already.
   */
  addItem(item: SItem, text: string): string {
    const mark = `【${item.name}】`;
    const isKnown = this.items.some(({ id }) => id === item.id);
    if (isKnown && text.includes(mark)) return '';
    if (!isKnown) this.items.push(item);
    return mark;
  }

  /**
   * Adds a mention of a player. Returns the text that must follow the "@" in the input field, whose present text is
   * `text`; '' if he is mentioned already.
   */
  addPerson(name: string, text: string): string {
    this.people = [...new Set([...this.people, name])].sort((a, b) => b.length - a.length);
    const [, ...mentions] = text.split('@');
    const isMentioned = mentions.some((words) => this.findPerson(words) === name);
    return isMentioned ? '' : `${name} `;
  }

  /** Returns the final message, with links for all items and players. */
  finish(text: string): string {
    let line = GameTextLink.convertSendStrToSitemShow(text);
    for (const item of this.items)
      line = line.replace(`【${item.name}】`, () => GameTextLink.toSItemShowString(item));
    return this.linkPeople(line);
  }

  /** Replaces the first mention of each player with a link. */
  private linkPeople(line: string): string {
    const unlinked = new Set(this.people);
    return line.replace(/@([^@]*)/g, (mention, words: string) => {
      const name = this.findPerson(words);
      if (name === undefined || !unlinked.has(name)) return mention;
      unlinked.delete(name);
      return `${mentionOf(name)}${words.slice(name.length)}`;
    });
  }

  clear(): void {
    this.items.length = 0;
    this.people.length = 0;
  }

  /** Returns the mentioned player with whose name the text begins. */
  private findPerson(words: string): string | undefined {
    return this.people.find((name) => words.startsWith(name));
  }
}
