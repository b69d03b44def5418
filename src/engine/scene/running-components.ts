import type { Component, FrameHook } from './component';

/** The running components that have hooks for every frame. */
class RunningComponents {
  private readonly lists: Record<FrameHook, (Component | null)[]> = {
    start: [],
    update: [],
    lateUpdate: [],
  };
  private readonly started = new WeakSet<Component>();

  add(component: Component): void {
    if (component.start && !this.started.has(component)) this.lists.start.push(component);
    if (component.update) this.lists.update.push(component);
    if (component.lateUpdate) this.lists.lateUpdate.push(component);
  }

  /**
   * Replaces the component with a hole instead of shortening the lists, because a loop may be
   * running through them.
   */
  remove(component: Component): void {
    if (component.start) this.removeFrom('start', component);
    if (component.update) this.removeFrom('update', component);
    if (component.lateUpdate) this.removeFrom('lateUpdate', component);
  }

  callStarts(): void {
    const list = this.lists.start;
    if (list.length === 0) return;
    // Components that are added by a `start` hook wait for the next frame.
    const count = list.length;
    for (let i = 0; i < count; i++) {
      const component = list[i];
      if (!component) continue;
      list[i] = null;
      this.started.add(component);
      component.callHook('start');
    }
    removeHoles(list);
  }

  callUpdates(hook: 'update' | 'lateUpdate', delta: number): void {
    const list = this.lists[hook];
    const count = list.length;
    let holes = false;
    for (let i = 0; i < count; i++) {
      const component = list[i];
      if (!component) {
        holes = true;
        continue;
      }
      component.callHook(hook, delta);
    }
    if (holes) removeHoles(list);
  }

  private removeFrom(hook: FrameHook, component: Component): void {
    const list = this.lists[hook];
    const index = list.indexOf(component);
    if (index >= 0) list[index] = null;
  }
}

function removeHoles(list: (Component | null)[]): void {
  let kept = 0;
  for (const component of list) if (component) list[kept++] = component;
  list.length = kept;
}

export const runningComponents = new RunningComponents();
