import { notices } from '../../core/notices';
import { type UI_ChatHeadNode, UI_ChatPlayerAlert } from '../../gen/Main';
import { type ItemClick, Root, type UiObject } from '../../toolkit';
import { showHead } from '../../ui/exhibits/playerHead';
import { audiences, type Person } from './people';

/** Beside the chat, over its input. */
const TOP = 245;

/** Picks the player whom a line shall mention. */
export class ChatPlayerAlert extends UI_ChatPlayerAlert {
  private channel = 0;
  private shown: readonly Person[] = [];
  private onPick: (name: string) => void = () => {};

  protected override onConstruct(): void {
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showPerson;
    this.m_list.listen<ItemClick>('clickItem', this, ({ index }) => {
      const { name } = this.shown[index];
      this.close();
      this.onPick(name);
    });
    this.m_searchBtn.onClick(this, this.search);
    this.m_input.listen('submit', this, this.search);
    this.m_input.listen('input', this, () => {
      if (!this.m_input.text) this.refresh();
    });
    this.m_closeBtn.onClick(this, this.close);
  }

  open(channel: number, left: number, onPick: (name: string) => void): void {
    this.channel = channel;
    this.onPick = onPick;
    audiences.get(channel)?.refresh?.();
    Root.showPopup(this);
    this.setXY(left, TOP);
    this.refresh();
  }

  close(): void {
    this.m_input.text = '';
    Root.hidePopup(this);
  }

  /** Shows those who are there now, and fit what is searched for. */
  refresh(): void {
    const wanted = this.m_input.text;
    const people = audiences.get(this.channel)?.list() ?? [];
    this.shown = people.filter(({ name }) => name.includes(wanted));
    this.m_list.numItems = this.shown.length;
    this.m_tips.visible = this.shown.length === 0;
  }

  private search(): void {
    if (!this.m_input.text) notices.tip('请先输入内容');
    this.refresh();
  }

  private showPerson(index: number, cell: UiObject): void {
    const row = cell as UI_ChatHeadNode;
    const person = this.shown[index];
    row.m_name.text = person.name;
    row.m_level.text = `${person.level}级`;
    showHead(row.m_head, person);
  }
}
