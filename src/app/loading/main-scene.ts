import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { Entry } from '../../core/entry';
import { GameUtils } from '../../core/game-utils';
import { i18nManager } from '../../core/i18n-manager';
import { PromiseError } from '../../core/promise-error';
import { waitUntil } from '../../core/until';
import {
  Component,
  clock,
  fade,
  Label,
  Node,
  ProgressBar,
  RemoteSprite,
  registered,
  Toggle,
  type Tween,
  timers,
  tween,
} from '../../engine';
import { hasConsent } from '../../platform/consent';
import type { LoginWay } from '../../platform/login/ways-in';
import type { NetworkRequest } from '../../protocol/network-request';
import { MainUI, PLButton, ViewManager } from '../../ui';
import { findParts } from '../../ui/parts';
import { hostStartPicture } from '../ports';
import { letPetalsFall } from './falling-petals';
import { LoginChoice } from './login-choice';

const PREFAB = 'gameassets/loading/main_scene';

const needs = {
  sceneBg: RemoteSprite,
  middle: Node,
  progress: ProgressBar,
  progressNum: Label,
  hint: Label,
  walker: Node,
  loading: Node,
  loginButtons: Node,
  backButton: PLButton,
  quickButton: PLButton,
  guestButton: PLButton,
  wechatButton: PLButton,
  appleButton: PLButton,
  privacy: Node,
  toggleButton: Toggle,
  privacyButton: PLButton,
  uid: Label,
  petals: Node,
};

/**
 * The loading and login screen. It counts the progress from the first moment of the start, even
 * while the screen itself is still loading.
 */
@registered('MainScene')
export class MainScene extends Component {
  static instance: MainScene | null = null;

  private static readonly loaded = { share: 0 };
  private static opening: Promise<MainScene> | null = null;
  private static progressTween: Tween | null = null;
  private static isOver = false;
  private static hintKey = '';
  private static playerId = '';

  declare private parts: ReturnType<typeof findParts<typeof needs>>;
  declare private choice: LoginChoice;

  // ---- opening and closing ----

  /**
   * Opens this screen when the host's start picture has been visible for long enough. If the
   * connection is lost, this screen may load late. Until it has loaded, the start picture stays,
   * and is only hidden while a window asks the player something.
   */
  static async replaceHostStartPicture(): Promise<void> {
    // On a first visit, this screen opens at once, because the player has to read the terms on it.
    const due = clock.time + (hasConsent() ? hostStartPicture.maxSeconds : 0);
    const isAsking = () => Entry.require(ViewManager).showingMaskCount > 0;
    const isThere = () => MainScene.isOver || MainScene.instance !== null;
    await waitUntil(() => isThere() || isAsking() || clock.time >= due);
    const coming = retryLoadWhileWanted('The loading screen', MainScene.open, () => !isThere());
    while (!isThere()) {
      await waitUntil(() => isThere() || isAsking());
      await timers.withTimeout(1, coming);
      hostStartPicture.hide();
      await waitUntil(() => isThere() || !isAsking());
      if (!isThere()) hostStartPicture.show();
    }
  }

  private static async open(): Promise<MainScene> {
    MainScene.opening ??= MainScene.showLoadingScreen();
    const { opening } = MainScene;
    try {
      return await opening;
    } catch (error) {
      if (MainScene.opening === opening) MainScene.opening = null;
      throw error;
    }
  }

  /**
   * The prefab stays loaded until the screen closes, because releasing it would also unload the
   * screen's pictures.
   */
  private static async showLoadingScreen(): Promise<MainScene> {
    const place = MainUI.instance?.containerNamed('fixed');
    const prefab = await AssetsManager.instance.loadPrefabAsync(PREFAB);
    if (!place?.isValid) throw new PromiseError('The game was closed.');
    const node = prefab.instantiate();
    const scene = node.getComponent(MainScene) as MainScene;
    place.addChild(node);
    // The start may have ended while this screen was loading.
    if (MainScene.isOver) MainScene.destroySplash();
    return scene;
  }

  /** Clears the state of the previous start, because the same process may start the game again. */
  static forgetPreviousStart(): void {
    MainScene.progressTween?.stop();
    MainScene.opening = null;
    MainScene.isOver = false;
    MainScene.hintKey = '';
    MainScene.playerId = '';
    MainScene.loaded.share = 0;
  }

  static destroySplash(): void {
    MainScene.isOver = true;
    MainScene.progressTween?.stop();
    hostStartPicture.hide();
    const { node } = MainScene.instance ?? {};
    if (!node) return;
    MainScene.instance = null;
    node.addTouchBlock();
    tween(node)
      .to(0.25, { opacity: 0 })
      .call(() => {
        node.destroy();
        AssetsManager.instance.releaseAsset(PREFAB, 'prefab');
      })
      .start();
  }

