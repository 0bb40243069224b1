import type { Page } from '../core/windows/Panel';
import type { Holder, UiObject } from '../toolkit';

/**
 * A page of a window that is built when it is first turned to, at the place that the layout keeps for it: the
 * window itself opens within a frame however much is in it.
 */
export function lazyPage(place: Holder, make: () => UiObject | null): Page {
  let page: (UiObject & Page) | null = null;
  return {
    show(data) {
      page ??= make() as (UiObject & Page) | null;
      place.node = page;
      page?.show(data);
    },
    hide: () => page?.hide(),
  };
}
