import type { PageState } from './format';
import type { UiObject } from './UiObject';

/** Properties of an object that pages and transitions can change, under their names in the layout. */
export type ObjectState = PageState & { visible?: boolean };

export function readState(object: UiObject, key: keyof ObjectState): unknown {
  if (key === 'scale') return [object.scaleX, object.scaleY];
  return key === 'rotation' ? object.angle : object[key];
}

export function applyState(object: UiObject, state: ObjectState): void {
  for (const [key, value] of Object.entries(state)) {
    if (key === 'scale') object.scale.set(value[0], value[1]);
    else if (key === 'rotation') object.angle = value;
    else (object as unknown as Record<string, unknown>)[key] = value;
  }
}
