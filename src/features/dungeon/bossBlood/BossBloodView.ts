import { ConfigData } from '../../../core/ConfigData';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Stage } from '../../../engine';
import type { BuffEntry, SceneMonsterPro } from '../../../figures/records';
import { BossBloodBinder, UI_BossBloodView, type UI_BossBuffItem } from '../../../gen/BossBlood';
import { WorldBossModel } from '../../../model/boss/WorldBossModel';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { BossBloodEvent } from '../../../play/battle/BossBloodEvent';
import { escapeMarkup } from '../../../toolkit';
import { BossBuffTips } from '../../../ui/buffs/BossBuffTips';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { SwingingName } from '../../../ui/SwingingName';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneEvent } from '../../../world/events';
import { GuideManager } from '../../task/guide/GuideManager';
import { MainTaskManager } from '../../task/MainTaskManager';
import { askForHelp } from '../bosses/world/askForHelp';
import { BossBloodModel } from './BossBloodModel';
import { BossDropView } from './BossDropView';
import { HpBarEff } from './HpBarEff';

/** Numbers of the health bars in the layout. They lie on top of each other. */
const SLOTS = [1, 2, 3, 4, 5];
/** Value of `bloodId` for a boss whose health isn't divided into layers. */
const ONE_BAR = 1;
/** Pages of the layout: the boss's health is divided into layers, or is shown as one bar with a percentage. */
const HealthPage = { layers: 0, percentage: 1 } as const;
/** Pages for the mark which shows that the boss has an owner. */
const OwnerMark = { hidden: 0, shown: 1 } as const;
/** Pixels between the window and the upper edge of the stage. */
const TOP = 5;
/** Id of the hint that explains the window to new players. */
const GUIDE = 6;
/** The effect for a boss that was killed by a death blow. */
const EXECUTION = 545;
/** The shield of a boss is shown as a buff. The buff's id is this number plus the strength of the shield. */
const SHIELD_BUFFS = 4000;
/** How a long name scrolls back and forth. */
const NAME_PACE = { msAPixel: 20, pauseMs: 2000, isLeft: true };
/** Maps on which the player with the most damage owns the boss. */
const LEADER_SCENES = [GConst.SCENE_YAOSHEN_BOSS, GConst.SCENE_YAOSHEN_BOSS_1];
/** Maps on which the usual messages about owners are ignored. */
const OWNERLESS_SCENES = [...LEADER_SCENES, GConst.HERO_COPY_BOSS];

/** The name of a boss's kind. */
function kindText(bosstype: number): string {
  if (bosstype === 1) return '普通BOSS';
  if (bosstype >= 2 && bosstype <= 14) return `${bosstype - 2}转BOSS`;
  return { 15: '超级BOSS', 16: '活动BOSS' }[bosstype] ?? '';
}

/** Shows the health, owner, buffs and possible drops of the boss that the player fights. */
export class BossBloodView extends BaseView<UI_BossBloodView> {
  declare data: [SceneMonsterPro];
  private bar!: HpBarEff;
  /** Width of a full health bar in pixels. */
  private oldW = 0;
  /** Id of the shown boss. */
  private monsterid = 0;
  /** Id of the boss whose health was last drawn. */
  private lastmonsterid = 0;
  /** The part of the present layer, from 0 to 1, that was last drawn. */
  private lastPer = 0;
  /** Whether the boss's health hasn't been drawn yet. The first time, it is drawn without an animation. */
  private justshow = true;
  private monsterName = '';
  /** Name of the player who owns the boss; empty for none. */
  private ownName = '';
  private buffList: readonly BuffEntry[] = [];
  /** Ids of the items that the boss can drop. */
  private awardArr: readonly number[] = [];
  private nameText!: SwingingName;
  /** The effect for a boss that was killed by a death blow. */
  private execution!: UiEffect;
  private readonly buffTips = new BossBuffTips();
  private readonly drops = new BossDropView();

  constructor() {
    super(UI_BossBloodView);
    this.isClearRes = false;
    this.isEsc = false;
    this.staysBelow = true;
    BossBloodBinder.bindAll();
  }

  override InitUI(): void {
    this.execution = new UiEffect(this.view.m_effSpr);
    const { view } = this;
    const frame = view.m_txtMonsterName;
    this.nameText = new SwingingName(frame.m_txt, frame, NAME_PACE);
    this.oldW = view.m_pb1.width;
    this.bar = new HpBarEff(view, this.oldW);
    view.m_list.itemRenderer = (i, cell) => this.showBuff(this.buffList[i], cell);
    view.m_getHelp.onClick(this, askForHelp);
    view.m_dropBtn.onClick(this, this.showDrops);
    view.m_monGroup.onClick(this, this.showDrops);
    view.m_list.onClick(this, this.showBuffTips);
    view.m_banner.m_goUp.onClick(this, this.openSuit);
    GuideManager.ins().showGuide(view, GUIDE);
  }

