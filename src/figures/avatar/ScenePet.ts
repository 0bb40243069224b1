/*
 * Draws a pet as a scene figure whose name is white and whose visibility depends on the player's
 * settings. After a change of state the settings are read again and pass through the same method
 * that handles a single changed setting.
 */
import { ColorConst } from '../../core/ColorConst';
import { AnimaType } from '../../core/kinds';
import { SettingModel } from '../../model/settings/SettingModel';
import { PoolAnimation } from '../PoolAnimation';
import type { SScenePetVO } from '../records';
import { SceneAvatar } from './SceneAvatar';

/** The figure of a pet that follows its owner. */
export class ScenePet extends SceneAvatar {
  declare info: SScenePetVO | null;
  protected override top = -75;

  constructor() {
    super(AnimaType.Pet);
    this.parts.body.recycleRes = false;
    this.showHpAndName();
  }

  override updateHead(): boolean {
    if (!super.updateHead()) return false;
    this.setNameColor(ColorConst.WHITE);
    return true;
  }

  setName(name: string): void {
    if (this.info) this.info.name = name;
    // Goes through the override above, so a head update that succeeds also makes the new name
    // white.
    this.updateHead();
  }

  override updateState(state: number): void {
    // A repeated state ends here, so the settings are not applied again.
    if (state === this.state) return;
    super.updateState(state);
    const { showOtherPet, showMonsterName } = SettingModel.ins().data;
    this.onSettingOne('showOtherPet', showOtherPet);
    this.onSettingOne('showMonsterName', showMonsterName);
  }

  /** Applies a setting that has changed. The own player's pet is always shown. */
  override onSettingOne(key: string, value: unknown): void {
    if (this.info?.isMine) return;
    // Anything but a strict `true`, even a missing value, hides the body.
    if (key === 'showOtherPet') this.mainBody.visible = value === true;
    else if (key === 'showMonsterName') this.bar?.setNameVis(value === true);
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    ScenePet: ScenePet;
  }
}

PoolAnimation.register('ScenePet', ScenePet);
