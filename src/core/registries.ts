import { IconRegistry } from './IconRegistry';
import { Logger } from './Logger';
import type { BaseView } from './windows/BaseView';

type ViewClass = new () => BaseView;

/** The windows by their number; a feature that isn't there has none. */
class WindowRegistry {
  private readonly classes = new Map<number, ViewClass>();
  private readonly pages = new Map<number, { window: number; tab: number }>();

  register(id: number, view: ViewClass): void {
    if (this.classes.has(id)) Logger.error(`警告: 重复注册窗口id：${id}classDef：${view.name}！`);
    else this.classes.set(id, view);
  }

  /** Some numbers stand for a page of another window, by its tab. */
  registerPage(id: number, window: number, tab: number): void {
    this.pages.set(id, { window, tab });
  }

  /** The window that a page stands in, and the data that turn it there; what the page was asked for follows the tab. */
  pageOf(id: number, asked?: unknown): { window: number; data: unknown[] } | undefined {
    const page = this.pages.get(id);
    return page && { window: page.window, data: [page.tab, ...(Array.isArray(asked) ? asked : [])] };
  }

  get(id: number): ViewClass | undefined {
    return this.classes.get(this.pages.get(id)?.window ?? id);
  }
}

/** Steps of several features that run in one fixed order. One that fails doesn't stop the others. */
class OrderedSteps {
  private readonly steps: { name: string; run: () => void }[] = [];

  /** Their names, from first to last. */
  get names(): string[] {
    return this.steps.map(({ name }) => name);
  }

  add(name: string, run: () => void): void {
    this.steps.push({ name, run });
  }

  /** Puts all that were added into the order of these names. */
  arrange(names: readonly string[]): void {
    this.steps.sort((a, b) => names.indexOf(a.name) - names.indexOf(b.name));
  }

  run(): void {
    for (const step of [...this.steps]) {
      try {
        step.run();
      } catch (error) {
        Logger.error(`${step.name} failed`, error);
      }
    }
  }
}

/** Where features say what the frame needs to know of them. Each fills these from its `contribute.ts`. */
export const registries = {
  windows: new WindowRegistry(),
  /** Red marks and the like of the icons that open them. */
  icons: new IconRegistry(),
  /** Services and managers that must hear the first packet, in the order of their creation. */
  services: new OrderedSteps(),
  /** The common packages are there: classes are bound to their components now. */
  interfaceReady: new OrderedSteps(),
  /** First requests and preparations once the role has entered the game. */
  startGame: new OrderedSteps(),
  /** What happens when the game scene opens: the main window asks for what it shows. */
  enterGameScene: new OrderedSteps(),
  /** Requests that wait until the first map loads. */
  firstMap: new OrderedSteps(),
};
