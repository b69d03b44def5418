import { RunFlag } from '../../activities/run-flag';
import { registeredName } from '../../engine';
import { type AnyView, type BaseView, BaseViewController } from '../../ui';
import type { LiveEvent } from './event-controller';

/** Base class for the windows of a live event. Their views extend `EventView`. */
export abstract class EventViewController<
  V extends AnyView = BaseView,
> extends BaseViewController<V> {
  /** Asset path of the prefab, in the event's own bundle. */
  abstract readonly prefab: string;
  abstract readonly event: LiveEvent;
  private readonly shown = new RunFlag(`${registeredName(this)}_shown`, () => this.event);
  /**
   * Id of the event's run in which the window was opened. If the next run has begun while the app
   * was asleep, the window must close.
   */
  private run: number | string | undefined;

  /**
   * Whether the window may stay open; it closes when this becomes false. A window that is about the
   * event's end overrides it.
   */
  get canStayOpen(): boolean {
    const { isActivityOpen, activity } = this.event;
    return isActivityOpen && activity?.id === this.run;
  }

  /** Whether the window has not been shown in this run of the event yet. */
  get isFirstShow(): boolean {
    return !this.shown.isSet;
  }

  /** Overrides must call this method first. */
  override viewWillAppear(): void {
    this.run = this.event.activity?.id;
    this.shown.isSet = true;
  }
}
