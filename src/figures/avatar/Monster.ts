import { ConfigData, type Table } from '../../core/ConfigData';
import type { DropPreview } from '../../core/events/operationEvents';
import { AnimaType, MovieUIType, StateInputType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { UI_BossDropList, UI_MonsterHPBar } from '../../gen/Common1';
import { SettingModel } from '../../model/settings/SettingModel';
import type { BossDropList } from '../bars/BossDropList';
import type { HeadBar } from '../bars/HeadBar';
import type { MonsterHeadBar } from '../bars/MonsterHeadBar';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarFilters } from '../parts/AvatarFilters';
import { ImageSprite } from '../parts/ImageSprite';
import type { SceneMonsterPro } from '../records';
import { BrandedShield } from './BrandedShield';
import { bodyTop } from './bodyHeight';
import { SceneAvatar } from './SceneAvatar';
import { SceneFightAvatar } from './SceneFightAvatar';
import type { StateInput } from './StateInput';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CreatureSpawns: Table<{ entry: number; title?: number }>;
  }
}

/** Upper end of the head, in pixels from the feet, for monsters whose height isn't in the table. */
const USUAL_TOP = -110;
/** How long the health bar stays visible after a hit. */
const HURT_MS = 5000;
/** Id of the effect under the feet of some monsters. */
const FOOT_EFFECT = 100;
/** Id of the ring under the own player's target. */
const RING = 112;
/** Beasts that the player can hide in the settings when other players have summoned them. */
const BEASTS = [4019, 4135];
/** The demon gods are drawn larger than their sheets. */
const DEMON_GODS = { first: 37_000, last: 37_003, scale: 1.2 };
const isYaoBoss = (entry: number) => entry >= DEMON_GODS.first && entry <= DEMON_GODS.last;
/** Whether the head bar stays visible when the pointer leaves the boss. `type` is the class of the boss. */
const isGreatBoss = (type: number) => type >= 2 && type <= 14;

/** Pixels between the upper edge of the head bar and the lower edge of the title. The bar's upper part is empty. */
const TITLE_BOTTOM = 25;
/** Pixels between the upper edge of the head bar and the mark against instant kills. */
const MARK_TOP = 10;
/** Pixels between the upper edge of the head bar and the middle of the list of drops. */
const DROPS_GAP = 20;
/**
 * Pixels between the upper edges of the head bar and of the list of drops, for a boss with a mark against
 * instant kills. The mark lies between them.
 */
const DROPS_GAP_WITH_MARK = 50;

/** Ids of the kinds of monsters that have a title, cached for each loaded table. */
const titledEntries = new WeakMap<object, Set<number>>();

/** Whether a kind of monster has a title over its head. The long table is read only once. */
function checkBossHaveTitle(entry: number): boolean {
  const { CreatureSpawns } = ConfigData.ins();
  let entries = titledEntries.get(CreatureSpawns);
  if (!entries) {
    const rows = Object.values(CreatureSpawns).filter(({ title = 0 }) => title > 0);
    entries = new Set(rows.map((row) => row.entry));
    titledEntries.set(CreatureSpawns, entries);
  }
  return entries.has(entry);
}

/** The figure of a monster, of a boss, or of a beast that a player has summoned. */
export class Monster extends SceneFightAvatar {
  declare info: SceneMonsterPro | null;
  declare protected bar: MonsterHeadBar | null;
  /** Whether the monster is the own player's target. */
  isLocked = false;

  /** The mark that says that a boss can't be killed instantly by a skill. */
  private antiDecapitationImgTitle: ImageSprite | null = null;
  private bossDropList: BossDropList | null = null;
  private footEff: UIMovie | null = null;
  private readonly shield = new BrandedShield(this);
  /** Whether the monster was hit in the last seconds. */
  private hurted = false;

  constructor() {
    super(AnimaType.Monster);
    this.showHpAndName();
  }

  override setInfo(record: SceneMonsterPro): void {
    this.top = bodyTop(record.clothtid, USUAL_TOP);
    this.showHpAndName(true);
    super.setInfo(record);
    this.setSkillState(record.moveState);
    const { showCallMonster, showMonsterName } = SettingModel.ins().data;
    this.onSettingOne('showCallMonster', showCallMonster);
    this.onSettingOne('showMonsterName', showMonsterName);
    this.checkDisplayShow();
    this.scale.set(isYaoBoss(record.entry) ? DEMON_GODS.scale : 1);
    this.bar?.init(record.cfg);
  }

  /** A hit doesn't stun summoned beasts. */
  override playState(request: StateInput): void {
    if (request.type === StateInputType.stuck && this.info?.ownerId) request.recycle();
    else super.playState(request);
  }

  override updateState(state: number): void {
    super.updateState(state);
    this.showHpAndName(!this.isDead());
    if (this.isDead()) this.removeShieldEff();
  }

  override onSettingOne(key: string, value: unknown): void {
    const { info } = this;
    if (key === 'showMonsterName') this.updateHpSetting();
    else if (key === 'showCallMonster' && info?.ownerId && !info.isMine && BEASTS.includes(info.entry))
      this.mainBody.visible = value === true;
  }

  /** Shows the effects that belong to the monster's kind. */
  checkDisplayShow(): void {
    if (this.info?.cfg?.atlasId) this.showFootEff(true);
    this.checkShield(true);
  }

  showFootEff(on: boolean): void {
    if (!on) {
      this.footEff?.recycle();
      this.footEff = null;
      return;
    }
    this.footEff ??= PoolAnimation.createUIMovie();
    this.addChildAt(this.footEff, 0);
    this.footEff.play(FOOT_EFFECT, MovieUIType.SceneEff, true);
  }

