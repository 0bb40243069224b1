import { ConfigData } from '../../core/ConfigData';
import { SceneStep } from '../../core/enums';
import { EquipTransferEvent } from '../../core/events/EquipTransferEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { LoginEvent } from '../../core/events/LoginEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TransferJobEvent } from '../../core/events/TransferJobEvent';
import { YaoShuangSuitEvent } from '../../core/events/YaoShuangSuitEvent';
import { GameGlobal } from '../../core/GameGlobal';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { GameTextLink } from '../../core/texts/GameTextLink';
import { ZelLang } from '../../core/texts/ZelLang';
import { EventConsts } from '../../core/windows/BaseView';
import { Pointer, Stage } from '../../engine';
import { UI_MessageAlert } from '../../gen/Common1';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { BaseService, type CommandError } from '../../net/BaseService';
import { SOCKET_CLOSE, SOCKET_ERROR } from '../../net/CSSocket';
import { Root } from '../../toolkit';
import { whenCalm } from '../../ui/whenCalm';
import { BaseTipsAlert } from './BaseTipsAlert';
import { FeatureNotices } from './FeatureNotices';
import { GameMessage, MessageType } from './GameMessage';
import { type AlertContent, type AlertFunction, MessageAlert, PLAIN_QUESTION } from './MessageAlert';

/** Layout of the dialog for what has only one answer. */
export const ONE_BUTTON = 1;

const KICKED =
  "<br><font color='#ffff00'>您的账号在别处登陆</font><br><br><font color='#eeaa00'>如果不是您自己在别处登陆</font><br><font color='#eeaa00'>请及时修改登陆密码，以免账号被盗</font>";

/** For clients whose texts don't say it. */
const LOST = '连接断开，请确定网络状况后点击立即刷新';

/** The one place through which features show a short text or ask the player something. */
export class MsgTipManager extends FeatureNotices {
  /** The account logged in elsewhere: a lost connection is no news any more. */
  private isLoggedInElsewhere = false;
  /** The game can't go on. That stays said, above all else, until the player takes the way out. */
  private isOver = false;
  private alert: MessageAlert | null = null;
  private tips: BaseTipsAlert | null = null;

  constructor() {
    super();
    GameMessage.showDialog = (text) => this.showAlert(text);
    notices.tip = (text) => this.alertTips(text);
    notices.tipSoon = (text) => this.alertTipsDelay(text);
    notices.confirm = (text, owner, onSure) => this.showAlert(text, 0, onSure, null, owner);
    notices.acknowledge = (text) => this.showAlert(text, ONE_BUTTON);
    notices.whenCalm = (owner, ask) =>
      whenCalm(owner, UI_MessageAlert, () => {
        ask();
        return this.question?.asked;
      });
    notices.choose = (text, owner, sure, cancel, title = '') =>
      this.ask({
        ...PLAIN_QUESTION,
        ...(typeof text === 'string' ? { text } : { text: text(), changing: text }),
        owner,
        onSure: sure.run,
        sureLabel: sure.label,
        onCancel: cancel.run,
        cancelLabel: cancel.label,
        cancelSeconds: cancel.seconds ?? 0,
        closeIsCancel: cancel.isDefault ?? false,
        title,
      });
    notices.withdraw = (owner) => {
      if (this.question?.owner === owner) this.question.hide();
    };
    notices.insist = (text, { label, run }) => this.insist(text || LOST, label, run);
    notices.newItem = (item) => this.onAddGood(item);
    notices.newFunction = (id) => this.onShowFunIcon(id);
    notices.isFunctionWaiting = (id) => this.checkWaitFun(id);
    notices.bagFull = (isFull, snooze) => this.showBagFull(isFull, snooze);
    const bus = Observer.ins();
    bus.register(BaseService.CMD_SERVICE_ERROR, this, this.onShowCmdError);
    bus.register(operationEvents.OPEN_PACKFULL_WINDOW, this, () => this.showBagFull(true));
    bus.register(SOCKET_CLOSE, this, this.onSocketClose);
    bus.register(SOCKET_ERROR, this, this.onSocketError);
    bus.register(LoginEvent.EVT_UPDATE_UNLINE, this, this.onUnLineHander);
    bus.register(EventConsts.VIEW_OPEN, this, () => {
      if (this.isOver) this.alert?.bringToFront();
    });
    bus.register(GameEvent.SHOW_BASE_TIPS, this, this.showTipsAlert);
    bus.register(GameEvent.SHOW_SOUL_ALERT, this, this.showSoulAlert);
    bus.register(SkillEvent.SKILLITEM_DATACHANGE, this, this.onNewSkillHander);
    bus.register(YaoShuangSuitEvent.ACT_YAOSHUANG_SUIT, this, this.showYaoShuangAlert);
    bus.register(TransferJobEvent.TRANSFERJOB_SUCCESS, this, this.showChangeJobAlert);
    bus.register(EquipTransferEvent.SHOW_TRANSFER_ALERT, this, this.showTransferAlert);
  }

