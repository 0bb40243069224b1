import { GConst } from '../core/GConst';
import { LoaderRes } from '../core/LoaderRes';
import { Logger, LogLevel } from '../core/Logger';
import { registries } from '../core/registries';
import { SoundUtil } from '../core/SoundUtil';
import { SceneManager } from '../core/windows/SceneManager';
import { StageUtils } from '../core/windows/StageUtils';
import { WindowManager } from '../core/windows/WindowManager';
import { Host, Loader, loadMissingFont, reportCaught, Stage } from '../engine';
import { clickSound, PACKAGE_FOLDER, Packages, PictureLoader, Root, UiSettings } from '../toolkit';
import { LoginModel, type ServerEntry } from './login/LoginModel';
import { LoginView } from './login/LoginView';
import { LoginScene } from './scenes';
import { followNetwork, startShell } from './shell';
import { DataCenterLog } from './shell/DataCenterLog';

/** Version of the release. It is part of the addresses of files, so that browsers load them again after a release. */
const CDN_VERSION = Host.globals.CDN_VERSION ?? '202206101635';
/** The folder with the layouts. Each release has its own, so that a page never gets the layouts of another release. */
const LAYOUT_FOLDER = Host.globals.layoutFolder ?? PACKAGE_FOLDER;
const SERVER_LIST = 'res/servers.json';
/** How often the script with the features is requested, at most. */
const FEATURE_TRIES = 4;
/** Pause before that script is requested again. */
const RETRY_MS = 2000;

/** Adds the version of the release to an address, not one from the list of resource versions. */
const addVersion = (path: string) => (GConst.isMoble ? path : `${path}?v=${CDN_VERSION}`);

/** Sets up everything that doesn't need the stage (the drawing surface). */
function configure(): void {
  StageUtils.setDesignSize(1280, 720);
  StageUtils.preResize();
  if (!Host.isDesktop) Host.onScriptError((stack) => DataCenterLog.postLog(stack));
  UiSettings.font = 'SimHei';
  UiSettings.modalColor = 'rgba(0,0,0,0.6)';
  UiSettings.clickToFront = false;
  Packages.loading.address = (path) => addVersion(path.replace(PACKAGE_FOLDER, LAYOUT_FOLDER));
  PictureLoader.address = LoaderRes.getResVar;
  clickSound.play = (url) => SoundUtil.playSound(url);
  Loader.root = Host.globals.resRoot ?? '';
  Logger.Level = LogLevel.Info;
  GConst.isDebug = false;
  GConst.isMoble = Host.globals.nativeShell !== undefined;
  WindowManager.ins().isToggle = false;
}

/** Requests the files of the login window first, because the player sees it first. */
function requestLoginWindow(): void {
  // If the native shell has chosen a server, it logs the player in without the window.
  if (!Host.globals.currSeverName) Packages.load('Login', () => {});
}

const isServer = (entry: unknown): entry is ServerEntry =>
  Array.isArray(entry) && typeof entry[0] === 'string' && typeof entry[1] === 'string';

/** Loads the list of servers. If it is missing or empty, players see the built-in list. */
async function loadServers(): Promise<void> {
  const list = await LoaderRes.loadAsync<unknown>([
    { url: addVersion(SERVER_LIST), type: 'json', cache: 'no-cache' },
  ]);
  const servers = Array.isArray(list) ? list.filter(isServer) : [];
  if (servers.length > 0) LoginModel.ins().serverList = servers;
  else Logger.error(`${SERVER_LIST} is missing or names no server; the built-in list is offered`);
}

/** Loads the list with the versions of all resources. */
async function loadVersions(): Promise<void> {
  if (!GConst.isMoble) await LoaderRes.loadConfig(addVersion('res/ver.json'));
}

/** Starts the stage. If the browser can't draw it, the page itself tells the player. */
async function startStage(): Promise<void> {
  try {
    await Stage.start();
  } catch (error) {
    Host.showFailure('当前浏览器无法显示游戏画面，请更换浏览器');
    throw error;
  }
}

/**
 * Requests the script with the features. Some browsers never request an address again that has failed, so each further try
 * has an address of its own.
 */
function importFeatures(triesLeft: number): Promise<typeof import('./contribute')> {
  const { featureScript } = Host.globals;
  if (triesLeft === FEATURE_TRIES || !featureScript) return import('./contribute');
  return import(/* @vite-ignore */ `${featureScript}?triesLeft=${triesLeft}`);
}

/**
 * Loads the script with the features. If that fails for good, nobody can log in: the page itself tells the player, in place
 * of the login window.
 */
async function loadFeatures(triesLeft = FEATURE_TRIES): Promise<typeof import('./contribute')> {
  try {
    return await importFeatures(triesLeft);
  } catch (error) {
    if (triesLeft === 1) {
      WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_LOGIN);
      Host.showFailure('加载失败，请检查网络');
      throw error;
    }
  }
  await new Promise((done) => setTimeout(done, RETRY_MS));
  return loadFeatures(triesLeft - 1);
}

/** Loads and starts everything that the login window doesn't need: most of the client. */
async function startFeatures(): Promise<void> {
  const { contribute } = await loadFeatures();
  contribute();
  registries.services.run();
  LoginModel.ins().allowLogin();
}

/**
 * Opens the login window, and then starts the rest. The module itself must not wait for this (with a top-level `await`): the
 * script with the features may import from this one, and would wait for its end.
 */
async function start(): Promise<void> {
  configure();
  requestLoginWindow();
  await Promise.all([loadServers(), loadVersions(), loadMissingFont(), startStage()]);
  Stage.root.addChild(Root);
  registries.windows.register(GConst.WINDOW_MODULE_LOGIN, LoginView);
  // The native shell may log the player in at once. In a browser, the features arrive while he types his name.
  if (GConst.isMoble) await startFeatures();
  startShell();
  SceneManager.ins().runScene(LoginScene);
  followNetwork();
  if (!GConst.isMoble) await startFeatures();
}

start().catch(reportCaught);
