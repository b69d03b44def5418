import { Component, callSafely, host, registered, registeredName } from '../engine';
import { withoutCountingActs } from './acts';
import { BaseController } from './base-controller';
import { BaseManager } from './base-manager';
import { type Screens, viewModules } from './define-feature';
import type { IGame } from './main-game';
import { Scope } from './port';
import type { Service } from './service';

type ClassOf<T> = abstract new (...args: never[]) => T;

/**
 * The one component that lives from the first frame to the last: the registry in which every part
 * of the game finds managers and controllers, one of each class. It hands on frames and the app's
 * coming and going; one of them that fails doesn't keep that from the others.
 */
@registered('Entry')
export class Entry extends Component {
  static instance: Entry | null = null;

  game: IGame | null = null;
  /** What features installed. */
  readonly scope = new Scope();

  private readonly services = new Map<ClassOf<Service>, Service>();
  private readonly managers: BaseManager[] = [];
  private readonly controllers: BaseController[] = [];

  constructor() {
    super();
    Entry.instance = this;
  }

  // ---- look-up: the exact class, not one derived from it ----

  /** Throws, with the name, when no feature has created it. */
  static require<T extends Service>(type: ClassOf<T>): T {
    const found = find(type);
    if (found) return found;
    const name = registeredName(type) ?? 'A service';
    throw new Error(`${name} is not running: no feature of this game has created it.`);
  }

  /** For what may be missing: the screens of rules that run alone, or a game that has ended. */
  static getManager<T extends BaseManager>(type: ClassOf<T>): T | null {
    return find(type);
  }

  static getController<T extends BaseController>(type: ClassOf<T>): T | null {
    return find(type);
  }

  /** For names that come from data. */
  getControllerByName(name: string): BaseController | null {
    return this.controllers.find((one) => registeredName(one) === name) ?? null;
  }

  /** All controllers that derive from a class, in the order of their creation. */
  controllersDerivedFrom<T extends BaseController>(type: ClassOf<T>): T[] {
    return this.controllers.filter((one): one is BaseController & T => one instanceof type);
  }

  find<T extends Service>(type: ClassOf<T>): T | null {
    return (this.services.get(type) as T | undefined) ?? null;
  }

  // ---- features ----

  /** Fills the ports, and creates the framework's managers. */
  install(parts: readonly Screens[]): void {
    for (const part of parts) {
      this.scope.provide(viewModules, part.views ?? {});
      part.install?.(this.scope);
    }
    for (const type of parts.flatMap(({ framework = [] }) => framework)) this.create(type);
  }

  createFrontServices(parts: readonly Screens[]): void {
    for (const type of parts.flatMap(({ front = [] }) => front)) this.create(type);
  }

  /** After a failure it may be called again, and goes on with the one that failed. */
  createServices(parts: readonly Screens[]): void {
    this.createFrontServices(parts);
    withoutCountingActs(() => {
      for (const type of parts.flatMap(({ managers = [] }) => managers)) this.create(type);
      for (const type of parts.flatMap(({ controllers = [] }) => controllers)) this.create(type);
    });
  }

  /** Returns the one that is there already, if any. One whose `onInit` throws is not kept. */
  create<T extends Service>(type: new () => T): T {
    const present = this.find(type);
    if (present) return present;
    const service = new type();
    // Its `init` may look it up.
    this.services.set(type, service);
    try {
      service.init();
    } catch (error) {
      callSafely('Destroy', () => service.destroy());
      this.services.delete(type);
      throw error;
    }
    if (service instanceof BaseManager) this.managers.push(service);
    if (service instanceof BaseController) this.controllers.push(service);
    return service;
  }

  startAll(): void {
    withoutCountingActs(() => {
      for (const manager of this.managers) {
        callSafely(`Start of ${registeredName(manager)}`, () => manager.onGameStart());
      }
      for (const controller of this.controllers) {
        callSafely(`Start of ${registeredName(controller)}`, () => controller.gameStart());
      }
    });
  }

  // ---- life ----

  override onLoad(): void {
    host().events.on('show', this.onShow, this).on('hide', this.onHide, this);
  }

  override update(delta: number): void {
    withoutCountingActs(updateAll, this.managers, delta);
  }

  override lateUpdate(delta: number): void {
    for (const manager of this.managers) callSafely('Late update', lateUpdateOne, manager, delta);
  }

  override onDestroy(): void {
    host().events.offOwner(this);
    for (const one of [...this.controllers, ...this.managers]) {
      callSafely(`End of ${registeredName(one)}`, () => one.destroy());
    }
    this.scope.dispose();
    if (Entry.instance === this) Entry.instance = null;
  }

  private onShow(): void {
    this.notifyServices('Return to', (one) => one.onAppEnterForeground());
  }

  private onHide(): void {
    this.notifyServices('Leave from', (one) => one.onAppEnterBackground());
  }

  private notifyServices(news: string, tell: (one: BaseManager | BaseController) => void): void {
    withoutCountingActs(() => {
      for (const one of [...this.managers, ...this.controllers]) {
        callSafely(`${news} ${registeredName(one)}`, () => tell(one));
      }
    });
  }
}

const find = <T extends Service>(type: ClassOf<T>): T | null => Entry.instance?.find(type) ?? null;
const updateAll = (managers: readonly BaseManager[], delta: number): void => {
  for (const manager of managers) callSafely('Update', updateOne, manager, delta);
};
const updateOne = (manager: BaseManager, delta: number): void => manager.update(delta);
const lateUpdateOne = (manager: BaseManager, delta: number): void => manager.lateUpdate(delta);
