import { ConfigData, type Table } from '../../core/ConfigData';
import type { DropPreview } from '../../core/events/operationEvents';
import { AnimaType, MovieUIType, StateInputType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import { serverNow } from '../../core/serverDate';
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
import { bodyTop } from './bodyHeight';
import { SceneAvatar } from './SceneAvatar';
import { SceneFightAvatar } from './SceneFightAvatar';
import type { StateInput } from './StateInput';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CreatureSpawns: Table<{ entry: number; title?: number }>;
  }
}

const USUAL_TOP = -110;
const HURT_MS = 5000;
const FOOT_EFFECT = 100;
const RING = 112;
const SHIELD_DEPTH = 3;
/** Summoned beasts that the player may hide when they are others'. */
const BEASTS = [4019, 4135];
const DEMON_GODS = { first: 37_000, last: 37_003, scale: 1.2 };
const isYaoBoss = (entry: number) => entry >= DEMON_GODS.first && entry <= DEMON_GODS.last;
/** Bosses whose bar stays when the pointer leaves them. */
const isGreatBoss = (type: number) => type >= 2 && type <= 14;

/** Where titles and marks end, below the top of the head bar: its upper part is empty. */
const TITLE_BOTTOM = 25;
const MARK_TOP = 10;

const titledEntries = new WeakMap<object, Set<number>>();

/** Bosses that have a title picture; the table is long and asked for everyone who comes. */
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

/** Which of a branded shield's effects plays when. */
enum Shield {
  restored = 0,
  standing = 1,
  broken = 2,
}

/** A monster, a boss, or a beast that somebody has summoned. */
export class Monster extends SceneFightAvatar {
  declare info: SceneMonsterPro | null;
  declare protected bar: MonsterHeadBar | null;
  isLocked = false;

  private antiDecapitationImgTitle: ImageSprite | null = null;
  private bossDropList: BossDropList | null = null;
  private footEff: UIMovie | null = null;
  private shieldEff: UIMovie | null = null;
  private isYaoshuangOver = false;
  /** Recovery time that the shield's last change was shown for. */
  private lasPoTimes = 0;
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

  /** Summoned ones are never stunned by a hit. */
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

  // The branded shield

  /** Shows the shield as it stands now: broken until its recovery time, restored at it, standing after it. */
  checkShield(on: boolean): void {
    const { yaoShuangDunId = 0, yaoShuangDunTime: recovers = 0 } = this.info ?? {};
    const effects = yaoShuangDunId > 0 ? ConfigData.ins().Rimeglowsuit[yaoShuangDunId]?.eff : undefined;
    if (!on || !effects || this.isDead()) {
      this.removeShieldEff();
      return;
    }
    const left = recovers - serverNow();
    if (left > 0) {
      TimerManager.once(left * 1000, this, this.checkShield, [true]);
      if (!this.shieldEff?.parent || this.isYaoshuangOver) return;
      this.isYaoshuangOver = true;
      this.lasPoTimes = recovers;
      this.playShield(effects[Shield.broken], this.onShieldPlayOver);
      return;
    }
    TimerManager.clear(this, this.checkShield);
    if (left === 0 && this.lasPoTimes !== recovers) {
      this.lasPoTimes = recovers;
      this.playShield(effects[Shield.restored], this.onShieldOver);
    } else {
      this.playShield(effects[Shield.standing]);
    }
  }

  removeShieldEff(): void {
    this.lasPoTimes = -1;
    this.isYaoshuangOver = false;
    TimerManager.clear(this, this.checkShield);
    this.shieldEff?.recycle();
    this.shieldEff = null;
  }

  private playShield(effect: number, onEnd?: () => void): void {
    this.shieldEff ??= PoolAnimation.createUIMovie();
    if (!this.shieldEff.parent) this.addChildAt(this.shieldEff, Math.min(SHIELD_DEPTH, this.children.length));
    this.shieldEff.play(effect, MovieUIType.SceneEff, !onEnd, onEnd);
  }

  private readonly onShieldPlayOver = () => {
    this.isYaoshuangOver = false;
  };

  /** A played effect leaves the figure first; then the next one stands. */
  private readonly onShieldOver = () => TimerManager.callLater(this, this.checkShield, [true]);

  // Titles and the drops that may be had

  override updateTitle(): void {
    const { entry = 0 } = this.info ?? {};
    if (!checkBossHaveTitle(entry)) return;
    this.imgTitle ??= this.addChild(new ImageSprite());
    this.imgTitle.load(ResUrl.getMonTitleUrl(entry), (image) => {
      image.x = Math.floor(-image.width / 2);
      this.updateTopPos();
    });
  }

  /** From the head up: the bar, the title, the mark and the drops. */
  override onUpdateTopPos(): void {
    this.placeTitle(TITLE_BOTTOM);
    this.checkBosdDropListTopPos();
    this.checkShowAntiDecapitation();
  }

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
      bossDropList.y = this.barTop() - 50;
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
    row.y = this.hasTitle(imgTitle) ? imgTitle.y - row.height : this.barTop() - 20 - row.height / 2;
  }

  private createBossDrop(): BossDropList | null {
    const row = UI_BossDropList.createInstance() as BossDropList | null;
    row?.init();
    if (row) row.y = this.getTopY() - row.height;
    return row;
  }

  private placeTitle(bottom: number): void {
    const { imgTitle } = this;
    if (this.hasTitle(imgTitle)) imgTitle.y = this.barTop() + bottom - imgTitle.height;
  }

  private hasTitle(image: ImageSprite | null): image is ImageSprite {
    return image !== null && image.height > 1;
  }

  private barTop(): number {
    return this.isShowHpAndName && this.bar ? this.bar.y : this.getTopY();
  }

  // The head bar shows when it matters

  setHurted(): void {
    this.hurted = true;
    TimerManager.once(HURT_MS, this, this.onHurted);
    this.bar?.setHpVis(true);
  }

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

  private onHurted(): void {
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
      const ring = SceneAvatar.lockEff;
      ring.moveTo();
      this.addChildAt(ring, 0);
      ring.play(RING, MovieUIType.SceneEff, true);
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
    const bar = this.makeHeadBar(UI_MonsterHPBar.URL);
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
