import type { UiObject } from '../../toolkit';
import type { BaseView } from './BaseView';

/** Pop-ups that one feature makes and others open. Those that speak of what stands above add themselves. */
export interface FeaturePopups {
  BoxChooseAlert: BaseView & { update(item: unknown): void };
  ItemUseAlert: BaseView & { update(item: unknown, mode: number): void };
  ChangeNameAlert: BaseView & { setType(type: number): void };
  /** What another player wears of the special sets, by slot. */
  OtherRimeglowEquip: BaseView & { open(equipment: ReadonlyMap<number, unknown>): void };
  OtherTeJieEquip: BaseView & { open(equipment: ReadonlyMap<number, unknown>): void };
  TurnNoAlert: BaseView & { upAlert(value: number, page: number, extra: number): void };
  /** What a recycling brought: items and how many. */
  RecoverRewardAlert: BaseView & { upRecReward(rewards: readonly [itemId: number, count: number][]): void };
  DragonAlert: BaseView & { upData(): void };
  DragonItemAlert: BaseView & { upData(data: unknown): void };
  /** Whom to invite into the team, who asks to join, who invites the player, and a call for members. */
  InviteTeamTips: BaseView;
  ApplyPlyaList: BaseView;
  InviteTeamList: BaseView;
  TeamChatTips: BaseView;
  /** Offers a reward of the tasks. */
  RewardTaskAlert: BaseView & { upData(): void };
  /** Explains a skill; `forCompanions` offers to put it into their slots. */
  SkillTips: BaseView & {
    upSkillData(skill: number, level: number, place: string, forCompanions: boolean): void;
  };
  /** Shows a skill turning into its awakened form. */
  SkillAwakening: BaseView & { setSkillA(skill: number, awakened: number): void };
  /** Tells about one companion. */
  HeroTips: BaseView & { onUpHuan(companion: number): void };
  /** Tells of a drop that pays whoever finds it first. */
  FirstDrops: BaseView & { open(itemId: number): void };
  /** Tells something about companions. */
  HeroMessageAlert: BaseView & { upMessage(text: string): void };
  /** Tells that the trial of the paralysis card is over. */
  NumbnessCardWin: BaseView;
  /** Stands on the main window while the bag is full. */
  BagFullTips: UiObject;
}

type Name = keyof FeaturePopups;
/** Those that are windows of their own. */
type WindowName = Exclude<Name, 'BagFullTips'>;

/** One object of each pop-up, made when it is first needed. A feature that isn't there has none. */
class PopupRegistry {
  private readonly makers: { [K in Name]?: () => FeaturePopups[K] | null } = {};
  private readonly made: Partial<FeaturePopups> = {};

  register<K extends Name>(name: K, make: () => FeaturePopups[K] | null): void {
    Object.assign(this.makers, { [name]: make });
  }

  /** The pop-up if it has been needed before. */
  peek<K extends Name>(name: K): FeaturePopups[K] | undefined {
    return this.made[name];
  }

  get<K extends Name>(name: K): FeaturePopups[K] | undefined {
    if (!this.made[name]) Object.assign(this.made, { [name]: this.makers[name]?.() ?? undefined });
    return this.made[name];
  }

  /** Fills a pop-up and shows it; one that shows already comes to the top. */
  open<K extends WindowName>(
    name: K,
    fill: (popup: FeaturePopups[K]) => void = () => {},
  ): FeaturePopups[K] | undefined {
    const popup = this.get(name);
    if (!popup) return undefined;
    fill(popup);
    popup.show();
    return popup;
  }
}

export const featurePopups = new PopupRegistry();
