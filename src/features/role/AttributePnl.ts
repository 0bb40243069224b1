import { ConfigData, type Table } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { allBy, firstBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { type UI_AttributeItem, UI_AttributePnl } from '../../gen/Role';
import type { RoleVo } from '../../model/role/RoleVo';
import { TurnModel } from '../../model/role/TurnModel';
import type { List, ProgressBar } from '../../toolkit';

interface AttributeRow {
  /** The list that it stands in. */
  id: number;
  key: string;
  name: string;
  number: number;
  type: number;
  /** What it does, for its tip. */
  explain: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    attribute: Table<AttributeRow>;
  }
}

const LISTS = { basic: 1, special: 2 } as const;
const PERCENT = 1;
const ROW_HEIGHT = 32;
const TITLE_HEIGHT = 40;
const COLUMNS = 2;

/** Ranges by the key of their lower end. */
const RANGES: Record<string, (role: RoleVo) => string> = {
  job: (role) =>
    ({
      1: `${role.minattack} - ${role.maxattack}`,
      2: `${role.minmagicattack} - ${role.maxmagicattack}`,
    })[role.job] ?? `${role.mintao} - ${role.maxtao}`,
  mindefence: (role) => `${role.mindefence} - ${role.maxdefence}`,
  minmagicdefence: (role) => `${role.minmagicdefence} - ${role.maxmagicdefence}`,
  mincutattack: (role) => `${role.mincutattack} - ${role.maxcutattack}`,
};

type Line = readonly [label: string, value: string];

/** Who a player is and how strong, attribute by attribute. */
export class AttributePnl extends UI_AttributePnl {
  endue(role: RoleVo): void {
    this.m_attr1.text = role.name;
    this.m_attr2.text = `${TurnModel.ins().numeral(role.zslevel)}转${role.level}级`;
    this.m_attr3.text = role.faction || '暂无';
    this.showHealth(role);
    // Both stay within the panel and can be scrolled; special ones keep room for three rows.
    const room = this.height - this.m_attrlist1.y - TITLE_HEIGHT - 3 * ROW_HEIGHT;
    const basic = Math.min(this.fill(this.m_attrlist1, linesOf(role, LISTS.basic)), room);
    this.m_attrlist1.height = basic;
    const below = this.m_attrlist1.y + basic + 6;
    this.m_line2.y = below;
    this.m_title2.y = below + 8;
    this.m_attrlist2.y = this.m_attrlist1.y + basic + TITLE_HEIGHT;
    const special = this.fill(this.m_attrlist2, linesOf(role, LISTS.special));
    this.m_attrlist2.height = Math.min(special, this.height - this.m_attrlist2.y);
  }

  showHealth({ hp, maxhp, mp, maxmp }: RoleVo): void {
    showBar(this.m_hpbar, Math.min(hp, maxhp), maxhp);
    showBar(this.m_mpbar, Math.min(mp, maxmp), maxmp);
  }

  private fill(list: List, lines: readonly Line[]): number {
    list.itemRenderer = (i, cell) => {
      const [label, value] = lines[i];
      const item = cell as UI_AttributeItem;
      item.m_name1.title = label;
      item.m_value.text = value || '0';
      item.m_name1.setClick(this, () => explain(label));
    };
    list.numItems = lines.length;
    list.height = Math.ceil(lines.length / COLUMNS) * ROW_HEIGHT;
    return list.height;
  }
}

function linesOf(role: RoleVo, list: number): Line[] {
  const rows = allBy(ConfigData.ins().attribute, { id: list });
  return rows.flatMap(({ key, name, number, type }): Line[] => {
    if (key === 'job' && number !== role.job) return [];
    const value = (role as unknown as Record<string, unknown>)[key];
    const text = RANGES[key]?.(role) ?? (type === PERCENT ? `${Number(value ?? 0) / 100}%` : `${value ?? 0}`);
    return [[name, text]];
  });
}

function showBar(bar: ProgressBar, value: number, max: number): void {
  if (bar.max !== max) bar.max = Math.max(max, 1);
  if (bar.value !== value) bar.value = value;
}

function explain(label: string): void {
  const text = firstBy(ConfigData.ins().attribute, { name: label })?.explain;
  if (text) Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, [text]);
}