  /** Shows the branded shield as it is now, or removes it. */
  checkShield(on: boolean): void {
    if (on) this.shield.update();
    else this.removeShieldEff();
  }

  removeShieldEff(): void {
    this.shield.remove();
  }

  override updateTitle(): void {
    const entry = this.info?.entry ?? 0;
    if (!checkBossHaveTitle(entry)) return;
    this.imgTitle ??= this.addChild(new ImageSprite());
    this.imgTitle.load(ResUrl.getMonTitleUrl(entry), (image) => {
      image.x = Math.floor(-image.width / 2);
      this.updateTopPos();
    });
  }

  /** Places everything above the head. From bottom to top: the head bar, the title, and the list of drops. */
  override onUpdateTopPos(): void {
    this.placeTitle(TITLE_BOTTOM);
    this.checkBosdDropListTopPos();
    this.checkShowAntiDecapitation();
  }

  /** Shows the mark against instant kills if the boss has it. */
  checkShowAntiDecapitation(): void {
    if (!this.info?.cfg?.antiZhanshaShow) return;
    this.antiDecapitationImgTitle ??= this.addChild(new ImageSprite());
    this.antiDecapitationImgTitle.load(ResUrl.getMOonDecapitationTitleUrl(), (image) => {
      image.x = Math.floor(-image.width / 2);
      this.onUpdateAntiDecapitationPos();
    });
  }

  onUpdateAntiDecapitationPos(): void {
    const { antiDecapitationImgTitle: mark, imgTitle, bossDropList } = this;
    if (!mark) return;
    if (this.hasTitle(imgTitle)) {
      this.placeTitle(MARK_TOP);
      mark.y = imgTitle.y + imgTitle.height;
      this.checkBosdDropListTopPos();
    } else if (bossDropList) {
      bossDropList.y = this.barTop() - DROPS_GAP_WITH_MARK;
      mark.y = bossDropList.y + bossDropList.height;
    } else {
      mark.y = this.barTop() + MARK_TOP;
    }
  }

  showBossDropList(items: readonly DropPreview[]): void {
    this.bossDropList ??= this.createBossDrop();
    if (!this.bossDropList) return;
    this.addChild(this.bossDropList);
    this.bossDropList.setData(items);
    this.checkBosdDropListTopPos();
  }

  checkBosdDropListTopPos(): void {
    const { bossDropList: row, imgTitle } = this;
    if (!row) return;
    row.x = Math.floor(-row.width / 2);
    if (this.hasTitle(imgTitle)) row.y = imgTitle.y - row.height;
    else row.y = this.barTop() - DROPS_GAP - row.height / 2;
  }

  private createBossDrop(): BossDropList | null {
    const row = UI_BossDropList.createInstance();
    row?.init();
    if (row) row.y = this.getTopY() - row.height;
    return row;
  }

  /** Places the title. `bottom` is the distance between its lower edge and the upper edge of the head bar. */
  private placeTitle(bottom: number): void {
    const { imgTitle } = this;
    if (this.hasTitle(imgTitle)) imgTitle.y = this.barTop() + bottom - imgTitle.height;
  }

  /** Whether the picture of the title has loaded. */
  private hasTitle(image: ImageSprite | null): image is ImageSprite {
    return image !== null && image.height > 1;
  }

  private barTop(): number {
    return this.isShowHpAndName && this.bar ? this.bar.y : this.getTopY();
  }

  /** The monster was hit: shows its health for a while. */
  setHurted(): void {
    this.hurted = true;
    TimerManager.once(HURT_MS, this, this.hideHealth);
    this.bar?.setHpVis(true);
  }

  /**
   * Shows the name of the target, or of all monsters if the player has set that. Shows the health only after
   * a hit.
   */
  checkHeadBarShow(): void {
    if (!this.info) return;
    this.bar?.setNameVis(this.isLocked || SettingModel.ins().data.showMonsterName);
    this.bar?.setHpVis(this.hurted);
  }

  showHeadBar(): void {
    this.bar?.setNameVis(true);
    this.bar?.setHpVis(true);
  }

  updateHpSetting(): void {
    if (!this.isLocked) this.checkHeadBarShow();
  }

  private hideHealth(): void {
    this.hurted = false;
    this.bar?.setHpVis(false);
  }

  override mouseOver(): void {
    if (this.isLockedTarget()) return;
    this.parts.filters = AvatarFilters.FILTER_LIGHT_WHITE;
    this.showHeadBar();
  }

  override mouseOut(): void {
    super.mouseOut();
    this.updateMouseOutHp();
  }

  updateMouseOutHp(): void {
    if (!isGreatBoss(this.info?.bosstype ?? 0)) this.checkHeadBarShow();
  }

  override setBeLocked(on: boolean): void {
    this.isLocked = on;
    if (on && this.info) {
      this.showRing(RING);
      this.checkHeadBarShow();
      this.parts.filters = AvatarFilters.FILTER_LIGHT_WHITE;
    } else if (!on && this.isLockedTarget()) {
      SceneAvatar.lockEff.removeSelf();
      super.mouseOut();
    }
  }

  override recycle(): void {
    this.hurted = false;
    this.showFootEff(false);
    this.imgTitle?.clear();
    this.antiDecapitationImgTitle?.clear();
    this.bossDropList?.dispose();
    this.bossDropList = null;
    this.bar?.setHpVis(false);
    this.removeShieldEff();
    super.recycle();
  }

  protected override createHeadBar(): HeadBar | null {
    const bar = this.createBar(UI_MonsterHPBar.URL);
    bar?.setHpTextVis(false);
    return bar;
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    Monster: Monster;
  }
}

PoolAnimation.register('Monster', Monster);
