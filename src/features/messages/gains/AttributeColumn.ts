import { ConfigData } from '../../../core/ConfigData';
import { firstBy } from '../../../core/lookups';
import { TimerManager } from '../../../core/TimerManager';
import { DisplayNode, Tween } from '../../../engine';
import { UI_AttributeTip } from '../../../gen/Attribute';
import { nameOf } from '../../../model/item/attributes';
import type { AttributeGain } from '../../../model/role/roleHooks';
import { showPictureOrText } from '../../../ui/showPictureOrText';

const MOST = 12;
const LINE_HEIGHT = 40;
const EACH_MS = 100;
const STAY_MS = 600;
const LEAVE_MS = 150;
const LEAVE_EACH_MS = 250;
const BATCH_MS = 350;

/** Lists, one under the other, which attributes have grown; each line then flies away. */
export class AttributeColumn extends DisplayNode {
  private readonly waiting: AttributeGain[] = [];
  /** Made as they are needed, and used again. */
  private readonly lines: UI_AttributeTip[] = [];
  private isPlaying = false;

  showAttAlert(gains: readonly AttributeGain[]): void {
    this.waiting.push(...gains);
    if (!this.isPlaying) this.playBatch();
  }

  private playBatch(): void {
    const batch = this.waiting.splice(0, MOST);
    this.isPlaying = batch.length > 0;
    if (!this.isPlaying) return;
    const leaving = batch.length * EACH_MS + STAY_MS;
    for (const [i, gain] of batch.entries()) {
      TimerManager.once(i * EACH_MS, this, this.showLine, [i, gain], false);
      TimerManager.once(leaving + i * LEAVE_EACH_MS, this, this.sendAway, [i], false);
    }
    TimerManager.once(BATCH_MS * batch.length + STAY_MS, this, this.endBatch);
  }

  private showLine(index: number, { key, value }: AttributeGain): void {
    const line = this.lines[index] ?? UI_AttributeTip.createInstance();
    if (!line) return;
    this.lines[index] = line;
    Tween.kill(line);
    const row = firstBy(ConfigData.ins().PlayerBattleNum, { name2: key });
    showPictureOrText(line.m_att, `ui://Attribute/proTip_${key}`, (row && nameOf(row)) ?? '');
    line.m_value.text = `+ ${row?.isPer2 === 1 ? `${(Number(value) / 100).toFixed(1)}%` : value}`;
    line.alpha = 1;
    line.setXY(0, LINE_HEIGHT * index);
    this.addChild(line);
  }

  private sendAway(index: number): void {
    const line = this.lines[index];
    if (line) Tween.to(line, { x: line.x + 200, y: line.y - 100, alpha: 0 }, LEAVE_MS);
  }

  private endBatch(): void {
    for (const line of this.lines) {
      Tween.kill(line);
      line.removeSelf();
    }
    this.playBatch();
  }
}
