/** The picture of a kind of pickaxe. */
export const pickaxeUrl = (type: number): string => `ui://digMine/pick_${type}`;
