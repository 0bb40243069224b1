import { ConfigData } from '../../../core/ConfigData';
import { DisplayNode, Stage } from '../../../engine';
import { AttributeBinder, UI_HuanshenHarmTip, UI_PowerTip, UI_QieGeHarmTip } from '../../../gen/Attribute';
import { type AttributeGain, gainPictures } from '../../../model/role/roleHooks';
import { Packages } from '../../../toolkit';
import { AttributeColumn } from './AttributeColumn';
import { CountUpTip } from './CountUpTip';

const HALF_WIDTH = 110;
const POWER_Y = 250;
const HARM_Y = 310;

/** Each count: what it is made of, and how far above the lower edge it stands. */
const COUNTS = {
  power: { binder: UI_PowerTip, up: POWER_Y },
  companion: { binder: UI_HuanshenHarmTip, up: HARM_Y },
  cut: { binder: UI_QieGeHarmTip, up: HARM_Y },
} as const;

/** Celebrates that the player has grown stronger. Its pictures are loaded with the first gain. */
export class GainTips extends DisplayNode {
  private readonly counts = new Map<keyof typeof COUNTS, CountUpTip>();
  private readonly column = this.addChild(new AttributeColumn());

  showPowerTips(gain: number): void {
    this.count('power', gain);
  }

  showHuanshenHarmTips(gain: number): void {
    this.count('companion', gain);
  }

  showQiegeHarmTips(gain: number): void {
    this.count('cut', gain);
  }

  showAttAlert(gains: readonly AttributeGain[]): void {
    this.whenLoaded(() => this.column.showAttAlert(gains));
  }

  /** Tells the role's record which attributes can be shown. */
  initNames(): void {
    for (const { name2, AttributeTip } of Object.values(ConfigData.ins().PlayerBattleNum))
      if (AttributeTip === 1) gainPictures.add(name2);
  }

  onResize(): void {
    const { width, height } = Stage;
    this.column.position.set((width / 2 - 400) / 2 + width / 2 + 20, height / 2 - 220);
    for (const [kind, { view }] of this.counts) view.setXY(width / 2 - HALF_WIDTH, height - COUNTS[kind].up);
  }

  private count(kind: keyof typeof COUNTS, gain: number): void {
    this.whenLoaded(() => {
      if (!this.counts.has(kind)) {
        const view = COUNTS[kind].binder.createInstance();
        if (!view) return;
        this.addChild(view);
        this.counts.set(kind, new CountUpTip(view));
        this.onResize();
      }
      this.counts.get(kind)?.setData(gain);
    });
  }

  private whenLoaded(run: () => void): void {
    Packages.whenLoaded('Attribute', () => {
      AttributeBinder.bindAll();
      run();
    });
  }
}
