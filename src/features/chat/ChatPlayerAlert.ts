import { notices } from '../../core/notices';
import { type UI_ChatHeadNode, UI_ChatPlayerAlert } from '../../gen/Main';
import { type ItemClick, Root } from '../../toolkit';
import { showHead } from '../../ui/exhibits/playerHead';
import { audiences, type Person } from './people';

/** Distance from the top of the screen in pixels, so that the list is above the chat's input field. */
const TOP = 245;

/** A list of players. The player chooses one of them to mention him in a message. */
export class ChatPlayerAlert extends UI_ChatPlayerAlert {
  private channel = 0;
  /** The listed players. */
  private people: readonly Person[] = [];
  private onChosen: (name: string) => void = () => {};

  protected override onConstruct(): void {
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showPerson;
    this.m_list.listen('clickItem', this, this.choose);
    this.m_searchBtn.onClick(this, this.search);
    this.m_input.listen('submit', this, this.search);
    this.m_input.listen('input', this, this.onInput);
    this.m_closeBtn.onClick(this, this.close);
  }

  /** Opens the list with the players who can read a channel. `left` is its x position in pixels. */
  open(channel: number, left: number, onChosen: (name: string) => void): void {
    this.channel = channel;
    this.onChosen = onChosen;
    audiences.get(channel)?.refresh?.();
    Root.showPopup(this);
    this.setXY(left, TOP);
    this.refresh();
  }

  close(): void {
    this.m_input.text = '';
    Root.hidePopup(this);
  }

  /** Updates the list. Only players whose name contains the typed text are shown. */
  refresh(): void {
    const searched = this.m_input.text;
    const people = audiences.get(this.channel)?.list() ?? [];
    this.people = people.filter(({ name }) => name.includes(searched));
    this.m_list.numItems = this.people.length;
    this.m_tips.visible = this.people.length === 0;
  }

  private choose({ index }: ItemClick): void {
    const { name } = this.people[index];
    this.close();
    this.onChosen(name);
  }

  private search(): void {
    if (!this.m_input.text) notices.tip('请先输入内容');
    this.refresh();
  }

  /** Shows all players again when the search field is empty. */
  private onInput(): void {
    if (!this.m_input.text) this.refresh();
  }

  private showPerson(index: number, row: UI_ChatHeadNode): void {
    const person = this.people[index];
    row.m_name.text = person.name;
    row.m_level.text = `${person.level}级`;
    showHead(row.m_head, person);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ChatPlayerAlert.URL]: ChatPlayerAlert;
  }
}
