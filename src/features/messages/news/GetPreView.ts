import { MovieUIType } from '../../../core/kinds';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView } from '../../../core/windows/BaseView';
import { Tween } from '../../../engine';
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { GetPreViewBinder, UI_PreView } from '../../../gen/GetPreView';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { PetModel } from '../../../model/companion/PetModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { ObjetManager } from '../../../world/ObjetManager';

/** Something new that the player gets: his first companion, a pet, or a card with a soul. */
export interface PreviewRecord {
  /** 11 for a card, 1 for the others. */
  type: number;
  /** Only for the companion: ids of the effects while it is coming, and when it has arrived. */
  effId1?: number;
  effId2?: number;
  /** Only for a pet: id of its look. */
  index?: number;
  /** Only for a card: its name, the look of the soul, and another look that appears for a moment before it. */
  name?: string;
  iconId?: number;
  changeId?: number;
  /** Called when the preview has closed. */
  then?: () => void;
}

export const FIRST_COMPANION: PreviewRecord = { type: 1, effId1: 51, effId2: 52 };

/** `type` of cards. */
const CARD = 11;
/** Vertical places of the figures inside their holder. */
const PET_Y = -60;
const CARD_Y = 50;

/** Seconds until the preview closes. The player can't close it himself. */
const SECONDS = 5;
/** Time until the companion arrives. */
const COMING_MS = 2000;
/** Distance in pixels between the effect's place in the layout and the point below it where the effect plays. */
const EFFECT_OFFSET = 160;

/** The first companion's place among the companions that fight, and its skill's place in the skill plan. */
const FIRST_PLACE = 1;
const FIRST_SLOT = 0;

/** Shows something new that the player gets. His first companion then fights beside him at once. */
export class GetPreView extends BaseView<UI_PreView> {
  private record: PreviewRecord | null = null;
  private secondsLeft = 0;
  private movie: UIMovie | null = null;
  private figure: UIAvatar | null = null;

  /** `onClosed` is called after each preview, also if the window couldn't be loaded. */
  constructor(private readonly onClosed: () => void) {
    super(UI_PreView);
    this.modal = true;
    this.isEsc = false;
    this.center(true);
    GetPreViewBinder.bindAll();
  }

  upData(record: PreviewRecord): void {
    this.record = record;
    if (this.isShowing && this.view) this.showRecord();
  }

  override onShown(): void {
    this.showRecord();
  }

  override onHide(): void {
    const { record } = this;
    this.stop();
    this.record = null;
    if (record && isCompanion(record)) sendFirstCompanionToFight();
    record?.then?.();
    this.onClosed();
  }

  protected override onLoadFailed(): void {
    super.onLoadFailed();
    this.onClosed();
  }

  private showRecord(): void {
    const { record, view } = this;
    if (!record) return;
    this.stop();
    this.secondsLeft = SECONDS;
    view.m_timestxt.text = `${this.secondsLeft}秒`;
    TimerManager.loop(1000, this, this.countDown);
    view.m_proBar.visible = true;
    view.m_titleloader.visible = true;
    view.m_type.selectedIndex = isCompanion(record) ? 1 : 0;
    view.m_des.text = '';
    if (isCompanion(record)) this.showCompanion(record);
    else this.showFigure(record);
  }

  /** Shows a pet or the soul of a card. */
  private showFigure({ type, name = '', index = 0, iconId = 0, changeId = 0 }: PreviewRecord): void {
    const { view } = this;
    const figure = view.m_avacom.addChild(PoolAnimation.createUIAvatar());
    this.figure = figure;
    if (type === CARD) {
      view.m_des.text = name;
      figure.setGhostId(iconId, changeId);
      figure.y = CARD_Y;
    } else {
      view.m_des.text = PetModel.ins().getPetName(index);
      figure.setClothId(index, MovieUIType.PetUI);
      figure.y = PET_Y;
    }
  }

  /** Shows how the companion is coming, with a progress bar. */
  private showCompanion({ effId1 = 0 }: PreviewRecord): void {
    const { view } = this;
    const { m_boxprogress: bar } = view.m_proBar;
    const movie = PoolAnimation.createUIMovie();
    this.movie = movie;
    // Above the background, but below the texts.
    view.addChildAt(movie, view.getChildIndex(view.m_avacom));
    movie.moveTo(view.m_effPos.x, view.m_effPos.y + EFFECT_OFFSET);
    movie.play(effId1, MovieUIType.EffUI, true);
    bar.max = 100;
    bar.value = 0;
    bar.tweenValue(100, COMING_MS);
    TimerManager.once(COMING_MS, this, this.showArrival);
  }

  private showArrival(): void {
    const { view, movie } = this;
    view.m_proBar.visible = false;
    view.m_titleloader.visible = false;
    movie?.play(this.record?.effId2 ?? 0, MovieUIType.EffUI);
  }

  private countDown(turns = 1): void {
    this.secondsLeft -= turns;
    if (this.secondsLeft > 0) this.view.m_timestxt.text = `${this.secondsLeft}秒`;
    else this.hideImmediately();
  }

  private stop(): void {
    TimerManager.clear(this, this.countDown);
    TimerManager.clear(this, this.showArrival);
    if (this.view) Tween.kill(this.view.m_proBar.m_boxprogress);
    this.movie?.recycle();
    this.movie = null;
    this.figure?.recycle();
    this.figure = null;
  }
}

/** Pets have the same type, but no effects. */
const isCompanion = ({ type, effId1 }: PreviewRecord) =>
  type === FIRST_COMPANION.type && effId1 !== undefined;

function sendFirstCompanionToFight(): void {
  const hero = HeroModel.ins().getFirstHero();
  if (!hero) return;
  ObjetManager.ins().firtHeroPos = true;
  HeroService.ins().onReqShangZheng(FIRST_PLACE, hero.id);
  const { plans } = SkillModel.ins();
  plans.clearHeroSkillByType(plans.currUseSkillPlan, hero.skillId);
  plans.saveHeroSkillSet(plans.currUseSkillPlan, FIRST_SLOT, hero.skillId);
}
