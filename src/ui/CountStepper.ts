import type { TextInput, UiObject } from '../toolkit';

interface Parts {
  /** The button that adds one. */
  more: UiObject;
  /** The button that takes one away. */
  fewer: UiObject;
  /** The field that shows the number. The player can type into it. */
  field: TextInput;
  /**
   * When a number that isn't allowed is corrected: after each key ('input'), or when the player leaves the field
   * ('blur', the default). An empty field is never corrected while the player types.
   */
  typedAt?: 'input' | 'blur';
}

/** Lets the player choose a number from 1 up to a limit, with two buttons and a text field. */
export class CountStepper {
  private value = 1;
  private most = 1;

  /**
   * `onChange` is called after each change. `onCorrected` is called when the player has asked for a number that isn't
   * allowed, with true if it was too high.
   */
  constructor(
    private readonly parts: Parts,
    private readonly onChange: () => void = () => {},
    private readonly onCorrected: (wasTooMany: boolean) => void = () => {},
  ) {
    const { more, fewer, field } = parts;
    more.onClick(this, () => this.choose(this.value + 1));
    fewer.onClick(this, () => this.choose(this.value - 1));
    field.listen('blur', this, () => this.choose(this.typed));
    field.listen('input', this, this.onInput);
  }

  get count(): number {
    return this.value;
  }

  /** Sets the limit and the number. If the limit is 0, the number is 1 and both buttons are disabled. */
  start(most: number, count = 1): void {
    const { more, fewer, field } = this.parts;
    this.most = most;
    this.value = this.limit(count);
    field.text = `${this.value}`;
    fewer.enabled = this.value > 1;
    more.enabled = this.value < most;
  }

  /** The number in the text field; NaN for other texts. */
  private get typed(): number {
    return Math.floor(Number(this.parts.field.text));
  }

  private onInput(): void {
    const { field, typedAt = 'blur' } = this.parts;
    if (typedAt === 'input' && field.text !== '') {
      this.choose(this.typed);
      return;
    }
    // The text stays as it was typed; only the number is kept within the limits.
    this.value = this.limit(this.typed);
    this.onChange();
  }

  /** The allowed number that is nearest to `wanted`. */
  private limit(wanted: number): number {
    return Math.max(Math.min(wanted || 1, this.most), 1);
  }

  private choose(wanted: number): void {
    const isAllowed = wanted >= 1 && wanted <= this.most;
    this.start(this.most, wanted);
    if (!isAllowed && this.most > 0) this.onCorrected(wanted > this.most);
    this.onChange();
  }
}
