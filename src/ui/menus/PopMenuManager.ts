import { BaseClass } from '../../core/BaseClass';
import type { DisplayNode } from '../../engine';
import type { SItem } from '../../model/item/SItem';
import { PopupMenu } from '../../toolkit';
import { TipManager } from '../tips/TipManager';
import { itemActions } from './itemActions';
import { getMenuList, getYaoShuangMenu } from './itemMenus';
import { GuildMenu, ItemMenu, type MenuEntry, MenuType } from './menuKeys';
import { type PlayerMenuData, playerMenus } from './playerMenus';

const ITEM_MENU_URL = 'ui://Common1/PopMenu2';
/** Menus of these types hold longer texts. */
const WIDTHS: Record<number, number> = { [MenuType.MENU_PK]: 60, [MenuType.MENU_CHAT]: 108 };
const WIDTH = 85;

type MenuData = PlayerMenuData | SItem;
const isItem = (data: MenuData): data is SItem => 'configId' in data;

/** Opens the small menus of what can be done with a player or an item, and does what is chosen. */
export class PopMenuManager extends BaseClass {
  static readonly MENU_PK = MenuType.MENU_PK;
  static readonly MENU_CHAT = MenuType.MENU_CHAT;
  static readonly MENU_FRIEND = MenuType.MENU_FRIEND;
  static readonly MENU_GUILD = MenuType.MENU_GUILD;
  static readonly MENU_BAG = MenuType.MENU_BAG;
  static readonly MENU_ROLE = MenuType.MENU_ROLE;
  static readonly MENU_TEAM = MenuType.MENU_TEAM;
  static readonly MENU_OTEHRINFO = MenuType.MENU_OTEHRINFO;
  static readonly MENU_TREASURE = MenuType.MENU_TREASURE;
  static readonly MINI_BAG_NORMAL = ItemMenu.MINI_BAG_NORMAL;
  static readonly MINI_BAG_ALL_USE = ItemMenu.MINI_BAG_ALL_USE;
  static readonly MINI_BAG_EQUIP = ItemMenu.MINI_BAG_EQUIP;
  static readonly BAG_INPUT_STORE = ItemMenu.BAG_INPUT_STORE;
  static readonly STORE_OUT_BAG = ItemMenu.STORE_OUT_BAG;
  static readonly TREASURE_OUT_BAG = ItemMenu.TREASURE_OUT_BAG;
  static readonly PLAYER_MENU_TYPE_NORMAL = GuildMenu.PLAYER_MENU_TYPE_NORMAL;
  static readonly PLAYER_MENU_TYPE_FACTION_REQ_JOIN = GuildMenu.PLAYER_MENU_TYPE_FACTION_REQ_JOIN;
  static readonly PLAYER_MENU_TYPE_FACTION_SUB_BOSS = GuildMenu.PLAYER_MENU_TYPE_FACTION_SUB_BOSS;
  static readonly PLAYER_MENU_TYPE_FACTION_BOSS = GuildMenu.PLAYER_MENU_TYPE_FACTION_BOSS;

  private popMenu: PopupMenu | null = null;
  private popMenuEquip: PopupMenu | null = null;
  private _miniType = 0;
  private _currdata: MenuData | null = null;

  /** Opens a menu at an object, or at the pointer. A type without choices opens none. */
  showMenu(target: DisplayNode | null, type: number, miniType: number, data: MenuData): void {
    this._currdata = data;
    this._miniType = miniType;
    const choices = isItem(data)
      ? getMenuList(type, miniType, data)
      : playerMenus.entries(type, miniType, data);
    if (choices.length === 0) return;
    const menu = this.menuOf(type);
    menu.clear();
    menu.width = WIDTHS[type] ?? WIDTH;
    for (const { label, data: key } of choices) menu.addItem(label, () => this.onMenuHander(key));
    menu.show(target);
  }

  /** Whom or what the next choice is about. */
  setdata(data: MenuData): void {
    this._currdata = data;
  }

  onMenuHander(key: number): void {
    TipManager.ins().hideAllTip();
    const { _currdata: data } = this;
    if (!data) return;
    if (isItem(data)) itemActions[key]?.(data);
    else playerMenus.act(key, this._miniType, data);
  }

  getMenuList(type: number, miniType: number, item: SItem): MenuEntry[] {
    return getMenuList(type, miniType, item);
  }

  getYaoShuangMenu(made: number, paramsRow: number): MenuEntry[] {
    return getYaoShuangMenu(made, paramsRow);
  }

  private menuOf(type: number): PopupMenu {
    if (type !== MenuType.MENU_ROLE && type !== MenuType.MENU_BAG) return (this.popMenu ??= new PopupMenu());
    return (this.popMenuEquip ??= new PopupMenu(ITEM_MENU_URL));
  }
}
