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

/** Gone from the ground, it is followed by a look at the first companion. */
const PREVIEW_ITEM = 1_094_001;

/** Brings the floating messages and the confirm dialog. */
export function contribute(): void {
  registries.services.add('notices', () => MsgTipManager.ins());
  registries.services.add('floating messages', () => GameMessage.ins());
  roleHooks.gainText.add((text) => GameMessage.ins().showMessage(MessageType.lowerLeft, text));
  roleHooks.gainIcon.add((currency) => {
    // It bursts in the middle of the screen.
    if (!isReading()) GameMessage.ins().playFlyArr([currency]);
  });
  roleHooks.powerChanged.add((_power, difference) => {
    if (difference > 0) GameMessage.ins().gains.showPowerTips(difference);
  });
  roleHooks.cutDamageGained.add((amount) => GameMessage.ins().gains.showQiegeHarmTips(amount));
  Observer.ins().register(HeroEvent.HURT_GAINED, GameMessage.ins(), (gain) =>
    GameMessage.ins().gains.showHuanshenHarmTips(gain),
  );
  roleHooks.attributesGained.add((gains) => GameMessage.ins().gains.showAttAlert(gains));
  registries.startGame.add('attribute names', () => GameMessage.ins().gains.initNames());
  itemHooks.turnPieceWorn.add((slot) => GameMessage.ins().showEquipAlert(slot));
  ObjetManager.taken.add((itemId) => {
    if (itemId !== PREVIEW_ITEM || !TaskGuideManager.ins().getGuide(GuideTypeEnum.getPre, false)) return;
    const reveal = () => {
      lead.stop.run();
      TaskTraceModel.ins().isGetPreView = true;
      MsgTipManager.ins().showGetPreView(FIRST_COMPANION);
      return MsgTipManager.ins().preview;
    };
    TaskGuideManager.ins().isPreviewDue = true;
    whenCalm({ owner: FIRST_COMPANION, view: UI_PreView, show: reveal, besideFights: true });
  });
  registries.interfaceReady.add('message tips', () => {
    Packages.bind(UI_MessageTip.URL, MessageTips);
    Packages.bind(UI_flyText.URL, FlyTextView);
    Packages.bind(UI_EquipListAlert.URL, EquipListAlert);
  });
}
