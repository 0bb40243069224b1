import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { TimerManager } from '../../core/TimerManager';
import { textLinks } from '../../core/textLinks';
import { Lang } from '../../core/texts/Lang';
import { WindowManager } from '../../core/windows/WindowManager';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import { type UI_HealthBar, UI_HpAndShop } from '../../gen/Main';
import { HeroEvent } from '../../model/companion/HeroEvent';
import { HeroModel } from '../../model/companion/HeroModel';
import { HeroService } from '../../model/companion/HeroService';
import { BagModel } from '../../model/item/BagModel';
import { BagEvent, ItemEvent } from '../../model/item/events';
import { journey } from '../../model/map/journey';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { QuickSlots } from '../../model/skill/QuickSlots';
import { SkillModel } from '../../model/skill/SkillModel';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { BossBloodEvent } from '../../play/battle/BossBloodEvent';
import type { ItemClick, LinkInfo, UiObject } from '../../toolkit';
import { DigMineEvent } from '../activity/mines/DigMineEvent';
import { DigMineModel } from '../activity/mines/DigMineModel';
import { ChatEvent } from '../chat/ChatEvent';
import { ChatModel } from '../chat/ChatModel';
import { followChatLink } from '../chat/chatLinks';
import type { QuickItemButton } from './QuickItemButton';
import type { QuickItemCdButton } from './QuickItemCdButton';
import { RequestIcons } from './RequestIcons';
import { ReturnGuide } from './ReturnGuide';

/** Pixels of the experience bar for each percent. */
const PERCENT_WIDTH = 3.88;

const CHAT_FRAMES = 4;
const CHAT_LINES = 3;

type Bar = Pick<UI_HealthBar, 'value' | 'max' | 'm_ani'>;

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The experience that the next level takes, by job and level. */
    PlayerLevelUpInfo: Table<{ nextExp: number }>;
  }
}

/** The strip along the lower edge: health, magic, experience, and two quick items. */
export class HpAndPanel extends UI_HpAndShop {
  /** Experience that flew here has come. */
  readonly experienceLanded = new Hook();
  /** Where on the stage new experience lands. */
  experienceEnd: { x: number; y: number } | null = null;
  private returnGuide: ReturnGuide | null = null;
  private requests: RequestIcons | null = null;

