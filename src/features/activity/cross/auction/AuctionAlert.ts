import { Popup } from '../../../../core/windows/Popup';
import { UI_AuctionAlert } from '../../../../gen/CrossAuction';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';
import type { AuctionRow } from '../records';
import { lotItem } from './lotItem';

const LIGHT = { id: 92, x: 48, y: 59 };

/** A small window that shows the next lot between two lots, and the seconds until players can bid on it. */
export class AuctionAlert extends Popup<UI_AuctionAlert, AuctionRow> {
  private light!: UiEffect;

  constructor() {
    super(UI_AuctionAlert);
    // Without a name, a click beside the window doesn't close it. It closes when the next lot begins.
    this.name = '';
    this.touchable = false;
  }

  override InitUI(): void {
    this.light = new UiEffect(this.view.m_eff, LIGHT);
  }

  showSeconds(seconds: number): void {
    if (this.initedOk) this.view.m_timeTxt.text = `${Math.max(seconds, 0)}`;
  }

  protected override fill(): void {
    this.view.m_item.setData(lotItem(this.data, 1));
    this.light.loop(LIGHT.id);
  }
}
