import { Clock } from '../engine';
import { Hook } from './Hook';
import { Observer } from './Observer';
import type { SystemOpenBtnRow } from './opening/openRules';
import { TimerManager } from './TimerManager';

/**
 * What a feature adds to the icon that opens its window, in the function menu or in the bar of activity icons. The
 * place of the icon and the level or day from which it is shown stand in the table `SystemOpenBtnInfo`.
 */
export interface IconRule {
  /** Whether the activity icon is shown, if the table allows it. */
  isShown?(): boolean;
  /** Whether the icon has a red dot. */
  hasRed?(): boolean;
  /** Whether the icon also has a red dot until the player has clicked it for the first time since the login. */
  isNew?: boolean;
  /** The text below an activity icon, such as a countdown. It is read every second; '' for none. */
  time?(): string;
  /** Runs when the player clicks the icon, and replaces the opening of the window. */
  click?(row: SystemOpenBtnRow): void;
  /** Called before `hasRed`, with whether the icon is on the screen. Red dots that nobody sees needn't be updated. */
  setSeen?(isSeen: boolean): void;
}

/** Events that arrive within this time cause one refresh. */
const GATHER_MS = 50;
/** The shortest time between two refreshes. Each one calls the rules of all features. */
const REST_MS = 300;

/** The rules of all icons, by the id of the window. A window may have rules of several features. */
export class IconRegistry {
  /** Runs when red dots or visible icons may have changed. The icon bar and the function menu add their functions. */
  readonly refreshed = new Hook();
  /** Returns the place of a window's icon on the stage; `undefined` if it isn't shown. The icon bar replaces this. */
  placeOf: (window: number) => { x: number; y: number } | undefined = () => undefined;
  private readonly rules = new Map<number, IconRule[]>();
  private isRefreshDue = false;
  private refreshedAt = Number.NEGATIVE_INFINITY;
  /** Windows whose icon the player has clicked since the login. */
  private readonly clicked = new Set<number>();

  /** Adds a rule for the icon of a window. Each of the `events` refreshes the icons. */
  add(window: number, rule: IconRule, ...events: string[]): void {
    this.rules.set(window, [...this.rulesOf(window), rule]);
    this.refreshAfter(events);
  }

  refreshAfter(events: readonly string[]): void {
    for (const event of events) Observer.ins().register(event, this, this.refresh, []);
  }

  /** Refreshes the icons a moment later. Several calls until then cause one refresh. */
  refresh(): void {
    if (this.isRefreshDue) return;
    this.isRefreshDue = true;
    const rest = this.refreshedAt + REST_MS - Clock.now;
    TimerManager.once(Math.max(GATHER_MS, rest), this, this.run);
  }

  /** Whether all rules of a window allow its activity icon. */
  isShown(window: number): boolean {
    return this.rulesOf(window).every((rule) => rule.isShown?.() ?? true);
  }

  /** Tells the rules whether the icon is on the screen. Returns whether any of them asks for a red dot. */
  updateRed(window: number, isSeen = true): boolean {
    const rules = this.rulesOf(window);
    for (const rule of rules) rule.setSeen?.(isSeen);
    const wasClicked = this.clicked.has(window);
    return rules.some((rule) => (rule.isNew && !wasClicked) || rule.hasRed?.());
  }

  /** The text below an activity icon; '' for none. */
  time(window: number): string {
    for (const rule of this.rulesOf(window)) {
      const text = rule.time?.();
      if (text) return text;
    }
    return '';
  }

  /** Whether a rule replaces the opening of the window with a `click` function. */
  hasOwnClick(window: number): boolean {
    return this.rulesOf(window).some(({ click }) => click !== undefined);
  }

  /** Handles a click on an icon. Returns false if no rule has a `click` function: then the caller opens the window. */
  runClick(row: SystemOpenBtnRow): boolean {
    this.clicked.add(row.mid);
    const rule = this.rulesOf(row.mid).find(({ click }) => click !== undefined);
    rule?.click?.(row);
    return rule !== undefined;
  }

  private run(): void {
    this.isRefreshDue = false;
    this.refreshedAt = Clock.now;
    this.refreshed.run();
  }

  private rulesOf(window: number): readonly IconRule[] {
    return this.rules.get(window) ?? [];
  }
}
