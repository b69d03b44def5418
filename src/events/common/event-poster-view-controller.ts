import { AudioPath } from '../../core/audio-path';
import type { pbMsg } from '../../protocol/messages';
import type { EventController } from './event-controller';
import type { EventPosterView } from './event-poster-view';
import { EventViewController } from './event-view-controller';

/** What a poster shows beyond its prefab. */
export interface PosterContent {
  /** By the names of its labels. */
  readonly labels?: Readonly<Record<string, string>>;
  readonly rewards?: readonly pbMsg.RewardItem[];
  /** They follow in a chest. */
  readonly leadsToChest?: boolean;
  /** Throws confetti. */
  readonly isCelebration?: boolean;
}

/** Rules, a start or an end: a window of the kit that tells something and has one button. */
export abstract class EventPosterViewController extends EventViewController<EventPosterView> {
  override readonly sounds: readonly string[] = [AudioPath.PB_LEVEL_SHOW];

  override get viewName(): string {
    return 'EventPosterView';
  }

  /** Asked at each showing. */
  content(): PosterContent {
    return {};
  }

  /** Its button was tapped, and it is closing. Nothing that the player must get may hang on this. */
  onConfirm(): void {}
}

/** Rules to which the event's pass links: like the pass, they can be read after play has closed. */
export abstract class PassRulesViewController extends EventPosterViewController {
  abstract override readonly event: EventController;

  override get canStayOpen(): boolean {
    return this.event.isActivityOnline;
  }
}
