import { reportCaught } from '../engine';
import { IconRegistry } from './IconRegistry';
import { Logger } from './Logger';
import type { BaseView } from './windows/BaseView';

type ViewClass = new () => BaseView;

/** The classes of all windows, by the id of the window. */
class WindowRegistry {
  private readonly classes = new Map<number, ViewClass>();
  /** Ids that don't open a window of their own, but a tab of another window. */
  private readonly pages = new Map<number, { window: number; tab: number }>();

  register(id: number, view: ViewClass): void {
    if (this.classes.has(id)) Logger.error(`警告: 重复注册窗口id：${id}classDef：${view.name}！`);
    else this.classes.set(id, view);
  }

  /** Makes `id` open a tab of another window. */
  registerPage(id: number, window: number, tab: number): void {
    this.pages.set(id, { window, tab });
  }

  /**
   * If an id opens a tab of another window, returns that window and the data to open it with: the number of the tab,
   * followed by the values of `data`. Returns `undefined` for all other ids.
   */
  pageOf(id: number, data?: unknown): { window: number; data: unknown[] } | undefined {
    const page = this.pages.get(id);
    if (!page) return undefined;
    return { window: page.window, data: [page.tab, ...(Array.isArray(data) ? data : [])] };
  }

  /** Returns the class of a window; `undefined` if no feature has registered it. */
  get(id: number): ViewClass | undefined {
    return this.classes.get(this.pages.get(id)?.window ?? id);
  }
}

/**
 * Functions of several features that run one after the other. If one throws an error, the error is reported and the next
 * one still runs.
 */
class OrderedSteps {
  private readonly steps: { name: string; run: () => void }[] = [];

  /** The names of the steps, in the order in which they run. */
  get names(): string[] {
    return this.steps.map(({ name }) => name);
  }

  add(name: string, run: () => void): void {
    this.steps.push({ name, run });
  }

  /** Sorts the steps into the order of these names. */
  arrange(names: readonly string[]): void {
    this.steps.sort((a, b) => names.indexOf(a.name) - names.indexOf(b.name));
  }

  run(): void {
    for (const step of [...this.steps]) {
      try {
        step.run();
      } catch (error) {
        Logger.error(`${step.name} failed`);
        reportCaught(error);
      }
    }
  }
}

/**
 * What the features add to the client. Each feature fills these registries from its `contribute.ts`. The steps are
 * listed in the order in which the client runs them.
 */
export const registries = {
  windows: new WindowRegistry(),
  /** Red dots, countdowns and clicks of the icons that open windows. */
  icons: new IconRegistry(),
  /**
   * Runs before the login: create services here, so that they receive the server's first packets. No table is loaded
   * yet.
   */
  services: new OrderedSteps(),
  /** Runs when the common interface packages are loaded: bind classes to their components here. */
  interfaceReady: new OrderedSteps(),
  /** Runs when the player has entered the game with a character: send the first requests here. */
  startGame: new OrderedSteps(),
  /** Runs when the main window opens: send the requests for its data here. */
  enterGameScene: new OrderedSteps(),
  /** Runs when the first map begins to load: send the requests here that weren't needed earlier. */
  firstMap: new OrderedSteps(),
};
