import { ConfigData, type Table } from '../ConfigData';
import { Logger } from '../Logger';

declare module '../ConfigData' {
  interface ConfigTables {
    Lang: Table<{ key: string; des: string }>;
  }
}

/**
 * The texts of the table `Lang`, such as messages to the player. The texts of the interface itself are in `ZelLang`.
 */
export const Lang = {
  /** Returns a text with its placeholders filled; '' if the table doesn't have the key. */
  get(key: string, ...params: unknown[]): string {
    if (!ConfigData.has('Lang')) return '';
    const row = ConfigData.ins().Lang[key];
    if (row) return Lang.fill(row.des, ...params);
    Logger.warn(`语言包数据有误或者不需要提示！key:${key}`);
    return '';
  },

  /** Replaces `{0}` by the first value, `{1}` by the second, and so on. A placeholder without a value stays. */
  fill: (text: string, ...params: unknown[]): string =>
    text.replace(/\{(\d+)\}/g, (placeholder, index) => {
      const value = params[Number(index)];
      return value === undefined ? placeholder : `${value}`;
    }),
};
