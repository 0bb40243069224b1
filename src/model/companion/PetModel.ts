import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { serverNow } from '../../core/serverDate';
import { Storage } from '../../engine';
import { BagModel } from '../item/BagModel';
import { isEnough } from '../item/cost';
import { RoleModel } from '../role/RoleModel';

/** A level of a pet; the row with the next number is its next level. */
export interface PetRow {
  index: number;
  id: number;
  /** 0 until it is activated. */
  lv: number;
  /** What the next level takes; nothing at the top. */
  costType: number;
  costNum: number;
  icon: number;
  mod: number;
  name: string;
  /** Its divine skills, and what each explains. */
  des: string;
  desTips: readonly string[];
  /** Attributes, by their columns. */
  [column: string]: unknown;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    PetCreate: Table<PetRow>;
    PetSkin: Table<{ index: number; id: number; itemId: number; mod: number; name: string }>;
  }
}

interface PetVo {
  id: number;
  /** Its current row. */
  index: number;
  times: number;
}

export interface DivineSkill {
  lv: number;
  name: string;
  des: string;
  desTips: string;
}

/** The pet that can be lent. */
const LENT = 1;
const [KEPT_FOR, KEPT_TIME] = ['PetTestTimeUID', 'PetTestTime'];

const rows = (): Table<PetRow> => ConfigData.ins().PetCreate;

/** The player's pets, and the one that is lent to him for a while. */
export class PetModel extends BaseClass {
  petDataList: PetVo[] = [];
  petHSkinList: { id: number; index: number; level: number; times: number }[] = [];
  private readonly owned = new Set<number>();
  showPetId = 0;
  showPetSkinId = 0;
  /** Server second at which the loan ends; 0 for none. */
  petTestTime = 0;
  /** The pet that is lent now. */
  petIsTest = 0;

  init(): void {
    if (this.petDataList.length === 0)
      this.petDataList = Object.values(rows())
        .filter(({ lv }) => lv === 0)
        .map(({ id, index }) => ({ id, index, times: 0 }));
    if (this.petHSkinList.length === 0)
      this.petHSkinList = Object.values(ConfigData.ins().PetSkin).map(({ id, index }) => ({
        id,
        index,
        level: 0,
        times: 0,
      }));
  }

  upPetData(id: number, level: number): void {
    this.owned.add(id);
    for (const pet of this.petDataList) if (pet.id === id) pet.index = this.getPetSkinIndexByLv(id, level);
  }

  upHSkinData(id: number, level: number): void {
    for (const skin of this.petHSkinList) if (skin.id === id) skin.level = level;
  }

  rowOf(pet: PetVo | undefined): PetRow | undefined {
    return pet && rows()[pet.index];
  }

  /** Where the pet that shows stands in the list. */
  getSelectedIdx(): number {
    return Math.max(
      this.petDataList.findIndex((pet) => this.rowOf(pet)?.id === this.showPetId),
      0,
    );
  }

  hasPet(id: number): boolean {
    return (this.rowOf(this.petDataList.find((pet) => pet.id === id))?.lv ?? 0) > 0;
  }

  getPetSkinIndexByLv(id: number, level: number): number {
    const row = firstBy(rows(), { id, lv: level });
    if (!row) console.error('宠物的等级数据有误，宠物lv:', level);
    return row?.index ?? 0;
  }

  getPetName(look: number): string {
    const row = firstBy(rows(), { mod: look }) ?? firstBy(ConfigData.ins().PetSkin, { mod: look });
    return row?.name ?? '';
  }

  getPetVoByNeedItem(itemId: number): PetRow | undefined {
    return firstBy(rows(), { costType: itemId });
  }

  /** The server told when the loan ends; what it forgets at a new login is remembered here. */
  setTrial(end: number): void {
    const isOwned = this.hasPet(LENT);
    this.petTestTime = end;
    this.petIsTest = end > serverNow() ? LENT : 0;
    if (end > 0 || isOwned) this.saveCache(isOwned ? 0 : end);
    else this.getPetCache();
  }

  saveCache(time: number): void {
    Storage.set(KEPT_FOR, `${RoleModel.ins().info.id}`);
    Storage.set(KEPT_TIME, `${time}`);
  }

  getPetCache(): void {
    const time = Number(Storage.get(KEPT_TIME));
    if (Number(Storage.get(KEPT_FOR)) === RoleModel.ins().info.id && time > 0) this.petTestTime = time;
  }

  /** Whether the loan still counts. */
  onLimitPetShow(): boolean {
    return !this.hasPet(LENT) && this.petTestTime > serverNow();
  }

  hasPetNow(): boolean {
    return this.owned.size > 0 || this.onLimitPetShow();
  }

  canRaise(row: PetRow | undefined): boolean {
    return Boolean(row?.costType && isEnough([row.costType, row.costNum]));
  }

  /** A pet can be activated or raised. */
  updatePetRed1(): boolean {
    return this.petDataList.some((pet) => this.canRaise(this.rowOf(pet)));
  }

  /** A skin can be unlocked. */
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
