import { ConfigData } from '../../core/ConfigData';
import { CollectEvent } from '../../core/events/CollectEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { type DisplayNode, Stage } from '../../engine';
import { MainBinder, UI_MainView } from '../../gen/Main';
import { ItemService } from '../../model/item/ItemService';
import { RoleModel } from '../../model/role/RoleModel';
import { SkillService } from '../../model/skill/SkillService';
import { skillSpots } from '../../model/skill/skillSpots';
import { TeamModel } from '../../model/team/TeamModel';
import { OnHookManager } from '../../play/auto/OnHookManager';
import { GameMessage } from '../messages/GameMessage';
import { AttributeStrip } from './AttributeStrip';
import { DragonSigns } from './DragonSigns';
import { ExperienceSigns } from './ExperienceSigns';
import { FightSigns } from './FightSigns';
import { BarType, GameProBarPanel } from './GameProBarPanel';
import { MainBinderEx } from './MainBinderEx';
import { MainViewParts } from './MainViewParts';
import { SkillBanner } from './SkillBanner';
import { SummonSign } from './SummonSign';

/** Value of `type` for functions that have an icon in the function menu. */
const MENU_FUNCTIONS = 0;
/** Tab of the task panel that shows the player's team. */
const TEAM_TAB = 1;
/** Row of `CommonParams` with a level. Up to this level, a player can't be attacked by other players. */
const PROTECTION_ROW = 100;
/**
 * When the player has a new reincarnation level, items for the next one are offered after this time, in milliseconds.
 */
const OFFER_DELAY_MS = 500;

/**
 * The parts of the main window that have a method `initPanel`. It is called in this order when the player's data have
 * arrived.
 */
const PANELS = ['top', 'roleInfo', 'task', 'menu', 'mini', 'fight', 'rocker'];

interface Panel {
  initPanel(): void;
}

const isPanel = (part: unknown): part is Panel => typeof (part as Panel | null)?.initPanel === 'function';

const cornerOf = (node: DisplayNode) => node.toStage(0, 0);

/** The main window. It contains everything that is always visible around the map, and stays open during the game. */
export class GameMainView extends MainViewParts {
  private initted = false;
  private signs!: FightSigns;
  private experience!: ExperienceSigns;
  private attributes!: AttributeStrip;
  private summon!: SummonSign;
  private dragon!: DragonSigns;
  private banner!: SkillBanner;
  private progress: GameProBarPanel | null = null;

  constructor() {
    super(UI_MainView);
    this.isEsc = false;
    this.isClearRes = false;
    this.through = true;
    MainBinder.bindAll();
    MainBinderEx.bindAll();
  }

  /** Does nothing. Otherwise a click on the main window would move it in front of other windows. */
  override bringToFront(): void {}

  override InitUI(): void {
    this.signs = new FightSigns(this.fight, this.menu, this.view);
    this.experience = new ExperienceSigns(this.view, this.menu);
    this.menu.experienceLanded.add(() => this.upLiZhiEffHander());
    this.attributes = new AttributeStrip(this.view);
    this.summon = new SummonSign(this.view);
    this.dragon = new DragonSigns(this.view);
    this.banner = new SkillBanner(this.view);
    SkillService.ins().initQuickData();
    this.fillStage();
    this.checkInit();
  }

  override onShown(): void {
    this.listenToEvents();
    const { scope } = this;
    for (const part of [this.signs, this.attributes, this.summon, this.dragon, this.banner])
      part.start(scope);
    this.fight.m_c2.selectedIndex = 0;
    this.fight.m_c1.selectedIndex = 1;
    this.upPos();
  }

