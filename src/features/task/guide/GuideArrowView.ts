import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import { type DisplayNode, Stage } from '../../../engine';
import { UI_GuideArrowView } from '../../../gen/Common1';
import { Root, Shape } from '../../../toolkit';
import type { GuideArrow } from '../../../ui/guide/GuideArrow';
import type { GuideStepRow } from './guideTables';

const WATCH_MS = 300;

/** What a step points at, while it is there. */
export function targetOf({ winid, fun }: GuideStepRow): DisplayNode | null {
  const view = WindowManager.ins().getView(winid || GConst.WINDOW_MODULE_MAIN);
  if (!view?.isShowing || !view.initedOk) return null;
  if (fun === 'frame') return view.closeButton;
  const find: unknown = Reflect.get(view, fun);
  const target = typeof find === 'function' ? (find.call(view) as DisplayNode | null | undefined) : null;
  return target?.parent && target.visible ? target : null;
}

/** Whether a window that the player reads lies over the target, so that he can't click it. */
export function isCovered(target: DisplayNode): boolean {
  const own = Root.windowOf(target);
  if (!own) return false;
  const { x, y } = target.toStage(target.width / 2, target.height / 2);
  const above = Root.shownWindows.slice(Root.shownWindows.indexOf(own) + 1);
  return above.some((window) => window.isBeingRead && (window.modal || window.hitTestPoint(x, y)));
}

/** Covers the screen but for one thing, which the player is to click. The Escape key ends the guide. */
export class GuideArrowView extends BaseView<UI_GuideArrowView> {
  readonly bgAlpha = 0.6;
  /** The next step isn't bound to its target yet: clicks count for nothing. */
  isNewGuide = false;
  mGuideId = 0;
  mStep: GuideStepRow | null = null;

  private readonly sides = Array.from({ length: 4 }, () => new Shape());
  private target: DisplayNode | null = null;
  /** Where the target was when the arrow was put beside it. */
  private corner = { x: 0, y: 0 };

  /** `end` ends the guide, `putOff` has its step wait until the player has closed his windows. */
  constructor(
    private readonly end: () => void,
    private readonly putOff: () => void,
  ) {
    super(UI_GuideArrowView);
    this.name = GConst.GUIDE_ALERT_KEY;
    this.isClearRes = false;
    this.through = true;
  }

  override InitUI(): void {
    this.view.through = true;
    for (const side of this.sides) {
      side.setLook({ color: '#000000' });
      side.through = false;
      side.onClick(this, this.onClickOutside);
      this.addChildAt(side, 0);
    }
    this.fillStage();
  }

  override onShown(): void {
    this.scope.loop(WATCH_MS, this.watch);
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
    this.target = targetOf(step);
    if (!this.target) return;
    this.place();
    this.isNewGuide = false;
    this.target.listen('click', this, this.onTarget);
  }

  private place(): void {
    const { target, mStep: step } = this;
    if (!target || !step) return;
    const [dx = 0, dy = 0] = step.offset;
    this.corner = target.toStage(0, 0);
    const [x, y] = [this.corner.x + dx, this.corner.y + dy];
    const { width, height } = target;
    (this.view.m_arrows as GuideArrow).setDirect(step.direction, { x, y, width, height }, step.tit);
    const { width: right, height: bottom } = Stage;
    const around = [
      [0, 0, right, y],
      [0, y, x, height],
      [x + width, y, right - x - width, height],
      [0, y + height, right, bottom - y - height],
    ];
    for (const [i, [left, top, w, h]] of around.entries()) {
      const side = this.sides[i];
      side.visible = w > 0 && h > 0;
      side.alpha = step.force ? this.bgAlpha : 0;
      side.setXY(left, top);
      side.resizeTo(Math.max(w, 0), Math.max(h, 0));
    }
  }

  private onTarget(): void {
    if (this.isNewGuide) return;
    this.closeNamed();
    Observer.ins().notify(GameEvent.GUIDE_UPDATA_NEXT_SETP, [this.mGuideId]);
  }

  override onClickOutside(): void {
    if (this.isNewGuide || this.mStep?.force) return;
    this.closeNamed();
    this.end();
  }

  private closeNamed(): void {
    if (this.mStep?.closeid) WindowManager.ins().closeWindow(this.mStep.closeid);
  }

  /** Follows a target that moves; one that went away would leave the player behind the mask. */
  private watch(): void {
    if (this.isNewGuide) return;
    if (!this.target?.onStage) {
      this.end();
      return;
    }
    if (isCovered(this.target)) {
      this.putOff();
      return;
    }
    const { x, y } = this.target.toStage(0, 0);
    if (x !== this.corner.x || y !== this.corner.y) this.place();
  }
}
