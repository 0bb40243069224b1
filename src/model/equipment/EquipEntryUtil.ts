import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { HtmlText } from '../../core/texts/HtmlText';
import { listOf, type SItem } from '../item/SItem';
import { MergeModel } from './MergeModel';

/** An extra attribute of a piece, and its level. */
export type Entry = readonly [id: number, level: number];

/** What an extra attribute adds at a level. */
interface EquipEntryNumRow {
  /** Key of the attribute in `PlayerBattleNum`; 0 if the entry raises the level of a skill. */
  attributeType: number;
  /** The value of the attribute, or the number of skill levels. */
  attributeNum: number;
  magID: number;
}

/** The price of moving extra attributes from one piece to another. */
interface EquipTransferRow {
  cost: readonly (readonly [itemId: number, count: number])[];
  gold: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** Names of the extra attributes. */
    EquipEntryLevel: Table<{ name: string }>;
    EquipEntryNum: Table<EquipEntryNumRow>;
    EquipTransfer: Table<EquipTransferRow>;
  }
}

const LIGHT = '#FFFF99';
/**
 * The colour for extra attributes of a level. The name of an attribute has it, too, if the caller gives an empty
 * colour.
 */
const colorOf = (level: number) => MergeModel.ins().mergeColorArr[level - 1];
const font = HtmlText.createColor;

/** The extra attributes of an item. */
export const entriesOf = (item: SItem | null): Entry[] =>
  item ? (listOf(item.longData) as unknown as Entry[]) : [];

/** Writes the extra attributes of equipment for tips and windows. */
export class EquipEntryUtil extends BaseClass {
  /** Id of the piece that gets extra attributes from another one; 0 for none. */
  static longEquipId = 0;

  getEntryCfg(id: number, level: number): EquipEntryNumRow | undefined {
    return ConfigData.ins().EquipEntryNum[id * 100 + level];
  }

  /** The price of moving `count` extra attributes to a piece of a grade. */
  getLongTransferCfg(advance: number, count: number): EquipTransferRow | undefined {
    return ConfigData.ins().EquipTransfer[advance * 100 + count];
  }

  /** Writes an extra attribute as one text; empty if it is unknown. */
  getDanAttTips(id: number, level: number, suffix = '<br>', nameColor = LIGHT, valueColor = LIGHT): string {
    const entry = this.read(id, level);
    if (!entry) return '';
    const { name, value, isSkillLevel } = entry;
    const label = `${name}${isSkillLevel ? '等级+' : '：'}`;
    return `${font(label, nameColor || colorOf(level))}${font(value, valueColor)}${suffix}`;
  }

  /** Writes the name and the value of an extra attribute as two texts; an empty list if it is unknown. */
  getDanAttrString(id: number, level: number, nameColor = LIGHT, valueColor = LIGHT): string[] {
    const entry = this.read(id, level);
    if (!entry) return [];
    const { name, value, isSkillLevel } = entry;
    return [
      font(`${name}：`, nameColor || colorOf(level)),
      font(`${isSkillLevel ? '等级+' : ''}${value}`, valueColor),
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

  private read(
    id: number,
    level: number,
  ): { name: string; value: string; isSkillLevel: boolean } | undefined {
    const row = this.getEntryCfg(id, level);
    const name = ConfigData.ins().EquipEntryLevel[id]?.name.trim();
    if (!row || name === undefined) return undefined;
    const { attributeType, attributeNum } = row;
    if (attributeType <= 0) return { name, value: `${attributeNum}`, isSkillLevel: true };
    const attribute = ConfigData.ins().PlayerBattleNum[attributeType];
    if (!attribute) return undefined;
    const value = attribute.isPer2 === 1 ? `${attributeNum / 100}%` : `${attributeNum}`;
    return { name, value, isSkillLevel: false };
  }
}
