import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { PackageSource } from '../../../core/windows/BaseView';
import { Popup } from '../../../core/windows/Popup';
import { ItemShowPopBinder, UI_ItemShowPopView } from '../../../gen/ItemShowPop';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { placeOfIcon } from '../../../ui/placeOfIcon';
import { cardPicture } from './CardSubItem';

/** The only kind of item that this pop-up can show. */
const CARD = 0;
const SHOWN_MS = 5000;
/** Ids of the animations around the card, from back to front. */
const EFFECTS = [13, 12, 11];
/** The flying card starts this many pixels inside the pop-up's picture. */
const INSET = 15;
/** While the card flies to the icon, it shrinks to this part of its size. */
const FLOWN_SCALE = 0.3;

/**
 * Shows a card that a new player has picked up. When the pop-up closes, the card flies to the icon of the card
 * collection.
 */
export class ItemShowPopView extends Popup<UI_ItemShowPopView, readonly [kind: number, itemId: number]> {
  private lights: UiEffect[] = [];

  constructor() {
    super(UI_ItemShowPopView);
    this.addSource(new PackageSource('Common'));
    ItemShowPopBinder.bindAll();
  }

  override InitUI(): void {
    const { m_eff, m_eff_1, m_eff_2 } = this.view;
    this.lights = [m_eff, m_eff_1, m_eff_2].map((place) => new UiEffect(place));
  }

  override onShown(): void {
    this.scope.once(SHOWN_MS, this.hideImmediately);
  }

  override onHide(): void {
    const { m_icon } = this.view;
    const target = placeOfIcon(GConst.WINDOW_MODULE_CARD_MAIN);
    if (target && m_icon.url) {
      const { x, y } = m_icon.toStage(INSET, INSET);
      notices.flyPicture(m_icon.url, x, y, target, FLOWN_SCALE);
    }
    for (const effect of this.lights) effect.clear();
  }

  protected override fill(): void {
    const [kind = CARD] = this.data ?? [];
    this.view.m_c1.selectedIndex = kind;
    if (kind !== CARD) return;
    this.view.m_icon.url = cardPicture('pickcard');
    for (const [i, effect] of this.lights.entries()) effect.loop(EFFECTS[i]);
  }
}
