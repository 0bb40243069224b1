import { CopyType } from '../../../core/enums';
import type { Page } from '../../../core/windows/Panel';
import { UI_CopyPanel } from '../../../gen/Main';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import type { UiObject } from '../../../toolkit';
import { copyKinds } from '../../../ui/copies/copyKinds';

/** The dungeons in which the player can drag the panel to another place. */
const DRAGGABLE: readonly CopyType[] = [CopyType.GuildBoss, CopyType.BossHome, CopyType.Treasury];

/**
 * Shows the page of a dungeon in the place of the tasks while the player is there. The dungeon's feature makes the
 * page.
 */
export class CopyPanel extends UI_CopyPanel {
  /** The dungeon whose page is shown. */
  cType = CopyType.Unknown;
  /** The panel's place before the player drags it; `undefined` until a page is shown. */
  private startPlace: readonly [x: number, y: number] | undefined;
  /** The pages that were shown before. They are used again. */
  private readonly pages = new Map<CopyType, UiObject & Page>();

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_autoBtn.onClick(this, () => OnHookManager.ins().start());
  }

  /** Whether a kind of dungeon has a page. */
  covers(type: CopyType): boolean {
    return copyKinds.get(type).page !== undefined;
  }

  /** Shows the page of a dungeon. */
  updatePanel({ type }: { type: CopyType }): void {
    this.closeTime();
    const page = this.pages.get(type) ?? copyKinds.get(type).page?.();
    if (!page) return;
    this.pages.set(type, page);
    this.cType = type;
    this.showAutoButton();
    this.m_page.addChild(page);
    this.startPlace ??= [this.x, this.y];
    this.draggable = DRAGGABLE.includes(type);
    page.show();
  }

  /** Shows the button for the automatic fight, unless the dungeon has no monsters at the moment. */
  showAutoButton(): void {
    const { hasNoMonsters } = copyKinds.get(this.cType);
    this.m_autoBtn.visible = OnHookManager.ins().checkCanHook() && !hasNoMonsters?.();
  }

  /** Hides the page, and moves the panel back to its place. */
  closeTime(): void {
    const page = this.pages.get(this.cType);
    this.cType = CopyType.Unknown;
    page?.hide();
    page?.removeFromParent();
    if (this.startPlace) this.setXY(...this.startPlace);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_CopyPanel.URL]: CopyPanel;
  }
}
