import { BaseView } from '../../../core/BaseView';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { UI_HeroBackAlert } from '../../../gen/Hero';
import { itemOf } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/ItemBigGrid';
import { HeroEvent } from './HeroEvent';
import { HeroModel } from './HeroModel';
import { HeroService } from './HeroService';
import { showHead } from './heroHead';
import type { ItemCost } from './heroTables';

/** Offers to send a companion back, and lists the materials that return. */
export class HeroBackAlert extends BaseView<UI_HeroBackAlert> {
  private heroId = 0;
  private level = 0;
  private exp = 0;
  private materials: ItemCost[] = [];

  constructor() {
    super(UI_HeroBackAlert);
    this.name = GConst.POPKEY;
    this.modal = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { m_getList, m_backBtn } = this.view;
    m_getList.itemRenderer = (i, cell) => (cell as ItemBigGrid).setData(itemOf(...this.materials[i]));
    m_backBtn.onClick(this, () => {
      if (this.heroId > 0) HeroService.ins().onHeroBack(this.heroId);
    });
    this.center(true);
    if (this.heroId > 0) this.fill();
  }

  upBack(id: number, level: number, exp: number): void {
    Object.assign(this, { heroId: id, level, exp });
    if (this.view) this.fill();
  }

  override onShown(): void {
    this.scope.on(HeroEvent.ON_HERO_BACK_OVER, this.onBack);
  }

  private fill(): void {
    const { ins: model } = HeroModel;
    const row = model.getHeroCfg(this.heroId);
    if (!row) return;
    const { view } = this;
    view.m_nameTxt.text = row.name;
    view.m_level1.text = `${this.level}`;
    showHead(view.m_hero, this.heroId, this.level);
    this.materials = model.getReturnExpAry(this.exp + model.getHeroExpByLv(this.level));
    view.m_getList.numItems = this.materials.length;
  }

  private onBack(): void {
    const { m_getList } = this.view;
    for (const [i, [item]] of this.materials.entries()) {
      const from = m_getList.getItem(i)?.toStage(0, 0);
      if (from) notices.flyItem(item, from.x, from.y);
    }
    this.hideImmediately();
  }
}
