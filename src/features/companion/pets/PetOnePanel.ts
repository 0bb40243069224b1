import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { Scope } from '../../../core/Scope';
import { serverNow } from '../../../core/serverDate';
import { daysAndClockText } from '../../../core/texts/times';
import { ZelLang } from '../../../core/texts/ZelLang';
import { type UI_headButton, type UI_huanButton, UI_PetOnePanel } from '../../../gen/Pet';
import { type DivineSkill, PetModel, type PetRow } from '../../../model/companion/PetModel';
import { ItemService } from '../../../model/item/ItemService';
import { itemOf } from '../../../model/item/SItem';
import { showNeed } from '../../../ui/costs';
import { petLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { TipManager } from '../../../ui/tips/TipManager';
import { MsgTipManager } from '../../messages/MsgTipManager';
import { PetService } from './PetService';
import { getHasAttStr } from './petTexts';

/** The pages of the panel, one for each state of a pet. `lent` is a pet that the player may try for a while. */
const State = { inactive: 0, growing: 1, highestLevel: 2, lent: 3 } as const;

/** Lists the pets, and shows the chosen one with its attributes and the price of its next level. */
export class PetOnePanel extends UI_PetOnePanel {
  private readonly scope = new Scope(this);
  /** Index of the chosen pet in `PetModel.petDataList`. */
  private selected = 0;
  /** Id of the pet that was shown last; 0 after another pet was chosen. Tells whether its level has grown since. */
  private seenPet = 0;
  /** The level of the pet `seenPet` when it was shown last. */
  private seenLevel = 0;
  /** Whether the player has asked for the next level, and hasn't got it yet. */
  private hasAsked = false;
  private figure!: UiFigure;
  private skills: DivineSkill[] = [];

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_petCom);
    this.m_typeList.itemRenderer = (i, cell) => this.showHead(i, cell);
    this.m_typeList.setVirtual();
    this.m_typeList.listen('clickItem', this, this.choose);
    this.m_petTipList.itemRenderer = (i, cell) => this.showSkill(this.skills[i], cell);
    this.m_petTipList.setVirtual();
    this.m_showCheck.onClick(this, this.letFollow);
    this.m_upLvBtn.onClick(this, this.raiseLevel);
    this.m_upLvBtn.listen('over', this, () => this.markPointer(true));
    this.m_upLvBtn.listen('out', this, () => this.markPointer(false));
    this.m_countbtn.onClick(this, this.showWaysToItem);
  }

  /** Shows the panel when the window opens, and clears it when the window hides (`open` is false). */
  initPanel(open: boolean): void {
    this.seenPet = 0;
    this.scope.release();
    if (!open) {
      this.figure.clear();
      return;
    }
    this.selected = PetModel.ins().getSelectedIdx();
    this.onUpPet1Info();
  }

  /** Updates the panel after the data of pets or skins have changed. */
  onUpPet1Info(): void {
    this.m_typeList.numItems = PetModel.ins().petDataList.length;
    this.m_typeList.selectedIndex = this.selected;
    this.showSelected();
    this.skills = PetModel.ins().getShenJiList();
    this.m_petTipList.numItems = this.skills.length;
  }

  /** Updates the price after the player's bag or money has changed. */
  onUpDataUI(): void {
    const { row } = this;
    if (row && this.m_c1.selectedIndex !== State.highestLevel) {
      this.showCost(row);
      this.m_c1.selectedIndex = this.stateOf(row);
    }
    this.m_typeList.refresh();
  }

  /** The table's row for the chosen pet at its present level. */
  private get row(): PetRow | undefined {
    return PetModel.ins().rowOf(PetModel.ins().petDataList[this.selected]);
  }

  private showHead(index: number, cell: UI_headButton): void {
    const row = PetModel.ins().rowOf(PetModel.ins().petDataList[index]);
    if (!row) return;
    cell.text = `Lv.${row.lv}`;
    cell.icon = ResUrl.getPetUrl(`pet_head_${row.icon}`);
    cell.m_type.selectedIndex = PetModel.ins().canRaise(row) ? 1 : 0;
  }

  private showSkill({ des, name, lv, desTips }: DivineSkill, cell: UI_huanButton): void {
    cell.m_des1.text = `幻宠神技：${des}`;
    cell.m_des2.text = name;
    cell.m_type.selectedIndex = lv > 0 ? 1 : 0;
    cell.m_tipType.selectedIndex = desTips ? 1 : 0;
    cell.m_tips.tooltip = desTips;
  }

  private choose(): void {
    this.seenPet = 0;
    this.selected = this.m_typeList.selectedIndex;
    this.showSelected();
  }

  private showSelected(): void {
    const { row } = this;
    this.m_showCheck.selected = row !== undefined && this.isFollowing(row);
    if (!row) return;
    if (row.costType) this.m_item.setData(itemOf(row.costType));
    this.showCost(row);
    this.showState(row);
    this.showAttributes(row);
    this.m_petName.url = ResUrl.getPetUrl(`pet_name_${row.icon}`);
    this.m_petSkillTip.url = ResUrl.getPetUrl(`pet_function_${row.icon}`);
    this.figure.show(petLook(row));
  }

  /** Whether the pet follows the player. The lent pet does so until the player chooses another one. */
  private isFollowing(row: PetRow): boolean {
    const { showPetId } = PetModel.ins();
    const state = this.stateOf(row);
    if (state === State.inactive) return false;
    return row.id === showPetId || (state === State.lent && showPetId === 0);
  }

  private showCost({ costType, costNum }: PetRow): void {
    showNeed(this.m_hs_costtxt, [costType, costNum]);
  }

  private stateOf({ id, lv, costType, costNum }: PetRow): number {
    const model = PetModel.ins();
    if (lv === 0) {
      const isLent = id === model.petIsTest && model.petTestTime > serverNow();
      return isLent ? State.lent : State.inactive;
    }
    return costType === 0 && costNum === 0 ? State.highestLevel : State.growing;
  }

  private showState(row: PetRow): void {
    const model = PetModel.ins();
    const state = this.stateOf(row);
    this.m_c1.selectedIndex = state;
    if (state === State.lent) this.scope.countdown(model.petTestTime, this.showLoan, this.showSelected);
    else this.scope.stopCountdown(this.showLoan);
    const isLoanOver = state === State.inactive && row.id === model.petIsTest;
    if (isLoanOver) model.petIsTest = 0;
    this.announceNewLevel(row);
  }

  /** Presents the pet if the player has just activated it, or tells him that its level has grown. */
  private announceNewLevel(row: PetRow): void {
    const hasGrown = this.hasAsked && this.seenPet === row.id && row.lv > this.seenLevel;
    const wasInactive = this.seenLevel === 0;
    this.seenPet = row.id;
    this.seenLevel = row.lv;
    if (!hasGrown) return;
    this.hasAsked = false;
    if (wasInactive) MsgTipManager.ins().showGetPreView({ type: 1, index: row.mod });
    else notices.tip(`升级成功，当前${row.lv}级`);
  }

  /** Shows how long the pet is still lent to the player. */
  private showLoan(left: number): void {
    this.m_litimesTxt.text = `体验倒计时：${daysAndClockText(left)}`;
  }

  /** Shows the attributes that the pet gives now and at its next level. */
  private showAttributes(row: PetRow): void {
    const after = ConfigData.ins().PetCreate[row.index + 1];
    const next = after?.id === row.id ? getHasAttStr(after, row) : [];
    // An inactive pet shows the attributes of its first level, all with the value 0.
    const now = getHasAttStr(row.lv === 0 && after ? { ...after, lv: 0 } : row);
    const places = [
      [this.m_hs_txt11, this.m_hs_icon1, this.m_hs_txt21],
      [this.m_hs_txt12, this.m_hs_icon2, this.m_hs_txt22],
      [this.m_hs_txt13, this.m_hs_icon3, this.m_hs_txt23],
      [this.m_hs_txt14, this.m_hs_icon4, this.m_hs_txt24],
      [this.m_hs_txt15, this.m_hs_icon5, this.m_hs_txt25],
    ] as const;
    for (const [i, [nowText, arrow, nextText]] of places.entries()) {
      const hasNow = now[i] !== undefined;
      const hasBoth = hasNow && next[i] !== undefined;
      nowText.visible = hasNow;
      nowText.text = now[i] ?? '';
      arrow.visible = hasBoth;
      nextText.visible = hasBoth;
      nextText.text = hasBoth ? next[i] : '';
    }
  }

  /**
   * Makes the chosen pet follow the player, after he has clicked the box for it. Only an active or lent pet can do
   * that.
   */
  private letFollow(): void {
    const { row } = this;
    this.seenPet = 0;
    if (row && (row.lv > 0 || row.id === PetModel.ins().petIsTest)) {
      PetService.ins().chooseFollower(row.id);
      return;
    }
    this.m_showCheck.selected = false;
    notices.tip(ZelLang.getLang('petTip1'));
  }

  /** Asks for the next level, or shows where the player can get the missing item. */
  private raiseLevel(): void {
    const { row } = this;
    if (!row) return;
    ItemService.ins().isActivationPet = false;
    this.hasAsked = PetModel.ins().canRaise(row);
    if (this.hasAsked) PetService.ins().raise(row.id);
    else TipManager.ins().showObtainAlert(row.costType);
  }

  private showWaysToItem(): void {
    if (this.row) TipManager.ins().showObtainAlert(this.row.costType);
  }

  /** Tells the layout whether the pointer is over the button for the next level. */
  private markPointer(isOver: boolean): void {
    if (this.m_c1.selectedIndex !== State.inactive) this.m_c2.selectedIndex = isOver ? 1 : 0;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_PetOnePanel.URL]: PetOnePanel;
  }
}
