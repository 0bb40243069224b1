import { Popup } from '../../../../core/windows/Popup';
import { UI_AuctionAlert } from '../../../../gen/CrossAuction';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';
import type { AuctionRow } from '../records';
import { pieceOf } from './pieceOf';

const LIGHT = { id: 92, x: 48, y: 59 };

/** Between two pieces: what comes next, and in how many seconds. */
export class AuctionAlert extends Popup<UI_AuctionAlert, AuctionRow> {
  private light!: UiEffect;

  constructor() {
    super(UI_AuctionAlert);
    // It goes by itself.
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
    (this.view.m_item as ItemGrid).setData(pieceOf(this.data, 1));
    this.light.loop(LIGHT.id);
  }
}
