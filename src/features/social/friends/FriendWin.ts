import { ZelLang } from '../../../core/texts/ZelLang';
import { BaseView } from '../../../core/windows/BaseView';
import { Tween } from '../../../engine';
import { FriendBinder, type UI_FChildNode, UI_FriendView } from '../../../gen/Friend';
import type { ItemClick } from '../../../toolkit';
import { PopMenuManager } from '../../../ui/menus/PopMenuManager';
import { listEvents } from './FriendEvent';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import type { FriendVo } from './FriendVo';

const SLIDE_MS = 100;
/**
 * The y positions of the second and the third section's header, in pixels. The index is the number of the open
 * section, `slIdx`.
 */
const HEADERS_Y = [
  [72, 105],
  [378, 411],
  [72, 411],
  [72, 105],
];
const Colour = { online: '#FFFF00', offline: '#999999', over: '#00ff00' } as const;

/** The friend window. It has three sections, for friends, enemies and blocked players, and only one is open. */
export class FriendWin extends BaseView<UI_FriendView> {
  /** The open section: 1 for friends, 2 for enemies, 3 for the blacklist; 0 for none. */
  private slIdx = 0;
  /** The players in the open section. */
  private result: FriendVo[] = [];
  /** The y position of the list in each section. */
  private readonly listY = [75, 108, 141];

  constructor() {
    super(UI_FriendView);
    FriendBinder.bindAll();
    this.modal = true;
  }

  override InitUI(): void {
    const { m_list } = this.view;
    m_list.setVirtual();
    m_list.renderOwner = this;
    m_list.itemRenderer = this.renderListItem;
    m_list.listen('clickItem', this, this.openMenu);
    for (const [i, header] of this.headers.entries()) header.onClick(this, () => this.toggle(i + 1));
    this.showSections({ isSliding: false });
    this.center(true);
  }

  override onShown(): void {
    for (const event of [...listEvents.friends, ...listEvents.blacklist, ...listEvents.enemies])
      this.scope.on(event, this.upListData);
    FriendService.ins().reqGlobalData();
  }

  private get headers() {
    const { m_tab1, m_tab2, m_tab3 } = this.view;
    return [m_tab1, m_tab2, m_tab3];
  }

  /** Opens a section, or closes it if it is open. */
  private toggle(section: number): void {
    this.slIdx = this.slIdx === section ? 0 : section;
    this.showSections({ isSliding: true });
  }

  /** Moves the headers to make room for the open section, and shows its players. */
  private showSections({ isSliding }: { isSliding: boolean }): void {
    const [, second, third] = this.headers;
    for (const [i, header] of this.headers.entries()) {
      const isOpen = this.slIdx === i + 1;
      header.m_bg.url = `ui://Friend/btn1_${isOpen ? 1 : 0}`;
    }
    for (const [i, header] of [second, third].entries()) {
      const y = HEADERS_Y[this.slIdx][i];
      Tween.kill(header);
      if (isSliding) Tween.to(header, { y }, SLIDE_MS);
      else header.y = y;
    }
    this.upListData();
  }

  private upListData(): void {
    const { m_list } = this.view;
    const model = FriendModel.ins();
    const lists = [() => model.getFriendList(), () => model.getEnemyList(), () => model.getBlockList()];
    this.result = lists[this.slIdx - 1]?.() ?? [];
    m_list.visible = this.slIdx > 0;
    if (this.slIdx > 0) m_list.y = this.listY[this.slIdx - 1];
    m_list.numItems = this.result.length;
    this.showCounts();
  }

  /** Writes into each header how many players of its list are online, and how many there are. */
  private showCounts(): void {
    const model = FriendModel.ins();
    model.updateOnline();
    const [friends, enemies, blocked] = this.headers;
    const title = (key: string, online: number, all: number) =>
      ZelLang.getLang(`friend_${key}_title`, online, all);
    friends.m_txt1.text = title('friend', model.friendOnline, model.friendTotal);
    enemies.m_txt1.text = title('enemy', model.enemyOnline, model.enemyTotal);
    blocked.m_txt1.text = title('block', model.blackOnline, model.blockTotal);
  }

  private renderListItem(index: number, row: UI_FChildNode): void {
    const { name, level, online } = this.result[index];
    row.m_name.text = name;
    row.m_level.text = `${level}级`;
    row.data = online === 1 ? Colour.online : Colour.offline;
    this.paint(row, `${row.data}`);
    row.unlisten('over', this, this.onRowOver).listen('over', this, this.onRowOver);
    row.unlisten('out', this, this.onRowOut).listen('out', this, this.onRowOut);
  }

  private onRowOver({ current }: { current: unknown }): void {
    this.paint(current as UI_FChildNode, Colour.over);
  }

  private onRowOut({ current }: { current: unknown }): void {
    const row = current as UI_FChildNode;
    this.paint(row, `${row.data}`);
  }

  private paint(row: UI_FChildNode, colour: string): void {
    for (const text of [row.m_name, row.m_level, row.m_do]) text.color = colour;
  }

  private openMenu({ index }: ItemClick): void {
    PopMenuManager.ins().showMenu(null, PopMenuManager.MENU_FRIEND, this.slIdx, this.result[index]);
  }
}
