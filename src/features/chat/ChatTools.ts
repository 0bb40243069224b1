import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { type UI_ChatQuickMsg, UI_ChatTools } from '../../gen/Main';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { type Button, escapeMarkup, type ItemClick, Root, type UiObject } from '../../toolkit';
import type { ItemGrid } from '../../ui/cells/ItemGrid';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { Chat } from './Chat';
import { ChatModel } from './ChatModel';
import { regMessage, tameTags } from './chatMarkup';

export const ToolPage = { items: 0, history: 1, phrases: 2, faces: 3 } as const;
const Row = { plain: 0, phrase: 1, editing: 2 } as const;

/** What the tools need of the window whose input they fill. */
export interface ChatInput {
  append(text: string): void;
  replace(text: string): void;
  insertItem(item: SItem): void;
  sendPlace(text: string): boolean;
}

/** Things to put into a line: items, what was said before, phrases, faces, and the own place. */
export class ChatTools extends UI_ChatTools {
  private target!: ChatInput;
  /** The pack as it was when its page was turned to; more may come in meanwhile. */
  private items: readonly SItem[] = [];

  initPanel(target: ChatInput): void {
    this.target = target;
    this.m_c1.listen('change', this, this.showPage);
    this.m_closeBtn.onClick(this, this.close);
    this.m_gpsBtn.onClick(this, this.sendPlace);

    const { m_faceList, m_itemList, m_quickList } = this;
    m_faceList.itemRenderer = (i, cell) => {
      cell.icon = Chat.faceUrl(i + 1);
    };
    m_faceList.listen<ItemClick>('clickItem', this, ({ index }) => target.append(Chat.faceCode(index + 1)));
    m_faceList.numItems = Chat.FACES;
    m_itemList.itemRenderer = (i, cell) => {
      const grid = cell as ItemGrid;
      grid.isShowClickTips = false;
      grid.setData(this.items[i], 0, -1);
    };
    m_itemList.listen<ItemClick>('clickItem', this, ({ index }) => target.insertItem(this.items[index]));
    m_quickList.renderOwner = this;
    m_quickList.itemRenderer = this.showText;
    m_quickList.listen<ItemClick>('clickItem', this, this.takeText);
  }

  /** Opens at a click on a button, and closes at the next. */
  toggle(button: UiObject, page: number, x: number, y: number): void {
    if (this.parent) {
      this.close();
      return;
    }
    this.m_c1.selectedIndex = page;
    this.showPage();
    // A click on the button is none beside the tools, which would have closed them by the time it comes.
    Root.showPopup(this, button);
    this.setXY(x, y);
  }

  close(): void {
    Root.hidePopup(this);
  }

  private get texts(): readonly string[] {
    return ChatModel.ins().getQuckMsg(this.m_c1.selectedIndex);
  }

  private showPage(): void {
    const { selectedIndex: page } = this.m_c1;
    if (page === ToolPage.items) {
      this.items = [...BagModel.ins().getContainerList(BagModel.ID_PACK)];
      this.m_itemList.numItems = this.items.length;
    }
    if (page === ToolPage.history || page === ToolPage.phrases) this.m_quickList.numItems = this.texts.length;
  }

  private showText(index: number, cell: UiObject): void {
    const row = cell as UI_ChatQuickMsg;
    const isPhrase = this.m_c1.selectedIndex === ToolPage.phrases;
    const text = this.texts[index];
    row.data = text;
    row.title = isPhrase ? escapeMarkup(text) : regMessage(tameTags(text), false);
    row.m_c1.selectedIndex = isPhrase ? Row.phrase : Row.plain;
    // The row itself takes its text.
    row.m_gaiBtn.setClick(this, (info) => {
      info.stop();
      this.edit(row);
    });
    row.m_closeBtn.setClick(this, (info) => {
      info.stop();
      this.keepEdited(row);
    });
  }

  private edit(row: UI_ChatQuickMsg): void {
    row.m_input.text = `${row.data}`;
    row.m_c1.selectedIndex = Row.editing;
    row.m_input.focus();
  }

  private keepEdited(row: UI_ChatQuickMsg): void {
    const [text, old] = [row.m_input.text, `${row.data}`];
    if (text && text !== old) {
      ChatModel.ins().saveEdit(text, old);
      AssistSettingManager.ins().onSava();
    }
    this.showPage();
  }

  private takeText({ item }: ItemClick): void {
    const row = item as UI_ChatQuickMsg & Button;
    if (row.m_c1.selectedIndex !== Row.editing) this.target.replace(`${row.data}`);
  }

  private sendPlace(): void {
    const { curSceneId, curSceneName, curSceneX, curSceneY } = GConst;
    if (!ChatModel.ins().checkMapCanJump(curSceneId)) notices.tip('该地图无法通过链接传送');
    else if (!ClientMovieManager.ins().getPortsBySceneId(curSceneId)) notices.tip('该地图不定位传送');
    else if (this.target.sendPlace(`@ZELgps,${curSceneId},${curSceneX},${curSceneY},${curSceneName}LEZ@`))
      this.close();
  }
}
