/** Where a menu opens: on whom, or on an item of which container. */
export const MenuType = {
  MENU_PK: 1,
  MENU_CHAT: 2,
  MENU_FRIEND: 3,
  MENU_GUILD: 4,
  MENU_BAG: 5,
  MENU_ROLE: 6,
  MENU_TEAM: 7,
  MENU_OTEHRINFO: 8,
  MENU_TREASURE: 9,
} as const;

/** The kind of menu that a window asks for. */
export interface MenuRequest {
  max: number;
  min: number;
}

/** What the container's window offers for the item. */
export const ItemMenu = {
  MINI_BAG_NORMAL: 0,
  MINI_BAG_ALL_USE: 1,
  MINI_BAG_EQUIP: 2,
  BAG_INPUT_STORE: 3,
  STORE_OUT_BAG: 4,
  TREASURE_OUT_BAG: 5,
} as const;

/** What the own post in the guild allows. */
export const GuildMenu = {
  PLAYER_MENU_TYPE_NORMAL: 0,
  PLAYER_MENU_TYPE_FACTION_REQ_JOIN: 1,
  PLAYER_MENU_TYPE_FACTION_SUB_BOSS: 2,
  PLAYER_MENU_TYPE_FACTION_BOSS: 3,
} as const;

/** Which list of the team window the menu opens on. */
export const TeamList = { TYPE_LIST_MY_TEAM: 0, TYPE_LIST_NEARBY_PLAYER: 2, TYPE_LIST_MY_FRIEND: 3 } as const;

/** Tabs of the friend window. */
export const FriendList = { friends: 1, enemies: 2, blacklist: 3 } as const;

/** What can be done with an item, by the number of the choice. */
export const ItemKey = {
  /** Use one, ask how many, split the stack. */
  menuKey30: 30,
  menuKey31: 31,
  menuKey32: 32,
  /** Show it in the chat. */
  menuKey33: 33,
  /** Put it on, destroy it, take it off. */
  menuKey34: 34,
  menuKey36: 36,
  menuKey37: 37,
  /** Into the storage, and back. */
  menuKey50: 50,
  menuKey51: 51,
  /** Take out what was melted into it. */
  menuKey52: 52,
  /** Forge a branded piece, or raise it. */
  menuKey53: 53,
  menuKey54: 54,
  /** Put it up for sale. */
  menuKey55: 55,
} as const;

/** A choice: what it says, and the number of what it does. */
export interface MenuEntry {
  label: string;
  data: number;
}
