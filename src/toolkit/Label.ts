import { Component } from './Component';
import type { UseChild } from './format';
import { Packages } from './Packages';
import type { BuildContext, UiObject } from './UiObject';

/** Children through which every titled component shows its title and icon. */
const TITLE = 'title';
const ICON = 'icon';

/** A component with a title and an icon: the children of these names. */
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

  override useAs(def: UseChild, context: BuildContext): void {
    super.useAs(def, context);
    if (def.titleColor) this.color = def.titleColor;
    if (def.titleSize) this.fontSize = def.titleSize;
    const input = this.titleObject as Partial<
      Record<'prompt' | 'restrict' | 'maxLength' | 'password', unknown>
    > | null;
    if (!input) return;
    for (const key of ['prompt', 'restrict', 'maxLength', 'password'] as const) {
      if (def[key] !== undefined) input[key] = def[key];
    }
  }

  protected get titleObject(): UiObject | null {
    return this.getChild(TITLE);
  }

  protected get iconObject(): UiObject | null {
    return this.getChild(ICON);
  }
}

Packages.kinds.set('label', Label);
