import type { UiObject } from '../../toolkit';
import type { BaseView } from './BaseView';

/**
 * The pop-ups that a feature creates and other features open. Features in higher layers add theirs to this interface.
 */
export interface FeaturePopups {
  /** Lets the player choose items from a box. */
  BoxChooseAlert: BaseView & { update(item: unknown): void };
  /** Asks how many items of a stack the player wants to use or to split off. */
  ItemUseAlert: BaseView & { update(item: unknown, mode: number): void };
  ChangeNameAlert: BaseView & { setType(type: number): void };
  /**
   * Shows the branded pieces (a kind of equipment) that another player wears. The keys of `equipment` are the slots.
   */
  OtherRimeglowEquip: BaseView & { open(equipment: ReadonlyMap<number, unknown>): void };
  /** Shows the special rings and pearls that another player wears. */
  OtherTeJieEquip: BaseView & { open(equipment: ReadonlyMap<number, unknown>): void };
  /** Tells the player what he needs for an action, such as a higher reincarnation level, and how to get it. */
  TurnNoAlert: BaseView & { upAlert(value: number, page: number, extra: number): void };
  /** Shows the items that the player got for recycled equipment. */
  RecoverRewardAlert: BaseView & { upRecReward(rewards: readonly [itemId: number, count: number][]): void };
  /** Shows how many super bursts the player has, and how to get more. */
  DragonAlert: BaseView & { upData(): void };
  /** Shows the items that a super burst has brought. */
  DragonItemAlert: BaseView & { upData(data: unknown): void };
  /** Invites friends and members of the guild into the team. */
  InviteTeamTips: BaseView;
  /** Lists the players who want to join the player's team. */
  ApplyPlyaList: BaseView;
  /** Lists the teams that have invited the player. */
  InviteTeamList: BaseView;
  /** Writes into the world channel that the team looks for members. */
  TeamChatTips: BaseView;
  /** Shows the player a reward that he can get for tasks. */
  RewardTaskAlert: BaseView & { upData(): void };
  /** Describes a skill. With `forCompanions` the player can also give it to a companion. */
  SkillTips: BaseView & {
    upSkillData(skill: number, level: number, place: string, forCompanions: boolean): void;
  };
  /** Shows the old and the new form of a skill that was awakened (replaced by a stronger one). */
  SkillAwakening: BaseView & { setSkillA(skill: number, awakened: number): void };
  /** Describes a companion. */
  HeroTips: BaseView & { onUpHuan(companion: number): void };
  /** Describes an item with a reward for the first player of the server who finds it. */
  FirstDrops: BaseView & { open(itemId: number): void };
  /** Shows a text about companions. */
  HeroMessageAlert: BaseView & { upMessage(text: string): void };
  /** Says that the trial of the paralysis card has ended. */
  NumbnessCardWin: BaseView;
  /** The notice that the bag is full. It isn't a window, but a part of the main window. */
  BagFullTips: UiObject;
}

type Name = keyof FeaturePopups;
/** The pop-ups that are windows. */
type WindowName = Exclude<Name, 'BagFullTips'>;

/** Creates each pop-up once, when it is first needed. */
class PopupRegistry {
  /** The functions that create the pop-ups. */
  private readonly factories: { [K in Name]?: () => FeaturePopups[K] | null } = {};
  /** The pop-ups that exist. */
  private readonly created: Partial<FeaturePopups> = {};

  register<K extends Name>(name: K, create: () => FeaturePopups[K] | null): void {
    Object.assign(this.factories, { [name]: create });
  }

  /** Returns a pop-up only if it exists already. */
  peek<K extends Name>(name: K): FeaturePopups[K] | undefined {
    return this.created[name];
  }

  /** Returns a pop-up, and creates it if necessary. Returns `undefined` if no feature has registered it. */
  get<K extends Name>(name: K): FeaturePopups[K] | undefined {
    if (!this.created[name]) {
      const popup = this.factories[name]?.() ?? undefined;
      Object.assign(this.created, { [name]: popup });
    }
    return this.created[name];
  }

  /** Calls `fill` with a pop-up and opens it. If it is open already, it comes to the front. */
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
