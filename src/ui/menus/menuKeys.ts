/** Types of menus, by the window in which the player clicks another player or an item. */
export const MenuType = {
  /** This type has no entries. */
  MENU_PK: 1,
  MENU_CHAT: 2,
  MENU_FRIEND: 3,
  MENU_GUILD: 4,
  /** An item in the bag or the storage. */
  MENU_BAG: 5,
  /** A piece that the player wears. */
  MENU_ROLE: 6,
  MENU_TEAM: 7,
  /** The window about another player. */
  MENU_OTEHRINFO: 8,
  /** An item in the store of the treasure hunt. */
  MENU_TREASURE: 9,
} as const;

/** The menu that a window asks for: `max` is a `MenuType`, and `min` the kind within that type. */
export interface MenuRequest {
  max: number;
  min: number;
}

/** Kinds of menus for items. */
export const ItemMenu = {
  MINI_BAG_NORMAL: 0,
  MINI_BAG_ALL_USE: 1,
  MINI_BAG_EQUIP: 2,
  /** Moves an item from the bag into the storage. */
  BAG_INPUT_STORE: 3,
  /** Moves an item from the storage into the bag. */
  STORE_OUT_BAG: 4,
  /** Moves an item from the store of the treasure hunt into the bag. */
  TREASURE_OUT_BAG: 5,
} as const;

/** Kinds of menus for members of the player's guild. They depend on what the player's own rank allows. */
export const GuildMenu = {
  PLAYER_MENU_TYPE_NORMAL: 0,
  /** The menu for players who have applied to join the guild. */
  PLAYER_MENU_TYPE_FACTION_REQ_JOIN: 1,
  /** The menu that the deputy of the guild's leader sees. */
  PLAYER_MENU_TYPE_FACTION_SUB_BOSS: 2,
  /** The menu that the guild's leader sees. */
  PLAYER_MENU_TYPE_FACTION_BOSS: 3,
} as const;

/** Kinds of menus in the team window, by the list that the player clicks. */
export const TeamList = { TYPE_LIST_MY_TEAM: 0, TYPE_LIST_NEARBY_PLAYER: 2, TYPE_LIST_MY_FRIEND: 3 } as const;

/** Kinds of menus in the friend window, by its tab. */
export const FriendList = { friends: 1, enemies: 2, blacklist: 3 } as const;

/** The keys of the entries in an item's menu. */
export const ItemKey = {
  /** Use one item. */
  menuKey30: 30,
  /** Ask how many items to use. */
  menuKey31: 31,
  /** Split a stack. */
  menuKey32: 32,
  /** Show the item in the chat. */
  menuKey33: 33,
  /** Put the piece on. */
  menuKey34: 34,
  /** Destroy the item. */
  menuKey36: 36,
  /** Take the piece off. */
  menuKey37: 37,
  /** Move the item into the storage. */
  menuKey50: 50,
  /** Move the item into the bag. */
  menuKey51: 51,
  /** Undo the fusion of the piece. */
  menuKey52: 52,
  /** Forge a branded piece. */
  menuKey53: 53,
  /** Raise a branded piece to the next stage. */
  menuKey54: 54,
  /** Put the item up for sale. */
  menuKey55: 55,
} as const;

/** An entry of a menu. */
export interface MenuEntry {
  label: string;
  /** The key of the action, see `ItemKey` and `choices`. */
  data: number;
}
