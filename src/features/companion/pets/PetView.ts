/*
 * Hosts one panel and passes on the events that concern it. New data of pets or skins redraws the
 * whole panel, while changes to the player's details or bag update just the price, the page and
 * the list. Hiding the window clears the panel's figure and ends its countdown.
 */
import { PetEvent } from '../../../core/events/PetEvent';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { PetBinder, UI_PetOnePanel, UI_PetView } from '../../../gen/Pet';
import { BagEvent } from '../../../model/item/events';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { Packages } from '../../../toolkit';
import { PetOnePanel } from './PetOnePanel';
import { PetService } from './PetService';

/** The window in which the player activates his pets and raises their levels. */
export class PetView extends BaseView<UI_PetView> {
  constructor() {
    super(UI_PetView);
    // The bag's package contains the background of the figure, so it must be loaded, too.
    this.addSource(new PackageSource('Bag'));
    this.modal = true;
    PetBinder.bindAll();
    // The getter `panel` counts on this: with the plain generated class, `m_petOne` would lack
    // `initPanel` and the update methods.
    Packages.bind(UI_PetOnePanel.URL, PetOnePanel);
  }

  override InitUI(): void {
    this.center(true);
  }

  override onShown(): void {
    const { scope, panel } = this;
    scope.on(PetEvent.UPDATE_PET_CREATE_INFO, this.onPets);
    scope.on(PetEvent.UPDATE_PET_SKIN_INFO, () => panel.onUpPet1Info());
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, () => panel.onUpDataUI());
    scope.on(BagEvent.BAG_DATA_UPDATE, () => panel.onUpDataUI());
    PetService.ins().askForFollower();
    panel.initPanel(true);
  }

  override onHide(): void {
    this.panel.initPanel(false);
  }

  private get panel(): PetOnePanel {
    return this.view.m_petOne;
  }

  /**
   * The answer about the follower raises `UPDATE_PET_SKIN_INFO`, not the event handled here, so it
   * redraws the panel without asking again.
   */
  private onPets(): void {
    this.panel.onUpPet1Info();
    PetService.ins().askForFollower();
  }
}
