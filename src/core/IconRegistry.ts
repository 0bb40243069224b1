import { Clock } from '../engine';
import { Hook } from './Hook';
import { Observer } from './Observer';
import type { SystemOpenBtnRow } from './opening/openRules';
import { TimerManager } from './TimerManager';

/**
 * What the icon of a window does beyond opening it, in the menu of functions or in the bar of activities. Where it
 * stands and when it opens is told by its row of `SystemOpenBtnInfo`.
 */
export interface IconRule {
  /** The icon of the bar is there only then, besides the opening rule of its row. */
  isShown?(): boolean;
  hasRed?(): boolean;
  /** It is red, too, until the player has clicked it once since the login. */
  isNew?: boolean;
  /** A line below the icon of the bar, asked every second; empty for none. */
  time?(): string;
  /** What a click does in place of opening the window. */
  open?(row: SystemOpenBtnRow): void;
  /** Told before each question for the red mark whether the icon is on the screen: red points may sleep else. */
  follow?(isSeen: boolean): void;
}

/** Events that follow each other within this time are one question. */
const GATHER_MS = 50;
/** So long the icons rest between two questions: every feature answers each of them. */
const REST_MS = 300;

/** The rules of icons, by window. Several features may speak for one: it is red when any of them says so. */
export class IconRegistry {
  /** The icons ask their rules anew. */
  readonly asked = new Hook();
  /** Where the icon of a window stands on the stage; nothing while it isn't there. The bar of icons knows. */
  placeOf: (window: number) => { x: number; y: number } | undefined = () => undefined;
  private readonly rules = new Map<number, IconRule[]>();
  private isDue = false;
  private askedAt = Number.NEGATIVE_INFINITY;
  private readonly clicked = new Set<number>();

  /** Adds a rule; the events are those after which its answers may be others. */
  add(window: number, rule: IconRule, ...events: string[]): void {
    this.rules.set(window, [...this.of(window), rule]);
    this.askAfter(events);
  }

  /** Has the icons ask after each of these events. */
  askAfter(events: readonly string[]): void {
    for (const event of events) Observer.ins().register(event, this, this.ask, []);
  }

  /** Has the icons ask soon, once however many want it. */
  ask(): void {
    if (this.isDue) return;
    this.isDue = true;
    const rest = this.askedAt + REST_MS - Clock.now;
    TimerManager.once(Math.max(GATHER_MS, rest), this, this.run);
  }

  isShown(window: number): boolean {
    return this.of(window).every((rule) => rule.isShown?.() ?? true);
  }

  hasRed(window: number, isSeen = true): boolean {
    const rules = this.of(window);
    for (const rule of rules) rule.follow?.(isSeen);
    const isNew = !this.clicked.has(window);
    return rules.some((rule) => (rule.isNew && isNew) || rule.hasRed?.());
  }

  time(window: number): string {
    for (const rule of this.of(window)) {
      const text = rule.time?.();
      if (text) return text;
    }
    return '';
  }

  /** Whether a click does something of its own. */
  opens(window: number): boolean {
    return this.of(window).some(({ open }) => open);
  }

  /** Does what a click does here in place of opening the window; false when there is nothing of the kind. */
  open(row: SystemOpenBtnRow): boolean {
    this.clicked.add(row.mid);
    const rule = this.of(row.mid).find(({ open }) => open);
    rule?.open?.(row);
    return rule !== undefined;
  }

  private run(): void {
    this.isDue = false;
    this.askedAt = Clock.now;
    this.asked.run();
  }

  private of(window: number): readonly IconRule[] {
    return this.rules.get(window) ?? [];
  }
}
