import { Lang } from '../../../core/texts/Lang';
import { UI_ZhenWei } from '../../../gen/Hero';
import { HeroModel, openText } from '../../../model/companion/HeroModel';
import type { HeroPositionRow } from '../../../model/companion/heroTables';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { showStars } from './stars';

const State = { locked: 0, empty: 1, placed: 2 } as const;
/** Somebody could stand here, or somebody better. */
const Hint = { none: 0, empty: 1, better: 2 } as const;
const FIRST_HINT = 93;
const HINT_X = -8;

/** One slot of the formation: locked, empty, or with its companion. */
export class HeroZhenWei extends UI_ZhenWei {
  /** The slot only waits for an item: this many of it. */
  isDaoJu = false;
  needItemId = 0;
  needNum = 0;
  /** What else it waits for. */
  openTips = '';
  private figure!: UiFigure;
  private hint!: UiEffect;

  setData(slot: HeroPositionRow): void {
    const model = HeroModel.ins();
    this.isDaoJu = false;
    const isOpen = model.getIsOpenZhen(slot.index);
    const hero = model.getZhengInfo(slot.index);
    const row = hero && model.getHeroCfg(hero.id);
    if (!isOpen) this.showLocked(slot);
    else if (hero && row) {
      this.m_c1.selectedIndex = State.placed;
      this.m_c3.selectedIndex = row.quality - 1;
      this.m_nameTxt.text = row.name;
      this.figure.show(heroLook(row));
      showStars(this.m_starList, hero.star + 1);
    } else this.m_c1.selectedIndex = State.empty;
    if (!isOpen || !row) this.figure.clear();
    const kind = row ? Hint.better : Hint.empty;
    this.showHint(isOpen && model.hasZhenPaoByIdx(slot.index) ? kind : Hint.none);
  }

  /** Gives figure and lights back; the next data brings them again. */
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

  private showLocked(slot: HeroPositionRow): void {
    this.m_c1.selectedIndex = State.locked;
    if (!HeroModel.ins().isReached(slot)) {
      this.openTips = `角色${openText(slot)}`;
      this.m_openDes.text = this.openTips;
      return;
    }
    const [item = 0, count = 0] = slot.item;
    this.isDaoJu = item > 0;
    this.needItemId = item;
    this.needNum = count;
    this.openTips = '';
    this.m_openDes.text = this.isDaoJu ? Lang.get('huansheng_shangzhen') : '';
  }

  private showHint(kind: number): void {
    if (kind === Hint.none) this.hint.clear();
    else this.hint.loop(FIRST_HINT + kind);
  }
}
