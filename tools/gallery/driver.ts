import * as play from './play';

/** For a page built in one piece, whose modules can't be imported any more. */
export type DrivenWindow = Window & { play: typeof play };
Object.assign(window, { play });
