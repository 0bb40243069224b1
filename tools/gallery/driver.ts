import * as player from './player';

/**
 * The game's page, as tests and tools see it. They call the functions of `player` in it. They can't import the client's
 * modules, because the build joins all modules in one file.
 */
export type DrivenWindow = Window & { player: typeof player };
Object.assign(window, { player });
