import { features } from '../../src/app/features';
import { launch } from '../../src/app/launch';
import { BoardController } from '../../src/board/model/board-controller';
import { loadViewModules } from '../../src/core/define-feature';
import { stage } from '../../src/engine';
import { Screen } from '../../src/engine/host/node/open-screen';
import { ResourceType } from '../../src/player/resource-type';
import type { Driver } from './driver';
import { endKilledGame } from './end-killed-game';
import type { Move } from './feature';
import { forcedStep } from './follow-guide';
import { resourceName } from './ledger';
import { AppHost } from './phone';
import type { Session } from './session';
import {
  FRAME,
  hasWindow,
  InterruptedError,
  isAtDialog,
  isGameLoading,
  NETWORK_TIMEOUT,
  NotShownError,
  Touch,
} from './touch';
import { visibleNode } from './visible-nodes';

/** For each page, the button that leads there, and how the player recognises that it is open. */
const pages = {
  board: {
    button: () => visibleNode('items/board'),
    isOpen: () => BoardController.inBoard && visibleNode('back_btn') && !visibleNode('tab_bar'),
  },
  home: {
    button: () => visibleNode('back_btn') ?? visibleNode('items/room'),
    isOpen: () => visibleNode('tab_bar') && visibleNode('room_view'),
  },
  album: {
    button: () => visibleNode('back_btn') ?? visibleNode('items/card'),
    isOpen: () => visibleNode('tab_bar') && visibleNode('card_view'),
  },
};

/** Does the work, but stops without an error as soon as a guide blocks the screen. */
async function stopAtGuide(work: () => unknown): Promise<void> {
  try {
    await work();
  } catch (error) {
    if (!(error instanceof InterruptedError)) throw error;
  }
}

/** Plays the whole game on a screen, by touch alone. */
export class TouchDriver implements Driver {
  readonly frameSeconds = FRAME;
  private host!: AppHost;
  private touch!: Touch;
  private isSecondTry = false;

  constructor(private readonly session: Session) {}

  get isDead(): boolean {
    return this.host?.isDead ?? true;
  }
  get hasPendingRequests(): boolean {
    return this.host?.isBusy ?? false;
  }
  get isAtDialog(): boolean {
    return isAtDialog();
  }

  async open(): Promise<void> {
    await loadViewModules(features);
    await this.kill();
    const { session } = this;
    this.host = new AppHost(session.phone);
    this.touch = new Touch(this.host, session.features, session);
    let failure: unknown = null;
    launch(this.host, features).catch((error) => {
      failure = error;
    });
    await stopAtGuide(async () => {
      await this.touch.handleWindowsUntil(() => {
        if (failure) throw failure;
        return (visibleNode('tab_bar') || pages.board.isOpen()) && !visibleNode('story_view');
      }, NETWORK_TIMEOUT);
      await this.goToPage('board');
    });
  }

  kill(): Promise<void> {
    this.host?.kill();
    return endKilledGame();
  }

  hide(): void {
    this.host.events.emit('hide');
  }
  show(): void {
    this.host.events.emit('show');
  }

  async handleOpenWindows(): Promise<void> {
    if (!forcedStep()) await stopAtGuide(() => this.clearScreen());
  }

  private async clearScreen(): Promise<void> {
    if (!this.isDead) await this.touch.handlePopups();
    const { features } = this.session;
    const isReady = () =>
      !hasWindow() && !isGameLoading() && !features.some((one) => one.isBlocking?.());
    if (this.isDead || isReady()) return;
    await this.touch.handleWindowsUntil(isReady);
    // A closing window needs a moment to disappear.
    this.touch.wait(0.5);
  }

  async changePageIfNeeded({ page = 'board' }: Move): Promise<boolean> {
    if (page === 'any' || pages[page].isOpen()) return false;
    await stopAtGuide(() => this.goToPage(page));
    return true;
  }

  tapRapidly(): Promise<void> {
    return this.touch.tapRapidly();
  }

  async perform(move: Move): Promise<boolean> {
    const { books } = this.session;
    const before = books.holdings();
    const { faultyRequestCount } = this.host;
    const [{ popupsPassed }, wasSecondTry] = [this.touch, this.isSecondTry];
    this.isSecondTry = false;
    try {
      await stopAtGuide(() => move.byTouch(this.touch));
    } catch (error) {
      if (!(error instanceof NotShownError)) throw error;
      // If a window's files didn't arrive, the player tries again later.
      if (this.host.faultyRequestCount > faultyRequestCount) return false;
      // If a pop-up opens under the finger, it takes the tap. That may happen once, but not twice
      // in a row.
      this.isSecondTry = !wasSecondTry && this.touch.popupsPassed > popupsPassed;
      if (this.isSecondTry) return false;
      // Otherwise, the node may only be missing because the late reward of an earlier request
      // covers the screen.
      if (!visibleNode('reward_view')) throw error;
    }
    // The tap may have been blocked: by a window that was loading, or by the reward chest of a late
    // payment.
    const isCovered = hasWindow() || isGameLoading() || visibleNode('reward_view');
    const isAside = !isCovered && !forcedStep();
    if (this.isDead || isAside) return true;
    const change = books.changeSince(before);
    // One point of energy may have recovered by itself.
    change.explainGains([resourceName(ResourceType.Power)], 1);
    // A window that opened before the move may have given the player something. So the bot only
    // looks at the things that the move should change, to see whether the move was made.
    const about = [...(move.change ?? [])]
      .map(([name]) => name)
      .concat(move.randomGains?.names ?? []);
    if (about.length > 0) return about.some((name) => change.amount(name) !== 0);
    return change.size > 0 || (move.page === 'any' && !move.change);
  }

  /** Saves a picture of what the player sees, to help find the cause of a fault. */
  async savePicture(path: string): Promise<void> {
    this.host.isWatched = true;
    stage.updateSize();
    await new Screen(this.host).savePicture(path);
    this.host.isWatched = false;
  }

  async goToPage(page: keyof typeof pages): Promise<void> {
    const { button, isOpen } = pages[page];
    if (isOpen()) return;
    const arrive = () => {
      if (isOpen()) return true;
      this.touch.tapNow(button());
      return false;
    };
    // Uses the long timeout, because the files of the album or of a new room may have to be loaded
    // over the network.
    await this.touch.handleWindowsUntil(arrive, NETWORK_TIMEOUT);
    // The page may still be moving.
    this.touch.wait(0.6);
  }
}
