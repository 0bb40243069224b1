/*
 * Builds a window of tabs whose pages are filled by the panel classes from `panels.ts`. The
 * constructor ties those classes to their pages, `InitUI` arranges the tabs, and each showing
 * opens them and asks the server for the current state.
 */
import { BaseView } from '../../../core/windows/BaseView';
import {
  PlatKelvoBinder,
  UI_FuliIdentySkin,
  UI_FuliPhoneSkin,
  UI_FuliVintaSkin,
  UI_PlatKelvoView,
  UI_View6,
} from '../../../gen/PlatKelvo';
import { KelvoFuliModel } from '../../../model/platform/KelvoFuliModel';
import { PlatService } from '../../../model/platform/PlatService';
import { KelvoFuliEvent } from '../../../model/platform/platEvents';
import { Packages } from '../../../toolkit';
import { Tabs } from '../../../ui/Tabs';
import { FuliIdentyPanel, FuliPhoneGiftPanel, FuliVintaPanel, FuliVipGiftPanel } from './panels';

/**
 * The window with the gifts of the platform Kelvo. Players get them for their membership, for a registered phone or
 * identity, and for the code of a card.
 */
export class PlatKelvoView extends BaseView<UI_PlatKelvoView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_PlatKelvoView);
    this.modal = true;
    PlatKelvoBinder.bindAll();
    // The `Extensions` interface in `panels.ts` declares the same four pairs for the type checker,
    // so change both together.
    Packages.bind(UI_View6.URL, FuliVipGiftPanel);
    Packages.bind(UI_FuliPhoneSkin.URL, FuliPhoneGiftPanel);
    Packages.bind(UI_FuliVintaSkin.URL, FuliVintaPanel);
    Packages.bind(UI_FuliIdentySkin.URL, FuliIdentyPanel);
  }

  override InitUI(): void {
    const { m_viewcon, m_view1, m_view3, m_view4, m_view5, m_btn1 } = this.view;
    // The empty entry holds index 1, which leaves `m_view4` at 2, `m_view3` at 3 and `m_view5` at
    // 4. Removing it would move these three.
    this.tabs = new Tabs(m_viewcon, [
      { page: m_view1, button: m_btn1, red: () => KelvoFuliModel.ins().redLevel },
      {},
      { page: m_view4 },
      { page: m_view3 },
      { page: m_view5 },
    ]);
    this.center(true);
  }

  override onShown(): void {
    this.tabs.open(this.scope);
    // Listens before the request goes out, so that no answer is missed.
    this.scope.on(KelvoFuliEvent.FULI_INFO, () => this.tabs.refresh());
    PlatService.ins().sendKelvoFuliInfo();
  }
}
