/** Rows of a configuration table by their first cell. */
export type Table<Row> = Record<string | number, Row>;

/**
 * The tables by name. Each is declared where it is owned:
 * `declare module '../core/ConfigData' { interface ConfigTables { ItemCfg: Table<ItemCfgRow> } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add their tables
export interface ConfigTables {}

interface RawTable {
  Index?: object;
  Data?: Record<string, unknown[]>;
}

const EMPTY: Table<unknown> = Object.freeze(Object.create(null));

/** A table that isn't there is empty, so that a client without a feature's data plays on. */
function serve(tables: Record<string, unknown>): ConfigTables {
  return new Proxy(tables, {
    get: (all, name) => (name in all ? all[name as string] : EMPTY),
  }) as unknown as ConfigTables;
}

/** The game's data, loaded once and never changed. */
export class ConfigData {
  private static store: Record<string, unknown> | null = null;
  private static served = serve(Object.create(null));

  static ins(): ConfigTables {
    return ConfigData.served;
  }

  /** False until the tables have been loaded. */
  static get isReady(): boolean {
    return ConfigData.store !== null;
  }

  static has(name: string): boolean {
    return ConfigData.store !== null && name in ConfigData.store;
  }

  /** Takes the document of all tables; a second one is refused. */
  static setConfig(document: Record<string, unknown>): void {
    if (ConfigData.store) throw new Error('配置文件应该只设置一次');
    const store: Record<string, unknown> = Object.create(null);
    // One that stands there as null or as an empty text isn't there.
    for (const [name, table] of Object.entries(document))
      if (table) store[name] = ConfigData.parserData(table as RawTable);
    ConfigData.store = store;
    ConfigData.served = serve(store);
  }

  /** Rows as records by column name. The table has no prototype: keys may be any text. */
  static parserData({ Index, Data }: RawTable): Table<unknown> {
    const table: Table<unknown> = Object.create(null);
    if (!Index || !Data) return table;
    const columns = Object.keys(Index);
    // Copies of one record share its shape. Made column by column each would be a hash table, six times as large.
    const blank: Record<string, unknown> = JSON.parse(JSON.stringify(Index));
    for (const column of columns) blank[column] = undefined;
    for (const cells of Object.values(Data)) {
      const row = { ...blank };
      for (const [i, cell] of cells.entries()) row[columns[i]] = cell;
      table[String(cells[0])] = row;
    }
    return table;
  }

  /** Forgets everything; for tests, which set tables of their own. */
  static reset(): void {
    ConfigData.store = null;
    ConfigData.served = serve(Object.create(null));
  }
}
