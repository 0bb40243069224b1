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

/**
 * A row of the table of hints. A hint is a picture that explains something to the player, and that he sees only once.
 */
interface GuideCfgRow {
  /** The number with which the code refers to the hint. */
  onlyId: number;
  /** `key` and `id` together name the entry in the browser's storage that says whether the player has seen the hint. */
  key: string;
  id: number;
  /** If true, the player never sees the hint again. Otherwise he sees it again after he has reloaded the page. */
  isCache: boolean | number;
  /** Numbers of the conditions for showing the hint, separated by commas. See `CONDITIONS`. */
  limit: string | number;
  /** Ids of the maps on which the hint may be shown. Used by condition 5. */
  map: string | number;
  /** The hint is shown only during this main task; 0 for any task. */
  taskId: number;
  /** Number of the hint's picture. */
  type: number;
  /** Position of the picture inside the object to which it is added, in pixels. */
  posX: number;
  posY: number;
  /** Whether the hint disappears by itself after `time` milliseconds. */
  isCountDown: boolean | number;
  time: number;
  /** How the player can close the hint. The text may contain several values of `CloseCode`. */
  closeType: string | number;
  /** The link that is followed when the player clicks the hint. */
  operateLink: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    GuideCfg: Table<GuideCfgRow>;
  }
}

/** A hint that is on the screen, or whose picture is still loading. */
interface Popup {
  /** The object to which the picture is added, for example a button. */
  host: DisplayNode;
  row: GuideCfgRow;
  picture: PictureLoader;
  /** Whether the pointer has been over the picture. */
  isHovered: boolean;
  /** The text that shows the remaining seconds; null if the hint has none. */
  countdown: TextField | null;
  /** Remaining time in milliseconds. */
  left: number;
}

/** The y position of a hint over the own player's head, in pixels. */
const OVER_HEAD = -360;
/** Pixels between the text with the remaining seconds and the lower edge of the picture. */
const COUNTDOWN_BOTTOM = 30;
/** Number of the only picture that has room for a text with the remaining seconds. */
const PICTURE_WITH_COUNTDOWN = 1;
const SECOND = 1000;
/** Stored in the browser when the player has seen a hint. */
const SEEN = 'ok';

const CloseCode = {
  /** The hint stays open when the player clicks it. */
  staysOnClick: '1',
  /** The hint closes when the pointer leaves it. */
  closesOnLeave: '3',
} as const;

const role = () => RoleModel.ins().info;

/** Functions for the conditions of hints. The key is the number in `limit`. */
const CONDITIONS: Record<string, (row: GuideCfgRow) => boolean> = {
  1: () => role().zslevel === 0,
  2: () => role().viplevel === 0,
  3: () => role().viplevel === 1,
  4: () => role().viplevel === 2,
  5: ({ map }) => `${map}`.includes(`${GConst.curSceneId}`),
  6: () => ActivityModel.ins().isNoSupportGiftRecharge(),
};

const rowOf = (onlyId: number) => firstBy(ConfigData.ins().GuideCfg, { onlyId });
/** Name of the entry in the browser's storage that says whether this player has seen the hint. */
const keyOf = ({ key, id }: GuideCfgRow) => `${key}_${id}_${role().id}`;
const countdownText = (milliseconds: number) => `（点击后或${milliseconds / SECOND}秒后自动消失）`;

/** Whether all conditions for showing a hint hold. */
function isDue(row: GuideCfgRow): boolean {
  const codes = `${row.limit || 0}`.split(',');
  let fulfilled = 0;
  for (const code of codes) {
    const test = CONDITIONS[code];
    // 0 and unknown numbers mean that there is no condition.
    if (!test) fulfilled = codes.length;
    else if (test(row)) fulfilled++;
  }
  const isRightTask = !row.taskId || TaskTraceModel.ins().taskId === row.taskId;
  return fulfilled === codes.length && isRightTask;
}

