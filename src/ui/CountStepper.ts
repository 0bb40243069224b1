import type { TextInput, UiObject } from '../toolkit';

interface Parts {
  more: UiObject;
  fewer: UiObject;
  field: TextInput;
  /** When a typed number counts: at each key, or when the player leaves the field. */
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
    field.listen(typedAt, this, () => this.choose(Math.floor(Number(field.text))));
  }

  get count(): number {
    return this.value;
  }

  /** Sets the limit, and the count anew; with a limit of 0 the count is one, and nothing can be chosen. */
  start(most: number, count = 1): void {
    const { more, fewer, field } = this.parts;
    this.most = most;
    this.value = Math.max(Math.min(count, most), 1);
    field.text = `${this.value}`;
    fewer.enabled = this.value > 1;
    more.enabled = this.value < most;
  }

  private choose(wanted: number): void {
    const isValid = wanted >= 1 && wanted <= this.most;
    this.start(this.most, wanted || 1);
    if (!isValid && this.most > 0) this.onCorrected(wanted > this.most);
    this.onChange();
  }
}
