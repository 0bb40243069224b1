import { ConfigData } from '../../core/ConfigData';
import { type Direction, MovieUIType } from '../../core/kinds';
import { firstBy } from '../../core/lookups';
import type { UIAvatar } from '../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../figures/PoolAnimation';
import type { UiObject } from '../../toolkit';
import { Exhibit, type Stance } from './Exhibit';

/** What a figure wears, by the numbers of the pictures; 0 for nothing. */
interface Look {
  /** Without a body only what goes round it shows. */
  cloth?: number;
  weapon?: number;
  shield?: number;
  hat?: number;
  /** The effect on top of it. */
  dragon?: number;
  /** The figures of a soul card behind it. */
  soul?: { ghostId: number; changeId: number };
  /** Monsters and pets are drawn in other ways than players. */
  kind?: MovieUIType;
  /** To the viewer unless said otherwise. */
  facing?: Direction;
}

interface Player {
  clothtid: number;
  swordid: number;
  shieldid: number;
  dragonid: number;
  hatid?: number;
  cardid?: number;
}

export const playerLook = (player: Player): Look => ({
  cloth: player.clothtid,
  weapon: player.swordid,
  shield: player.shieldid,
  hat: player.hatid,
  dragon: player.dragonid,
  soul:
    (player.cardid && firstBy(ConfigData.ins().SoulLevel, { soul: player.cardid, soulLevel: 1 })) ||
    undefined,
});

export const heroLook = (row: { heroModel: number; weapon: number }): Look => ({
  cloth: row.heroModel,
  weapon: row.weapon,
});

export const bossLook = (row: { mod: number }): Look => ({ cloth: row.mod, kind: MovieUIType.MonsterUI });

export const petLook = (row: { mod: number }): Look => ({ cloth: row.mod, kind: MovieUIType.PetUI });

/** A figure that stands in a window, behind the effects that play at its place. */
export class UiFigure extends Exhibit<UIAvatar> {
  private static readonly known = new WeakMap<UiObject, UiFigure>();

  /** The figure at a place that belongs to nobody for long, as in the cells of a list. */
  static at(place: UiObject): UiFigure {
    const figure = UiFigure.known.get(place) ?? new UiFigure(place);
    UiFigure.known.set(place, figure);
    return figure;
  }

  /** An equal look isn't loaded again. */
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
