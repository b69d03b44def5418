import { callSafely } from '../engine';
import type { AnyView } from './base-view';
import { BaseViewController } from './base-view-controller';

/**
 * Shows its view for one request after the other. The callback of each request is called exactly
 * once.
 */
export abstract class QueuedViewController<V extends AnyView> extends BaseViewController<V> {
  override readonly interrupts: boolean = true;
  /**
   * Whether the game can't continue until the player has answered this view. If such a view loads
   * too slowly, it doesn't open any more and counts as closed.
   */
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

  /** Whether the view is open, or will open because of a request that still waits. */
  get isBusy(): boolean {
    return this.queue.length > 0;
  }

  /**
   * Calls `next` when no request is waiting any more and the view has closed, or at once if that is
   * already so. If this is called again before that, only the latest `next` is called.
   */
  runWhenQueueIsEmpty(next: () => void): void {
    this.whenQueueIsEmpty = next;
    this.callIfQueueIsEmpty();
  }

  /**
   * Opens the view when all earlier requests are done. `done` is called when the view has closed,
   * or with false if it couldn't open.
   */
  protected enqueue(param: V['param'], done: (wasShown: boolean) => void): void {
    this.queue.push({ param, done });
    if (this.queue.length === 1) this.showFirstRequest();
  }

  override viewDidDisappear(): void {
    this.finishAndShowNext(true);
  }

  private showFirstRequest(): void {
    const [first] = this.queue;
    if (!first) return;
    this.showView(first.param, (_, ok) => {
      if (!ok) this.finishAndShowNext(false);
    });
  }

  private finishAndShowNext(wasShown: boolean): void {
    const past = this.queue.shift();
    this.showFirstRequest();
    if (past) callSafely(`After ${this.viewName}`, () => past.done(wasShown));
    this.callIfQueueIsEmpty();
  }

  private callIfQueueIsEmpty(): void {
    const { whenQueueIsEmpty } = this;
    if (!whenQueueIsEmpty || this.isBusy) return;
    this.whenQueueIsEmpty = null;
    callSafely(`After the last ${this.viewName}`, whenQueueIsEmpty);
  }
}
