import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { GConst } from '../../../core/GConst';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { BafuBookBinder, UI_BaFuBookView } from '../../../gen/BafuBook';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { Button, ItemClick } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { flyFrom } from '../../../ui/rewards';
import { BaFuBookModel, type SuitBookRow } from './BaFuBookModel';
import { BaFuBookService } from './BaFuBookService';

const LIGHT = { id: 6, stance: { x: 36, y: 30 } };
const CELLS = 10;
/** What so many pieces give: their number as a heading, the names muted beside the values. */
const bonus = (pieces: number, lines: string): string =>
  `<font color='${ColorConst.UI_CHENG}'>【${pieces}个组合】</font>\n${lines.replace(/^(\S+) (.*)$/gm, `$1　<font color='${ColorConst.GREEN}'>$2</font>`)}`;
const model = () => BaFuBookModel.ins();
const lookOf = (item = 0): number => ConfigData.ins().ItemCfg[item]?.displayId ?? 0;

/** Shows what each turn has the own job wear. */
export class BaFuBookView extends BaseView<UI_BaFuBookView> {
  private levels: readonly number[] = [];
  private place = 0;
  private isPlain = false;
  private figure!: UiFigure;
  private isTaken = false;

  constructor() {
    super(UI_BaFuBookView);
    this.addSource(new PackageSource('Hero'));
    BafuBookBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.figure = new UiFigure(view.m_model);
    view.m_list.itemRenderer = (i, tab) => {
      (tab as Button).title = `${this.levels[i]}转`;
    };
    view.m_list.listen<ItemClick>('clickItem', this, ({ index }) => this.turn(index));
    view.m_btnLeft.onClick(this, () => this.turn(this.place - 1));
    view.m_btnRight.onClick(this, () => this.turn(this.place + 1));
    view.m_btnChange.onClick(this, () => {
      this.isPlain = !this.isPlain;
      this.showSuit();
    });
    view.m_btnAward.onClick(this, () => BaFuBookService.ins().claim());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GAIN_BAFU_AWARD, this.onGift);
    this.levels = model().getZSLevelList();
    this.view.m_list.numItems = this.levels.length;
    this.isTaken = model().isGiftTaken;
    this.showGift();
    this.turn(Math.max(this.levels.indexOf(RoleModel.ins().info.zslevel), 0));
  }

  private turn(place: number): void {
    if (this.levels[place] === undefined) return;
    this.place = place;
    this.isPlain = false;
    const { m_list, m_btnLeft, m_btnRight } = this.view;
    m_list.selectedIndex = place;
    m_list.scrollTo(place);
    m_btnLeft.enabled = place > 0;
    m_btnRight.enabled = place < this.levels.length - 1;
    this.showSuit();
    this.showBonuses();
  }

  private get suit(): SuitBookRow | undefined {
    return model().getTaoByLevel(this.levels[this.place], GConst.MYJOB);
  }

  private showSuit(): void {
    const { view, suit } = this;
    const weapon = (this.isPlain ? suit?.weaponsId : suit?.superWeaponsId) ?? 0;
    view.m_c1.selectedIndex = this.isPlain ? 1 : 0;
    for (let slot = 1; slot <= CELLS; slot++) {
      const piece = suit?.equipList.find((item) => ConfigData.ins().ItemCfg[item]?.inventorytype === slot);
      const item = slot === 1 ? weapon : (piece ?? 0);
      (view.getChild(`item${slot}`) as ItemBigGrid).setData(item > 0 ? itemOf(item) : null);
    }
    this.figure.show({ cloth: lookOf(suit?.equipList[0]), weapon: lookOf(weapon) });
  }

  private showBonuses(): void {
    const { view } = this;
    const level = this.levels[this.place];
    view.m_txtTitle.text = `${GConst.numArray[level] ?? level}转套装属性`;
    const rows = model().getTaoArrByLevel(level, GConst.MYJOB);
    for (const [i, text] of [view.m_attr1, view.m_attr2, view.m_attr3, view.m_attr4].entries())
      text.text = rows[i] ? bonus(rows[i].suitCpNum, model().getAttrStrByCpNum(rows[i])) : '';
  }

  private onGift(): void {
    if (model().isGiftTaken && !this.isTaken) flyFrom(this.view.m_btnAward, model().getAwardId());
    this.isTaken = model().isGiftTaken;
    this.showGift();
  }

  private showGift(): void {
    const { m_btnAward: button } = this.view;
    button.visible = !this.isTaken;
    button.m_c1.selectedIndex = this.isTaken ? 0 : 1;
    if (this.isTaken) UiEffect.at(button).clear();
    else UiEffect.at(button).loop(LIGHT.id, LIGHT.stance);
  }
}
