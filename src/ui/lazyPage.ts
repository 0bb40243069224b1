import type { Page } from '../core/windows/Panel';
import type { Holder, UiObject } from '../toolkit';

/**
 * Creates a page of a window that `make` builds only when the player opens it for the first time. So the window itself
 * opens quickly. The page is put into `holder`, an empty place in the layout.
 */
export function lazyPage(holder: Holder, make: () => UiObject | null): Page {
  let page: (UiObject & Page) | null = null;
  return {
    show(data) {
      page ??= make() as (UiObject & Page) | null;
      holder.node = page;
      page?.show(data);
    },
    hide: () => page?.hide(),
  };
}
