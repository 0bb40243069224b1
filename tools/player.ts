import type { Page } from 'playwright-core';
import type { DrivenWindow } from './gallery/driver';

/** Functions of a page, as programs outside of the page see them: each one returns a promise. */
type Remote<Functions> = {
  [Name in keyof Functions]: Functions[Name] extends (...args: infer Args) => infer Result
    ? (...args: Args) => Promise<Awaited<Result>>
    : Remote<Functions[Name]>;
};

export type Player = Remote<DrivenWindow['player']>;

/** Calls a function in the page. `path` consists of the names that lead to it, such as "bag" and "wear". */
const call = (page: Page, path: readonly string[], args: readonly unknown[]) =>
  page.evaluate(
    ([names, values]) => {
      let target: unknown = (window as unknown as DrivenWindow).player;
      for (const name of names) target = Reflect.get(target as object, name);
      return (target as (...args: readonly unknown[]) => unknown)(...values);
    },
    [path, args] as const,
  );

function remote(page: Page, path: readonly string[]): object {
  return new Proxy((...args: unknown[]) => call(page, path, args), {
    get(target, name) {
      // Every function has members such as `call`. With a member `then`, `await` would take it for a promise.
      if (name in target || name === 'then') return Reflect.get(target, name);
      return remote(page, [...path, String(name)]);
    },
  });
}

/**
 * Controls the player in a page of `buildDriven`. `player.command('die')` runs the function `command` of
 * `gallery/play.ts` in the page, and `player.bag.wear(20104)` the function `wear` of `gallery/player/bag.ts`. Arguments
 * and results are copied, so they must be plain data.
 */
export const playerIn = (page: Page): Player => remote(page, []) as Player;
