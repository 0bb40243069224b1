/*
 * Connects the welfare features to the rest of the game. The exported function runs the
 * `contribute` functions of seven subfolders, imported under aliases because they share one name,
 * then registers a pop-up and the daily rewards itself. Registration mostly hands over classes and
 * callbacks; the two data requests written here wait for the game scene or a new day.
 */
import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { featurePopups } from '../../core/windows/featurePopups';
import { dayData } from '../../model/day/dayData';
import { SevenDayModel } from '../../model/day/SevenDayModel';
import { BenefitsModel } from './BenefitsModel';
import { BenefitsView } from './BenefitsView';
import { contribute as cards } from './cards/contribute';
import { contribute as firstRecharge } from './firstRecharge/contribute';
import { contribute as invest } from './invest/contribute';
import { contribute as privilege } from './privilege/contribute';
import { contribute as recharge } from './recharge/contribute';
import { handleBenefitReplies } from './replies';
import { SevenDayAwardView } from './SevenDayAwardView';
import { contribute as suitBook } from './suitBook/contribute';
import { NumbnessCardWin } from './trialCard/NumbnessCardWin';
import { contribute as vip } from './vip/contribute';

/** Registers the daily rewards, and the other features in this folder. */
export function contribute(): void {
  cards();
  privilege();
  vip();
  invest();
  recharge();
  firstRecharge();
  suitBook();
  // The factory builds a new window at each call, and the key is a plain string, not a `GConst`
  // id.
  featurePopups.register('NumbnessCardWin', () => new NumbnessCardWin());
  addDailyRewards();
}

function addDailyRewards(): void {
  const { windows, icons, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODEULE_BENEFITS, BenefitsView);
  windows.register(GConst.WINDOW_MODULE_LOGIN_REWARD, SevenDayAwardView);
  icons.add(GConst.WINDOW_MODEULE_BENEFITS, { hasRed: () => BenefitsModel.ins().hasRed() });
  // `isShown` and `hasRed` are separate questions, so this icon can be visible without a red dot.
  // The benefits icon above passes no `isShown`.
  icons.add(GConst.WINDOW_MODULE_LOGIN_REWARD, {
    isShown: () => SevenDayModel.ins().isSevenDayOver(),
    hasRed: () => SevenDayModel.ins().hasSevenDay(),
  });
  services.add('daily rewards', handleBenefitReplies);
  // Entering the scene asks for all data. A player who stays online past the turn of the day gets
  // there through the separate request below.
  enterGameScene.add('daily rewards', () => BenefitsModel.ins().getAllDataFromService());
  dayData.turned.add(() => BenefitsModel.ins().askForToday());
}
