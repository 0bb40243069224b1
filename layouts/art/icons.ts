// Icons of the menu and the bars. Each feature has one line here; its icons are listed by the number of their window.

export { bankIcons } from './bank';
export { collectionIcons } from './collection';
export { crossIcons } from './cross';
export { dayIcons } from './days';
export { drawIcons } from './draws';
export { dungeonIcons } from './dungeons';
export { growthIcons } from './growth';
export { guildIcons } from './guilds';
export { marketIcons } from './market';
export { mineIcons } from './mines';
export { offerIcons } from './offers';
export { platformIcons } from './platforms';
export { rankingIcons } from './rankings';
export { treasureIcons } from './treasure';
export { warIcons } from './wars';
export { welfareIcons } from './welfare';
