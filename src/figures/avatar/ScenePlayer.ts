import { GConst } from '../../core/GConst';
import { AnimaType, MovieUIType, RenderType, StateInputType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import { UI_RoleHPBar } from '../../gen/Common1';
import { isFlagFightMode } from '../../model/map/mapKinds';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import type { BuffRow } from '../../model/skill/buffRows';
import { around } from '../around';
import type { HeadBar } from '../bars/HeadBar';
import type { PlayerHeadBar } from '../bars/PlayerHeadBar';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarFilters } from '../parts/AvatarFilters';
import { PartEnum } from '../parts/AvatarParts';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import type { ScenePlayerPro } from '../records';
import { PlayerMount } from './PlayerMount';
import { PlayerTitle } from './PlayerTitle';
import { SceneAvatar } from './SceneAvatar';
import { SceneFightAvatar } from './SceneFightAvatar';
import { SoulGhosts } from './SoulGhosts';

/** The only title that is shown while players are disguised. */
const MATCH_TITLE = 302;
/** Id of the ring under the own player's target. */
const RING = 111;
/** Id of the ring under a target that the own player may attack. */
const RING_OF_ENEMY = 112;
/** Width of the icons next to the name, in pixels. */
const LOGO_WIDTH = 30;
/** Look of the other shape that some buffs give a player. */
const OTHER_SHAPE = 80_000;

const settings = () => SettingModel.ins().data;

/** A player on the map. Shows his equipment, title, mount and ghosts, too. */
export class ScenePlayer extends SceneFightAvatar {
  declare info: ScenePlayerPro | null;
  declare protected bar: PlayerHeadBar | null;

  private readonly title = new PlayerTitle();
  private readonly ghosts = new SoulGhosts(this.mainBody);
  private readonly mount = new PlayerMount(this.mainBody, () => around.showsMounting(this));
  /** The effect that the player wears from the wardrobe. */
  private wardribeEff: UIMovie | null = null;
  /** Whether a buff gives the player another shape. */
  private hasMorphologyAV = false;

  constructor() {
    super(AnimaType.Player);
    this.showHpAndName();
  }

  override setInfo(record: ScenePlayerPro): void {
    super.setInfo(record);
    this.updateNeigong(record.mp1, record.maxmp1);
    this.upFaction(record.faction);
    this.updateMeritorious(record.meritorious ?? 0);
    this.setSkillState(record.moveState);
    this.showSarDoLogo(record.sardo ?? 0);
    this.updateMergeJob(record.job, record.job_blend);
    this.setMount();
  }

  override updateState(state: number): void {
    super.updateState(state);
    if (!this.isMe()) this.showBySet();
    if (this.isDead()) this.removeGost();
    else this.setGhost();
    this.showWardrobeEff(!this.isDead());
    this.showVip();
  }

  override onSettingOne(key: string, value: unknown): void {
    if (this.isMe()) return;
    if (key === 'showTitle') {
      this.updateTitle();
    } else if (key === 'showOtherDragon') {
      this.showWardrobeEff(value === true);
      this.setGhost();
    } else {
      this.showBySet();
    }
  }

  /** A rider sits still, but his data still says that he walks, so that the mount shows it. */
  override playAction(
    type = StateInputType.idle,
    direction: number = -1,
    repeat = true,
    callback: (() => void) | null = null,
    mustPlay = false,
  ): boolean {
    const { info, parts } = this;
    if (!info?.isPlayer || info.clothtid < 0) return false;
    const isRiding = this.canRide();
    const isGoingOn = repeat && !mustPlay && type === info.actionValue && direction === info.dir;
    if (isRiding && isGoingOn && this.mount.isShown) return false;
    const isTurning = direction !== -1 && direction !== info.dir;
    const isAttack = type === StateInputType.attack || type === StateInputType.magic;
    parts.speed = isAttack ? (info.speedAtt ?? 0) : GConst.defPlayerSpeed;
    const bodyAction = isRiding ? StateInputType.idle : type;
    const hasStarted = super.playAction(bodyAction, direction, repeat, callback, mustPlay);
    info.actionValue = type;
    if (hasStarted) {
      this.showMount(isRiding);
      this.setHat();
      if (isTurning) this.setGhost();
      this.updateMorphology();
    } else if (!isRiding || !this.mount.isShown) {
      this.showMount(isRiding);
    }
    return hasStarted;
  }

  override setAvatar(): void {
    if (this.info?.isPlayer && this.info.clothtid >= 0) super.setAvatar();
  }

