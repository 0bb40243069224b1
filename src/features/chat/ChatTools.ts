import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { type UI_ChatQuickMsg, UI_ChatTools } from '../../gen/Main';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { escapeMarkup, type ItemClick, Root, type TextInput, type UiObject } from '../../toolkit';
import type { ItemGrid } from '../../ui/cells/ItemGrid';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { Chat } from './Chat';
import { ChatModel } from './ChatModel';
import { regMessage } from './chatMarkup';
import { escapePlayerText } from './playerText';

/** The pages of this window. */
export const ToolPage = { items: 0, history: 1, phrases: 2, faces: 3 } as const;
/** The pages of the layout for one text in the list. */
const Row = { history: 0, phrase: 1, editing: 2 } as const;

/** The input field into which this window puts texts and items. */
export interface ChatInput {
  /** Adds a text at the end. */
  append(text: string): void;
  /** Replaces the whole text. */
  replace(text: string): void;
  insertItem(item: SItem): void;
  /** Sends a message with the player's position. Returns false if the player can't write now. */
  sendPlace(text: string): boolean;
}

/** Adds a text at the end of an input field. If the field has no room for it, tells the player. */
export function appendText(field: TextInput, text: string): void {
  const hasRoom = field.maxLength === 0 || field.text.length + text.length <= field.maxLength;
  if (hasRoom) field.text += text;
  else notices.tip('输入框已满');
}

/**
 * A small window beside the chat. It puts items, earlier texts, ready-made phrases and emojis into a message, and can
 * send the player's position.
 */
export class ChatTools extends UI_ChatTools {
  private input!: ChatInput;
  /** The items that were in the bag when their page was opened. */
  private items: readonly SItem[] = [];

  initPanel(input: ChatInput): void {
    this.input = input;
    this.m_c1.listen('change', this, this.showPage);
    this.m_closeBtn.onClick(this, this.close);
    this.m_gpsBtn.onClick(this, this.sendPlace);
    this.m_faceList.itemRenderer = (i, cell) => {
      cell.icon = Chat.faceUrl(i + 1);
    };
    this.m_faceList.listen('clickItem', this, ({ index }) => input.append(Chat.faceCode(index + 1)));
    this.m_faceList.numItems = Chat.FACES;
    this.m_itemList.itemRenderer = (i, cell) => showItem(cell, this.items[i]);
    this.m_itemList.listen('clickItem', this, ({ index }) => input.insertItem(this.items[index]));
    this.m_quickList.renderOwner = this;
    this.m_quickList.itemRenderer = this.showText;
    this.m_quickList.listen('clickItem', this, this.useText);
  }

  /** Opens this window after a click on `button`, or closes it if it is open. */
  toggle(button: UiObject, page: number, x: number, y: number): void {
    if (this.parent) {
      this.close();
      return;
    }
    this.m_c1.selectedIndex = page;
    this.showPage();
    // A click outside closes this window, except for clicks on `button`. Otherwise such a click would close it, and
    // `toggle` would open it again.
    Root.showPopup(this, button);
    this.setXY(x, y);
  }

  close(): void {
    Root.hidePopup(this);
  }

  /** The texts on the shown page: earlier messages, or ready-made phrases. */
  private get texts(): readonly string[] {
    return ChatModel.ins().getQuckMsg(this.m_c1.selectedIndex);
  }

  private showPage(): void {
    const page = this.m_c1.selectedIndex;
    if (page === ToolPage.items) {
      this.items = [...BagModel.ins().getContainerList(BagModel.ID_PACK)];
      this.m_itemList.numItems = this.items.length;
    }
    if (page === ToolPage.history || page === ToolPage.phrases) this.m_quickList.numItems = this.texts.length;
  }

  private showText(index: number, row: UI_ChatQuickMsg): void {
    const isPhrase = this.m_c1.selectedIndex === ToolPage.phrases;
    const text = this.texts[index];
    row.data = text;
    row.title = isPhrase ? escapeMarkup(text) : regMessage(escapePlayerText(text), false);
    row.m_c1.selectedIndex = isPhrase ? Row.phrase : Row.history;
    // Stop the click here. Otherwise it would also put the row's text into the input field.
    row.m_gaiBtn.setClick(this, (info) => {
      info.stop();
      startEditing(row);
    });
    row.m_closeBtn.setClick(this, (info) => {
      info.stop();
      this.saveEdited(row);
    });
  }

  private saveEdited(row: UI_ChatQuickMsg): void {
    const newText = row.m_input.text;
    const oldText = `${row.data}`;
    if (newText && newText !== oldText) {
      ChatModel.ins().saveEdit(newText, oldText);
      AssistSettingManager.ins().onSava();
    }
    this.showPage();
  }

  /** Puts the clicked text into the input field. */
  private useText({ item: row }: ItemClick<UI_ChatQuickMsg>): void {
    if (row.m_c1.selectedIndex !== Row.editing) this.input.replace(`${row.data}`);
  }

  private sendPlace(): void {
    const { curSceneId, curSceneName, curSceneX, curSceneY } = GConst;
    if (!ChatModel.ins().checkMapCanJump(curSceneId)) {
      notices.tip('该地图无法通过链接传送');
      return;
    }
    if (!ClientMovieManager.ins().getPortsBySceneId(curSceneId)) {
      notices.tip('该地图不定位传送');
      return;
    }
    const wasSent = this.input.sendPlace(
      `@ZELgps,${curSceneId},${curSceneX},${curSceneY},${curSceneName}LEZ@`,
    );
    if (wasSent) this.close();
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ChatTools.URL]: ChatTools;
  }
}

function showItem(cell: ItemGrid, item: SItem): void {
  cell.isShowClickTips = false;
  cell.setData(item, 0, -1);
}

function startEditing(row: UI_ChatQuickMsg): void {
  row.m_input.text = `${row.data}`;
  row.m_c1.selectedIndex = Row.editing;
  row.m_input.focus();
}
