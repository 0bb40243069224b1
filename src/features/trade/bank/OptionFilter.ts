import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import type { ComboBox, UiObject } from '../../../toolkit';

/** An option of a drop-down box that filters a list of the trading bank. */
interface OptionRow {
  /** The box to which the option belongs, as in `FilterKind`. */
  searchClassificationID: number;
  /** The text of the option. */
  searchOptions: string;
  /** The lowest and the highest reincarnation level of items that pass this option. */
  searchLowerLimit: number;
  searchUpperLimit: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    TradeSearchOptions: Table<OptionRow>;
  }
}

/** What a box filters by: the reincarnation level that an item needs, or the type of the auction. */
export const FilterKind = { level: 1, type: 2 } as const;

/** A drop-down box that filters a list. With its first option, everything passes. */
export class OptionFilter {
  private options: readonly OptionRow[] = [];

  constructor(
    private readonly control: UiObject,
    private readonly kind: number,
    onChange: () => void,
  ) {
    control.listen('change', this, onChange);
  }

  /** Index of the selected option. */
  get index(): number {
    return this.box.selectedIndex;
  }

  /** Selects the first option. */
  reset(): void {
    this.options = allBy(ConfigData.ins().TradeSearchOptions, { searchClassificationID: this.kind });
    this.box.items = this.options.map(({ searchOptions }) => searchOptions);
    this.box.selectedIndex = 0;
  }

  /** Makes a function that tells whether the item with an id passes the selected option of a level filter. */
  createTest(): (entry: number) => boolean {
    const option = this.index > 0 ? this.options[this.index] : undefined;
    if (!option) return () => true;
    const { searchLowerLimit: min = 0, searchUpperLimit: max = 0 } = option;
    const { ItemCfg } = ConfigData.ins();
    return (entry) => {
      const level = ItemCfg[entry]?.spquiredlevel ?? 0;
      return level >= min && level <= max;
    };
  }

  private get box(): ComboBox {
    return this.control as ComboBox;
  }
}
