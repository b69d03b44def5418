import { Component, callSafely, host, registered, registeredName } from '../engine';
import { withoutCountingAsPlay } from './acts';
import { BaseController } from './base-controller';
import { BaseManager } from './base-manager';
import { type Screens, viewModules } from './define-feature';
import type { IGame } from './main-game';
import { Scope } from './port';
import type { Service } from './service';

type ClassOf<T> = abstract new (...args: never[]) => T;

/**
 * Registry of all managers and controllers, with one instance of each class. It exists as long as
 * the game. It calls the managers in every frame, and tells all services when the app enters the
 * background or foreground. If one of them throws, the others are still called.
 */
@registered('Entry')
export class Entry extends Component {
  static instance: Entry | null = null;

  game: IGame | null = null;
  /** Everything that the features have registered. */
  readonly scope = new Scope();

  private readonly services = new Map<ClassOf<Service>, Service>();
  private readonly managers: BaseManager[] = [];
  private readonly controllers: BaseController[] = [];

  constructor() {
    super();
    Entry.instance = this;
  }

  // ---- lookup: finds only the exact class, not its subclasses ----

  /** Throws an error with the class's name if no feature has created it. */
  static require<T extends Service>(type: ClassOf<T>): T {
    const found = find(type);
    if (found) return found;
    const name = registeredName(type) ?? 'A service';
    throw new Error(`${name} is not running: no feature of this game has created it.`);
  }

  /**
   * Returns null if the manager doesn't exist. This happens if the rules run without screens, and
   * after the end of the game.
   */
  static getManager<T extends BaseManager>(type: ClassOf<T>): T | null {
    return find(type);
  }

  static getController<T extends BaseController>(type: ClassOf<T>): T | null {
    return find(type);
  }

  /** For controllers whose registered name comes from data, such as a guide's steps. */
  getControllerByName(name: string): BaseController | null {
    return this.controllers.find((one) => registeredName(one) === name) ?? null;
  }

  /** Returns all controllers that derive from `type`, in the order of their creation. */
  controllersDerivedFrom<T extends BaseController>(type: ClassOf<T>): T[] {
    return this.controllers.filter((one): one is BaseController & T => one instanceof type);
  }

  find<T extends Service>(type: ClassOf<T>): T | null {
    return (this.services.get(type) as T | undefined) ?? null;
  }

  // ---- features ----

  /** Lets the features fill their ports, and creates the framework's managers. */
  installAndCreateFramework(parts: readonly Screens[]): void {
    for (const part of parts) {
      this.scope.provide(viewModules, part.views ?? {});
      part.install?.(this.scope);
    }
    for (const type of parts.flatMap(({ framework = [] }) => framework)) this.getOrCreate(type);
  }

  createServicesForLogin(parts: readonly Screens[]): void {
    for (const type of parts.flatMap(({ forLogin = [] }) => forLogin)) this.getOrCreate(type);
  }

  /**
   * Creates all services. If that has failed, a second call continues with the service that failed.
   */
  createServices(parts: readonly Screens[]): void {
    this.createServicesForLogin(parts);
    withoutCountingAsPlay(() => {
      for (const type of parts.flatMap(({ managers = [] }) => managers)) this.getOrCreate(type);
      for (const type of parts.flatMap(({ controllers = [] }) => controllers))
        this.getOrCreate(type);
    });
  }

  /**
   * Returns the existing instance, or creates one and calls its `init`. If `init` throws, the new
   * instance isn't kept.
   */
  getOrCreate<T extends Service>(type: new () => T): T {
    const present = this.find(type);
    if (present) return present;
    const service = new type();
    // Must come before `init`, because `init` may look the service up.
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

  startServices(): void {
    withoutCountingAsPlay(() => {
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
    host()
      .events.on('show', this.notifyServicesOfForeground, this)
      .on('hide', this.notifyServicesOfBackground, this);
  }

  override update(delta: number): void {
    withoutCountingAsPlay(updateAll, this.managers, delta);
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

  private notifyServicesOfForeground(): void {
    this.notifyServices('Return to', (one) => one.onAppEnterForeground());
  }

  private notifyServicesOfBackground(): void {
    this.notifyServices('Leave from', (one) => one.onAppEnterBackground());
  }

  private notifyServices(label: string, tell: (one: BaseManager | BaseController) => void): void {
    withoutCountingAsPlay(() => {
      for (const one of [...this.managers, ...this.controllers]) {
        callSafely(`${label} ${registeredName(one)}`, () => tell(one));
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
