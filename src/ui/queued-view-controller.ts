import { guarded } from '../engine';
import type { AnyView } from './base-view';
import { BaseViewController } from './base-view-controller';

/** Shows its view for one request after the other; whoever waits for one of them is called once. */
export abstract class QueuedViewController<V extends AnyView> extends BaseViewController<V> {
  override readonly interrupts: boolean = true;
  /** The game stands still for it: a late one doesn't come any more, and counts as closed. */
  protected readonly isPrompt: boolean = false;
  private readonly queue: {
    readonly param: V['param'];
    readonly done: (wasShown: boolean) => void;
  }[] = [];
  private whenQueueIsEmpty: (() => void) | null = null;

  override showView(param: V['param'], callback?: (controller: this, ok: boolean) => void): void {
    if (this.isPrompt) void this.showWithTimeout(param).then((isOpen) => callback?.(this, isOpen));
    else super.showView(param, callback);
  }

  /** Until the last of its views is gone again. */
  get isBusy(): boolean {
    return this.queue.length > 0;
  }

  /** For what a view leads to: more of them may wait. Of several calls, only the latest counts. */
  runWhenQueueIsEmpty(next: () => void): void {
    this.whenQueueIsEmpty = next;
    this.checkQueueIsEmpty();
  }

  /** `done` is called when the view is gone again, or could not come. */
  protected enqueue(param: V['param'], done: (wasShown: boolean) => void): void {
    this.queue.push({ param, done });
    if (this.queue.length === 1) this.showFirst();
  }

  override viewDidDisappear(): void {
    this.finishRequest(true);
  }

  private showFirst(): void {
    const [first] = this.queue;
    if (!first) return;
    this.showView(first.param, (_, ok) => {
      if (!ok) this.finishRequest(false);
    });
  }

  private finishRequest(wasShown: boolean): void {
    const past = this.queue.shift();
    this.showFirst();
    if (past) guarded(`After ${this.viewName}`, () => past.done(wasShown));
    this.checkQueueIsEmpty();
  }

  private checkQueueIsEmpty(): void {
    const { whenQueueIsEmpty } = this;
    if (!whenQueueIsEmpty || this.isBusy) return;
    this.whenQueueIsEmpty = null;
    guarded(`After the last ${this.viewName}`, whenQueueIsEmpty);
  }
}
