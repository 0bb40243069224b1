// What each feature brings to the realm's tables, a line each.
export { bountyTables } from './bounties';
export { fusionTables } from './fusion';
export { drawTables } from './draws';
export { petTables } from './pets';
export { teamTables } from './teams';
export { welfareTables } from './welfare';
