import { GameEvent } from '../../core/events/GameEvent';
import { LoginEvent } from '../../core/events/LoginEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { provide } from '../../core/provide';
import { shell } from '../../core/shell';
import { TimerManager } from '../../core/TimerManager';
import { GameTextLink } from '../../core/texts/GameTextLink';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { Pointer, Stage } from '../../engine';
import { UI_MessageAlert } from '../../gen/Common1';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { BaseService, type CommandError } from '../../net/BaseService';
import { SOCKET_CLOSE, SOCKET_ERROR } from '../../net/CSSocket';
import { Root } from '../../toolkit';
import { TipManager } from '../../ui/tips/TipManager';
import { whenCalm } from '../../ui/whenCalm';
import { BagFullNotice } from './BagFullNotice';
import { BaseTipsAlert } from './BaseTipsAlert';
import { GameMessage, MessageType } from './GameMessage';
import { ONE_BUTTON } from './MessageAlert';
import { NewsNotices } from './news/NewsNotices';
import { Questions } from './Questions';

const KICKED =
  "<br><font color='#ffff00'>您的账号在别处登陆</font><br><br><font color='#eeaa00'>如果不是您自己在别处登陆</font><br><font color='#eeaa00'>请及时修改登陆密码，以免账号被盗</font>";

/** Default text for a lost connection, if the text table has none. */
const DISCONNECTED = '连接断开，请确定网络状况后点击立即刷新';

/** The names of those functions in `notices` that ask a question. */
type QuestionName = 'confirm' | 'alert' | 'whenCalm' | 'choose' | 'withdraw' | 'mustConfirm' | 'offer';

/** Pixels between the pointer and the text that is shown beside it. */
const POINTER_GAP = 20;

/** Shows texts and questions to the player. All features call these functions through `notices`. */
export class MsgTipManager extends NewsNotices {
  readonly questions = new Questions();
  private readonly bag = new BagFullNotice();
  /** Whether the server has ended the connection because somebody has logged in to the same account elsewhere. */
  private isLoggedInElsewhere = false;
  private tips: BaseTipsAlert | null = null;

  constructor() {
    super();
    GameMessage.showDialog = (text) => this.questions.ask({ text });
    provide(notices, this.makeNotices());
    const bus = Observer.ins();
    bus.register(BaseService.CMD_SERVICE_ERROR, this, this.onShowCmdError);
    bus.register(operationEvents.OPEN_PACKFULL_WINDOW, this, () => notices.bagFull(true));
    bus.register(SOCKET_CLOSE, this, this.onSocketClose);
    bus.register(SOCKET_ERROR, this, this.onSocketError);
    bus.register(LoginEvent.EVT_UPDATE_UNLINE, this, this.onUnLineHander);
    bus.register(GameEvent.SHOW_BASE_TIPS, this, this.showTipsAlert);
    bus.register(SkillEvent.SKILLITEM_DATACHANGE, this, this.onNewSkillHander);
  }

  /** Shows a short text in the middle of the screen. */
  alertTips(text: string): void {
    if (text) GameMessage.ins().showMessage(MessageType.middle, GameTextLink.itemReplace(text));
  }

  /**
   * Shows a short text after `delay` milliseconds. If this is called again in the meantime, only the last text is
   * shown.
   */
  alertTipsDelay(text: string, delay = 40): void {
    TimerManager.once(delay, this, this.alertTips, [text]);
  }

  /** Shows a text beside the pointer, on the side where there is more room. With '', hides the text. */
  showTipsAlert(text = ''): void {
    if (!text) {
      this.tips?.hide();
      return;
    }
    this.tips ??= new BaseTipsAlert();
    const { tips } = this;
    tips.upMsg(text);
    if (!tips.isShowing) tips.show();
    const { x } = Pointer;
    const y = Pointer.y + 10;
    const isInRightHalf = x >= Stage.width / 2;
    const isInLowerHalf = y >= Stage.height / 2;
    const left = isInRightHalf ? x - tips.tipsWidth - POINTER_GAP : x + POINTER_GAP;
    let top = isInRightHalf ? y - POINTER_GAP : y + POINTER_GAP;
    if (isInLowerHalf) top = y - tips.tipsHeight - POINTER_GAP;
    tips.setXY(left, top);
  }

  /** Creates the functions that other features call through `notices`. They are described there. */
  private makeNotices(): typeof notices {
    const messages = () => GameMessage.ins();
    return {
      ...this.makeQuestions(),
      tip: (text) => this.alertTips(text),
      tipSoon: (text) => this.alertTipsDelay(text),
      message: (text, type) => messages().showMessage(type, text),
      marquee(text) {
        if (text) messages().showMIddle(text);
      },
      broadcast: (entry, action) => messages().showSpeMIddle(entry, action),
      newItem: (item) => this.onAddGood(item),
      missingItem: (itemId) => TipManager.ins().showObtainAlert(itemId),
      newFunction: (id) => this.onShowFunIcon(id),
      isFunctionWaiting: (id) => this.checkWaitFun(id),
      bagFull: (isFull, snooze = false) => this.bag.showBagFull(isFull, snooze),
      flyPicture: (url, x, y, to, scale = 1) => messages().playOtherEff(url, x, y, to, scale, scale),
      flyItem: (itemId, x, y, scale = 1) => messages().playFlyEff(itemId, x, y, null, scale, scale),
    };
  }

  private makeQuestions(): Pick<typeof notices, QuestionName> {
    const { questions } = this;
    return {
      confirm: (text, owner, onSure) => questions.ask({ text, owner, onSure }),
      alert: (text) => questions.ask({ text, type: ONE_BUTTON }),
      whenCalm(owner, ask) {
        const show = () => {
          ask();
          return questions.asked;
        };
        whenCalm({ owner, view: UI_MessageAlert, show });
      },
      choose: (text, owner, sure, cancel, title = '') =>
        questions.ask({
          ...(typeof text === 'string' ? { text } : { text: text(), changing: text }),
          owner,
          onSure: sure.run,
          sureLabel: sure.label,
          onCancel: cancel.run,
          cancelLabel: cancel.label,
          cancelSeconds: cancel.seconds ?? 0,
          closeIsCancel: cancel.isDefault ?? false,
          title,
        }),
      withdraw: (owner) => questions.withdraw(owner),
      mustConfirm: (text, { label, run }) => questions.mustConfirm(text || DISCONNECTED, label, run),
      offer: (text, owner, { label, run }, title = '') =>
        questions.ask({ text, type: ONE_BUTTON, owner, onSure: run, sureLabel: label, title }),
    };
  }

  /** Shows the error text after the server has refused a request. */
  private onShowCmdError([command, code, value]: CommandError): void {
    const text =
      ZelLang.getLang(`err_${command}_${code}`, value) || Lang.get(`error_${command}_${code}`, value);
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
    // If somebody has logged in elsewhere, the player has already seen a message about the lost connection.
    if (this.isLoggedInElsewhere) return;
    this.offerRestart(ZelLang.getLang(key) || DISCONNECTED);
    Root.closeModalWait();
  }

  private onUnLineHander(): void {
    this.isLoggedInElsewhere = true;
    this.offerRestart(KICKED);
  }

  private offerRestart(text: string): void {
    this.questions.mustConfirm(text, '立即刷新', () => shell.restart());
  }
}
