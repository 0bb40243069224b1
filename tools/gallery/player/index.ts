// Everything that tests and tools can call in the game's page: `player.command('die')` is a function of `play.ts`, and
// `player.bag.wear(20104)` one of `bag.ts`. A browser test that needs functions of its own gets a file here.
export * from '../play';
export * as bag from './bag';
export * as bank from './bank';
export * as bosses from './bosses';
export * as branded from './branded';
export * as copies from './copies';
export * as draws from './draws';
export * as dungeon from './dungeon';
export * as fusion from './fusion';
export * as game from './game';
export * as hands from './hands';
export * as nonsense from './nonsense';
export * as people from './people';
export * as realm from './realm';
export * as rebirth from './rebirth';
export * as road from './road';
export * as skills from './skills';
export * as tower from './tower';
export * as wars from './wars';
