import { ColorConst } from '../../../../core/ColorConst';
import { ConfigData } from '../../../../core/ConfigData';
import { ItemConst } from '../../../../core/constants/ItemConst';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { notices } from '../../../../core/notices';
import { Popup } from '../../../../core/windows/Popup';
import { UI_BulidView } from '../../../../gen/Guild';
import { itemOf } from '../../../../model/item/SItem';
import { canPay, showNeed, tellAndShowWays } from '../../../../ui/costs';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';

/** Colours of the price: enough ingots, and too few. */
const PRICE_COLOURS = ['#5cac54', ColorConst.RED] as const;
/** Row of `CommonParams` with a notice that is suggested for a new guild. */
const NOTICE_RULE = 79;
/** Row of `CommonParams` with names that are suggested for a new guild. */
const NAMES_RULE = 80;

/** Returns the list of texts that a row of the table `CommonParams` contains. */
function textsOf(rule: number): string[] {
  const texts = (ConfigData.ins().CommonParams[rule]?.Params2 ?? []) as readonly unknown[];
  return texts.map((text) => `${text}`);
}

/** The pop-up in which the player founds a guild. It suggests a name and a notice, which he can change. */
export class FactionCreateView extends Popup<UI_BulidView> {
  constructor() {
    super(UI_BulidView);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_item.setData(itemOf(ItemConst.YUAN_BAO));
    view.m_nameInput.m_title.listen('input', this, this.cutName);
    view.m_creatBtn.onClick(this, this.found);
  }

  /** Shortens the name in the input field to the allowed length. */
  private cutName(): void {
    const field = this.view.m_nameInput.m_title;
    const name = GuildModel.ins().getStr6(field.text);
    if (name !== field.text) field.text = name;
  }

  override onShown(): void {
    this.scope.on(FactionEvent.CREATE_FICTION_RESULT, this.onFounded);
  }

  private onFounded(): void {
    this.view.m_nameInput.m_title.text = '';
    this.hide();
  }

  protected override fill(): void {
    const names = textsOf(NAMES_RULE);
    this.view.m_nameInput.m_title.text = names[Math.floor(Math.random() * names.length)] ?? '';
    this.view.m_noticeInput.text = textsOf(NOTICE_RULE)[0] ?? '';
    const price = [ItemConst.YUAN_BAO, GuildModel.ins().createGoldNum] as const;
    showNeed(this.view.m_cost, price, { needOnly: true, colors: PRICE_COLOURS });
  }

  private found(): void {
    const name = this.view.m_nameInput.m_title.text;
    const { guildsAll, createGoldNum } = GuildModel.ins();
    if (!name) {
      notices.tip('请输入公会名字');
      return;
    }
    if (guildsAll?.guilds.some((guild) => guild.name === name)) {
      notices.tip('本服已有该公会名称，请修改');
      return;
    }
    const isPayable = canPay([[ItemConst.YUAN_BAO, createGoldNum]], tellAndShowWays('元宝不足,无法创建公会'));
    if (isPayable) GuildServer.ins().found(name, this.view.m_noticeInput.text);
  }
}
