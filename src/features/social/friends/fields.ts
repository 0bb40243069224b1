// Players as the social commands tell of them.

/** In the lists. */
export const KNOWN =
  'u32:id i8:online u32:onlineTime u16:level u16:sex u16:job str:name u32:attack u32:state u8:vip i32:zLevel \
str:faction';

/** In searches and recommendations. */
export const STRANGER = 'u32:id u32:level u32:job u32:sex str:name str:faction';

/** Who wants to be a friend. */
export const ADMIRER = 'u32:id str:name i8:job i8:sex i16:level str:faction';
