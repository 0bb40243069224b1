import { GameTextLink } from '../../core/texts/GameTextLink';
import type { SItem } from '../../model/item/SItem';

/** What a line mentions by name; on its way out the names become what others can click. */
export class Draft {
  private readonly items: SItem[] = [];
  /** The longest name first: of two that begin alike the text means that one. */
  private people: string[] = [];

  /** @returns what to put into the input that holds `text`; nothing for an item that is there already. */
  addItem(item: SItem, text: string): string {
    const mark = `【${item.name}】`;
    const isKnown = this.items.some(({ id }) => id === item.id);
    if (isKnown && text.includes(mark)) return '';
    if (!isKnown) this.items.push(item);
    return mark;
  }

  /** @returns what to put behind the "@" in the input that holds `text`; nothing for a name that it calls already. */
  addPerson(name: string, text: string): string {
    this.people = [...new Set([...this.people, name])].sort((one, other) => other.length - one.length);
    const [, ...calls] = text.split('@');
    return calls.some((words) => this.calledBy(words) === name) ? '' : `${name} `;
  }

  finish(text: string): string {
    let line = GameTextLink.convertSendStrToSitemShow(text);
    for (const item of this.items)
      line = line.replace(`【${item.name}】`, () => GameTextLink.toSItemShowString(item));
    const unmarked = new Set(this.people);
    return line.replace(/@([^@]*)/g, (call, words: string) => {
      const name = this.calledBy(words) ?? '';
      return unmarked.delete(name) ? `<a href='event:1'>@${name}</a>${words.slice(name.length)}` : call;
    });
  }

  clear(): void {
    this.items.length = this.people.length = 0;
  }

  private calledBy(words: string): string | undefined {
    return this.people.find((name) => words.startsWith(name));
  }
}
