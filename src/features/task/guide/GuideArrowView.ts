import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import { type DisplayNode, Stage } from '../../../engine';
import { UI_GuideArrowView } from '../../../gen/Common1';
import { Root, Shape } from '../../../toolkit';
import type { GuideStepRow } from './guideTables';

/** How often the client looks whether the target has moved or disappeared, in milliseconds. */
const CHECK_MS = 300;

/** The object that the player must click in this step; null if it isn't on the screen. */
export function findTarget({ winid, fun }: GuideStepRow): DisplayNode | null {
  const view = WindowManager.ins().getView(winid || GConst.WINDOW_MODULE_MAIN);
  if (!view?.isShowing || !view.initedOk) return null;
  if (fun === 'frame') return view.closeButton;
  const getTarget: unknown = Reflect.get(view, fun);
  if (typeof getTarget !== 'function') return null;
  const target = getTarget.call(view) as DisplayNode | null | undefined;
  return target?.parent && target.visible ? target : null;
}

/** Whether another window covers the target, so that the player can't click it. */
export function isCovered(target: DisplayNode): boolean {
  const ownWindow = Root.windowOf(target);
  if (!ownWindow) return false;
  const { x, y } = target.toStage(target.width / 2, target.height / 2);
  const windowsAbove = Root.shownWindows.slice(Root.shownWindows.indexOf(ownWindow) + 1);
  return windowsAbove.some(
    (window) => window.isBeingRead && (window.hasDarkBackground || window.hitTestPoint(x, y)),
  );
}

/**
 * One step of a guide: an arrow that points at a button, and a dark cover over the rest of the screen. The Escape key
 * ends the guide.
 */
export class GuideArrowView extends BaseView<UI_GuideArrowView> {
  /** Opacity of the dark cover. */
  readonly bgAlpha = 0.6;
  /** True while the next step is being prepared. Clicks are ignored then. */
  isNewGuide = false;
  mGuideId = 0;
  mStep: GuideStepRow | null = null;

  /** The four parts of the dark cover: above, left of, right of and below the target. */
  private readonly covers = Array.from({ length: 4 }, () => new Shape());
  private target: DisplayNode | null = null;
  /** Where the target's upper left corner was when the arrow was last placed. */
  private corner = { x: 0, y: 0 };

  /**
   * `end` is called to end the guide. `postpone` is called to hide the step until the player has closed the windows
   * in front of the target.
   */
  constructor(
    private readonly end: () => void,
    private readonly postpone: () => void,
  ) {
    super(UI_GuideArrowView);
    this.name = GConst.GUIDE_ALERT_KEY;
    this.isClearRes = false;
    this.through = true;
  }

  override InitUI(): void {
    this.view.through = true;
    for (const cover of this.covers) {
      cover.setLook({ color: '#000000' });
      cover.through = false;
      cover.onClick(this, this.onClickOutside);
      this.addChildAt(cover, 0);
    }
    this.fillStage();
  }

  override onShown(): void {
    this.scope.loop(CHECK_MS, this.checkTarget);
    if (this.mStep) this.setArrowData(this.mGuideId, this.mStep);
  }

  override onHide(): void {
    this.target?.unlisten('click', this, this.onTarget);
    this.target = null;
  }

  override onHideAnimation(): void {
    this.end();
  }

  override onResize(): void {
    this.fillStage();
    this.place();
  }

  setArrowData(guide: number, step: GuideStepRow): void {
    this.mGuideId = guide;
    this.mStep = step;
    if (!this.view || !this.isShowing) return;
    this.target?.unlisten('click', this, this.onTarget);
    this.target = findTarget(step);
    if (!this.target) return;
    this.place();
    this.isNewGuide = false;
    this.target.listen('click', this, this.onTarget);
  }

  /** Places the arrow beside the target, and the cover around it. */
  private place(): void {
    const { target, mStep: step } = this;
    if (!target || !step) return;
    const [offsetX = 0, offsetY = 0] = step.offset;
    this.corner = target.toStage(0, 0);
    const x = this.corner.x + offsetX;
    const y = this.corner.y + offsetY;
    const { width, height } = target;
    this.view.m_arrows.setDirect(step.direction, { x, y, width, height }, step.tit);
    const right = x + width;
    const bottom = y + height;
    const areas = [
      { x: 0, y: 0, width: Stage.width, height: y },
      { x: 0, y, width: x, height },
      { x: right, y, width: Stage.width - right, height },
      { x: 0, y: bottom, width: Stage.width, height: Stage.height - bottom },
    ];
    for (const [i, area] of areas.entries()) {
      const cover = this.covers[i];
      cover.visible = area.width > 0 && area.height > 0;
      // Even an invisible cover is needed, because it catches clicks.
      cover.alpha = step.force ? this.bgAlpha : 0;
      cover.setXY(area.x, area.y);
      cover.resizeTo(Math.max(area.width, 0), Math.max(area.height, 0));
    }
  }

  private onTarget(): void {
    if (this.isNewGuide) return;
    this.closeStepWindow();
    Observer.ins().notify(GameEvent.GUIDE_UPDATA_NEXT_SETP, [this.mGuideId]);
  }

  /** A click outside the target ends the guide, unless the player is forced to click the target. */
  override onClickOutside(): void {
    if (this.isNewGuide || this.mStep?.force) return;
    this.closeStepWindow();
    this.end();
  }

  /** Closes the window that must be closed after this step, if there is one. */
  private closeStepWindow(): void {
    if (this.mStep?.closeid) WindowManager.ins().closeWindow(this.mStep.closeid);
  }

  /**
   * If the target has moved, moves the arrow, too. If it has disappeared, ends the guide, because the cover would
   * block the player, and pop-ups would wait.
   */
  private checkTarget(): void {
    if (this.isNewGuide) return;
    if (!this.target?.isVisibleOnStage) {
      this.end();
      return;
    }
    if (isCovered(this.target)) {
      this.postpone();
      return;
    }
    const { x, y } = this.target.toStage(0, 0);
    if (x !== this.corner.x || y !== this.corner.y) this.place();
  }
}
