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
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { BossBloodEvent } from '../../play/battle/BossBloodEvent';
import type { ItemClick } from '../../toolkit';
import { DigMineEvent } from '../activity/mines/DigMineEvent';
import { DigMineModel } from '../activity/mines/DigMineModel';
import { ChatEvent } from '../chat/ChatEvent';
import { ChatModel } from '../chat/ChatModel';
import { followChatLink } from '../chat/chatLinks';
import type { QuickItemButton } from './QuickItemButton';
import { RequestIcons } from './RequestIcons';
import { ReturnGuide } from './ReturnGuide';

/** Width in pixels that one percent has on the experience bar. */
const PERCENT_WIDTH = 3.88;
/** How many of the latest chat messages are shown. */
const CHAT_LINES = 3;
/**
 * Milliseconds between a new chat message and the drawing of the chat. Several messages within this time are drawn
 * together.
 */
const CHAT_DELAY_MS = 65;

type Bar = Pick<UI_HealthBar, 'value' | 'max' | 'm_ani'>;

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /**
     * Table with the experience points that are needed for the next level. The key is the job × 10,000 plus the
     * level.
     */
    PlayerLevelUpInfo: Table<{ nextExp: number }>;
  }
}

/**
 * The lower part of the main window: the bars for health, magic and experience, the latest chat messages, and some
 * buttons.
 */
export class HpAndPanel extends UI_HpAndShop {
  /** Runs when the experience points that the player has got were added to the bar. */
  readonly experienceLanded = new Hook();
  /**
   * Where the filled part of the experience bar ends, as a position on the screen. Sparks fly there. Null if it isn't
   * known yet.
   */
  experienceEnd: { x: number; y: number } | null = null;
  private returnGuide: ReturnGuide | null = null;
  private requests: RequestIcons | null = null;

  initPanel(): void {
    this.listenToEvents();
    this.initButtons();
    this.m_chatTF.onClick(this, this.openChat);
    this.m_chatTF.m_chatMsg.listen('link', this, ({ href }) => followChatLink(href));
    this.m_popList.renderOwner = this;
    this.m_popList.itemRenderer = this.showQuickItem;
    this.m_popList.listen('clickItem', this, this.onQuickItem);
    this.requests ??= new RequestIcons(this.m_msgList);
    this.returnGuide ??= new ReturnGuide(() => this.firstQuickItem);

    this.showDigButton();
    this.showCompanionMode();
    this.showBars();
    this.upExp();
    this.showQuickItems();
    this.showChatSoon();
  }

  private listenToEvents(): void {
    const bus = Observer.ins();
    bus.register(MyDetailService.MYDETAIL_INFO_UPDATE, this, this.showBars);
    bus.register(BossBloodEvent.UPDATE_MONSTER_HP, this, this.onHealth);
    bus.register(MyDetailService.UPDATE_EXP, this, this.upExp);
    bus.register(operationEvents.QUICK_SKILL_KEY, this, this.showQuickItems);
    bus.register(operationEvents.UPDATE_QUICKKEY, this, this.showQuickItems);
    // These buttons show how many of each item the player has, so update them when the bag changes.
    bus.register(ItemEvent.GET_BAG_GOODS, this, this.showQuickItems);
    bus.register(BagEvent.BAG_DATA_UPDATE, this, this.showQuickItems);
    bus.register(ChatEvent.UpdateChatData, this, this.showChatSoon);
    bus.register(HeroEvent.ON_HERO_ZHENG_INFO, this, this.showCompanionMode);
    bus.register(DigMineEvent.UPDATE_DIG_MINE_REWARD, this, this.showDigButton);
  }

  private initButtons(): void {
    for (const button of [this.m_hang1Btn, this.m_hang2Btn]) button.onClick(this, this.openSettings);
    this.m_flyBtn.onClick(this, this.fly);
    this.m_heroBtn.onClick(this, this.changeCompanionMode);
    this.m_digMine.onClick(this, this.openDigReward);
    this.m_guildHelp.onClick(this, this.openGuildHelp);
  }

  /** Updates the experience bar. `flag` is 1 if the player has just got experience points. */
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

