import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import type { ComboBox, UiObject } from '../../../toolkit';

/** A choice of the boxes over the lists of the trading bank. */
interface OptionRow {
  searchClassificationID: number;
  searchOptions: string;
  searchLowerLimit: number;
  searchUpperLimit: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    TradeSearchOptions: Table<OptionRow>;
  }
}

/** What the boxes choose by. */
export const FilterKind = { turn: 1, type: 2 } as const;

/** A box that narrows a list; its first option lets everything pass. */
export class OptionFilter {
  private options: readonly OptionRow[] = [];

  constructor(
    private readonly control: UiObject,
    private readonly kind: number,
    onChange: () => void,
  ) {
    control.listen('change', this, onChange);
  }

  get index(): number {
    return this.box.selectedIndex;
  }

  /** Goes back to the first option. */
  reset(): void {
    this.options = allBy(ConfigData.ins().TradeSearchOptions, { searchClassificationID: this.kind });
    this.box.items = this.options.map(({ searchOptions }) => searchOptions);
    this.box.selectedIndex = 0;
  }

  /** Whether the turn that an item asks for is within the chosen limits. */
  get fits(): (entry: number) => boolean {
    const option = this.index > 0 ? this.options[this.index] : undefined;
    if (!option) return () => true;
    const { searchLowerLimit: least, searchUpperLimit: most } = option;
    const { ItemCfg } = ConfigData.ins();
    return (entry) => {
      const turn = ItemCfg[entry]?.spquiredlevel ?? 0;
      return turn >= least && turn <= most;
    };
  }

  private get box(): ComboBox {
    return this.control as ComboBox;
  }
}
