import { notices } from '../../core/notices';
import { type UI_ChatHeadNode, UI_ChatPlayerAlert } from '../../gen/Main';
import { type ItemClick, Root, type UiObject } from '../../toolkit';
import { showHead } from '../../ui/exhibits/playerHead';
import { audiences, type Person } from './people';

/** Distance in pixels from the top of the stage. The list ends above the chat's input field. */
const TOP = 245;

/** A list in which the player chooses whom a line mentions. */
export class ChatPlayerAlert extends UI_ChatPlayerAlert {
  private channel = 0;
  /** The listed players. */
  private people: readonly Person[] = [];
  private onChosen: (name: string) => void = () => {};

  protected override onConstruct(): void {
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showPerson;
    this.m_list.listen<ItemClick>('clickItem', this, this.choose);
    this.m_searchBtn.onClick(this, this.search);
    this.m_input.listen('submit', this, this.search);
    this.m_input.listen('input', this, this.onInput);
    this.m_closeBtn.onClick(this, this.close);
  }

  /** Lists the players who read a channel. `left` is the place of the list on the stage. */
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

  /** An emptied search field shows all players again. */
  private onInput(): void {
    if (!this.m_input.text) this.refresh();
  }

  private showPerson(index: number, cell: UiObject): void {
    const row = cell as UI_ChatHeadNode;
    const person = this.people[index];
    row.m_name.text = person.name;
    row.m_level.text = `${person.level}级`;
    showHead(row.m_head, person);
  }
}
