import { Lang } from '../../../core/texts/Lang';
import { UI_ZhenWei } from '../../../gen/Hero';
import { HeroModel, openText } from '../../../model/companion/HeroModel';
import type { HeroInfoRow, HeroPositionRow } from '../../../model/companion/heroTables';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { showStars } from './stars';

/** Pages of the slot. */
const State = { locked: 0, empty: 1, placed: 2 } as const;
/** Ids of the effects that tell the player to fill the slot, or to put a better companion into it. 0 for no effect. */
const Hint = { none: 0, empty: 94, better: 95 } as const;
/** Horizontal position of the effects in `Hint`. */
const HINT_X = -8;

/** A slot of the formation. It is locked or empty, or shows its companion. */
export class HeroZhenWei extends UI_ZhenWei {
  /** Whether the player can unlock the slot now, for `needNum` of the item `needItemId`. */
  isDaoJu = false;
  needItemId = 0;
  needNum = 0;
  /** Says which levels the player still needs for a locked slot; empty when he has reached them. */
  openTips = '';
  private figure!: UiFigure;
  private hint!: UiEffect;

  setData(slot: HeroPositionRow): void {
    const model = HeroModel.ins();
    const isOpen = model.getIsOpenZhen(slot.index);
    const hero = model.getZhengInfo(slot.index);
    const row = hero && model.getHeroCfg(hero.id);
    this.isDaoJu = false;
    if (!isOpen) {
      this.showLocked(slot);
      this.figure.clear();
    } else if (row) {
      this.showCompanion(row, hero.star);
    } else {
      this.m_c1.selectedIndex = State.empty;
      this.figure.clear();
    }
    const hint = row ? Hint.better : Hint.empty;
    this.showHint(isOpen && model.hasZhenPaoByIdx(slot.index) ? hint : Hint.none);
  }

  /** Releases the figure and the effect. `setData` brings them back. */
  onRemoveHander(): void {
    this.figure.clear();
    this.showHint(Hint.none);
  }

  override dispose(): void {
    this.onRemoveHander();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.hint = new UiEffect(this.m_model, { x: HINT_X });
    this.figure = new UiFigure(this.m_model);
  }

  private showCompanion(row: HeroInfoRow, star: number): void {
    this.m_c1.selectedIndex = State.placed;
    this.m_c3.selectedIndex = row.quality - 1;
    this.m_nameTxt.text = row.name;
    this.figure.show(heroLook(row));
    showStars(this.m_starList, star + 1);
  }

  /** Shows which levels the player still needs for the slot or, when he has them, that it costs an item. */
  private showLocked(slot: HeroPositionRow): void {
    this.m_c1.selectedIndex = State.locked;
    if (!HeroModel.ins().isReached(slot)) {
      this.openTips = `角色${openText(slot)}`;
      this.m_openDes.text = this.openTips;
      return;
    }
    const [item = 0, count = 0] = slot.item || [];
    this.isDaoJu = item > 0;
    this.needItemId = item;
    this.needNum = count;
    this.openTips = '';
    this.m_openDes.text = this.isDaoJu ? Lang.get('huansheng_shangzhen') : '';
  }

  /** `effect` is a value of `Hint`. */
  private showHint(effect: number): void {
    if (effect === Hint.none) this.hint.clear();
    else this.hint.loop(effect);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ZhenWei.URL]: HeroZhenWei;
  }
}
