import { Popup } from '../../../core/windows/Popup';
import { PrivilegeCardBinder, UI_DragonItemAlert } from '../../../gen/PrivilegeCard';
import type { SItem } from '../../../model/item/SItem';
import { UiEffect } from '../../../ui/exhibits/UiEffect';

const SHOWN_MS = 3000;
/** Ids of the animations around the item. */
const Effect = { flash: 7003, glow: 7002, rays: 7001 } as const;

/**
 * Shows an item that the player got from a super burst (a drop of especially valuable items). The pop-up closes by
 * itself.
 */
export class DragonItemAlert extends Popup<UI_DragonItemAlert, SItem> {
  constructor() {
    super(UI_DragonItemAlert);
    PrivilegeCardBinder.bindAll();
  }

  upData(item: SItem): void {
    this.data = item;
    if (this.view && this.isShowing) this.fill();
  }

  protected override fill(): void {
    const { m_item, m_model, m_model1, m_model2 } = this.view;
    m_item.setData(this.data);
    UiEffect.at(m_model).play(Effect.flash);
    UiEffect.at(m_model1).loop(Effect.glow);
    UiEffect.at(m_model2).loop(Effect.rays);
    this.scope.once(SHOWN_MS, this.hide);
  }
}
