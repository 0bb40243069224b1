import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { serverNow } from '../../core/serverDate';
import { Storage } from '../../engine';
import { BagModel } from '../item/BagModel';
import { isEnough } from '../item/cost';
import { RoleModel } from '../role/RoleModel';

/** A pet at one of its levels. The row with the next index is the next level. */
export interface PetRow {
  index: number;
  /** Id of the pet. */
  id: number;
  /** Level; 0 until the pet is activated. */
  lv: number;
  /** Id of the item that the next level costs; 0 at the highest level. */
  costType: number;
  costNum: number;
  icon: number;
  mod: number;
  name: string;
  /** The pet's divine skills, separated by "|". */
  des: string;
  /** An explanation for each divine skill. */
  desTips: readonly string[];
  /** All other columns contain the attributes that the pet gives. */
  [column: string]: unknown;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    PetCreate: Table<PetRow>;
    PetSkin: Table<{ index: number; id: number; itemId: number; mod: number; name: string }>;
  }
}

/** A pet of the game, with the level that the player has reached. */
interface PetVo {
  id: number;
  /** Index of the `PetRow` for the pet's present level. */
  index: number;
  times: number;
}

/** A divine skill of a pet. */
export interface DivineSkill {
  lv: number;
  name: string;
  des: string;
  desTips: string;
}

/** Id of the pet that the game lends to new players for a while. */
const LENT = 1;
/** Key in the browser's storage for the id of the player to whom the pet is lent. */
const STORED_PLAYER = 'PetTestTimeUID';
/** Key in the browser's storage for the server second at which the loan ends. */
const STORED_END = 'PetTestTime';

const rows = (): Table<PetRow> => ConfigData.ins().PetCreate;

/** The player's pets, their skins, and the pet that is lent to him. */
export class PetModel extends BaseClass {
  /** All pets of the game, with the levels that the player has reached. */
  petDataList: PetVo[] = [];
  /** All skins of the game; level 0 for those that are locked. */
  petHSkinList: { id: number; index: number; level: number; times: number }[] = [];
  /** Ids of the pets that the player has. */
  private readonly owned = new Set<number>();
  /** Id of the pet that follows the player; 0 for none. */
  showPetId = 0;
  showPetSkinId = 0;
  /** Server second at which the loan of the pet ends; 0 for none. */
  petTestTime = 0;
  /** Id of the pet that is lent now; 0 for none. */
  petIsTest = 0;

  /** Fills the lists from the tables, with all pets and skins still locked. */
  init(): void {
    if (this.petDataList.length === 0) {
      this.petDataList = Object.values(rows())
        .filter(({ lv }) => lv === 0)
        .map(({ id, index }) => ({ id, index, times: 0 }));
    }
    if (this.petHSkinList.length === 0) {
      this.petHSkinList = Object.values(ConfigData.ins().PetSkin).map(({ id, index }) => ({
        id,
        index,
        level: 0,
        times: 0,
      }));
    }
  }

  upPetData(id: number, level: number): void {
    this.owned.add(id);
    for (const pet of this.petDataList) {
      if (pet.id === id) pet.index = this.getPetSkinIndexByLv(id, level);
    }
  }

  upHSkinData(id: number, level: number): void {
    for (const skin of this.petHSkinList) {
      if (skin.id === id) skin.level = level;
    }
  }

  rowOf(pet: PetVo | undefined): PetRow | undefined {
    return pet && rows()[pet.index];
  }

  /** Index in `petDataList` of the pet that follows the player; 0 also for none. */
  getSelectedIdx(): number {
    return Math.max(
      this.petDataList.findIndex((pet) => this.rowOf(pet)?.id === this.showPetId),
      0,
    );
  }

  hasPet(id: number): boolean {
    return (this.rowOf(this.petDataList.find((pet) => pet.id === id))?.lv ?? 0) > 0;
  }

  /** Index of the row for a pet's level; 0 if the tables don't contain it. */
  getPetSkinIndexByLv(id: number, level: number): number {
    const row = firstBy(rows(), { id, lv: level });
    if (!row) console.error('宠物的等级数据有误，宠物lv:', level);
    return row?.index ?? 0;
  }

  /** Name of the pet or skin with this figure. */
  getPetName(look: number): string {
    const row = firstBy(rows(), { mod: look }) ?? firstBy(ConfigData.ins().PetSkin, { mod: look });
    return row?.name ?? '';
  }

  /** The level of a pet that costs this item. */
  getPetVoByNeedItem(itemId: number): PetRow | undefined {
    return firstBy(rows(), { costType: itemId });
  }

  /**
   * Sets when the loan of the pet ends. After a new login the server sends 0, so the time is also kept in the browser's
   * storage.
   */
  setTrial(end: number): void {
    const isOwned = this.hasPet(LENT);
    this.petTestTime = end;
    this.petIsTest = end > serverNow() ? LENT : 0;
    if (end > 0 || isOwned) this.saveCache(isOwned ? 0 : end);
    else this.getPetCache();
  }

  /** Stores in the browser when the loan of the pet ends. */
  saveCache(time: number): void {
    Storage.set(STORED_PLAYER, `${RoleModel.ins().info.id}`);
    Storage.set(STORED_END, `${time}`);
  }

  /** Reads `petTestTime` from the browser's storage, if it was stored for this player. */
  getPetCache(): void {
    const time = Number(Storage.get(STORED_END));
    const isOwnTime = Number(Storage.get(STORED_PLAYER)) === RoleModel.ins().info.id;
    if (isOwnTime && time > 0) this.petTestTime = time;
  }

  /** Whether the pet is lent to the player now, and he doesn't have it himself. */
  onLimitPetShow(): boolean {
    return !this.hasPet(LENT) && this.petTestTime > serverNow();
  }

  /** Whether the player has a pet, his own or the lent one. */
  hasPetNow(): boolean {
    return this.owned.size > 0 || this.onLimitPetShow();
  }

  /** Whether the bag holds what the next level costs. */
  canRaise(row: PetRow | undefined): boolean {
    return Boolean(row?.costType && isEnough([row.costType, row.costNum]));
  }

  /** Whether the player can activate a pet or raise its level. */
  updatePetRed1(): boolean {
    return this.petDataList.some((pet) => this.canRaise(this.rowOf(pet)));
  }

  /** Whether the player can unlock a skin. */
  updatePetRed2(): boolean {
    return this.petHSkinList.some(({ index, level }) => {
      const row = ConfigData.ins().PetSkin[index];
      return level === 0 && row !== undefined && BagModel.ins().getItemCount(row.itemId) > 0;
    });
  }

  /** The divine skills of all pets. */
  getShenJiList(): DivineSkill[] {
    return this.petDataList.flatMap((pet) => {
      const row = this.rowOf(pet);
      if (!row) return [];
      const { lv, name, des, desTips } = row;
      return des.split('|').map((part, i) => ({ lv, name, des: part, desTips: desTips[i] ?? '' }));
    });
  }
}
