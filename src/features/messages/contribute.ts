import { Observer } from '../../core/Observer';
import { registries } from '../../core/registries';
import { UI_MessageTip } from '../../gen/Common';
import { UI_PreView } from '../../gen/GetPreView';
import { UI_EquipListAlert, UI_flyText } from '../../gen/Main';
import { HeroEvent } from '../../model/companion/HeroEvent';
import { itemHooks } from '../../model/item/itemHooks';
import { roleHooks } from '../../model/role/roleHooks';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { Packages } from '../../toolkit';
import { isReading, whenCalm } from '../../ui/whenCalm';
import { lead } from '../../world/lead';
import { ObjetManager } from '../../world/ObjetManager';
import { GuideTypeEnum } from '../task/guide/guideTables';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';
import { FlyTextView } from './FlyTextView';
import { GameMessage, MessageType } from './GameMessage';
import { EquipListAlert } from './gains/EquipListAlert';
import { MessageTips } from './MessageTips';
import { MsgTipManager } from './MsgTipManager';
import { FIRST_COMPANION } from './news/GetPreView';

/** The player gets his first companion when he picks up this item. */
const COMPANION_ITEM = 1_094_001;

/** Registers short messages, questions, and the animations for new items, money and attributes. */
export function contribute(): void {
  const { services, interfaceReady } = registries;
  services.add('notices', () => MsgTipManager.ins());
  services.add('floating messages', () => GameMessage.ins());
  interfaceReady.add('message tips', bindComponents);
  addGains();
  ObjetManager.taken.add(revealFirstCompanion);
}

function bindComponents(): void {
  Packages.bind(UI_MessageTip.URL, MessageTips);
  Packages.bind(UI_flyText.URL, FlyTextView);
  Packages.bind(UI_EquipListAlert.URL, EquipListAlert);
}

/** Registers the animations that show what the player has gained: money, power, attributes or equipment. */
function addGains(): void {
  const messages = () => GameMessage.ins();
  registries.startGame.add('attribute names', () => messages().gains.initNames());
  roleHooks.gainText.add((text) => messages().showMessage(MessageType.lowerLeft, text));
  roleHooks.gainIcon.add(showGainedMoney);
  roleHooks.powerChanged.add((_power, difference) => {
    if (difference > 0) messages().gains.showPowerTips(difference);
  });
  roleHooks.cutDamageGained.add((amount) => messages().gains.showQiegeHarmTips(amount));
  roleHooks.attributesGained.add((gains) => messages().gains.showAttAlert(gains));
  Observer.ins().register(HeroEvent.HURT_GAINED, GameMessage.ins(), (gain) =>
    messages().gains.showHuanshenHarmTips(gain),
  );
  itemHooks.turnPieceWorn.add((slot) => messages().showEquipAlert(slot));
}

/** Shows flying coins. They appear in the middle of the screen, so not while the player is reading a window. */
function showGainedMoney(currency: number): void {
  if (!isReading()) GameMessage.ins().playFlyArr([currency]);
}

/** If the player has picked up his first companion during the right task, opens the window that presents it. */
function revealFirstCompanion(itemId: number): void {
  if (itemId !== COMPANION_ITEM || !TaskGuideManager.ins().getGuide(GuideTypeEnum.getPre, false)) return;
  const show = () => {
    lead.stop.run();
    TaskTraceModel.ins().isGetPreView = true;
    MsgTipManager.ins().showGetPreView(FIRST_COMPANION);
    return MsgTipManager.ins().preview;
  };
  TaskGuideManager.ins().isPreviewDue = true;
  whenCalm({ owner: FIRST_COMPANION, view: UI_PreView, show, besideFights: true });
}
