import { ConfigData, type Table } from './ConfigData';
import { Logger } from './Logger';

type Id = string | number;

declare module './ConfigData' {
  interface ConfigTables {
    ItemCfg: Table<ItemCfgRow>;
  }
}

/** A row of the item table; the item feature adds its columns. */
export interface ItemCfgRow {
  entry: number;
  name1: string;
  displayId: number;
}

const sheet = (folder: string, id: Id) => ResUrl.revertUrl(`atlas/${folder}/${id}/${id}.json`);
const picture = (path: string, jpg = false) => ResUrl.revertUrl(`image/${path}.${jpg ? 'jpg' : 'png'}`);

/** Paths of the resources by id, from the resource root on. */
export const ResUrl = {
  baseUrl: 'res/',

  revertUrl: (path: string) => `${ResUrl.baseUrl}${path}`,

  getAtlasUrl: (id: Id, kind: string) => sheet(kind, id),
  getEffByDir: (id: Id, kind: string) => sheet(kind, id),
  getEffectUI: (id: Id) => sheet('uieff', id),
  getShowgUI: (id: Id) => sheet('showg', id),
  getSceneEffect: (id: Id) => sheet('effect', id),
  getSceneHeroEff: (id: Id) => sheet('attendance', id),
  getSceneTitleEff: (id: Id) => sheet('title', id),
  getBuffEff: (id: Id) => sheet('buff', id),

  getImageUrl: (name: Id) => picture(`boss/${name}`),
  getUiImageUrl: (name: Id, folder: string, jpg = false) => picture(`ui/${folder}/${name}`, jpg),
  getBuffUrl: (id: Id, small = false) => picture(`buffer/${small ? 'small/' : ''}${id}`),
  getItemIconUrl: (icon: Id, big = false) => picture(`item/${big ? 'big' : 'small'}/${icon}`),
  getItemIconUrlByid(itemId: Id, big = false): string {
    const row = ConfigData.ins().ItemCfg[itemId];
    if (!row) Logger.log(`缺少道具，ID：${itemId}`);
    return ResUrl.getItemIconUrl(row?.displayId ?? 0, big);
  },
  getStoneUrl: (id: Id) => picture(`item/stone/${id}`),
  getItemIconBgUrl: (quality: Id, big = false) => picture(`item/quality/${big ? 'b' : 's'}_${quality}`),
  getDefEquipBg: (slot: Id = 1, big = true) => picture(`ui/role/${big ? '' : 's_'}equip_${slot}`),
  getPetUrl: (name: Id) => picture(`ui/pet/${name}`),
  getCard: (name: Id) => picture(`ui/card/${name}`),
  getFashionUrl: (id: Id) => picture(`ui/fashion/${id}`),
  getTitleImg: (id: Id) => picture(`title/player/${id}`),
  getPlayerTitleUrl: (id: Id) => picture(`title/player/${id}`),
  getMonTitleUrl: (id: Id) => picture(`title/monster/${id}`),
  getMOonDecapitationTitleUrl: () => picture('title/monster/title_zhansha'),
  getNpcTitleUrl: (id: Id) => picture(`title/npc/${id}`),
  getSceneImgUrl: (id: Id) => picture(`scene/${id}`),
  getImgOthers: (name: Id, jpg = true) => picture(`others/${name}`, jpg),
  getSceneMosicaUrl: (map: Id) => ResUrl.revertUrl(`scene/${map}/mini.jpg`),
  getSoundByName: (name: string) => ResUrl.revertUrl(`sound/${name}.ogg`),
};
