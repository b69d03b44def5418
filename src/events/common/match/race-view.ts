import { goToMainBoard } from '../../../activities/pages';
import type { BoardType } from '../../../board/model/game-board-define';
import { tip } from '../../../core/tips-manager';
import type { Node } from '../../../engine';
import type { CheckerName } from '../../../guide/guide-defines';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { EventView } from '../event-view';
import { MatchSearchView } from './match-search-view';

/** Seconds between two requests for the standings while the player watches the race. */
const REFRESH = 15;

/**
 * Base class for the screen of a race. It keeps the standings up to date, and handles one tap at a
 * time.
 */
export abstract class RaceView<Param = void> extends EventView<Param> {
  /** Whether a tap is still being handled. Meanwhile, `runUnlessBusy` ignores all other taps. */
  isBusy = false;
  /**
   * Whether the screen is asking the server for a match. It shows the search from the player's tap
   * on, even if the reply is slow.
   */
  protected isJoining = false;

  /** The boards on which the player makes progress in the race. If omitted, only the main board. */
  protected readonly boards?: readonly BoardType[];

  protected abstract draw(): void;

  /**
   * Asks the server for the current standings. If this returns a promise, the promise must never
   * reject, because nobody handles its error.
   */
  protected abstract fetchStandings(): unknown;

  protected override onInit(): void {
    super.onInit();
    this.loopCall(REFRESH, REFRESH, () => void this.fetchStandings());
  }

  /**
   * Shows the search for a match in `node`. While it is visible, `pollServer` is called every few
   * seconds to ask the server for a match, but only after the player has joined.
   */
  protected showSearchIn(node: Node, pollServer: () => unknown): void {
    this.addChildView(new MatchSearchView(() => this.isJoining || pollServer())).bindNode(node);
  }

  protected async runUnlessBusy(work: () => Promise<void>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    await work().finally(() => {
      this.isBusy = false;
    });
  }

  /**
   * Joins a match with `requestToJoin`, and shows the search meanwhile. `requestToJoin` returns
   * false if joining failed and the player hasn't been told about it.
   */
  protected joinUnlessBusy(requestToJoin: () => Promise<boolean>): Promise<void> {
    return this.runUnlessBusy(async () => {
      this.isJoining = true;
      this.draw();
      const hasJoined = await requestToJoin();
      this.isJoining = false;
      if (!hasJoined && this.viewController.event.isActivityOpen) tip('UI_internet_error');
      if (this.isActive()) this.draw();
    });
  }

  /**
   * Starts a lesson about this screen, unless the screen is closing or another window covers it.
   * Returns whether the lesson has started.
   */
  protected startLesson(checker: CheckerName): boolean {
    return this.isOnlyWindow && GuideTrigger.run(checker);
  }

  protected goToBoard(): void {
    this.close();
    goToMainBoard(this.boards);
  }
}
