import { GameTextLink } from '../../core/texts/GameTextLink';
import type { SItem } from '../../model/item/SItem';

/** What a line mentions by name; on its way out the names become what others can click. */
export class Draft {
  private readonly items: SItem[] = [];
  private readonly people: string[] = [];

  /** @returns what to put into the input that holds `text`; nothing for an item that is there already. */
  addItem(item: SItem, text: string): string {
    const mark = `【${item.name}】`;
    const isKnown = this.items.some(({ id }) => id === item.id);
    if (isKnown && text.includes(mark)) return '';
    if (!isKnown) this.items.push(item);
    return mark;
  }

  addPerson(name: string): void {
    this.people.push(name);
  }

  finish(text: string): string {
    let line = GameTextLink.convertSendStrToSitemShow(text);
    for (const item of this.items)
      line = line.replace(`【${item.name}】`, () => GameTextLink.toSItemShowString(item));
    for (const name of this.people) line = line.replace(`@${name}`, () => `<a href='event:1'>@${name}</a>`);
    return line;
  }

  clear(): void {
    this.items.length = this.people.length = 0;
  }
}
