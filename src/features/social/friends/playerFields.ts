// The fields of a player's record, as the server sends them.

/** A player in the friend list, the blacklist or the list of enemies. */
export const LISTED_PLAYER =
  'u32:id i8:online u32:onlineTime u16:level u16:sex u16:job str:name u32:attack u32:state u8:vip i32:zLevel \
str:faction';

/** A player whom a search has found, or whom the server recommends. */
export const FOUND_PLAYER = 'u32:id u32:level u32:job u32:sex str:name str:faction';

/** A player who has added the own player to his friends. */
export const FRIEND_REQUEST = 'u32:id str:name i8:job i8:sex i16:level str:faction';
