import { ConfigData } from '../../../core/ConfigData';
import { firstBy } from '../../../core/lookups';
import { TimerManager } from '../../../core/TimerManager';
import { DisplayNode, Tween } from '../../../engine';
import { UI_AttributeTip } from '../../../gen/Attribute';
import { nameOf } from '../../../model/item/attributes';
import type { AttributeGain } from '../../../model/role/roleHooks';
import { showPictureOrText } from '../../../ui/showPictureOrText';

/** At most this number of lines is visible. More gains are shown after these lines have disappeared. */
const LIMIT = 12;
const LINE_HEIGHT = 40;
/** Milliseconds until the next line appears. */
const SHOW_INTERVAL_MS = 100;
/** Milliseconds between the appearance of the last line and the moment when the first line flies away. */
const STAY_MS = 600;
/** Milliseconds until the next line flies away. */
const LEAVE_INTERVAL_MS = 250;
const FLY_AWAY_MS = 150;

/** A list of the attributes that have increased. The lines appear one below the other, and then fly away. */
export class AttributeColumn extends DisplayNode {
  private readonly waiting: AttributeGain[] = [];
  /** The lines from top to bottom. They are created when they are needed, and then used again. */
  private readonly lines: UI_AttributeTip[] = [];
  private isPlaying = false;

  showAttAlert(gains: readonly AttributeGain[]): void {
    this.waiting.push(...gains);
    if (!this.isPlaying) this.playNext();
  }

  /** Shows the next increased attributes, at most `LIMIT` of them. */
  private playNext(): void {
    const gains = this.waiting.splice(0, LIMIT);
    this.isPlaying = gains.length > 0;
    if (!this.isPlaying) return;
    const leaveAfter = gains.length * SHOW_INTERVAL_MS + STAY_MS;
    for (const [i, gain] of gains.entries()) {
      TimerManager.once(i * SHOW_INTERVAL_MS, this, this.showLine, [i, gain], false);
      TimerManager.once(leaveAfter + i * LEAVE_INTERVAL_MS, this, this.flyAway, [i], false);
    }
    const end = leaveAfter + gains.length * LEAVE_INTERVAL_MS;
    TimerManager.once(end, this, this.removeLines);
  }

  private showLine(index: number, { key, value }: AttributeGain): void {
    const line = this.lines[index] ?? UI_AttributeTip.createInstance();
    if (!line) return;
    this.lines[index] = line;
    Tween.kill(line);
    const row = firstBy(ConfigData.ins().PlayerBattleNum, { name2: key });
    showPictureOrText(line.m_att, `ui://Attribute/proTip_${key}`, (row && nameOf(row)) ?? '');
    // The server sends percentages as hundredths of a percent.
    const isPercentage = row?.isPer2 === 1;
    line.m_value.text = isPercentage ? `+ ${(Number(value) / 100).toFixed(1)}%` : `+ ${value}`;
    line.alpha = 1;
    line.setXY(0, LINE_HEIGHT * index);
    this.addChild(line);
  }

  private flyAway(index: number): void {
    const line = this.lines[index];
    if (line) Tween.to(line, { x: line.x + 200, y: line.y - 100, alpha: 0 }, FLY_AWAY_MS);
  }

  private removeLines(): void {
    for (const line of this.lines) {
      Tween.kill(line);
      line.removeSelf();
    }
    this.playNext();
  }
}
