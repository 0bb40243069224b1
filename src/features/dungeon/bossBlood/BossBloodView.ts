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

const SLOTS = [1, 2, 3, 4, 5];
/** Look of a boss whose health is one bar. */
const ONE_BAR = 1;
const TOP = 5;
const GUIDE = 6;
const EXECUTION = 545;
const SHIELD_BUFFS = 4000;
const NAME_PACE = { msAPixel: 20, pauseMs: 2000, isLeft: true };
/** Scenes where the leader of the damage list is the owner, and those without owners. */
const LEADER_SCENES = [GConst.SCENE_YAOSHEN_BOSS, GConst.SCENE_YAOSHEN_BOSS_1];
const OWNERLESS_SCENES = [...LEADER_SCENES, GConst.HERO_COPY_BOSS];

function kindOf(bosstype: number): string {
  if (bosstype === 1) return '普通BOSS';
  if (bosstype >= 2 && bosstype <= 14) return `${bosstype - 2}转BOSS`;
  return { 15: '超级BOSS', 16: '活动BOSS' }[bosstype] ?? '';
}

/** Follows one boss while the player fights it: its health, its owner, its buffs and its drops. */
export class BossBloodView extends BaseView<UI_BossBloodView> {
  declare data: [SceneMonsterPro];
  private bar!: HpBarEff;
  private oldW = 0;
  private monsterid = 0;
  private lastmonsterid = 0;
  /** The part of the layer that was drawn last. */
  private lastPer = 0;
  private justshow = true;
  private monsterName = '';
  private ownName = '';
  private buffList: readonly BuffEntry[] = [];
  private awardArr: readonly number[] = [];
  private nameText!: SwingingName;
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
    const { m_txtMonsterName: frame } = view;
    this.nameText = new SwingingName(frame.m_txt, frame, NAME_PACE);
    this.oldW = view.m_pb1.width;
    this.bar = new HpBarEff(view, this.oldW);
    view.m_list.itemRenderer = (i, cell) => {
      const [id] = this.buffList[i];
      const row = ConfigData.ins().Buff[id];
      (cell as UI_BossBuffItem).m_icon.url = row ? ResUrl.getBuffUrl(row.display, true) : '';
    };
    view.m_getHelp.onClick(this, askForHelp);
    view.m_dropBtn.onClick(this, this.showDrops);
    view.m_monGroup.onClick(this, this.showDrops);
    view.m_list.onClick(this, () => this.buffTips.showUnder(view.m_list, this.buffList));
    view.m_banner.m_goUp.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP),
    );
    GuideManager.ins().showGuide(view, GUIDE);
  }

  override onShown(): void {
    const { scope } = this;
    this.notify(BossBloodEvent.UPDATE_ICON_STATE, true);
    scope.on(BossBloodEvent.UPDATE_MONSTER_HP, (...[id, hp, maxhp]) => this.updateHp(id, hp, maxhp));
    scope.on(BossBloodEvent.UPDATE_BOSS_OWNER, (boss, owner) => {
      if (boss === this.monsterid && !OWNERLESS_SCENES.includes(GConst.curSceneId)) this.showOwner(owner, 1);
    });
    scope.on(BossBloodEvent.UPDATE_BOSS_OWNER_YAOSHENG, (_id, owner) => {
      if (LEADER_SCENES.includes(GConst.curSceneId)) this.showOwner(owner, 0);
    });
    scope.on(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER, this.showName);
    scope.on(BossBloodEvent.UPDATE_BOSS_ZHANSHA, this.showExecution);
    scope.on(SceneEvent.GET_OBJ_DEADED, (...[id]) => this.closeFor(id));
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
    this.view.m_owner.selectedIndex = 0;
    this.ownName = this.monsterName = '';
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

  /** Turns to another boss without closing; the first showing finds it in `data`. */
  updataShow(): void {
    if (!this.initedOk) return;
    this.ownName = '';
    this.view.m_owner.selectedIndex = 0;
    this.bossData();
  }

  /** In the middle of the upper edge. */
  private place(): void {
    this.setXY(Math.round((Stage.width - this.view.width) / 2), TOP);
  }

  private bossData(): void {
    const { view, boss } = this;
    const { entry, cfg, hp, maxhp, clothtid } = boss;
    this.place();
    if (cfg?.bloodId) {
      for (const slot of SLOTS) this.fill(slot);
      view.m_c2.selectedIndex = Math.min(cfg.bloodId, SLOTS.length) - 1;
    } else {
      view.m_c2.selectedIndex = 0;
      view.m_pbJing.max = maxhp;
      view.m_pbJing.value = hp;
    }
    const drops = BossBloodModel.ins();
    view.m_dropBtn.visible = drops.showsDrops(entry);
    this.awardArr = drops.shownItems(entry);
    if (BaseSceneManager.OnWorldBossMap) this.ownName = WorldBossModel.ins().worldBossBelongName;
    [this.monsterName] = boss.name.split('<br>');
    this.showName();
    view.m_txtLv.text = `${boss.level}级`;
    view.m_bossType.text = kindOf(boss.bosstype);
    this.monsterid = boss.id;
    if (clothtid) view.m_icon.url = ResUrl.getImageUrl(clothtid);
    view.m_getHelp.visible = BaseSceneManager.OnWorldBossMap;
    this.updateHp(boss.id, hp, maxhp);
    this.showBanner();
    this.buffUpData();
  }

  /** A boss without a number of layers has one. */
  private get layers(): number {
    return Math.max(this.boss.monsterhealthnum ?? 1, 1);
  }

  private updateHp(id: number, hp: number, maxhp: number): void {
    if (id !== this.monsterid) return;
    const { view, boss } = this;
    if (boss.cfg?.bloodId === ONE_BAR) {
      // What still drains is another boss's health.
      this.bar.destroy();
      view.m_c1.selectedIndex = 1;
      view.m_txtBloodNum.text = `${((hp / boss.maxhp) * 100).toFixed(2)}%`;
      view.m_pbJing.max = maxhp;
      view.m_pbJing.value = hp;
      return;
    }
    view.m_c1.selectedIndex = 0;
    const { layers } = this;
    // `hp / (maxhp / layers)` would be inexact: a boss at full health could come out a little above its top layer.
    const layersLeft = (hp * layers) / maxhp;
    const floor = Math.max(Math.ceil(layersLeft), 1);
    const part = layersLeft - (floor - 1);
    const per = maxhp / layers;
    const isOther = this.monsterid !== this.lastmonsterid;
    if (isOther && part === 0) this.lastPer = 1;
    this.bar.drawFff3(part * per, per, floor, this.lastPer, this.justshow || hp === maxhp || isOther);
    this.lastmonsterid = this.monsterid;
    this.lastPer = part;
    this.justshow = false;
  }

  private fill(slot: number): void {
    const { fill, mark } = this.bar.barOf(slot);
    fill.visible = mark.visible = true;
    fill.width = mark.width = this.oldW;
  }

  private closeFor(id: number): void {
    if (id === this.monsterid) WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSS_BLOOD);
  }

  private showOwner(owner: string, page: number): void {
    this.view.m_owner.selectedIndex = page;
    this.ownName = owner;
    this.showName();
  }

  private showName(): void {
    const task = MainTaskManager.ins();
    // The boss of the main task belongs to the player's scripted rival until the server names an owner.
    const owner = this.ownName || (task.isWorldBossMap() ? task.OwnerName : '');
    this.nameText.show(
      owner
        ? `<font color='#EEAA00'>${this.monsterName}</font><font color='#DDCCAA'>(归属：${escapeMarkup(owner)})</font>`
        : this.monsterName,
    );
  }

  /** The shield that the player's set doesn't break; 0 for none. */
  private get shield(): number {
    const [shield = 0] = this.boss.cfg?.shield ?? [];
    return YaoShuangEquipModel.ins().breaks(shield) ? 0 : shield;
  }

  private showBanner(): void {
    const { m_banner } = this.view;
    m_banner.visible = this.shield > 0;
    m_banner.m_num.text = `${this.shield}`;
  }

  private buffUpData(): void {
    const { info } = BaseSceneManager.assets.getAvatarFight(this.boss.id) ?? {};
    const shown = (info?.buffList ?? []).filter(([id]) => ConfigData.ins().Buff[id]?.display);
    const { shield } = this;
    if (shield > 0) shown.push([SHIELD_BUFFS + shield, -1, 0]);
    this.buffList = this.boss.buffList = shown;
    this.view.m_list.numItems = shown.length;
  }

  private showDrops(): void {
    if (!BossBloodModel.ins().showsDrops(this.boss.entry)) return;
    this.drops.open(this.awardArr);
  }

  private showExecution(id: number): void {
    if (id !== this.monsterid) this.execution.clear();
    else if (!this.execution.isPlaying) this.execution.play(EXECUTION);
  }
}
