import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { textLinks } from '../../../core/textLinks';
import { type DisplayNode, Storage } from '../../../engine';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { PictureLoader, TextField } from '../../../toolkit';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

interface GuideCfgRow {
  onlyId: number;
  key: string;
  id: number;
  /** Seen once and for all, not only in this run. */
  isCache: boolean | number;
  /** Conditions by number, divided by commas. */
  limit: string | number;
  map: string | number;
  taskId: number;
  /** Number of its picture. */
  type: number;
  posX: number;
  posY: number;
  isCountDown: boolean | number;
  time: number;
  closeType: string | number;
  operateLink: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    GuideCfg: Table<GuideCfgRow>;
  }
}

/** A picture on the screen. */
interface Popup {
  host: DisplayNode;
  row: GuideCfgRow;
  picture: PictureLoader;
  isHovered: boolean;
  /** Says when it goes, and the milliseconds until then. */
  countdown: TextField | null;
  left: number;
}

const OVER_HEAD = -360;
const FROM_BOTTOM = 30;
const COUNTED_PICTURE = 1;
const SECOND = 1000;
const SEEN = 'ok';
const CloseCode = { staysOnClick: '1', byLeaving: '3' } as const;

const role = () => RoleModel.ins().info;
const CONDITIONS: Record<string, (row: GuideCfgRow) => boolean> = {
  1: () => role().zslevel === 0,
  2: () => role().viplevel === 0,
  3: () => role().viplevel === 1,
  4: () => role().viplevel === 2,
  5: ({ map }) => `${map}`.includes(`${GConst.curSceneId}`),
  6: () => ActivityModel.ins().isNoSupportGiftRecharge(),
};

const rowOf = (onlyId: number) => firstBy(ConfigData.ins().GuideCfg, { onlyId });
const keyOf = ({ key, id }: GuideCfgRow) => `${key}_${id}_${role().id}`;
const countText = (milliseconds: number) => `（点击后或${milliseconds / 1000}秒后自动消失）`;

/** An unknown condition lets all the others pass. */
function isDue(row: GuideCfgRow): boolean {
  const codes = `${row.limit || 0}`.split(',');
  let held = 0;
  for (const code of codes) {
    const test = CONDITIONS[code];
    if (!test) held = codes.length;
    else if (test(row)) held++;
  }
  return held === codes.length && (!row.taskId || TaskTraceModel.ins().taskId === row.taskId);
}

function takeAway({ host, picture }: Popup): void {
  TimerManager.clearAll(picture);
  picture.dispose();
  if (host === BaseSceneManager.myPlayer) host.touchable = false;
}

/** Hangs hints for new players on things and over the own player's head, each once. */
export class GuideManager extends BaseClass {
  private readonly popups = new Map<string, Popup>();
  /** Seen in this run. */
  private readonly seen = new Set<string>();

  showGuide(host: DisplayNode | null, onlyId: number): void {
    const row = rowOf(onlyId);
    if (!host || !row || role().id <= 0) return;
    const key = keyOf(row);
    const wasSeen = row.isCache ? Storage.get(key) !== null : this.seen.has(key);
    if (wasSeen || this.popups.has(key) || !isDue(row)) return;
    const picture = this.makePicture(host, row);
    const popup = { host, row, picture, isHovered: false, countdown: null, left: row.time };
    this.popups.set(key, popup);
    picture.url = ResUrl.getUiImageUrl(`push_${row.type}`, 'push');
    if (row.isCountDown) TimerManager.once(row.time, picture, () => this.hideGuide(onlyId));
  }

  hideGuide(onlyId: number, isClick = false): void {
    const row = rowOf(onlyId);
    if (!row) return;
    const key = keyOf(row);
    const popup = this.popups.get(key);
    if (!popup) return;
    TimerManager.clearAll(popup.picture);
    if (isClick && row.operateLink) textLinks.follow(row.operateLink);
    if (isClick && `${row.closeType}`.includes(CloseCode.staysOnClick)) return;
    this.popups.delete(key);
    takeAway(popup);
  }

  /** Takes all pictures away; what was seen stays so. */
  clearAll(): void {
    for (const popup of this.popups.values()) takeAway(popup);
    this.popups.clear();
  }

  private makePicture(host: DisplayNode, row: GuideCfgRow): PictureLoader {
    const { onlyId, posX, posY } = row;
    const picture = new PictureLoader();
    picture.auto = true;
    picture.onClick(this, (info) => {
      // The host may do something else at a click.
      info.stop();
      this.hideGuide(onlyId, true);
    });
    if (`${row.closeType}`.includes(CloseCode.byLeaving)) {
      const popup = () => this.popups.get(keyOf(row));
      picture.listen('over', this, () => {
        const shown = popup();
        if (shown) shown.isHovered = true;
      });
      picture.listen('out', this, () => {
        if (popup()?.isHovered) this.hideGuide(onlyId);
      });
    }
    picture.listen('loaded', this, () => {
      if (picture.parent || picture.destroyed) return;
      const isOverHead = host === BaseSceneManager.myPlayer;
      picture.setXY(posX, isOverHead ? OVER_HEAD : posY);
      host.addChild(picture);
      // Clicks go through figures to the map, unless one has a hint.
      if (isOverHead) host.touchable = true;
      // One that never came wasn't seen.
      if (row.isCache) Storage.set(keyOf(row), SEEN);
      else this.seen.add(keyOf(row));
      if (row.isCountDown && row.type === COUNTED_PICTURE) this.addCountdown(keyOf(row));
    });
    return picture;
  }

  private addCountdown(key: string): void {
    const popup = this.popups.get(key);
    if (!popup) return;
    const text = new TextField();
    popup.countdown = text;
    text.color = '#FFFFFF';
    text.fontSize = 14;
    text.text = countText(popup.left);
    const { picture } = popup;
    text.setXY(Math.round((picture.width - text.width) / 2), picture.height - FROM_BOTTOM - text.height);
    picture.addChild(text);
    TimerManager.loop(SECOND, this, this.countDown);
  }

  private countDown(turns = 1): void {
    let isCounting = false;
    for (const popup of this.popups.values()) {
      if (!popup.countdown) continue;
      if (popup.left <= 0) {
        popup.countdown.dispose();
        popup.countdown = null;
        continue;
      }
      isCounting = true;
      popup.left = Math.max(popup.left - SECOND * turns, 0);
      popup.countdown.text = countText(popup.left);
    }
    if (!isCounting) TimerManager.clear(this, this.countDown);
  }
}