  initPanel(): void {
    const bus = Observer.ins();
    bus.register(MyDetailService.MYDETAIL_INFO_UPDATE, this, this.showBars);
    bus.register(BossBloodEvent.UPDATE_MONSTER_HP, this, this.onHealth);
    bus.register(MyDetailService.UPDATE_EXP, this, this.upExp);
    bus.register(operationEvents.QUICK_SKILL_KEY, this, this.showQuickItems);
    bus.register(operationEvents.UPDATE_QUICKKEY, this, this.showQuickItems);
    // Each tells how many of its item are left.
    bus.register(ItemEvent.GET_BAG_GOODS, this, this.showQuickItems);
    bus.register(BagEvent.BAG_DATA_UPDATE, this, this.showQuickItems);
    bus.register(ChatEvent.UpdateChatData, this, this.showChatSoon);

    this.m_chatTF.onClick(this, this.openChat);
    this.m_chatTF.m_chatMsg.listen<LinkInfo>('link', this, ({ href }) => followChatLink(href));
    this.m_popList.renderOwner = this;
    this.m_popList.itemRenderer = this.showQuickItem;
    this.m_popList.listen<ItemClick>('clickItem', this, this.onQuickItem);
    for (const button of [this.m_hang1Btn, this.m_hang2Btn]) button.onClick(this, this.openSettings);
    this.m_flyBtn.onClick(this, this.fly);
    bus.register(HeroEvent.ON_HERO_ZHENG_INFO, this, this.showCompanionMode);
    this.m_heroBtn.onClick(this, this.changeCompanionMode);
    bus.register(DigMineEvent.UPDATE_DIG_MINE_REWARD, this, this.showDigButton);
    this.m_digMine.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_DIG_MINE, { openRewardView: true }),
    );
    this.m_guildHelp.onClick(this, () =>
      ViewOpenManager.ins().openWindow(
        RoleModel.ins().info.guildid ? GConst.WINDOW_MODULE_GUILD_HELP : GConst.WINDOW_MODULE_FACTION,
      ),
    );
    this.showDigButton();
    this.showCompanionMode();
    this.requests ??= new RequestIcons(this.m_msgList);
    this.returnGuide ??= new ReturnGuide(
      () => (this.m_popList.getItem(0) as QuickItemButton | null)?.currDataId ?? 0,
    );
    this.showBars();
    this.upExp();
    this.showQuickItems();
    this.showChatSoon();
  }

  /** Shows the experience, and where more of it lands. */
  upExp(flag = 0): void {
    const { exp, level, job } = RoleModel.ins().info;
    const row = ConfigData.ins().PlayerLevelUpInfo[10_000 * job + level];
    if (!row) return;
    const needed = row.nextExp;
    this.m_exBar.max = needed;
    this.m_exBar.value = exp;
    const percent = exp >= needed ? 100 : (exp / needed) * 100;
    const { x, y } = this.m_exBar.toStage(0, 0);
    this.experienceEnd = { x: x + Math.max(Math.trunc(PERCENT_WIDTH * percent), 0), y };
    if (flag === 1) this.experienceLanded.run();
  }

  showQuickItems(): void {
    this.m_popList.numItems = SkillModel.ins().popQuickAry.length;
  }

  private showBars(): void {
    const { hp, maxhp, mp, maxmp } = RoleModel.ins().info;
    showBar(this.m_hpBar, hp, maxhp);
    showBar(this.m_mpBar, mp, maxmp);
  }

  private onHealth(id: number, hp: number, maxhp: number, maxmp: number, mp: number): void {
    if (id !== GConst.MYID) return;
    Object.assign(RoleModel.ins().info, { hp, maxhp, mp, maxmp });
    this.showBars();
  }

  private showQuickItem(index: number, cell: UiObject): void {
    const key = QuickSlots.ins().getQuicKeyByKeyStr(SkillModel.ins().popQuickAry[index].toUpperCase());
    if (key) (cell as QuickItemButton).setData(key);
  }

  /** Who has none left is led to the shop. */
  private onQuickItem({ item }: ItemClick): void {
    this.returnGuide?.goOn();
    const { currDataId } = item as QuickItemButton;
    if (currDataId <= 0 || BagModel.ins().getItemCount(currDataId) > 0) return;
    notices.tip(Lang.get('buyTips1'));
    ViewOpenManager.ins().openWindow(GConst.WINDOW_SHOP, [0, currDataId]);
  }

  /** The button shows what a click changes to. */
  private showCompanionMode(): void {
    this.m_heroBtn.m_c1.selectedIndex = HeroModel.ins().getNextHeroState();
  }

  private changeCompanionMode(): void {
    const button = this.m_heroBtn as QuickItemCdButton;
    if (button.isCding) return;
    HeroService.ins().setMode(HeroModel.ins().getNextHeroState());
    button.playCD();
  }

  private showChatSoon(): void {
    TimerManager.frameOnce(CHAT_FRAMES, this, this.showChat);
  }

  /** What a dig has brought waits. */
  private showDigButton(): void {
    this.m_digMine.visible = DigMineModel.ins().hasDigReward();
  }

  /** The newest lines of the channel that the chat window shows. */
  private showChat(): void {
    const model = ChatModel.ins();
    const lines = model.getChatList(model.showChatTab).slice(-CHAT_LINES);
    this.m_chatBg.visible ||= lines.length > 0;
    this.m_chatTF.m_chatMsg.text = lines.map((line) => `${model.makeLineText(line)}<br>`).join('');
    this.m_chatTF.scroll?.scrollToEnd();
  }

  private openChat(): void {
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT);
  }

  private openSettings(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_ASSIST, { tab: 0 });
  }

  /** Where he lands he goes on to what he was after. */
  private fly(): void {
    const executer = ActExecuter.ins();
    const { jump } = executer.goal;
    if (!jump) return;
    const goal = ExeActionInfo.getNewInfo().copy(executer.goal);
    // Bound for another map he only walks to a portal now.
    if (!journey.goal) journey.setGoal(GConst.curSceneId, () => executer.execute(goal));
    journey.takeShortcut(() => textLinks.follow(jump));
  }
}

function showBar(bar: Bar, value: number, max: number): void {
  const shown = Math.max(value, 0);
  const [now, most] = shown === 0 && max === 0 ? [100, 100] : [shown, max];
  if (bar.value === now && bar.max === most) return;
  bar.max = most;
  bar.value = now;
  bar.m_ani.visible = now !== 0 && now !== most;
}
