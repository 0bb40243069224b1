import { ConfigData, type Table } from './ConfigData';
import { Logger } from './Logger';

type Id = string | number;

declare module './ConfigData' {
  interface ConfigTables {
    ItemCfg: Table<ItemCfgRow>;
  }
}

/** A row of the item table. Other files add the columns that they read. */
export interface ItemCfgRow {
  entry: number;
  name1: string;
  displayId: number;
}

/** The path of the JSON file that describes a sprite sheet. The picture is in the same folder. */
const sheet = (folder: string, id: Id) => ResUrl.revertUrl(`atlas/${folder}/${id}/${id}.json`);
const picture = (path: string, jpg = false) => ResUrl.revertUrl(`image/${path}.${jpg ? 'jpg' : 'png'}`);

/** Returns the paths of pictures, sprite sheets and sounds in the resource tree. */
export const ResUrl = {
  baseUrl: 'res/',

  /** Puts `baseUrl` before a path. */
  revertUrl: (path: string) => `${ResUrl.baseUrl}${path}`,

  // The following functions return paths of sprite sheets.
  getAtlasUrl: (id: Id, kind: string) => sheet(kind, id),
  getEffByDir: (id: Id, kind: string) => sheet(kind, id),
  /** An effect in a window. */
  getEffectUI: (id: Id) => sheet('uieff', id),
  getShowgUI: (id: Id) => sheet('showg', id),
  /** An effect on the map. */
  getSceneEffect: (id: Id) => sheet('effect', id),
  /** The effect with which a companion appears. */
  getSceneHeroEff: (id: Id) => sheet('attendance', id),
  /** An animated title above a player. */
  getSceneTitleEff: (id: Id) => sheet('title', id),
  getBuffEff: (id: Id) => sheet('buff', id),

  // The following functions return paths of pictures.
  /** The picture of a boss. */
  getImageUrl: (name: Id) => picture(`boss/${name}`),
  getUiImageUrl: (name: Id, folder: string, jpg = false) => picture(`ui/${folder}/${name}`, jpg),
  getBuffUrl: (id: Id, small = false) => picture(`buffer/${small ? 'small/' : ''}${id}`),
  /** The icon of an item, by the column `displayId` of the item table. */
  getItemIconUrl: (icon: Id, big = false) => picture(`item/${big ? 'big' : 'small'}/${icon}`),
  /** The icon of an item, by the item's id. */
  getItemIconUrlByid(itemId: Id, big = false): string {
    const row = ConfigData.ins().ItemCfg[itemId];
    if (!row) Logger.log(`缺少道具，ID：${itemId}`);
    return ResUrl.getItemIconUrl(row?.displayId ?? 0, big);
  },
  /** The icon of a jewel. */
  getStoneUrl: (id: Id) => picture(`item/stone/${id}`),
  /** The frame behind an item's icon. Its colour shows the quality. */
  getItemIconBgUrl: (quality: Id, big = false) => picture(`item/quality/${big ? 'b' : 's'}_${quality}`),
  /** The picture in an empty equipment slot. */
  getDefEquipBg: (slot: Id = 1, big = true) => picture(`ui/role/${big ? '' : 's_'}equip_${slot}`),
  getPetUrl: (name: Id) => picture(`ui/pet/${name}`),
  getCard: (name: Id) => picture(`ui/card/${name}`),
  getFashionUrl: (id: Id) => picture(`ui/fashion/${id}`),
  /** The picture of a player's title in a window. */
  getTitleImg: (id: Id) => picture(`title/player/${id}`),
  /** The picture of a title above a player on the map. */
  getPlayerTitleUrl: (id: Id) => picture(`title/player/${id}`),
  getMonTitleUrl: (id: Id) => picture(`title/monster/${id}`),
  getMOonDecapitationTitleUrl: () => picture('title/monster/title_zhansha'),
  getNpcTitleUrl: (id: Id) => picture(`title/npc/${id}`),
  /** The picture of an object on the map. */
  getSceneImgUrl: (id: Id) => picture(`scene/${id}`),
  getImgOthers: (name: Id, jpg = true) => picture(`others/${name}`, jpg),
  /** The small picture of a whole map. It is shown until the map's tiles are loaded. */
  getSceneMosicaUrl: (map: Id) => ResUrl.revertUrl(`scene/${map}/mini.jpg`),
  getSoundByName: (name: string) => ResUrl.revertUrl(`sound/${name}.ogg`),
};
