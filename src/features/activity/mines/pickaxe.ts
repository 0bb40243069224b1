/** The address of the picture of a pickaxe. `type` is its row in the table `Mining`. */
export const pickaxeUrl = (type: number): string => `ui://digMine/pick_${type}`;
