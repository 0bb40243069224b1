// What each feature brings to the realm's tables, a line each.
export { bankTables } from './bank';
export { bountyTables } from './bounties';
export { cardTables } from './cards';
export { copyTables } from './copies';
export { dayTables } from './days';
export { drawTables } from './draws';
export { fusionTables } from './fusion';
export { guildTables } from './guilds';
export { mineTables } from './mines';
export { petTables } from './pets';
export { privilegeTables } from './privileges';
export { rankingTables } from './rankings';
export { realmTables } from './realm';
export { soulTables } from './souls';
export { teamTables } from './teams';
export { turnTables } from './turns';
export { welfareTables } from './welfare';
