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

/** What is revealed: the first companion by its effects, a pet by its look, a soul card by its figures. */
export interface PreviewRecord {
  type: number;
  effId1?: number;
  effId2?: number;
  /** A pet's look. */
  index?: number;
  /** The name of a card, its figure, and the one that comes and goes before it. */
  name?: string;
  iconId?: number;
  changeId?: number;
  /** What is to be told after it. */
  then?: () => void;
}

/** The first companion, with the effects of its coming and of its arrival. */
export const FIRST_COMPANION: PreviewRecord = { type: 1, effId1: 51, effId2: 52 };

const CARD = 11;
/** From the place of figures, so that they stand in the middle of the light. */
const PET_Y = -60;
const CARD_Y = 50;

const SECONDS = 5;
const CALL_MS = 2000;
const BELOW_ANCHOR = 160;
/** The companion's place in the formation, and its skill's among those of companions. */
const FIRST_PLACE = 1;
const FIRST_SLOT = 0;

/** Reveals something that the player is given; the first companion steps out and stands by him at once. */
export class GetPreView extends BaseView<UI_PreView> {
  private record: PreviewRecord | null = null;
  private left = 0;
  private movie: UIMovie | null = null;
  private figure: UIAvatar | null = null;

  constructor(private readonly onOver: () => void) {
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
    if (record && isCompanion(record)) fieldFirstHero();
    record?.then?.();
    this.onOver();
  }

  /** Without the window, what waits for its end goes on at once. */
  protected override onLoadFailed(): void {
    super.onLoadFailed();
    this.onOver();
  }

  private showRecord(): void {
    const { record, view } = this;
    if (!record) return;
    this.stop();
    this.left = SECONDS;
    view.m_timestxt.text = `${this.left}秒`;
    TimerManager.loop(1000, this, this.tick);
    view.m_proBar.visible = view.m_titleloader.visible = true;
    view.m_type.selectedIndex = isCompanion(record) ? 1 : 0;
    view.m_des.text = '';
    if (isCompanion(record)) this.call(record);
    else this.showFigure(record);
  }

  private showFigure({ type, name = '', index = 0, iconId = 0, changeId = 0 }: PreviewRecord): void {
    const { view } = this;
    view.m_des.text = type === CARD ? name : PetModel.ins().getPetName(index);
    this.figure = view.m_avacom.addChild(PoolAnimation.createUIAvatar());
    if (type === CARD) this.figure.setGhostId(iconId, changeId);
    else this.figure.setClothId(index, MovieUIType.PetUI);
    this.figure.y = type === CARD ? CARD_Y : PET_Y;
  }

  /** The companion is called, and after two seconds it is there. */
  private call({ effId1 = 0 }: PreviewRecord): void {
    const { view } = this;
    const { m_boxprogress: bar } = view.m_proBar;
    this.movie = PoolAnimation.createUIMovie();
    // Before the light of the background, behind everything that is to be read.
    view.addChildAt(this.movie, view.getChildIndex(view.m_avacom));
    this.movie.moveTo(view.m_effPos.x, view.m_effPos.y + BELOW_ANCHOR);
    this.movie.play(effId1, MovieUIType.EffUI, true);
    bar.max = 100;
    bar.value = 0;
    bar.tweenValue(100, CALL_MS);
    TimerManager.once(CALL_MS, this, this.arrive);
  }

  private arrive(): void {
    const { view, movie } = this;
    view.m_proBar.visible = view.m_titleloader.visible = false;
    movie?.play(this.record?.effId2 ?? 0, MovieUIType.EffUI);
  }

  private tick(turns = 1): void {
    this.left -= turns;
    if (this.left > 0) this.view.m_timestxt.text = `${this.left}秒`;
    else this.hideImmediately();
  }

  private stop(): void {
    TimerManager.clear(this, this.tick);
    TimerManager.clear(this, this.arrive);
    if (this.view) Tween.kill(this.view.m_proBar.m_boxprogress);
    this.movie?.recycle();
    this.figure?.recycle();
    this.movie = this.figure = null;
  }
}

/** Pets come under the same type, but nobody steps out for them. */
const isCompanion = ({ type, effId1 }: PreviewRecord) =>
  type === FIRST_COMPANION.type && effId1 !== undefined;

function fieldFirstHero(): void {
  const hero = HeroModel.ins().getFirstHero();
  if (!hero) return;
  ObjetManager.ins().firtHeroPos = true;
  HeroService.ins().onReqShangZheng(FIRST_PLACE, hero.id);
  const skills = SkillModel.ins();
  skills.plans.clearHeroSkillByType(skills.plans.currUseSkillPlan, hero.skillId);
  skills.plans.saveHeroSkillSet(skills.plans.currUseSkillPlan, FIRST_SLOT, hero.skillId);
}