  /** Shows the shadow of the present action. On a mount there is none, because the mount has its own. */
  override setShadow(): void {
    const { info } = this;
    const key = info && !info.mount && `shadow/${info.getShadowUrl()}`;
    this.showPart(PartEnum.SHADOW, key && AvatarResUtil.ins().getClothJsonUrl(key, RenderType.player));
  }

  onDead(): void {
    this.updateState(1);
  }

  override updateTitle(): void {
    const titleId = this.info?.titleId ?? 0;
    const hasTitle = titleId > 0 && !isFlagFightMode();
    const isAllowed = !this.isDisguised() || titleId === MATCH_TITLE;
    const isWanted = this.isMe() || settings().showTitle;
    if (hasTitle && isAllowed && isWanted) this.title.show(titleId, this.bar?.m_titlePos);
    else this.title.hide();
  }

  /** Does nothing: the title is part of the head bar, and moves with it. */
  override onUpdateTopPos(): void {}

  upTitle(id: number): void {
    if (!this.info) return;
    this.info.titleId = id;
    this.updateTitle();
  }

  /** Whether the player sits on his mount now. He gets off to attack. */
  canRide(): boolean {
    const { info, current } = this;
    const isBusy = current === StateInputType.attack || current === StateInputType.stuck;
    return Boolean(info?.mount) && !isBusy && around.canRideMount() && !this.isDead();
  }

  showMount(on: boolean): void {
    const { info, current } = this;
    if (!on || !info?.mount) {
      this.mount.hide();
      return;
    }
    const isWalking = current === StateInputType.walk || current === StateInputType.run;
    this.mount.show(info.mount, info.dir, isWalking ? current : StateInputType.idle);
  }

  /**
   * The player has another mount, or may ride again: shows him on it, or on foot, without interrupting his
   * move.
   */
  setMount(): void {
    const { info } = this;
    if (!info) return;
    const isRiding = this.canRide();
    const action = info.actionValue;
    // The body of a standing player is the same with and without a mount.
    if (action === StateInputType.walk || action === StateInputType.run) {
      this.showAction(isRiding ? StateInputType.idle : action);
      info.actionValue = action;
      this.updateMorphology();
    }
    this.showMount(isRiding);
    this.setShadow();
  }

  /** Shows the ghosts of the player's soul card, or removes them when they may not be shown. */
  setGhost(): void {
    const { info } = this;
    const hasGhosts = info !== null && info.cardid > 0 && !this.isDead();
    const isHidden = this.isDisguised() || isFlagFightMode();
    const isWanted = this.isMe() || settings().showOtherDragon;
    if (!hasGhosts || isHidden || !isWanted) {
      this.removeGost();
      return;
    }
    this.ghosts.updateEffZOrder(info);
  }

  removeGost(): void {
    this.ghosts.remove();
  }

  /** Shows or hides the effect that the player wears from the wardrobe. */
  showWardrobeEff(on: boolean): void {
    const { info } = this;
    const hasEffect = info !== null && info.dragonid > 0;
    const isWanted = this.isMe() || settings().showOtherDragon;
    if (!on || !hasEffect || !isWanted || isFlagFightMode()) {
      this.wardribeEff?.recycle();
      this.wardribeEff = null;
      return;
    }
    this.wardribeEff ??= PoolAnimation.createUIMovie();
    this.addChild(this.wardribeEff);
    this.wardribeEff.play(info.dragonid, MovieUIType.Showc, true);
    if (!this.isMe())
      this.wardribeEff.visible = this.isOfMyGuild() ? settings().showMyFaction : settings().showAllPlayer;
  }

  setHat(): void {
    const { info } = this;
    const key = info && info.hatid > 0 && `${info.hatid}/${info.getHatResNameInScene()}`;
    this.showPart(PartEnum.HAT, key && AvatarResUtil.ins().getHatidJsonUrl(key, RenderType.hat));
  }

  changeHat(id: number): void {
    if (this.info) this.info.hatid = id;
    this.setHat();
  }

  override showMorphologyAV(on: boolean, _row?: BuffRow): void {
    if (on === this.hasMorphologyAV) return;
    this.hasMorphologyAV = on;
    this.updateMorphology();
  }

  /** Shows the other shape in the player's action and direction, or hides it. */
  updateMorphology(): void {
    const { info } = this;
    if (!info || !this.hasMorphologyAV) {
      this.showPart(PartEnum.OTHER, null);
      return;
    }
    const urls = AvatarResUtil.ins();
    const action = this.canRide() ? StateInputType.idle : info.actionValue;
    const key = `${OTHER_SHAPE}/${urls.getClothFileNameInScene(OTHER_SHAPE, action, info.dir)}`;
    this.showPart(PartEnum.OTHER, urls.getClothJsonUrl(key, RenderType.player));
  }

