import { leadToBoard } from '../../../activities/pages';
import type { BoardType } from '../../../board/model/game-board-define';
import { tip } from '../../../core/tips-manager';
import type { Node } from '../../../engine';
import type { CheckerName } from '../../../guide/guide-defines';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { EventView } from '../event-view';
import { MatchSearchView } from './match-search-view';

/** Seconds between two looks at the standings while the player watches. */
const REFRESH = 15;

/** The screen of a race: it keeps the standings fresh, and sees one tap through at a time. */
export abstract class RaceView<Param = void> extends EventView<Param> {
  /** A tap is being seen through. */
  isBusy = false;
  /** The server is being asked for a match. The search is shown from the tap on, also on a slow line. */
  protected isJoining = false;

  /** Those that bring the player forward, if the main one is not alone. */
  protected readonly boards?: readonly BoardType[];

  protected abstract draw(): void;

  /** Never rejects. */
  protected abstract fetchStandings(): unknown;

  protected override onInit(): void {
    super.onInit();
    this.loopCall(REFRESH, REFRESH, () => void this.fetchStandings());
  }

  /** `search` asks for the match while the search is shown, once the player has joined. */
  protected showSearchIn(node: Node, search: () => unknown): void {
    this.addChildView(new MatchSearchView(() => this.isJoining || search())).bindNode(node);
  }

  protected async runUnlessBusy(work: () => Promise<void>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    await work().finally(() => {
      this.isBusy = false;
    });
  }

  /** `request` returns false for a failure that the player has not been told of. */
  protected joinMatch(request: () => Promise<boolean>): Promise<void> {
    return this.runUnlessBusy(async () => {
      this.isJoining = true;
      this.draw();
      const hasJoined = await request();
      this.isJoining = false;
      if (!hasJoined && this.viewController.event.isActivityOpen) tip('UI_internet_error');
      if (this.isActive()) this.draw();
    });
  }

  /** Begins that lesson about this screen, unless another window lies over it. */
  protected startLesson(checker: CheckerName): boolean {
    return this.isOnTop && GuideTrigger.run(checker);
  }

  protected goToBoard(): void {
    this.close();
    leadToBoard(this.boards);
  }
}
