/** How much the small map is magnified. Its marks keep their size. */
export const SCALE = 1.4;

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

/** Picture of a box that hasn't appeared yet. Its mark has the same kind as the other boxes. */
export const TYPE_COLLECTBOX_ICON2_1 = '11_01';
/** Name of the picture of each kind, without `icon_radar_`. */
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
/** Name of the text that shows a boss's name. */
export const BOSS_NAME = '_targetName';

export const iconUrl = (icon: string) => `ui://Main/icon_radar_${icon}`;
