import { isInBoard } from '../../../activities/pages';
import { Entry } from '../../../core/entry';
import { TabBarManager } from '../../../ui/tabs/tab-bar-manager';
import { EventView } from '../event-view';

/** Seconds between two looks at the standings while the player watches. */
const REFRESH = 15;

/** The screen of a race: it keeps the standings fresh, and sees one tap through at a time. */
export abstract class RaceView<Param = void> extends EventView<Param> {
  /** A tap is being seen through. */
  isBusy = false;

  /** Never rejects. */
  protected abstract fetchStandings(): unknown;

  protected override onInit(): void {
    super.onInit();
    this.loopCall(REFRESH, REFRESH, () => void this.fetchStandings());
  }

  protected async act(work: () => Promise<void>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    await work().finally(() => {
      this.isBusy = false;
    });
  }

  protected goToBoard(): void {
    this.close();
    if (!isInBoard()) Entry.require(TabBarManager).jumpToMainBoard();
  }
}
