import { LoginView } from '../../../src/app/login/LoginView';
import { NewRoleView } from '../../../src/app/login/NewRoleView';
import { GConst } from '../../../src/core/GConst';
import { MessageAlert } from '../../../src/features/messages/MessageAlert';
import { WelcomeView } from '../../../src/features/welcome/WelcomeView';
import { RoleModel } from '../../../src/model/role/RoleModel';
import { click, contentOf, pointOn, typeInto, waitFor } from '../controls';

const login = () => contentOf(LoginView);
const creation = () => contentOf(NewRoleView);

/** The account in the login window. */
export const account = () => login()?.m_account.text;
export const typeAccount = (name: string) => typeInto(() => login()?.m_account.m_title, name);
export const logIn = () => click(() => login()?.m_btnLogin);

/** Creates a mage with this name. */
export async function createMage(name: string): Promise<void> {
  await waitFor(() => creation()?.m_nameTxt.text);
  // The picture of the mage.
  await clickPage(118, 330);
  await typeInto(() => creation()?.m_nameTxt, name);
  await click(() => creation()?.m_newBtn);
}

export const closeWelcome = () => click(() => contentOf(WelcomeView)?.m_startbtn);

/** The role, and the step of the client: login, creation of a role, or game. */
export const state = () => ({
  name: RoleModel.ins().info.name,
  job: RoleModel.ins().info.job,
  step: GConst.sceneStep,
});

/** Waits for the message that the connection is lost. Returns a point of the page on its button. */
export async function findReloadButton() {
  const message = () => contentOf(MessageAlert);
  await waitFor(() => message()?.m_msgTxt.text.includes('连接断开'));
  return pointOn(await waitFor(() => message()?.m_sureBtn));
}
