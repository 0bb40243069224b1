import { ConfigData } from '../../../core/ConfigData';
import { DisplayNode, Stage } from '../../../engine';
import { AttributeBinder, UI_HuanshenHarmTip, UI_PowerTip, UI_QieGeHarmTip } from '../../../gen/Attribute';
import { type AttributeGain, gainPictures } from '../../../model/role/roleHooks';
import { Packages } from '../../../toolkit';
import { AttributeColumn } from './AttributeColumn';
import { CountUpTip } from './CountUpTip';

/** Half the width of a number, in pixels. */
const HALF_WIDTH = 110;

/** The numbers that count up: their components, and their distance from the lower edge of the stage. */
const COUNTERS = {
  power: { component: UI_PowerTip, fromBottom: 250 },
  companion: { component: UI_HuanshenHarmTip, fromBottom: 310 },
  cut: { component: UI_QieGeHarmTip, fromBottom: 310 },
} as const;

/** Shows how much stronger the player has become. The pictures are loaded when they are first needed. */
export class GainTips extends DisplayNode {
  /** The numbers that were needed so far. */
  private readonly counters = new Map<keyof typeof COUNTERS, CountUpTip>();
  private readonly column = this.addChild(new AttributeColumn());

  /** Shows a gain of battle power. */
  showPowerTips(gain: number): void {
    this.count('power', gain);
  }

  /** Shows a gain of the companions' damage. */
  showHuanshenHarmTips(gain: number): void {
    this.count('companion', gain);
  }

  /** Shows a gain of the attribute "cut". */
  showQiegeHarmTips(gain: number): void {
    this.count('cut', gain);
  }

  showAttAlert(gains: readonly AttributeGain[]): void {
    this.whenLoaded(() => this.column.showAttAlert(gains));
  }

  /** Fills `gainPictures` with the attributes that have a picture. */
  initNames(): void {
    for (const { name2, AttributeTip } of Object.values(ConfigData.ins().PlayerBattleNum))
      if (AttributeTip === 1) gainPictures.add(name2);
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
