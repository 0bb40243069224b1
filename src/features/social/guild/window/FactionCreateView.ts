import { ColorConst } from '../../../../core/ColorConst';
import { ConfigData } from '../../../../core/ConfigData';
import { ItemConst } from '../../../../core/constants/ItemConst';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { notices } from '../../../../core/notices';
import { Popup } from '../../../../core/windows/Popup';
import { UI_BulidView } from '../../../../gen/Guild';
import { itemOf } from '../../../../model/item/SItem';
import { MyDetailService } from '../../../../model/role/MyDetailService';
import { RoleModel } from '../../../../model/role/RoleModel';
import type { ItemBigGrid } from '../../../../ui/cells/ItemBigGrid';
import { canPay, tellAndShowWays } from '../../../../ui/costs';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';

const ENOUGH = '#5cac54';
/** Rules with names and a notice for those who have no idea. */
const [NOTICES, NAMES] = [79, 80];

const textsOf = (rule: number): readonly string[] =>
  (ConfigData.ins().CommonParams[rule]?.Params2 as readonly unknown[] | undefined)?.map(
    (text) => `${text}`,
  ) ?? [];

/** Founds a guild. */
export class FactionCreateView extends Popup<UI_BulidView> {
  constructor() {
    super(UI_BulidView);
  }

  override InitUI(): void {
    const { view } = this;
    (view.m_item as ItemBigGrid).setData(itemOf(ItemConst.YUAN_BAO));
    const { m_title: name } = view.m_nameInput;
    name.listen('input', this, () => {
      const { text } = name;
      const cut = GuildModel.ins().getStr6(text);
      if (cut !== text) name.text = cut;
    });
    view.m_creatBtn.onClick(this, this.found);
  }

  override onShown(): void {
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showCost);
    this.scope.on(FactionEvent.CREATE_FICTION_RESULT, () => {
      this.view.m_nameInput.m_title.text = '';
      this.hide();
    });
  }

  protected override fill(): void {
    const names = textsOf(NAMES);
    this.view.m_nameInput.m_title.text = names[Math.floor(Math.random() * names.length)] ?? '';
    this.view.m_noticeInput.text = textsOf(NOTICES)[0] ?? '';
    this.showCost();
  }

  private get isPaid(): boolean {
    return RoleModel.ins().info.ingot >= GuildModel.ins().createGoldNum;
  }

  private showCost(): void {
    const { m_cost: cost } = this.view;
    cost.text = `${GuildModel.ins().createGoldNum}`;
    cost.color = this.isPaid ? ENOUGH : ColorConst.RED;
  }

  private found(): void {
    const name = this.view.m_nameInput.m_title.text;
    if (!name) notices.tip('请输入公会名字');
    else if (GuildModel.ins().guildsAll?.guilds.some((guild) => guild.name === name))
      notices.tip('本服已有该公会名称，请修改');
    else if (
      canPay([[ItemConst.YUAN_BAO, GuildModel.ins().createGoldNum]], tellAndShowWays('元宝不足,无法创建公会'))
    )
      GuildServer.ins().found(name, this.view.m_noticeInput.text);
  }
}
