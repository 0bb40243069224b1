import type { TextInput, UiObject } from '../toolkit';

interface Parts {
  more: UiObject;
  fewer: UiObject;
  field: TextInput;
  /**
   * When a typed number is put right that can't be chosen: at each key, or when the player leaves the field. An
   * empty field always waits for the next key.
   */
  typedAt?: 'input' | 'blur';
}

/** Lets the player choose how many: two buttons and a field, from one up to a limit. */
export class CountStepper {
  private value = 1;
  private most = 1;

  /** `onCorrected` hears that the player asked for too many, or for none. */
  constructor(
    private readonly parts: Parts,
    private readonly onChange: () => void = () => {},
    private readonly onCorrected: (wasTooMany: boolean) => void = () => {},
  ) {
    const { more, fewer, field, typedAt = 'blur' } = parts;
    more.onClick(this, () => this.choose(this.value + 1));
    fewer.onClick(this, () => this.choose(this.value - 1));
    field.listen('blur', this, () => this.choose(this.typed));
    field.listen('input', this, () => {
      if (typedAt === 'input' && field.text !== '') this.choose(this.typed);
      else this.follow();
    });
  }

  get count(): number {
    return this.value;
  }

  /** Sets the limit, and the count anew; with a limit of 0 the count is one, and nothing can be chosen. */
  start(most: number, count = 1): void {
    const { more, fewer, field } = this.parts;
    this.most = most;
    this.value = this.within(count);
    field.text = `${this.value}`;
    fewer.enabled = this.value > 1;
    more.enabled = this.value < most;
  }

  private get typed(): number {
    return Math.floor(Number(this.parts.field.text));
  }

  /** Counts along while the player types, and leaves him the field. */
  private follow(): void {
    this.value = this.within(this.typed);
    this.onChange();
  }

  private within(wanted: number): number {
    return Math.max(Math.min(wanted || 1, this.most), 1);
  }

  private choose(wanted: number): void {
    const isValid = wanted >= 1 && wanted <= this.most;
    this.start(this.most, wanted);
    if (!isValid && this.most > 0) this.onCorrected(wanted > this.most);
    this.onChange();
  }
}
