import { Logger } from './Logger';

/** A configuration table: its rows by the value of their first column. */
export type Table<Row> = Record<string | number, Row>;

/**
 * All tables by name. The feature that owns a table declares it:
 * `declare module '../core/ConfigData' { interface ConfigTables { ItemCfg: Table<ItemCfgRow> } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add their tables
export interface ConfigTables {}

/** A table as it stands in the loaded file. */
interface RawTable {
  /** The column names, as keys. The values aren't used. */
  Index?: object;
  /** The cells of each row, in the order of the columns. */
  Data?: Record<string, unknown>;
}

const EMPTY: Table<unknown> = Object.freeze(Object.create(null));

/** Gives access to the tables. A missing table reads as an empty one, so the client runs without a feature's tables. */
function withEmptyTables(tables: Record<string, unknown>): ConfigTables {
  return new Proxy(tables, {
    get: (all, name) => (name in all ? all[name as string] : EMPTY),
  }) as unknown as ConfigTables;
}

/** The configuration tables of the game. They are loaded once and never change. */
export class ConfigData {
  /** The tables by name; null until they are loaded. */
  private static store: Record<string, unknown> | null = null;
  private static tables = withEmptyTables(Object.create(null));

  /** Returns all tables, for example `ConfigData.ins().ItemCfg[7]`. */
  static ins(): ConfigTables {
    return ConfigData.tables;
  }

  /** Whether the tables are loaded. */
  static get isReady(): boolean {
    return ConfigData.store !== null;
  }

  static has(name: string): boolean {
    return ConfigData.store !== null && name in ConfigData.store;
  }

  /** Stores the loaded tables. A second call throws an error. */
  static setConfig(rawTables: Record<string, unknown>): void {
    if (ConfigData.store) throw new Error('配置文件应该只设置一次');
    const store: Record<string, unknown> = Object.create(null);
    for (const [name, table] of Object.entries(rawTables)) {
      // The file may contain null or '' in place of a table.
      if (table) store[name] = ConfigData.parserData(name, table as RawTable);
    }
    ConfigData.store = store;
    ConfigData.tables = withEmptyTables(store);
  }

  /** Turns the lists of cells into rows with named columns. Rows that aren't lists, or are empty, are left out. */
  static parserData(name: string, { Index, Data }: RawTable): Table<unknown> {
    // Without a prototype, a key such as "constructor" is an ordinary key.
    const table: Table<unknown> = Object.create(null);
    if (!Index || !Data) return table;
    const columns = Object.keys(Index);
    // Rows that are copies of one object share its hidden class in the JavaScript engine. Rows that are built column by
    // column would take six times as much memory.
    const blank: Record<string, unknown> = JSON.parse(JSON.stringify(Index));
    for (const column of columns) blank[column] = undefined;
    const rows = Object.values(Data);
    const filledRows = rows.filter((cells): cells is unknown[] => Array.isArray(cells) && cells.length > 0);
    if (filledRows.length < rows.length) Logger.error(`the table ${name} has rows without cells`);
    for (const cells of filledRows) {
      const row = { ...blank };
      for (const [i, cell] of cells.entries()) row[columns[i]] = cell;
      table[String(cells[0])] = row;
    }
    return table;
  }

  /** Removes all tables, so that a test can set its own. */
  static reset(): void {
    ConfigData.store = null;
    ConfigData.tables = withEmptyTables(Object.create(null));
  }
}
