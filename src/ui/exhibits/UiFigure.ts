import { ConfigData } from '../../core/ConfigData';
import { type Direction, MovieUIType } from '../../core/kinds';
import { firstBy } from '../../core/lookups';
import type { UIAvatar } from '../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../figures/PoolAnimation';
import type { UiObject } from '../../toolkit';
import { Exhibit, type Stance } from './Exhibit';

/** The parts of a figure, by the ids of their pictures; 0 for none. */
interface Look {
  /** The body with its clothes. Without it, only the other parts are drawn. */
  cloth?: number;
  weapon?: number;
  shield?: number;
  hat?: number;
  /** Id of the dragon, an effect that is drawn over the figure. */
  dragon?: number;
  /** The pictures that a soul card adds behind the figure. */
  soul?: { ghostId: number; changeId: number };
  /** Which folder the body's pictures are in: players, monsters and pets have different ones. Players by default. */
  kind?: MovieUIType;
  /** Direction in which the figure looks. By default it looks at the player in front of the screen. */
  facing?: Direction;
}

/** What the server tells of a player's look. */
interface Player {
  clothtid: number;
  swordid: number;
  shieldid: number;
  dragonid: number;
  hatid?: number;
  /** Id of his soul card; 0 for none. */
  cardid?: number;
}

const soulOf = (cardId = 0) =>
  cardId ? firstBy(ConfigData.ins().SoulLevel, { soul: cardId, soulLevel: 1 }) : undefined;

export const playerLook = (player: Player): Look => ({
  cloth: player.clothtid,
  weapon: player.swordid,
  shield: player.shieldid,
  hat: player.hatid,
  dragon: player.dragonid,
  soul: soulOf(player.cardid),
});

export const heroLook = (row: { heroModel: number; weapon: number }): Look => ({
  cloth: row.heroModel,
  weapon: row.weapon,
});

export const bossLook = (row: { mod: number }): Look => ({ cloth: row.mod, kind: MovieUIType.MonsterUI });

export const petLook = (row: { mod: number }): Look => ({ cloth: row.mod, kind: MovieUIType.PetUI });

/** The figure of a player, companion, monster or pet in a window. It is drawn behind the effects at its place. */
export class UiFigure extends Exhibit<UIAvatar> {
  private static readonly byPlace = new WeakMap<UiObject, UiFigure>();

  /** The figure at a place; creates one for the first call. For list cells, which can't keep a figure themselves. */
  static at(place: UiObject): UiFigure {
    const figure = UiFigure.byPlace.get(place) ?? new UiFigure(place);
    UiFigure.byPlace.set(place, figure);
    return figure;
  }

  /** Shows a figure. If it has the same look as before, its pictures aren't loaded again. */
  show(look: Look, stance: Stance = {}): void {
    const avatar = this.take(stance);
    avatar.fitTo(stance.height ?? 0);
    if (avatar.parent !== this.place) this.place.addChildAt(avatar, 0);
    const shown = JSON.stringify(look);
    if (shown === this.shown) return;
    this.shown = shown;
    const { cloth, weapon = 0, shield = 0, hat = 0, dragon, soul, kind, facing } = look;
    if (cloth !== undefined) avatar.setClothId(cloth, kind, facing);
    avatar.setWeaponId(weapon);
    avatar.setShieldId(shield);
    avatar.setHatId(hat);
    avatar.setDragonId(dragon || -1);
    avatar.setGhostId(soul?.ghostId ?? 0, soul?.changeId ?? 0);
  }

  protected make(): UIAvatar {
    return PoolAnimation.createUIAvatar();
  }
}
