import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { HtmlText } from '../../core/texts/HtmlText';
import { listOf, type SItem } from '../item/SItem';
import { MergeModel } from './MergeModel';

/** An extra attribute of a piece, and its level. */
export type Entry = readonly [id: number, level: number];

interface EquipEntryNumRow {
  /** 0 for an entry that raises a skill instead. */
  attributeType: number;
  attributeNum: number;
  magID: number;
}

interface EquipTransferRow {
  cost: readonly (readonly [itemId: number, count: number])[];
  gold: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    EquipEntryLevel: Table<{ name: string }>;
    EquipEntryNum: Table<EquipEntryNumRow>;
    EquipTransfer: Table<EquipTransferRow>;
  }
}

const LIGHT = '#FFFF99';
/** The colour of an entry's level, for names without one of their own. */
const colorOf = (level: number) => MergeModel.ins().mergeColorArr[level - 1];
const font = HtmlText.createColor;

export const entriesOf = (item: SItem | null): Entry[] =>
  item ? (listOf(item.longData) as unknown as Entry[]) : [];

/** Writes the extra attributes of equipment. */
export class EquipEntryUtil extends BaseClass {
  /** The piece that awaits attributes of another; 0 for none. */
  static longEquipId = 0;

  getEntryCfg(id: number, level: number): EquipEntryNumRow | undefined {
    return ConfigData.ins().EquipEntryNum[id * 100 + level];
  }

  getLongTransferCfg(advance: number, count: number): EquipTransferRow | undefined {
    return ConfigData.ins().EquipTransfer[advance * 100 + count];
  }

  getDanAttTips(id: number, level: number, suffix = '<br>', nameColor = LIGHT, valueColor = LIGHT): string {
    const entry = this.read(id, level);
    if (!entry) return '';
    const { name, value, isLevel } = entry;
    const label = `${name}${isLevel ? '等级+' : '：'}`;
    return `${font(label, nameColor || colorOf(level))}${font(value, valueColor)}${suffix}`;
  }

  /** Name and value apart; nothing for an unknown entry. */
  getDanAttrString(id: number, level: number, nameColor = LIGHT, valueColor = LIGHT): string[] {
    const entry = this.read(id, level);
    if (!entry) return [];
    const { name, value, isLevel } = entry;
    return [
      font(`${name}：`, nameColor || colorOf(level)),
      font(`${isLevel ? '等级+' : ''}${value}`, valueColor),
    ];
  }

  getAllAttTips(entries: readonly Entry[], nameColor = LIGHT, valueColor = LIGHT): string {
    return entries
      .map(([id, level]) => this.getDanAttTips(id, level, '<br>', nameColor, valueColor))
      .join('');
  }

  getAllAttrString(entries: readonly Entry[], nameColor = LIGHT, valueColor = LIGHT): string[][] {
    return entries
      .map(([id, level]) => this.getDanAttrString(id, level, nameColor, valueColor))
      .filter((texts) => texts.length > 0);
  }

  private read(id: number, level: number): { name: string; value: string; isLevel: boolean } | undefined {
    const row = this.getEntryCfg(id, level);
    const name = ConfigData.ins().EquipEntryLevel[id]?.name.trim();
    if (!row || name === undefined) return undefined;
    const { attributeType, attributeNum } = row;
    if (attributeType <= 0) return { name, value: `${attributeNum}`, isLevel: true };
    const attribute = ConfigData.ins().PlayerBattleNum[attributeType];
    if (!attribute) return undefined;
    return {
      name,
      value: attribute.isPer2 === 1 ? `${attributeNum / 100}%` : `${attributeNum}`,
      isLevel: false,
    };
  }
}
