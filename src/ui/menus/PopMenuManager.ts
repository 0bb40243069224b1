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
/** Widths of menus in pixels, for the types that don't have the usual width. */
const WIDTHS: Record<number, number> = { [MenuType.MENU_PK]: 60, [MenuType.MENU_CHAT]: 108 };
const USUAL_WIDTH = 85;

type MenuData = PlayerMenuData | SItem;
const isItem = (data: MenuData): data is SItem => 'configId' in data;

/** Opens the small menus for players and items, and carries out the action that the player chooses. */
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
  /** The player or item that the menu is about. */
  private _currdata: MenuData | null = null;

  /**
   * Opens a menu at an object, or at the pointer if `target` is null. `type` is the type of menu, and `miniType` the kind
   * within that type. Nothing opens when there are no entries.
   */
  showMenu(target: DisplayNode | null, type: number, miniType: number, data: MenuData): void {
    this._currdata = data;
    this._miniType = miniType;
    const entries = isItem(data)
      ? getMenuList(type, miniType, data)
      : playerMenus.entries(type, miniType, data);
    if (entries.length === 0) return;
    const menu = this.menuOf(type);
    menu.clear();
    menu.width = WIDTHS[type] ?? USUAL_WIDTH;
    for (const { label, data: key } of entries) menu.addItem(label, () => this.onMenuHander(key));
    menu.show(target);
  }

  /**
   * Sets the player or item that the next action concerns. Call it from windows that show the menu's entries
   * themselves.
   */
  setdata(data: MenuData): void {
    this._currdata = data;
  }

  /** Carries out the action with this key. */
  onMenuHander(key: number): void {
    TipManager.ins().hideAllTip();
    const data = this._currdata;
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

  /** Returns the component for a type of menu. Worn pieces and items in the bag have a component of their own. */
  private menuOf(type: number): PopupMenu {
    if (type === MenuType.MENU_ROLE || type === MenuType.MENU_BAG) {
      this.popMenuEquip ??= new PopupMenu(ITEM_MENU_URL);
      return this.popMenuEquip;
    }
    this.popMenu ??= new PopupMenu();
    return this.popMenu;
  }
}
