/** How much the small map is magnified; its marks keep their size. */
export const SCALE = 1.4;

/** What a mark stands for. */
export enum MarkKind {
  TYPE_MONSTER = 1,
  TYPE_NPC = 2,
  TYPE_PORT = 3,
  TYPE_TEAM = 5,
  TYPE_YSBOSS_ICON = 8,
  TYPE_GUAJI_ICON = 9,
  TYPE_COLLECTBOX_ICON2 = 11,
  TYPE_DEAD_YSBOSS_ICON = 12,
}

/** A waiting box is kept among the others, with a picture of its own. */
export const TYPE_COLLECTBOX_ICON2_1 = '11_01';
/** Pictures by kind, after `icon_radar_`. */
export const ICONS: Record<MarkKind, string> = {
  [MarkKind.TYPE_MONSTER]: '1',
  [MarkKind.TYPE_NPC]: '2',
  [MarkKind.TYPE_PORT]: '3',
  [MarkKind.TYPE_TEAM]: '5',
  [MarkKind.TYPE_YSBOSS_ICON]: '7',
  [MarkKind.TYPE_GUAJI_ICON]: '9',
  [MarkKind.TYPE_COLLECTBOX_ICON2]: '11',
  [MarkKind.TYPE_DEAD_YSBOSS_ICON]: '8',
};
export const PLAYER_ICON = '0';
export const OWN_ICON = 'me';
/** The text of a mark that names a boss. */
export const BOSS_NAME = '_targetName';

export const iconUrl = (icon: string) => `ui://Main/icon_radar_${icon}`;

/** Maps on which players rob each other's boxes. */
