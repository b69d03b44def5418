import { RunFlag } from '../../activities/run-flag';
import { registeredName } from '../../engine';
import { type AnyView, type BaseView, BaseViewController } from '../../ui';
import type { LiveEvent } from './event-controller';

/** Any window of an event. Its view is an `EventView`. */
export abstract class EventViewController<
  V extends AnyView = BaseView,
> extends BaseViewController<V> {
  /** Its asset path, in the event's own bundle. */
  abstract readonly prefab: string;
  abstract readonly event: LiveEvent;
  private readonly shown = new RunFlag(`${registeredName(this)}_shown`, () => this.event);
  /** In which it was opened. The next one can begin while the app sleeps. */
  private run: number | string | undefined;

  /** The window closes when this ends. One that tells of the event's end overrides it. */
  get canStayOpen(): boolean {
    const { isActivityOpen, activity } = this.event;
    return isActivityOpen && activity?.id === this.run;
  }

  /** It was not shown yet in this run. */
  get isFirstShow(): boolean {
    return !this.shown.isSet;
  }

  /** An override calls this first. */
  override viewWillAppear(): void {
    this.run = this.event.activity?.id;
    this.shown.isSet = true;
  }
}