  /** Stores the player's inner force and its maximum. */
  updateNeigong(force: number, maximum: number): void {
    const { info, bar } = this;
    if (info) {
      info.mp1 = force;
      info.maxmp1 = maximum;
    }
    bar?.setNgVis();
    bar?.updateNg();
  }

  /** Shows the name of the guild; nothing for an empty text. */
  upFaction(faction = ''): void {
    if (this.info) this.info.faction = faction;
    this.bar?.updateFaction(faction);
  }

  upBarMode(_mode: number): void {
    this.bar?.upBarMode();
  }

  updateMeritorious(medal: number): void {
    if (this.bar) this.bar.meritorious = medal;
  }

  /** Shows the icon for a player who has two jobs. */
  updateMergeJob(job: number, merged: number): void {
    this.bar?.updateMergeJob(job, merged);
  }

  /** Shows the icon of the VIP level. */
  showVip(): void {
    const level = this.isDisguised() ? 0 : (this.info?.viplevel ?? 0);
    this.showIcon('m_ldVip', level > 0 && ResUrl.getUiImageUrl(`clip_V${level}`, 'main'));
  }

  /** Shows the icon for members of a publisher's programme. */
  showSarDoLogo(level: number): void {
    const newestLevel = this.isMe() ? RoleModel.ins().info.sardo : level;
    // The own player's health bar looks different.
    if (this.bar) this.bar.m_hpbar.m_c1.selectedIndex = this.isMe() ? 1 : 0;
    const isShown = newestLevel !== 0 && !this.isDisguised();
    this.showIcon('m_sardologo', isShown && ResUrl.getUiImageUrl('sardo_logo', 'plat'));
  }

  /** Shows an icon in the head bar; `false` hides it. */
  private showIcon(name: 'm_ldVip' | 'm_sardologo', url: string | false): void {
    const icon = this.bar?.[name];
    if (!icon) return;
    icon.visible = url !== false;
    icon.width = url ? LOGO_WIDTH : 0;
    if (url) icon.url = url;
  }

  /** Shows or hides another player as the settings say. His name is always shown. */
  showBySet(): void {
    const isShown = this.isShownBySettings();
    this.mainBody.visible = isShown;
    if (this.wardribeEff) this.wardribeEff.visible = isShown;
  }

  private isShownBySettings(): boolean {
    const { showAllPlayer, showMyFaction, showflagFightOtherTeam } = settings();
    if (isFlagFightMode()) {
      const isOfMyTeam = this.info?.flagteam === around.flagTeam();
      const isHiddenMate = showflagFightOtherTeam && isOfMyTeam;
      return showAllPlayer && !isHiddenMate;
    }
    const isOfMyServer = this.info?.serverId === GConst.loginParams.server_id;
    return this.isOfMyGuild() && isOfMyServer ? showMyFaction : showAllPlayer;
  }

  /** Hides or shows the body and the head bar. Ghosts and other effects stay. */
  hideBody(on: boolean): void {
    this.parts.visible = !on;
    if (this.bar) this.bar.visible = !on;
  }

  override mouseOver(): void {
    if (!this.isMe() && !this.isLockedTarget()) this.parts.filters = AvatarFilters.FILTER_LIGHT_WHITE;
  }

  override setBeLocked(on: boolean): void {
    if (on && this.info) {
      this.showRing(around.canAttack(this) ? RING_OF_ENEMY : RING);
    } else if (!on && this.isLockedTarget()) {
      SceneAvatar.lockEff.removeSelf();
      this.mouseOut();
    }
  }

  override reset(): void {
    this.title.hide();
    this.showWardrobeEff(false);
    super.reset();
  }

  override recycle(): void {
    this.removeGost();
    this.mount.recycle();
    this.hideBody(false);
    this.showMorphologyAV(false);
    super.recycle();
  }

  protected override createHeadBar(): HeadBar | null {
    return this.createBar(UI_RoleHPBar.URL);
  }

  /** Whether the player is disguised, as all others are on the maps of matches. */
  private isDisguised(): boolean {
    return around.isMatchScene() && !this.isMe();
  }

  private isOfMyGuild(): boolean {
    const { guildid } = RoleModel.ins().info;
    return guildid !== 0 && guildid === this.info?.guildid;
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    ScenePlayer: ScenePlayer;
  }
}

PoolAnimation.register('ScenePlayer', ScenePlayer);
