import { ConfigData, type Table } from '../../core/ConfigData';
import { JobEnum } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { allBy, firstBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { type UI_AttributeItem, UI_AttributePnl } from '../../gen/Role';
import type { RoleVo } from '../../model/role/RoleVo';
import { TurnModel } from '../../model/role/TurnModel';
import type { List, ProgressBar } from '../../toolkit';

/** An attribute as the player's window lists it. */
interface AttributeRow {
  /** The list that contains the attribute: 1 for basic, 2 for special attributes. */
  id: number;
  /** Name of the attribute's field in `RoleVo`. The key `job` is the attack of a job. */
  key: string;
  name: string;
  /** For attacks: the job to which the attack belongs. */
  number: number;
  /** 1 if the value is a percentage. It is stored in hundredths of a percent. */
  type: number;
  /** Text of the tip. */
  explain: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    attribute: Table<AttributeRow>;
  }
}

/** The two lists, by the `id` of their rows. */
const LISTS = { basic: 1, special: 2 } as const;
/** Value of `type` for attributes that are percentages. */
const PERCENT = 1;
const ROW_HEIGHT = 32;
/** Height of the title between the lists. */
const TITLE_HEIGHT = 40;
/** Attributes in a row of a list. */
const COLUMNS = 2;
/** Rows of the special attributes that are always visible. */
const LEAST_SPECIAL_ROWS = 3;

/** The attack for the player's job. */
function attackText(role: RoleVo): string {
  if (role.job === JobEnum.Warrior) return `${role.minattack} - ${role.maxattack}`;
  if (role.job === JobEnum.Master) return `${role.minmagicattack} - ${role.maxmagicattack}`;
  return `${role.mintao} - ${role.maxtao}`;
}

/** Texts of attributes with a lowest and a highest value, by the key of the row. */
const RANGES: Record<string, (role: RoleVo) => string> = {
  job: attackText,
  mindefence: (role) => `${role.mindefence} - ${role.maxdefence}`,
  minmagicdefence: (role) => `${role.minmagicdefence} - ${role.maxmagicdefence}`,
  mincutattack: (role) => `${role.mincutattack} - ${role.maxcutattack}`,
};

interface Line {
  label: string;
  value: string;
}

/** The panel with a player's name, level, guild, health and attributes. */
export class AttributePnl extends UI_AttributePnl {
  /** Shows the data of a player. */
  endue(role: RoleVo): void {
    this.m_attr1.text = role.name;
    this.m_attr2.text = `${TurnModel.ins().numeral(role.zslevel)}转${role.level}级`;
    this.m_attr3.text = role.faction || '暂无';
    this.showHealth(role);
    this.showAttributes(role);
  }

  showHealth({ hp, maxhp, mp, maxmp }: RoleVo): void {
    showBar(this.m_hpbar, Math.min(hp, maxhp), maxhp);
    showBar(this.m_mpbar, Math.min(mp, maxmp), maxmp);
  }

  /**
   * Fills both lists and puts the second one below the first. Lists that are too long for the panel can be scrolled.
   */
  private showAttributes(role: RoleVo): void {
    const { m_attrlist1: basic, m_attrlist2: special } = this;
    fillList(basic, linesOf(role, LISTS.basic));
    const leastSpecialHeight = LEAST_SPECIAL_ROWS * ROW_HEIGHT;
    const highestBasic = this.height - basic.y - TITLE_HEIGHT - leastSpecialHeight;
    basic.height = Math.min(basic.height, highestBasic);
    const end = basic.y + basic.height;
    this.m_line2.y = end + 6;
    this.m_title2.y = end + 14;
    special.y = end + TITLE_HEIGHT;
    fillList(special, linesOf(role, LISTS.special));
    special.height = Math.min(special.height, this.height - special.y);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_AttributePnl.URL]: AttributePnl;
  }
}

/** Fills a list and makes it as high as its rows. */
function fillList(list: List<UI_AttributeItem>, lines: readonly Line[]): void {
  list.itemRenderer = (i, item) => {
    const { label, value } = lines[i];
    item.m_name1.title = label;
    item.m_value.text = value || '0';
    item.m_name1.setClick(list, () => showTip(label));
  };
  list.numItems = lines.length;
  list.height = Math.ceil(lines.length / COLUMNS) * ROW_HEIGHT;
}

/** The attributes of one list. Attacks of other jobs are left out. */
function linesOf(role: RoleVo, list: number): Line[] {
  return allBy(ConfigData.ins().attribute, { id: list })
    .filter(({ key, number }) => key !== 'job' || number === role.job)
    .map((row) => ({ label: row.name, value: valueText(role, row) }));
}

function valueText(role: RoleVo, { key, type }: AttributeRow): string {
  if (RANGES[key]) return RANGES[key](role);
  const value = (role as unknown as Record<string, unknown>)[key] ?? 0;
  return type === PERCENT ? `${Number(value) / 100}%` : `${value}`;
}

/** Updates a progress bar. Sets only what has changed, so that an unchanged bar isn't drawn again. */
function showBar(bar: ProgressBar, value: number, max: number): void {
  if (bar.max !== max) bar.max = Math.max(max, 1);
  if (bar.value !== value) bar.value = value;
}

/** Shows the tip of an attribute. */
function showTip(label: string): void {
  const text = firstBy(ConfigData.ins().attribute, { name: label })?.explain;
  if (text) Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, [text]);
}
