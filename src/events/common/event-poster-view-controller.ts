import { AudioPath } from '../../core/audio-path';
import type { pbMsg } from '../../protocol/messages';
import type { EventController } from './event-controller';
import type { EventPosterView } from './event-poster-view';
import { EventViewController } from './event-view-controller';

/**
 * The changing contents of a poster, a window with a text and one button. Everything else is fixed
 * in the poster's prefab.
 */
export interface PosterContent {
  /** Texts, by the names of their labels. */
  readonly labels?: Readonly<Record<string, string>>;
  readonly rewards?: readonly pbMsg.RewardItem[];
  /**
   * Whether a chest with rewards opens after this window. The dark background then stays until the
   * chest appears.
   */
  readonly leadsToChest?: boolean;
  /** Whether the window opens with confetti. */
  readonly isCelebration?: boolean;
}

/**
 * A poster: a window that tells the player something, such as the rules, the start or the end of an
 * event, and has one button.
 */
export abstract class EventPosterViewController extends EventViewController<EventPosterView> {
  override readonly sounds: readonly string[] = [AudioPath.PB_LEVEL_SHOW];

  override get viewName(): string {
    return 'EventPosterView';
  }

  /** Returns the poster's changing contents. Called each time the window opens. */
  content(): PosterContent {
    return {};
  }

  /**
   * Called when the player has tapped the button and the window is closing. Don't give rewards
   * here, because the window can also close without a tap.
   */
  onConfirm(): void {}
}

/**
 * The rules window that opens from the window of an event's pass. Like the pass, it can still be
 * read after play has closed.
 */
export abstract class PassRulesViewController extends EventPosterViewController {
  abstract override readonly event: EventController;

  override get canStayOpen(): boolean {
    return this.event.isActivityOnline;
  }
}