  private listenToEvents(): void {
    const { scope } = this;
    scope.on(GameEvent.INPUT_GAME_OK, this.onFirstMap);
    scope.on(GameEvent.FIGHT_EFFECTOVER_UP_POS, this.publishPlaces);
    scope.on(GameEvent.CHANGE_MAP, this.onChangeMap);
    scope.on(GameEvent.COMMAND_RIGHT_PANEL, this.showTaskPanel);
    scope.on(GameEvent.UPDATE_FLYTEXT_BG, (isVisible) => {
      this.view.m_flyTextBg.visible = isVisible;
    });
    scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.menu.upExp());
    scope.on(operationEvents.NOTIFY_PROGRESS_BAR, this.showProgress);
    scope.on(CollectEvent.IS_SHOW_OR_HIDE_COLLECT, this.offerCollecting);
    scope.on(operationEvents.USER_DEATH, () => this.offerCollecting(null));
    scope.on(GameEvent.CHECK_TASK_TAB, this.switchTaskTab);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, () =>
      scope.once(OFFER_DELAY_MS, () => ItemService.ins().offerReincarnationItems()),
    );
  }

  override fillStage(): void {
    this.setSize(Stage.width - GameMessage.ins().notchWidth, Stage.height);
  }

  override onResize(): void {
    this.fillStage();
    this.upPos();
    this.placeProgress();
  }

  /** Shows how many experience points the player has got. */
  showExpFont(gain: number): void {
    this.experience.showExpFont(gain);
  }

  /** Shows how a spark flies from this point of the screen to the experience bar. */
  showExpEffect1(from: { x: number; y: number }): void {
    this.experience.showExpEffect1(from);
  }

  /** Plays an animation at the end of the experience bar. */
  upLiZhiEffHander(): void {
    this.experience.upLiZhiEffHander();
  }

  /** Initializes the parts of the main window. If the player's data haven't arrived yet, waits for them. */
  private checkInit(): void {
    if (this.initted) return;
    const bus = Observer.ins();
    if (RoleModel.ins().info.level === 0) {
      bus.register(MyselfEvent.MY_INFO_BACK, this, this.checkInit);
      return;
    }
    bus.off(MyselfEvent.MY_INFO_BACK, this, this.checkInit);
    this.initted = true;
    OnHookManager.ins().checkCanHook();
    for (const name of PANELS) {
      const part = this.view.getChild(name);
      if (isPanel(part)) part.initPanel();
    }
    this.upPos();
  }

  private onFirstMap(): void {
    const { CommonParams } = ConfigData.ins();
    const [protectedLevel] = CommonParams[PROTECTION_ROW]?.Params ?? [];
    if (protectedLevel !== undefined) GConst.NewPlayerLevelProtected = Number(protectedLevel);
    this.fight.onBagRed();
  }

  private showTaskPanel(isShown: boolean): void {
    this.task.visible = isShown;
  }

  /** Shows the team on the map where teams meet. With `isBack`, shows the tab that was open before. */
  private switchTaskTab(isBack: number): void {
    const team = TeamModel.ins();
    const { m_c1 } = this.task;
    if (isBack) {
      m_c1.selectedIndex = team.recordIndex;
      return;
    }
    if (GConst.oldSceneId === GConst.SCENE_MAIN_CITY) team.recordIndex = m_c1.selectedIndex;
    m_c1.selectedIndex = TEAM_TAB;
  }

  private onChangeMap(): void {
    if (this.view.m_midProBar.visible) Observer.ins().notify(CollectEvent.STOP_COLLECT);
    this.offerCollecting(null);
  }

  private upPos(): void {
    this.publishPlaces();
    this.menu.upExp();
    this.view.m_rocker.resetPos(this.menu.x);
  }

  /** Stores the positions of some buttons, because other features let pictures fly there. */
  private publishPlaces(): void {
    const { fight, menu } = this;
    GConst.PACK_POS = cornerOf(fight.m_bagBtn);
    GConst.DEF_POS = fight.m_jianBtn.toStage(60, 60);
    const { m_skill1, m_skill2, m_skill3, m_skill4, m_skill5 } = fight.m_skillCon;
    for (const [i, slot] of [m_skill1, m_skill2, m_skill3, m_skill4, m_skill5].entries())
      skillSpots.QSKILL_POS[i + 1] = cornerOf(slot);
    for (const { style } of allBy(ConfigData.ins().SystemOpenBtnInfo, { type: MENU_FUNCTIONS })) {
      const button = menu.getChild(`${style}`);
      if (button) GConst.ICON_POS[style] = cornerOf(button);
    }
  }

  private get bar(): GameProBarPanel {
    this.progress ??= new GameProBarPanel(this.view.m_midProBar);
    return this.progress;
  }

  private showProgress(milliseconds: number, type: BarType): void {
    this.bar.onShowBar(milliseconds, type);
    this.placeProgress();
  }

  /** Shows a button to collect an object near the player, for example a plant. With null, hides it. */
  private offerCollecting(thing: object | null): void {
    this.bar.onShowBarByType(BarType.CAIJI, thing);
    this.placeProgress();
  }

  private placeProgress(): void {
    const { m_midProBar, m_fight } = this.view;
    if (!m_midProBar.visible) return;
    const isCollecting = this.bar.type === BarType.CAIJI;
    if (isCollecting) m_midProBar.setXY(this.width - 450, m_fight.y + 77);
    else m_midProBar.y = this.height - 229;
  }
}