  private showBars(): void {
    const { hp, maxhp, mp, maxmp } = RoleModel.ins().info;
    showBar(this.m_hpBar, hp, maxhp);
    showBar(this.m_mpBar, mp, maxmp);
  }

  private onHealth(id: number, hp: number, maxhp: number, maxmp: number, mp: number): void {
    if (id !== GConst.MYID) return;
    const { info } = RoleModel.ins();
    info.hp = hp;
    info.maxhp = maxhp;
    info.mp = mp;
    info.maxmp = maxmp;
    this.showBars();
  }

  showQuickItems(): void {
    this.m_popList.numItems = SkillModel.ins().popQuickAry.length;
  }

  /** Id of the item on the first button; 0 for none. */
  private get firstQuickItem(): number {
    return this.m_popList.getItem(0)?.currDataId ?? 0;
  }

  private showQuickItem(index: number, cell: QuickItemButton): void {
    const key = QuickSlots.ins().getQuicKeyByKeyStr(SkillModel.ins().popQuickAry[index].toUpperCase());
    if (key) cell.setData(key);
  }

  /** The button uses the item itself. This function opens the shop if the player has no more such items. */
  private onQuickItem({ item: { currDataId } }: ItemClick<QuickItemButton>): void {
    this.returnGuide?.showNextStep();
    if (currDataId <= 0 || BagModel.ins().getItemCount(currDataId) > 0) return;
    notices.tip(Lang.get('buyTips1'));
    ViewOpenManager.ins().openWindow(GConst.WINDOW_SHOP, [0, currDataId]);
  }

  /** Shows the companions' next mode, to which a click on the button switches. */
  private showCompanionMode(): void {
    this.m_heroBtn.m_c1.selectedIndex = HeroModel.ins().getNextHeroState();
  }

  private changeCompanionMode(): void {
    const button = this.m_heroBtn;
    if (button.isCding) return;
    HeroService.ins().setMode(HeroModel.ins().getNextHeroState());
    button.playCD();
  }

  private showChatSoon(): void {
    TimerManager.onceWithin(CHAT_DELAY_MS, this, this.showChat);
  }

  /** Shows the latest messages of the channel that is selected in the chat window. */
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

  /** Shows the button of the mine if the player can claim a reward there. */
  private showDigButton(): void {
    this.m_digMine.visible = DigMineModel.ins().hasDigReward();
  }

  private openDigReward(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_DIG_MINE, { openRewardView: true });
  }

  /** Opens the guild's help window, or the list of guilds if the player has none. */
  private openGuildHelp(): void {
    const hasGuild = Boolean(RoleModel.ins().info.guildid);
    ViewOpenManager.ins().openWindow(
      hasGuild ? GConst.WINDOW_MODULE_GUILD_HELP : GConst.WINDOW_MODULE_FACTION,
    );
  }

  private openSettings(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_ASSIST, { tab: 0 });
  }

  /** The player is walking to a target: moves him there immediately. After that, he does what he wanted to do there. */
  private fly(): void {
    const executer = ActExecuter.ins();
    const { jump } = executer.goal;
    if (!jump) return;
    const goal = ExeActionInfo.getNewInfo().copy(executer.goal);
    // If the target is on another map, `journey` already knows what the player wants to do there.
    if (!journey.goal) journey.setGoal(GConst.curSceneId, () => executer.execute(goal));
    ActMyseflManager.ins().automatically(() => journey.takeShortcut(() => textLinks.follow(jump)));
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_HpAndShop.URL]: HpAndPanel;
  }
}

/** Shows a value as a bar. If the player has no such value, for example no magic, the bar is full. */
function showBar(bar: Bar, currentValue: number, maximum: number): void {
  const isUnused = currentValue <= 0 && maximum === 0;
  const value = isUnused ? 100 : Math.max(currentValue, 0);
  const max = isUnused ? 100 : maximum;
  if (bar.value === value && bar.max === max) return;
  bar.max = max;
  bar.value = value;
  // An animation marks the end of the filled part. An empty or a full bar doesn't need it.
  bar.m_ani.visible = value !== 0 && value !== max;
}
