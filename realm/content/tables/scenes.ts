/** The scene 雾岭城. */
export const TOWN = 12;
/** The scene 迷雾林. */
export const FOREST = 101;
