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

/** The one title that shows while everybody is disguised. */
const MATCH_TITLE = 302;
const RING = 111;
const RING_OF_ENEMY = 112;
const LOGO_WIDTH = 30;
/** The shape that some buffs give. */
const OTHER_SHAPE = 80_000;

const settings = () => SettingModel.ins().data;

/** A player on the map, with all that it wears, rides and is followed by. */
export class ScenePlayer extends SceneFightAvatar {
  declare info: ScenePlayerPro | null;
  declare protected bar: PlayerHeadBar | null;

  private readonly title = new PlayerTitle();
  private readonly ghosts = new SoulGhosts(this.mainBody);
  private readonly mount = new PlayerMount(this.mainBody, () => around.showsMounting(this));
  private wardribeEff: UIMovie | null = null;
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

  /** A rider sits still while its record says that it walks, so that its mount does. */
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
    const goesOn = repeat && !mustPlay && type === info.actionValue && direction === info.dir;
    if (isRiding && goesOn && this.mount.isShown) return false;
    const turns = direction !== -1 && direction !== info.dir;
    const isStrike = type === StateInputType.attack || type === StateInputType.magic;
    parts.speed = isStrike ? (info.speedAtt ?? 0) : GConst.defPlayerSpeed;
    const shown = isRiding ? StateInputType.idle : type;
    const plays = super.playAction(shown, direction, repeat, callback, mustPlay);
    info.actionValue = type;
    if (plays) {
      this.showMount(isRiding);
      this.setHat();
      if (turns) this.setGhost();
      this.updateMorphology();
    } else if (!isRiding || !this.mount.isShown) {
      this.showMount(isRiding);
    }
    return plays;
  }

  override setAvatar(): void {
    if (this.info?.isPlayer && this.info.clothtid >= 0) super.setAvatar();
  }

  /** It moves with the figure; a mount brings its own. */
  override setShadow(): void {
    const { info } = this;
    const key = info && !info.mount && `shadow/${info.getShadowUrl()}`;
    this.showPart(PartEnum.SHADOW, key && AvatarResUtil.ins().getClothJsonUrl(key, RenderType.player));
  }

  onDead(): void {
    this.updateState(1);
  }

  // Title

  override updateTitle(): void {
    const { titleId = 0 } = this.info ?? {};
    const isKnown = !this.isDisguised() || titleId === MATCH_TITLE;
    const isWanted = isKnown && titleId > 0 && !isFlagFightMode();
    if (isWanted && (this.isMe() || settings().showTitle)) this.title.show(titleId, this.bar?.m_titlePos);
    else this.title.hide();
  }

  /** Titles stand in the head bar, which is placed already. */
  override onUpdateTopPos(): void {}

  upTitle(id: number): void {
    if (!this.info) return;
    this.info.titleId = id;
    this.updateTitle();
  }

  // Mount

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
    const moves = current === StateInputType.walk || current === StateInputType.run;
    this.mount.show(info.mount, info.dir, moves ? current : StateInputType.idle);
  }

  /** The mount has changed, or may be ridden again: the player goes on with what it does, but on something else. */
  setMount(): void {
    const { info } = this;
    if (!info) return;
    const isRiding = this.canRide();
    const { actionValue: action } = info;
    // Whoever stands looks the same on a mount.
    if (action === StateInputType.walk || action === StateInputType.run) {
      this.showAction(isRiding ? StateInputType.idle : action);
      info.actionValue = action;
      this.updateMorphology();
    }
    this.showMount(isRiding);
    this.setShadow();
  }

  // The ghosts of a soul card

  setGhost(): void {
    const { info } = this;
    const isHidden = this.isDisguised() || isFlagFightMode();
    const isWanted = this.isMe() || settings().showOtherDragon;
    if (isHidden || !isWanted || !info || info.cardid <= 0 || this.isDead()) {
      this.removeGost();
      return;
    }
    this.ghosts.updateEffZOrder(info);
  }

  removeGost(): void {
    this.ghosts.remove();
  }

  // What else is worn

  showWardrobeEff(on: boolean): void {
    const { info } = this;
    const isWanted = this.isMe() || settings().showOtherDragon;
    if (!on || !info || info.dragonid <= 0 || !isWanted || isFlagFightMode()) {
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

  updateMorphology(): void {
    const { info } = this;
    const urls = AvatarResUtil.ins();
    const action = this.canRide() ? StateInputType.idle : (info?.actionValue ?? StateInputType.idle);
    const key =
      this.hasMorphologyAV &&
      info &&
      `${OTHER_SHAPE}/${urls.getClothFileNameInScene(OTHER_SHAPE, action, info.dir)}`;
    this.showPart(PartEnum.OTHER, key && urls.getClothJsonUrl(key, RenderType.player));
  }

  // Head bar

  updateNeigong(inner: number, most: number): void {
    const { info, bar } = this;
    if (info) Object.assign(info, { mp1: inner, maxmp1: most });
    bar?.setNgVis();
    bar?.updateNg();
  }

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

  updateMergeJob(job: number, merged: number): void {
    this.bar?.updateMergeJob(job, merged);
  }

  showVip(): void {
    const level = this.isDisguised() ? 0 : (this.info?.viplevel ?? 0);
    this.showIcon('m_ldVip', level > 0 && ResUrl.getUiImageUrl(`clip_V${level}`, 'main'));
  }

  /** The membership that a publisher gives. */
  showSarDoLogo(level: number): void {
    const own = this.isMe() ? RoleModel.ins().info.sardo : level;
    if (this.bar) this.bar.m_hpbar.m_c1.selectedIndex = this.isMe() ? 1 : 0;
    const isShown = own !== 0 && !this.isDisguised();
    this.showIcon('m_sardologo', isShown && ResUrl.getUiImageUrl('sardo_logo', 'plat'));
  }

  private showIcon(name: 'm_ldVip' | 'm_sardologo', url: string | false): void {
    const icon = this.bar?.[name];
    if (!icon) return;
    icon.visible = url !== false;
    icon.width = url ? LOGO_WIDTH : 0;
    if (url) icon.url = url;
  }

  // Seen, pointed at, locked

  /** Hides others as the player wishes; their names stay. */
  showBySet(): void {
    const { showAllPlayer, showMyFaction, showflagFightOtherTeam } = settings();
    const isFlagFight = isFlagFightMode();
    const isFromHere = this.info?.serverId === GConst.loginParams.server_id;
    let isShown = showAllPlayer;
    if (this.isOfMyGuild() && isFromHere && !isFlagFight) isShown = showMyFaction;
    const isOfMyTeam = this.info?.flagteam === around.flagTeam();
    if (isFlagFight && showflagFightOtherTeam && isOfMyTeam) isShown = false;
    this.mainBody.visible = isShown;
    if (this.wardribeEff) this.wardribeEff.visible = isShown;
  }

  /** The figure and its head bar; what flies around it stays. */
  hideBody(on: boolean): void {
    this.parts.visible = !on;
    if (this.bar) this.bar.visible = !on;
  }

  override mouseOver(): void {
    if (!this.isMe() && !this.isLockedTarget()) this.parts.filters = AvatarFilters.FILTER_LIGHT_WHITE;
  }

  override setBeLocked(on: boolean): void {
    if (on && this.info) {
      const ring = SceneAvatar.lockEff;
      ring.moveTo();
      this.addChildAt(ring, 0);
      const isEnemy = around.canAttack(this);
      ring.play(isEnemy ? RING_OF_ENEMY : RING, MovieUIType.SceneEff, true);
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
    return this.makeHeadBar(UI_RoleHPBar.URL);
  }

  /** Others are nobody in particular on the maps of matches. */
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