function removePicture({ host, picture }: Popup): void {
  TimerManager.clearAll(picture);
  picture.dispose();
  if (host === BaseSceneManager.myPlayer) host.touchable = false;
}

/**
 * Shows hints (pictures that explain something) beside buttons and over the own player's head. Each hint is shown
 * only once.
 */
export class GuideManager extends BaseClass {
  /** The hints that are on the screen or still loading, by their keys. */
  private readonly popups = new Map<string, Popup>();
  /** Keys of the hints that the player has seen since he loaded the page. */
  private readonly seen = new Set<string>();

  /**
   * Adds a hint to `host`, for example to a button. Does nothing if the player has seen the hint, or if its
   * conditions don't hold.
   */
  showGuide(host: DisplayNode | null, onlyId: number): void {
    const row = rowOf(onlyId);
    if (!host || !row || role().id <= 0) return;
    const key = keyOf(row);
    const wasSeen = row.isCache ? Storage.get(key) !== null : this.seen.has(key);
    if (wasSeen || this.popups.has(key) || !isDue(row)) return;
    const picture = new PictureLoader();
    const popup = { host, row, picture, isHovered: false, countdown: null, left: row.time };
    this.addListeners(popup);
    this.popups.set(key, popup);
    picture.auto = true;
    picture.url = ResUrl.getUiImageUrl(`push_${row.type}`, 'push');
    if (row.isCountDown) TimerManager.once(row.time, picture, () => this.hideGuide(onlyId));
  }

  /** Removes a hint. With `isClick`, the player has clicked it, and its link is followed first. */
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
    removePicture(popup);
  }

  /** Removes all hints from the screen. The player doesn't see them again. */
  clearAll(): void {
    for (const popup of this.popups.values()) removePicture(popup);
    this.popups.clear();
  }

  private addListeners(popup: Popup): void {
    const { picture, row } = popup;
    picture.onClick(this, (info) => {
      // Stop the click here. Otherwise the button below the hint would react to it, too.
      info.stop();
      this.hideGuide(row.onlyId, true);
    });
    picture.listen('loaded', this, () => this.onLoaded(popup));
    if (!`${row.closeType}`.includes(CloseCode.closesOnLeave)) return;
    picture.listen('over', this, () => {
      popup.isHovered = true;
    });
    picture.listen('out', this, () => {
      if (popup.isHovered) this.hideGuide(row.onlyId);
    });
  }

  /** Shows the picture of a hint after it has loaded. The hint counts as seen from now on. */
  private onLoaded(popup: Popup): void {
    const { host, picture, row } = popup;
    if (picture.parent || picture.destroyed) return;
    const isOverHead = host === BaseSceneManager.myPlayer;
    picture.setXY(row.posX, isOverHead ? OVER_HEAD : row.posY);
    host.addChild(picture);
    // Normally, clicks go through the player's figure to the map. While it has a hint, the figure must receive them.
    if (isOverHead) host.touchable = true;
    if (row.isCache) Storage.set(keyOf(row), SEEN);
    else this.seen.add(keyOf(row));
    if (row.isCountDown && row.type === PICTURE_WITH_COUNTDOWN) this.addCountdown(popup);
  }

  private addCountdown(popup: Popup): void {
    const text = new TextField();
    popup.countdown = text;
    text.color = '#FFFFFF';
    text.fontSize = 14;
    text.text = countdownText(popup.left);
    const { picture } = popup;
    text.setXY(Math.round((picture.width - text.width) / 2), picture.height - COUNTDOWN_BOTTOM - text.height);
    picture.addChild(text);
    TimerManager.loop(SECOND, this, this.countDown);
  }

  /** Updates the remaining seconds of all hints. `turns` is the number of seconds since the last call. */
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
      popup.countdown.text = countdownText(popup.left);
    }
    if (!isCounting) TimerManager.clear(this, this.countDown);
  }
}
