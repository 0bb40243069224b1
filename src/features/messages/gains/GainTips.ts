import { ConfigData } from '../../../core/ConfigData';
import { DisplayNode, Stage } from '../../../engine';
import { AttributeBinder, UI_HuanshenHarmTip, UI_PowerTip, UI_QieGeHarmTip } from '../../../gen/Attribute';
import { type AttributeGain, gainPictures } from '../../../model/role/roleHooks';
import { Packages } from '../../../toolkit';
import { AttributeColumn } from './AttributeColumn';
import { CountUpTip } from './CountUpTip';

/** Half the width of the component that shows a number, in pixels. */
const HALF_WIDTH = 110;

/** The kinds of numbers: which component shows each one, and its distance from the bottom of the screen in pixels. */
const COUNTERS = {
  power: { component: UI_PowerTip, fromBottom: 250 },
  companion: { component: UI_HuanshenHarmTip, fromBottom: 310 },
  cut: { component: UI_QieGeHarmTip, fromBottom: 310 },
} as const;

/** Shows by how much the player has become stronger. The pictures for this are loaded when they are first needed. */
export class GainTips extends DisplayNode {
  /** The numbers that have been shown at least once. */
  private readonly counters = new Map<keyof typeof COUNTERS, CountUpTip>();
  private readonly column = this.addChild(new AttributeColumn());

  /** Shows by how much the player's power (a number for his strength) has increased. */
  showPowerTips(gain: number): void {
    this.count('power', gain);
  }

  /** Shows by how much the damage of the player's companions has increased. */
  showHuanshenHarmTips(gain: number): void {
    this.count('companion', gain);
  }

  /** Shows by how much the attribute "cut", which is additional damage, has increased. */
  showQiegeHarmTips(gain: number): void {
    this.count('cut', gain);
  }

  showAttAlert(gains: readonly AttributeGain[]): void {
    this.whenLoaded(() => this.column.showAttAlert(gains));
  }

  /** Stores in `gainPictures` which attributes have a picture of their name. */
  initNames(): void {
    for (const { name2, AttributeTip } of Object.values(ConfigData.ins().PlayerBattleNum)) {
      if (AttributeTip === 1) gainPictures.add(name2);
    }
  }

  onResize(): void {
    const { width, height } = Stage;
    this.column.position.set((width / 2 - 400) / 2 + width / 2 + 20, height / 2 - 220);
    for (const [kind, { view }] of this.counters)
      view.setXY(width / 2 - HALF_WIDTH, height - COUNTERS[kind].fromBottom);
  }

  private count(kind: keyof typeof COUNTERS, gain: number): void {
    this.whenLoaded(() => {
      const counter = this.counters.get(kind) ?? this.addCounter(kind);
      counter?.setData(gain);
    });
  }

  private addCounter(kind: keyof typeof COUNTERS): CountUpTip | undefined {
    const view = COUNTERS[kind].component.createInstance();
    if (!view) return undefined;
    this.addChild(view);
    const counter = new CountUpTip(view);
    this.counters.set(kind, counter);
    this.onResize();
    return counter;
  }

  private whenLoaded(run: () => void): void {
    Packages.whenLoaded('Attribute', () => {
      AttributeBinder.bindAll();
      run();
    });
  }
}
