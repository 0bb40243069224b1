// The fields of an object that appears, in the order in which the server sends them: first HEAD, then those
// of the object's kind. A field named `-` is skipped.

export const HEAD = 'u32:id u16:x u16:y i8:dir i8:type';

const LIFE = 'i8:state u32:moveState u32:hp u32:maxhp';

export const PLAYER = `${LIFE} u16:level i8:sex i8:job str:name u32:clothtid u32:swordid u32:shieldid \
u32:footprintid u32:titleId u32:dragonid u32:hatid i8:group u32:groupid str:faction u32:guildid i8:color` as const;

/** More fields of a player. Older servers end the message somewhere among them. */
export const PLAYER_TAIL =
  'u32:mp1 u32:maxmp1 u32:mp u32:maxmp u8:viplevel u32:cardid u32:movespeed u32:attackSpeed i32:attackSpeedSub \
i32:serverId i32:zsLevel i32:sardo i32:mount i32:flagteam i32:meritorious i32:job_blend';

export const MONSTER =
  `${LIFE} str:name u32:clothtid u32:swordid u32:bosstype u16:level u32:ownerId u32:entry \
u32:monsterhealthnum u32:belongId u32:movespeed u32:yaoShuangDunId u32:yaoShuangDunTime` as const;

/** A companion. The message has the same start as a monster's; fields that only monsters need are skipped. */
export const HERO =
  `${LIFE} str:name u32:clothtid u32:swordid u32:- u16:level u32:ownerId u32:entry u32:- u32:- \
u32:movespeed u32:- u32:- u32:heroEnId u32:heroStar u32:attackSpeed` as const;

export const PET =
  'u32:heroId i8:state u32:moveState i8:ispet2 u16:entry u32:hp u32:maxhp u32:level i8:- i8:- str:- u32:skinId \
u16:clothtid u16:swordid i8:team u32:guildid u16:- u32:- u32:- u32:ownerId u32:ownerFactionId';

export const COLLECTION = 'u16:entry str:name u32:digtime';

/** An object of any other kind. */
export const PLAIN = 'u16:resID str:name';

/** A drop. `tx` and `ty` are the cell from which it flies to its own. */
export const DROP =
  'u32:id u32:itemId u16:x u16:y u32:num i8:level u16:effId u32:belong u32:belongTime u32:serverId u32:guildId \
u32:groupId i8:bindTag u32:tx u32:ty';
