import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { AnimaType, RenderType, StateInputType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { UI_HeroHPBar } from '../../gen/Common1';
import { HeroModel } from '../../model/companion/HeroModel';
import { around } from '../around';
import type { HeadBar } from '../bars/HeadBar';
import type { HeroHeadBar } from '../bars/HeroHeadBar';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { PartEnum } from '../parts/AvatarParts';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import type { SSceneHeroVO } from '../records';
import { bodyTop } from './bodyHeight';
import { type ActionFuncs, SceneAvatar } from './SceneAvatar';
import { StateInput } from './StateInput';

/** Upper end of the head for a look without a height of its own, in pixels from the feet. */
const USUAL_TOP = -100;
const TEN_THOUSANDTHS = 10_000;
/** Colours of the name by quality. All other qualities are blue. */
const QUALITY_COLOURS: Record<number, string> = { 2: ColorConst.UI_ZI, 3: ColorConst.UI_CHENG };

/** The figure of a companion that a player has summoned. */
export class SceneHero extends SceneAvatar {
  declare info: SSceneHeroVO | null;
  declare protected bar: HeroHeadBar | null;
  /** The effect that plays when the companion appears. */
  private createEff: UIMovie | null = null;

  constructor() {
    super(AnimaType.SceneHero);
    // Don't count who uses the sprite sheet: companions are few, and always near the player.
    this.parts.body.recycleRes = false;
    this.showHpAndName();
  }

  override setInfo(record: SSceneHeroVO): void {
    this.top = record.clothtid ? bodyTop(record.clothtid, USUAL_TOP) : 0;
    super.setInfo(record);
    const { bar } = this;
    if (!bar) return;
    const row = ConfigData.ins().HeroInfo[record.heroEnId];
    bar.m_c2.selectedIndex = row?.quality ?? 0;
    bar.showStars(row ? Math.min(record.heroStar, row.maxStar) + 1 : 0);
    if (row) this.setNameColor(QUALITY_COLOURS[row.quality] ?? ColorConst.UI_LAN);
  }

  override playAction(
    type = StateInputType.idle,
    direction: number = -1,
    repeat = true,
    callback: (() => void) | null = null,
    mustPlay = false,
  ): boolean {
    if (!super.playAction(type, direction, repeat, callback, mustPlay)) return false;
    this.setWeapon();
    const isAttack = type === StateInputType.attack || type === StateInputType.magic;
    const attackSpeed = 1 + (this.info?.attackSpeed ?? 0) / TEN_THOUSANDTHS;
    this.parts.speed = isAttack ? attackSpeed : GConst.defPlayerSpeed;
    return true;
  }

  override setAvatar(): void {
    if (this.info && this.info.clothtid > 0) super.setAvatar();
  }

  setWeapon(): void {
    const { info } = this;
    const key = info && info.swordid > 0 && `${info.swordid}/${info.getWeaponResNameInScene()}`;
    this.showPart(PartEnum.WEAPON, key && AvatarResUtil.ins().getWeaponJsonUrl(key, RenderType.weapon));
  }

  override updateState(state: number): void {
    super.updateState(state);
    this.showHpAndName(!this.isDead());
  }

  /** Plays the effect of a companion that the own player has just summoned. */
  playCreateEff(): void {
    const heroEnId = this.info?.heroEnId ?? 0;
    const row = ConfigData.ins().HeroInfo[heroEnId];
    if (!row || HeroModel.ins().zhenEffHeroId !== heroEnId) return;
    HeroModel.ins().zhenEffHeroId = 0;
    this.createEff ??= PoolAnimation.createUIMovie();
    this.addChild(this.createEff);
    this.createEff.playUrl(ResUrl.getSceneHeroEff(row.loginEffect ?? 0));
  }

  /** Removes the companion after a time. Used for companions that appear only to show a skill. */
  removeDelay(milliseconds: number): void {
    TimerManager.once(milliseconds, this, this.leave);
  }

  override reset(): void {
    this.createEff?.recycle();
    this.createEff = null;
    super.reset();
  }

  private leave(): void {
    around.remove(this);
  }

  protected override createHeadBar(): HeadBar | null {
    return this.createBar(UI_HeroHPBar.URL);
  }

  protected override setActOverCall(): ActionFuncs {
    const stand = () => this.handState(StateInput.create());
    // After an attack the companion stands still.
    return { [StateInputType.attack]: stand, [StateInputType.magic]: stand };
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    SceneHero: SceneHero;
  }
}

PoolAnimation.register('SceneHero', SceneHero);
