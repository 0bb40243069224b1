// Field lists for records about guilds. They give the type and the name of each field in a server message.

/** A guild that is an ally of the own guild. */
export const LEAGUE = 'u32:id str:name str:leader i8:level u8:num i8:status i8:vip_level u32:createtime';
/** More fields of an allied guild, which follow at the end. The server may leave them out. */
export const LEAGUE_MARKS = 'i8:mark1 i8:mark2 i8:mark3 i8:mark4 i8:mark5 i8:mark6';

export const LOG_ENTRY = 'u32:time str:name i8:type i32:value i32:contri i32:num i32:bangValue str:nameStr1';

/** The level, the fund and the donations of the own guild. */
export const PROGRESS = 'i8:factionLevel u32:fund u32:myDonation u32:- u32:donateTimes';