  /** A line in the middle of the screen. */
  alertTips(text: string): void {
    if (text) GameMessage.ins().showMessage(MessageType.middle, GameTextLink.itemReplace(text));
  }

  /** Of several calls within the delay only the last one shows. */
  alertTipsDelay(text: string, delay = 40): void {
    TimerManager.once(delay, this, this.alertTips, [text]);
  }

  /** Shows a text of the table `Lang`. */
  alertLang(key: string, ..._values: unknown[]): void {
    const row = ConfigData.has('Lang') ? ConfigData.ins().Lang[key] : undefined;
    if (row) this.alertTips(row.des);
    else Logger.warn(`语言包缺少配置项：${key}`);
  }

  /** Opens the confirm dialog; its functions are called on the owner, and never without one. */
  showAlert(
    text: string,
    type = 0,
    onSure: AlertFunction | null = null,
    onCancel: AlertFunction | null = null,
    owner: object | null = null,
    sureLabel = '确定',
    cancelLabel = '取消',
    sureValues: readonly unknown[] | null = null,
    cancelValues: readonly unknown[] | null = null,
    checkPage = 0,
    sureSeconds = 0,
    cancelSeconds = 0,
    _drag = false,
    updatable = false,
    closeIsCancel = true,
  ): void {
    this.ask({
      text,
      type,
      onSure,
      onCancel,
      owner,
      sureLabel,
      cancelLabel,
      sureValues,
      cancelValues,
      checkPage,
      sureSeconds,
      cancelSeconds,
      updatable,
      changing: null,
      closeIsCancel,
      title: '',
    });
  }

  onCloseAlert(): void {
    this.question?.hide();
  }

  updateAlertTips(text: string): void {
    this.question?.updateTips(text);
  }

  updateAlertTitle(text: string): void {
    this.question?.updateTitle(text);
  }

  offBindCloseButton(handler: AlertFunction | null = null, owner: object | null = null): void {
    this.question?.offBindCloseButton(handler, owner);
  }

  /** A text beside the pointer, opening towards the middle of the screen; an empty one hides it. */
  showTipsAlert(text = ''): void {
    if (!text) {
      this.tips?.hide();
      return;
    }
    this.tips ??= new BaseTipsAlert();
    const { tips } = this;
    tips.upMsg(text);
    if (!tips.isShowing) tips.show();
    const x = Pointer.x;
    const y = Pointer.y + 10;
    const isRight = x >= Stage.width / 2;
    const isLow = y >= Stage.height / 2;
    const up = isLow ? tips.tipsHeight + 20 : isRight ? 20 : -20;
    tips.setXY(isRight ? x - tips.tipsWidth - 20 : x + 20, y - up);
  }

  /** Gains have notices of their own; those who still say them here are heard politely. */
  onAddFight(_power: number, _difference: number): void {}
  onAddGold(_amount: number): void {}
  showSearchPlayerAlert(): void {}

  /** The dialog, as far as features may change what it says. */
  private get question(): MessageAlert | null {
    return this.isOver ? null : this.alert;
  }

  private ask(content: AlertContent): void {
    if (GConst.sceneStep < SceneStep.Game || this.isOver) return;
    if (!content.text) {
      Logger.info('内容为空，不做弹窗处理');
      return;
    }
    this.alert ??= new MessageAlert();
    this.alert.upMessage(content);
    this.alert.show();
  }

  private onShowCmdError([command, code, value]: CommandError): void {
    const text =
      ZelLang.getLang(`err_${command}_${code}`, value) ||
      GameGlobal.ins().getLang(`error_${command}_${code}`, value);
    this.alertTips(text);
  }

  private onSocketClose(): void {
    Logger.info('MsgTipManager.onSocketClose 接收到socket断开准备弹窗提示');
    this.showLostConnection('err_serverclose_13');
  }

  private onSocketError(): void {
    this.showLostConnection('err_serverclose_12');
  }

  private showLostConnection(key: string): void {
    if (this.isLoggedInElsewhere) return;
    this.showRefresh(ZelLang.getLang(key) || LOST);
    Root.closeModalWait();
  }

  private onUnLineHander(): void {
    this.isLoggedInElsewhere = true;
    this.showRefresh(KICKED);
  }

  private showRefresh(text: string): void {
    this.insist(text, '立即刷新', () => GameGlobal.ins().refresh());
  }

  private insist(text: string, label: string, run: () => void): void {
    const go = () => {
      this.isOver = false;
      run();
    };
    this.isOver = false;
    this.showAlert(text, ONE_BUTTON, go, go, this, label);
    this.isOver = this.alert?.isShowing ?? false;
  }
}