  // ---- progress, in percent ----

  static showProgress(percent: number): void {
    MainScene.loaded.share = toShare(percent);
  }

  /**
   * Moves the bar to `percent`. Resolves when it has arrived there, but never if another call takes
   * over.
   */
  static showLoadingAnimationTo(seconds: number, percent: number): Promise<void> {
    if (MainScene.isOver) return Promise.resolve();
    MainScene.progressTween?.stop();
    if (percent >= 100 && !MainScene.instance) {
      // Without this screen, the start picture is visible. It animates its bar by itself, so there
      // is nothing to wait for.
      hostStartPicture.showProgress(1);
      return Promise.resolve();
    }
    const onUpdate = ({ share }: { share: number }) => hostStartPicture.showProgress(share);
    const running = tween(MainScene.loaded)
      .to(seconds, { share: toShare(percent) }, { onUpdate })
      .start();
    MainScene.progressTween = running;
    return new Promise((resolve) => {
      void running.done.then((finished) => finished && resolve());
    });
  }

  /** Pauses the bar until `resumeProgress` is called. */
  static stopProgress(): void {
    if (MainScene.progressTween) MainScene.progressTween.paused = true;
  }

  static resumeProgress(): void {
    if (MainScene.progressTween) MainScene.progressTween.paused = false;
  }

  /** Shows what the game is doing now. */
  static showHint(textKey: string): void {
    MainScene.hintKey = textKey;
  }

  // ---- login ----

  static setUID(uid: string): void {
    MainScene.playerId = uid;
  }

  /**
   * Lets the player log in with a button. Resolves with the request that passes this login on to
   * the server.
   */
  static async showLoginButtons(ways: () => readonly LoginWay[]): Promise<NetworkRequest> {
    const scene = await MainScene.open();
    scene.switchTo('loginButtons');
    return scene.choice.letPlayerLogIn(ways);
  }

  /** Shows the loading bar again in place of the login buttons. */
  static hideLoginButtons(): void {
    MainScene.instance?.switchTo('loading');
  }

  // ---- the screen ----

  override onLoad(): void {
    MainScene.instance = this;
    this.parts = findParts(this.node, needs, PREFAB);
    this.choice = new LoginChoice(this.parts);
    // The server may choose another background, for example for a season.
    const { sceneBgPath = '' } = AssetBundleInfoChecker.currentBundleBuildInfo ?? {};
    this.parts.sceneBg.urlPath = sceneBgPath;
    letPetalsFall(this.parts.petals);
    this.onResize();
    this.refreshProgressAndTexts();
  }

  override onResize(): void {
    this.parts?.middle.setScale(Math.min(1, this.node.height / LOWEST));
  }

  override start(): void {
    hostStartPicture.hide();
  }

  override lateUpdate(): void {
    this.refreshProgressAndTexts();
  }

  override onDestroy(): void {
    if (MainScene.instance === this) MainScene.instance = null;
    this.choice?.stopUpdatingButtons();
  }

  private refreshProgressAndTexts(): void {
    const { progress, progressNum, hint, uid, walker } = this.parts;
    const { share } = MainScene.loaded;
    if (share !== progress.progress) {
      progress.progress = share;
      const { width } = progress.node;
      walker.x = (share - 0.5) * (width - WALKER_INSET) + WALKER_INSET / 2;
      const step = clock.time * STEPS;
      walker.angle = 7 * Math.sin(step);
      walker.y = 6 + 5 * Math.abs(Math.cos(step));
    }
    setText(progressNum, `${Math.ceil(share * 100)}%`);
    if (MainScene.hintKey && i18nManager.has(MainScene.hintKey)) {
      setText(hint, i18nManager.getLabel(MainScene.hintKey));
    }
    if (MainScene.playerId) setText(uid, `ID:${MainScene.playerId}`);
  }

  private switchTo(part: 'loginButtons' | 'loading'): void {
    fade(this.parts.loginButtons, part === 'loginButtons');
    fade(this.parts.loading, part === 'loading');
    if (part === 'loading') this.choice.stopUpdatingButtons();
    this.choice.updateConsentCheckbox();
  }
}

/** If the screen's height in design units is less than this, the middle part is scaled down. */
const LOWEST = 1334;
/** Speed of the walking figure's steps, in radians per second. */
const STEPS = 11;
/**
 * Length of the bar's filled part at 0 percent. It can't be shorter, because its end is round. The
 * walking figure follows that end.
 */
const WALKER_INSET = 38;

const toShare = (percent: number): number => GameUtils.clamp(percent, 0, 100) / 100;

function setText(label: Label, text: string): void {
  if (label.string !== text) label.string = text;
}