  override onShown(): void {
    const { scope } = this;
    this.notify(BossBloodEvent.UPDATE_ICON_STATE, true);
    scope.on(BossBloodEvent.UPDATE_MONSTER_HP, (id, hp, maxhp) => this.updateHp(id, hp, maxhp));
    scope.on(BossBloodEvent.UPDATE_BOSS_OWNER, this.onOwner);
    scope.on(BossBloodEvent.UPDATE_BOSS_OWNER_YAOSHENG, this.onLeader);
    scope.on(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER, this.showName);
    scope.on(BossBloodEvent.UPDATE_BOSS_ZHANSHA, this.showExecution);
    scope.on(SceneEvent.GET_OBJ_DEADED, (id) => this.closeFor(id));
    scope.on(operationEvents.REMOVE_MONSTER, ([, id]) => this.closeFor(id));
    scope.on(SkillEvent.BUFF_ALL_UPDATE, this.buffUpData);
    scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, this.showBanner);
    this.bossData();
  }

  override onResize(): void {
    this.place();
  }

  override onHide(): void {
    this.bar.destroy();
    for (const slot of SLOTS) this.fill(slot);
    this.view.m_owner.selectedIndex = OwnerMark.hidden;
    this.ownName = '';
    this.monsterName = '';
    this.execution.clear();
    this.nameText.stop();
    GuideManager.ins().hideGuide(GUIDE);
    this.notify(BossBloodEvent.UPDATE_ICON_STATE, false);
  }

  override dispose(): void {
    if (this.initedOk) this.bar.destroy();
    super.dispose();
  }

  get boss(): SceneMonsterPro {
    return this.data[0];
  }

  /** Shows another boss without closing the window. Set `data` first. */
  updataShow(): void {
    // A window that is still loading reads `data` when it is ready.
    if (!this.initedOk) return;
    this.ownName = '';
    this.view.m_owner.selectedIndex = OwnerMark.hidden;
    this.bossData();
  }

  /** Places the window in the middle of the upper edge. */
  private place(): void {
    this.setXY(Math.round((Stage.width - this.view.width) / 2), TOP);
  }

  /** Shows everything about the boss in `data`. */
  private bossData(): void {
    const { view, boss } = this;
    const { entry, hp, maxhp, clothtid } = boss;
    this.place();
    this.resetBars();
    const drops = BossBloodModel.ins();
    view.m_dropBtn.visible = drops.showsDrops(entry);
    this.awardArr = drops.shownItems(entry);
    if (BaseSceneManager.OnWorldBossMap) this.ownName = WorldBossModel.ins().worldBossBelongName;
    // The second line of the name is the boss's level.
    [this.monsterName] = boss.name.split('<br>');
    this.showName();
    view.m_txtLv.text = `${boss.level}级`;
    view.m_bossType.text = kindText(boss.bosstype);
    this.monsterid = boss.id;
    if (clothtid) view.m_icon.url = ResUrl.getImageUrl(clothtid);
    view.m_getHelp.visible = BaseSceneManager.OnWorldBossMap;
    this.updateHp(boss.id, hp, maxhp);
    this.showBanner();
    this.buffUpData();
  }

  /** Chooses the frame for the boss, and fills the health bars. */
  private resetBars(): void {
    const { view, boss } = this;
    const { cfg, hp, maxhp } = boss;
    if (cfg?.bloodId) {
      for (const slot of SLOTS) this.fill(slot);
      view.m_c2.selectedIndex = Math.min(cfg.bloodId, SLOTS.length) - 1;
    } else {
      view.m_c2.selectedIndex = 0;
      view.m_pbJing.max = maxhp;
      view.m_pbJing.value = hp;
    }
  }

  /** Number of layers into which the boss's health is divided. */
  private get layers(): number {
    return Math.max(this.boss.monsterhealthnum ?? 1, 1);
  }

  /** The health of a monster has changed. Other monsters than the shown boss are ignored. */
  private updateHp(id: number, hp: number, maxhp: number): void {
    if (id !== this.monsterid) return;
    if (this.boss.cfg?.bloodId === ONE_BAR) this.showPercentage(hp, maxhp);
    else this.showLayers(hp, maxhp);
  }

  private showPercentage(hp: number, maxhp: number): void {
    const { view, boss } = this;
    // The health of the boss before this one may still be animated.
    this.bar.destroy();
    view.m_c1.selectedIndex = HealthPage.percentage;
    view.m_txtBloodNum.text = `${((hp / boss.maxhp) * 100).toFixed(2)}%`;
    view.m_pbJing.max = maxhp;
    view.m_pbJing.value = hp;
  }

  private showLayers(hp: number, maxhp: number): void {
    const { layers } = this;
    this.view.m_c1.selectedIndex = HealthPage.layers;
    // `hp / (maxhp / layers)` would be inexact: a boss at full health could come out a little above its top layer.
    const layersLeft = (hp * layers) / maxhp;
    const layer = Math.max(Math.ceil(layersLeft), 1);
    const part = layersLeft - (layer - 1);
    const layerHealth = maxhp / layers;
    const isOtherBoss = this.monsterid !== this.lastmonsterid;
    if (isOtherBoss && part === 0) this.lastPer = 1;
    const isStill = this.justshow || hp === maxhp || isOtherBoss;
    this.bar.drawFff3(part * layerHealth, layerHealth, layer, this.lastPer, isStill);
    this.lastmonsterid = this.monsterid;
    this.lastPer = part;
    this.justshow = false;
  }

  /** Shows a health bar at its full width. */
  private fill(slot: number): void {
    const { fill, mark } = this.bar.barOf(slot);
    for (const part of [fill, mark]) {
      part.visible = true;
      part.width = this.oldW;
    }
  }

  /** Closes the window if the monster that has died or disappeared is the shown boss. */
  private closeFor(id: number): void {
    if (id === this.monsterid) WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSS_BLOOD);
  }

  private onOwner(boss: number, owner: string): void {
    if (boss !== this.monsterid || OWNERLESS_SCENES.includes(GConst.curSceneId)) return;
    this.view.m_owner.selectedIndex = OwnerMark.shown;
    this.ownName = owner;
    this.showName();
  }

  /** Another player has done the most damage to the boss (a demon god), and is its owner now. */
  private onLeader(_id: number, leader: string): void {
    if (!LEADER_SCENES.includes(GConst.curSceneId)) return;
    this.view.m_owner.selectedIndex = OwnerMark.hidden;
    this.ownName = leader;
    this.showName();
  }

  /** Shows the name of the boss and of its owner. */
  private showName(): void {
    const task = MainTaskManager.ins();
    // The boss of the main task belongs to the player's scripted rival until the server names an owner.
    const owner = this.ownName || (task.isWorldBossMap() ? task.OwnerName : '');
    if (!owner) {
      this.nameText.show(this.monsterName);
      return;
    }
    const bossText = `<font color='#EEAA00'>${this.monsterName}</font>`;
    const ownerText = `<font color='#DDCCAA'>(归属：${escapeMarkup(owner)})</font>`;
    this.nameText.show(`${bossText}${ownerText}`);
  }

  /** The strength of the boss's shield; 0 if the player's branded suit (a set of equipment) breaks it. */
  private get shield(): number {
    const [shield = 0] = this.boss.cfg?.shield ?? [];
    return YaoShuangEquipModel.ins().breaks(shield) ? 0 : shield;
  }

  /** Shows a warning if the player can't break the boss's shield. */
  private showBanner(): void {
    const { m_banner } = this.view;
    m_banner.visible = this.shield > 0;
    m_banner.m_num.text = `${this.shield}`;
  }

  private openSuit(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
  }

  private buffUpData(): void {
    const info = BaseSceneManager.assets.getAvatarFight(this.boss.id)?.info;
    const shown = (info?.buffList ?? []).filter(([id]) => ConfigData.ins().Buff[id]?.display);
    const { shield } = this;
    if (shield > 0) shown.push([SHIELD_BUFFS + shield, -1, 0]);
    this.buffList = this.boss.buffList = shown;
    this.view.m_list.numItems = shown.length;
  }

  private showBuff([id]: BuffEntry, cell: UI_BossBuffItem): void {
    const row = ConfigData.ins().Buff[id];
    cell.m_icon.url = row ? ResUrl.getBuffUrl(row.display, true) : '';
  }

  /** Shows a tip that describes all buffs of the boss. */
  private showBuffTips(): void {
    this.buffTips.showUnder(this.view.m_list, this.buffList);
  }

  private showDrops(): void {
    if (!BossBloodModel.ins().showsDrops(this.boss.entry)) return;
    this.drops.open(this.awardArr);
  }

  /** A target was killed by a death blow. If it isn't the shown boss, a running effect ends. */
  private showExecution(id: number): void {
    if (id !== this.monsterid) this.execution.clear();
    else if (!this.execution.isPlaying) this.execution.play(EXECUTION);
  }
}
