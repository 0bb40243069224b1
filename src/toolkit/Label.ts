/*
 * Passes text, icon, colour and font size on to two child objects and keeps no copy of them. The
 * children are looked up by name at each access, so a replaced child is picked up at once. If a
 * child is missing, reads give '' or 0 and writes are dropped without a warning.
 */
import { Component } from './Component';
import type { UseChild } from './format';
import { Packages } from './Packages';
import type { BuildContext, UiObject } from './UiObject';

type InputAttribute = 'prompt' | 'restrict' | 'maxLength' | 'password';

const INPUT_ATTRIBUTES: readonly InputAttribute[] = ['prompt', 'restrict', 'maxLength', 'password'];

/** A component that shows a title and an icon by its children `title` and `icon`. */
export class Label extends Component {
  get title(): string {
    return this.titleObject?.text ?? '';
  }

  set title(value: string) {
    if (this.titleObject) this.titleObject.text = value;
  }

  override get text(): string {
    return this.title;
  }

  override set text(value: string) {
    this.title = value;
  }

  override get icon(): string {
    return this.iconObject?.icon ?? '';
  }

  override set icon(value: string) {
    if (this.iconObject) this.iconObject.icon = value;
  }

  override get color(): string {
    return this.titleObject?.color ?? '';
  }

  override set color(value: string) {
    if (this.titleObject) this.titleObject.color = value;
  }

  override get fontSize(): number {
    return this.titleObject?.fontSize ?? 0;
  }

  override set fontSize(value: number) {
    if (this.titleObject) this.titleObject.fontSize = value;
  }

  override applyUse(def: UseChild, context: BuildContext): void {
    super.applyUse(def, context);
    // An empty colour or a size of 0 counts as not set, and the title keeps its own.
    if (def.titleColor) this.color = def.titleColor;
    if (def.titleSize) this.fontSize = def.titleSize;
    // The title may be a text input.
    const input = this.titleObject as Partial<Record<InputAttribute, unknown>> | null;
    if (!input) return;
    // Only undefined is skipped here, so `password: false` or `maxLength: 0` still reaches the
    // title.
    for (const key of INPUT_ATTRIBUTES) {
      if (def[key] !== undefined) input[key] = def[key];
    }
  }

  protected get titleObject(): UiObject | null {
    return this.getChild('title');
  }

  protected get iconObject(): UiObject | null {
    return this.getChild('icon');
  }
}

// `Packages.create` looks here last, after the window's classes, `bind` and `bindPlain`. Without
// this entry, it throws for a label that has none of those.
Packages.kinds.set('label', Label);
