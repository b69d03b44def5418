import {
  Component,
  classNamed,
  createNamed,
  guarded,
  host,
  registered,
  registeredName,
} from '../engine';
import { BaseController } from './base-controller';
import { BaseManager } from './base-manager';
import { Logger } from './logger';
import type { IGame } from './main-game';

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

  private readonly managers: BaseManager[] = [];
  private readonly controllers: BaseController[] = [];

  constructor() {
    super();
    Entry.instance = this;
  }

  // ---- look-up: the exact class, not one derived from it ----

  static getManager<T extends BaseManager>(type: ClassOf<T>): T | null {
    return Entry.instance?.getManager(type) ?? null;
  }

  static getController<T extends BaseController>(type: ClassOf<T>): T | null {
    return Entry.instance?.getController(type) ?? null;
  }

  static getManagerByName<T extends BaseManager>(name: string): T | null {
    return byName(Entry.instance?.managers ?? [], name, 'Manager') as T | null;
  }

  getManager<T extends BaseManager>(type: ClassOf<T>): T | null {
    return byClass(this.managers, type, 'Manager') as T | null;
  }

  getController<T extends BaseController>(type: ClassOf<T>): T | null {
    return byClass(this.controllers, type, 'Controller') as T | null;
  }

  getControllerByName<T extends BaseController>(name: string): T | null {
    return byName(this.controllers, name, 'Controller') as T | null;
  }

  // ---- creation; a class that is there already is not made again ----

  /** Answers whether a class of that name exists. */
  createManager(name: string): boolean {
    const manager = this.create(name, this.managers, BaseManager);
    manager?.init(this);
    return classNamed(name) !== undefined;
  }

  createController(name: string): BaseController | null {
    const controller = this.create(name, this.controllers, BaseController);
    controller?.init();
    return controller;
  }

  startAll(): void {
    for (const manager of this.managers) {
      guarded(`Start of ${registeredName(manager)}`, () => manager.onGameStart());
    }
    for (const controller of this.controllers) {
      guarded(`Start of ${registeredName(controller)}`, () => controller.gameStart());
    }
  }

  // ---- life ----

  override onLoad(): void {
    host().events.on('show', this.onShow, this).on('hide', this.onHide, this);
  }

  override update(delta: number): void {
    for (const manager of this.managers) guarded('Update', updateOne, manager, delta);
  }

  override lateUpdate(delta: number): void {
    for (const manager of this.managers) guarded('Late update', lateUpdateOne, manager, delta);
  }

  override onDestroy(): void {
    host().events.offOwner(this);
    for (const one of [...this.controllers, ...this.managers]) one.onDestroy();
    if (Entry.instance === this) Entry.instance = null;
  }

  private onShow(): void {
    for (const one of [...this.managers, ...this.controllers]) {
      guarded(`Return to ${registeredName(one)}`, () => one.onAppEnterForeground());
    }
  }

  private onHide(): void {
    for (const one of [...this.managers, ...this.controllers]) {
      guarded(`Leave from ${registeredName(one)}`, () => one.onAppEnterBackground());
    }
  }

  private create<T extends object>(name: string, list: T[], kind: ClassOf<T>): T | null {
    const type = classNamed(name);
    if (!type || list.some((one) => one.constructor === type)) return null;
    const made = createNamed(name);
    if (!(made instanceof kind)) return null;
    // In the list before its `init`, which may look itself up.
    list.push(made);
    return made;
  }
}

const updateOne = (manager: BaseManager, delta: number): void => manager.update(delta);
const lateUpdateOne = (manager: BaseManager, delta: number): void => manager.lateUpdate(delta);

function byClass(list: readonly object[], type: ClassOf<object>, kind: string): object | null {
  const found = list.find((one) => one.constructor === type);
  if (!found) Logger.warn(`${kind} ${registeredName(type)} not found.`);
  return found ?? null;
}

function byName(list: readonly object[], name: string, kind: string): object | null {
  if (!name) return null;
  const found = list.find((one) => registeredName(one) === name);
  if (!found) Logger.warn(`${kind} name ${name} not found.`);
  return found ?? null;
}
