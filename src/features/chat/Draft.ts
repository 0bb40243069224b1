import { GameTextLink } from '../../core/texts/GameTextLink';
import type { SItem } from '../../model/item/SItem';

/**
 * The items and players that are named in a text which the player is writing. When the line is sent, `finish` replaces
 * their names by links.
 */
export class Draft {
  private readonly items: SItem[] = [];
  /** Names of players, the longest first. Otherwise "Anna" would be found where the text says "Annabel". */
  private people: string[] = [];

  /** Adds an item. Returns the text to append to the input field `text`; '' if the text contains the item already. */
  addItem(item: SItem, text: string): string {
    const mark = `【${item.name}】`;
    const isKnown = this.items.some(({ id }) => id === item.id);
    if (isKnown && text.includes(mark)) return '';
    if (!isKnown) this.items.push(item);
    return mark;
  }

  /**
   * Adds a player. Returns the text to append behind an "@" in the input field `text`; '' if the text mentions the
   * player already.
   */
  addPerson(name: string, text: string): string {
    this.people = [...new Set([...this.people, name])].sort((a, b) => b.length - a.length);
    const [, ...mentions] = text.split('@');
    const isMentioned = mentions.some((words) => this.findPerson(words) === name);
    return isMentioned ? '' : `${name} `;
  }

  /** Returns the line to send, with links for all items and players. */
  finish(text: string): string {
    let line = GameTextLink.convertSendStrToSitemShow(text);
    for (const item of this.items)
      line = line.replace(`【${item.name}】`, () => GameTextLink.toSItemShowString(item));
    return this.linkPeople(line);
  }

  /** Turns the first mention of each player into a link. */
  private linkPeople(line: string): string {
    const unlinked = new Set(this.people);
    return line.replace(/@([^@]*)/g, (mention, words: string) => {
      const name = this.findPerson(words);
      if (name === undefined || !unlinked.has(name)) return mention;
      unlinked.delete(name);
      return `<a href='event:1'>@${name}</a>${words.slice(name.length)}`;
    });
  }

  clear(): void {
    this.items.length = 0;
    this.people.length = 0;
  }

  /** Finds the player whose name stands at the beginning of a text. */
  private findPerson(words: string): string | undefined {
    return this.people.find((name) => words.startsWith(name));
  }
}
