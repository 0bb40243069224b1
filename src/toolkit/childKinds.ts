import type { ChildDef } from './format';
import type { BuildContext, UiObject } from './UiObject';

type Maker<Def extends ChildDef> = (def: Def, context: BuildContext) => UiObject;

type Makers = { [Kind in ChildDef['type']]?: Maker<Extract<ChildDef, { type: Kind }>> };

/**
 * Functions that build the elements of a layout, by the element's type. Each class adds its own function, so that
 * `Component` needn't import them all.
 */
export const childKinds: Makers = {};

export function makeChild(def: ChildDef, context: BuildContext): UiObject {
  const make = childKinds[def.type] as Maker<ChildDef> | undefined;
  if (!make) throw new Error(`no class for layout element ${def.type}`);
  return make(def, context);
}
