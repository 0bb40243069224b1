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

/** A hint: a picture that explains something to the player once. */
interface GuideCfgRow {
  /** The number by which the code names the hint. */
  onlyId: number;
  /** `key` and `id` are parts of the key under which the hint is remembered. */
  key: string;
  id: number;
  /** Whether the hint never shows again. Otherwise it shows once each time the page is loaded. */
  isCache: boolean | number;
  /** Numbers of the conditions that must hold, separated by commas. See `CONDITIONS`. */
  limit: string | number;
  /** Ids of the maps on which the hint may show, for condition 5. */
  map: string | number;
  /** The main task during which the hint may show; 0 for any. */
  taskId: number;
  /** Number of its picture. */
  type: number;
  /** Place of the picture inside its host. */
  posX: number;
  posY: number;
  /** Whether the hint goes away after `time` milliseconds. */
  isCountDown: boolean | number;
  time: number;
  /** How the player closes the hint: contains values of `CloseCode`. */
  closeType: string | number;
  /** The link that a click on the hint follows. */
  operateLink: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    GuideCfg: Table<GuideCfgRow>;
  }
}

/** A hint that is shown, or whose picture is being loaded. */
interface Popup {
  /** The object that the picture belongs to. */
  host: DisplayNode;
  row: GuideCfgRow;
  picture: PictureLoader;
  /** Whether the pointer has been over the picture. */
  isHovered: boolean;
  /** The text with the seconds that are left; null for none. */
  countdown: TextField | null;
  /** Milliseconds that are left. */
  left: number;
}

/** Vertical place of a picture over the own player's head. */
const OVER_HEAD = -360;
/** Distance between the countdown and the lower edge of the picture. */
const COUNTDOWN_BOTTOM = 30;
/** The only picture that has room for a countdown. */
const PICTURE_WITH_COUNTDOWN = 1;
const SECOND = 1000;
/** The value that the browser stores for a hint that the player has seen. */
const SEEN = 'ok';

const CloseCode = {
  /** A click follows the hint's link, but doesn't close the hint. */
  staysOnClick: '1',
  /** The hint closes when the pointer leaves it. */
  closesOnLeave: '3',
} as const;

const role = () => RoleModel.ins().info;

/** The conditions of hints, by the numbers in `limit`. */
const CONDITIONS: Record<string, (row: GuideCfgRow) => boolean> = {
  1: () => role().zslevel === 0,
  2: () => role().viplevel === 0,
  3: () => role().viplevel === 1,
  4: () => role().viplevel === 2,
  5: ({ map }) => `${map}`.includes(`${GConst.curSceneId}`),
  6: () => ActivityModel.ins().isNoSupportGiftRecharge(),
};

const rowOf = (onlyId: number) => firstBy(ConfigData.ins().GuideCfg, { onlyId });
/** The key under which a hint is remembered for this player. */
const keyOf = ({ key, id }: GuideCfgRow) => `${key}_${id}_${role().id}`;
const countdownText = (milliseconds: number) => `（点击后或${milliseconds / SECOND}秒后自动消失）`;

/** Whether all conditions of a hint hold. */
function isDue(row: GuideCfgRow): boolean {
  const codes = `${row.limit || 0}`.split(',');
  let fulfilled = 0;
  for (const code of codes) {
    const test = CONDITIONS[code];
    // 0 and unknown numbers stand for "no condition".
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

/** Shows hints beside buttons and over the own player's head, each of them once. */
export class GuideManager extends BaseClass {
  /** The hints that are shown or loading, by their keys. */
  private readonly popups = new Map<string, Popup>();
  /** Keys of the hints that were shown since the page was loaded. */
  private readonly seen = new Set<string>();

  /** Shows a hint inside `host`, unless the player has seen it or its conditions don't hold. */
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

  /** Hides a hint. `isClick` says that the player has clicked it: then its link is followed first. */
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

  /** Hides all hints. Those that were seen don't show again. */
  clearAll(): void {
    for (const popup of this.popups.values()) removePicture(popup);
    this.popups.clear();
  }

  private addListeners(popup: Popup): void {
    const { picture, row } = popup;
    picture.onClick(this, (info) => {
      // The host must not react to this click.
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

  /** Adds the loaded picture to its host. Only now the hint counts as seen. */
  private onLoaded(popup: Popup): void {
    const { host, picture, row } = popup;
    if (picture.parent || picture.destroyed) return;
    const isOverHead = host === BaseSceneManager.myPlayer;
    picture.setXY(row.posX, isOverHead ? OVER_HEAD : row.posY);
    host.addChild(picture);
    // Usually clicks on the player's figure go through to the map. With a hint it must react to them.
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

  /** Updates the countdowns of all hints every second. `turns` is the number of seconds since the last call. */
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
