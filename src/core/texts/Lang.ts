import { ConfigData, type Table } from '../ConfigData';
import { Logger } from '../Logger';

declare module '../ConfigData' {
  interface ConfigTables {
    Lang: Table<{ key: string; des: string }>;
  }
}

/** What the game tells the player: the texts of the table `Lang`. */
export const Lang = {
  /** The text of a key, its placeholders filled. */
  get(key: string, ...params: unknown[]): string {
    if (!ConfigData.has('Lang')) return '';
    const row = ConfigData.ins().Lang[key];
    if (row) return Lang.fill(row.des, ...params);
    Logger.warn(`语言包数据有误或者不需要提示！key:${key}`);
    return '';
  },

  /** Fills `{0}`, `{1}` and so on; those without a value stay. */
  fill: (text: string, ...params: unknown[]): string =>
    params.reduce<string>(
      (filled, value, i) => (value === undefined ? filled : filled.replaceAll(`{${i}}`, () => `${value}`)),
      text,
    ),
};
