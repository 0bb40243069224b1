import { CopyType } from '../../../core/enums';
import type { Page } from '../../../core/windows/Panel';
import { UI_CopyPanel } from '../../../gen/Main';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import type { UiObject } from '../../../toolkit';
import { copyKinds } from '../../../ui/copies/copyKinds';

const DRAGGABLE: readonly CopyType[] = [CopyType.GuildBoss, CopyType.BossHome, CopyType.Treasury];

/** Stands in the place of the tasks while the player is in a copy: how it goes, in the words of its feature. */
export class CopyPanel extends UI_CopyPanel {
  /** Where it stands until it is dragged away. */
  private home: readonly [x: number, y: number] | undefined;
  cType = CopyType.Unknown;
  private readonly pages = new Map<CopyType, UiObject & Page>();

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_autoBtn.onClick(this, () => OnHookManager.ins().start());
  }

  /** True when there is something to show of such copies. */
  covers(type: CopyType): boolean {
    return copyKinds.get(type).page !== undefined;
  }

  updatePanel({ type }: { type: CopyType }): void {
    this.closeTime();
    const page = this.pages.get(type) ?? copyKinds.get(type).page?.();
    if (!page) return;
    this.pages.set(type, page);
    this.cType = type;
    this.m_autoBtn.visible = OnHookManager.ins().checkCanHook() && !copyKinds.get(type).hasNoMonsters?.();
    this.m_page.addChild(page);
    this.home ??= [this.x, this.y];
    this.draggable = DRAGGABLE.includes(type);
    page.show();
  }

  closeTime(): void {
    const page = this.pages.get(this.cType);
    this.cType = CopyType.Unknown;
    page?.hide();
    page?.removeFromParent();
    if (this.home) this.setXY(...this.home);
  }
}
