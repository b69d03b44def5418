import { Container } from 'pixi.js';
import { clock } from '../time/clock';
import type { TouchEvents } from '../touch/touch-event';
import type { Component } from './component';
import { picture } from './picture';
import { Transform } from './transform';

export interface NodeEvents extends TouchEvents {
  /** The node has become active in the scene, or has stopped being active. */
  'active-changed': [active: boolean];
  /** The content size or the anchor changed. */
  'size-changed': [];
  /** A child was added or removed, or has changed its index. */
  'children-changed': [];
  destroyed: [];
}

type ComponentClass<T extends Component> = abstract new (...args: never[]) => T;

let lastId = 0;

/** Receives the changes that setters make to a destroyed node. */
const grave = new Container();

/** A named place in the tree. Components give it a picture and behaviour. */
export class Node extends Transform {
  readonly id = ++lastId;
  /**
   * Set by a mask. Returns whether a point in this node's space is visible. Touches at other points
   * are ignored.
   */
  clip: ((x: number, y: number) => boolean) | null = null;

  private parentNode: Node | null = null;
  private readonly childNodes: Node[] = [];
  private readonly parts: Component[] = [];
  private alive = true;
  private ownActive = true;
  private running = false;
  /** Value of `clock.drawSteps` when `running` last changed. */
  private turned = 0;
  private pictures = 0;
  private blocks = 0;

  constructor(public name = '') {
    super();
  }

  // ---- tree ----

  override get parent(): Node | null {
    return this.parentNode;
  }
  /** Adds the node to the new parent as the last child. The node keeps its local position. */
  override set parent(value: Node | null) {
    if (value) value.addChild(this);
    else this.removeFromParent();
  }

  get children(): readonly Node[] {
    return this.childNodes;
  }

  addChild(child: Node, index = Number.POSITIVE_INFINITY): this {
    if (!this.alive || !child.alive)
      throw new Error(
        `"${child.name}" can't be added to "${this.name}": one of them is destroyed.`,
      );
    for (let node: Node | null = this; node; node = node.parentNode) {
      if (node === child) throw new Error(`"${child.name}" can't become a child of itself.`);
    }
    const former = child.parentNode;
    child.detach();
    const place = Math.min(Math.max(index, 0), this.childNodes.length);
    this.childNodes.splice(place, 0, child);
    this.view.addChildAt(child.view, this.pictures + place);
    child.parentNode = this;
    child.updateRunning();
    if (former !== this) former?.emit('children-changed');
    this.emit('children-changed');
    this.markChanged();
    return this;
  }

  removeFromParent(): this {
    const parent = this.parentNode;
    this.detach();
    this.updateRunning();
    parent?.emit('children-changed');
    return this;
  }

  destroyAllChildren(): void {
    for (const child of [...this.childNodes]) child.destroy();
  }

  get siblingIndex(): number {
    return this.parentNode?.childNodes.indexOf(this) ?? 0;
  }
  /** An index below 0 or beyond the last child moves the node to the last place. */
  set siblingIndex(value: number) {
    const parent = this.parentNode;
    if (!parent) return;
    const last = parent.childNodes.length - 1;
    const place = value < 0 || value > last ? last : value;
    const present = this.siblingIndex;
    if (place === present) return;
    parent.childNodes.splice(present, 1);
    parent.childNodes.splice(place, 0, this);
    parent.view.setChildIndex(this.view, parent.pictures + place);
    parent.emit('children-changed');
    this.markChanged();
  }

  /** Returns a direct child, or a deeper node by its path, such as "panel/title". */
  find(path: string): Node | null {
    let node: Node | undefined = this;
    for (const name of path.split('/')) {
      node = node.childNodes.find((child) => child.name === name);
      if (!node) return null;
    }
    return node;
  }

  /** Like `find`, but throws if there is no such node. */
  child(path: string): Node {
    const found = this.find(path);
    if (!found) throw new Error(`"${this.name}" has no node "${path}".`);
    return found;
  }

  /** Yields this node and all nodes below it, parents before their children. */
  *walk(): Generator<Node> {
    yield this;
    for (const child of this.childNodes) yield* child.walk();
  }

  // ---- life ----

  get isValid(): boolean {
    return this.alive;
  }

  get active(): boolean {
    return this.ownActive;
  }
  set active(value: boolean) {
    if (value === this.ownActive || !this.alive) return;
    this.ownActive = value;
    this.view.visible = value;
    this.updateRunning();
    if (this.parentNode?.running) picture.changed = true;
  }

  /** Whether this node and all its ancestors are active, in the tree that is on the screen. */
  get activeInHierarchy(): boolean {
    return this.running;
  }

  /**
   * Whether the node was on the screen before this frame, so that the player would notice a sudden
   * change.
   */
  get wasVisibleLastFrame(): boolean {
    if (!this.running || this.turned === clock.drawSteps) return false;
    // Nobody notices a change while the node or one of its ancestors is fully transparent.
    for (let node: Node | null = this; node; node = node.parentNode) {
      if (node.opacity === 0) return false;
    }
    return true;
  }

  destroy(): void {
    if (!this.alive) return;
    const parent = this.parentNode;
    this.detach();
    this.updateRunning();
    this.destroyTree();
    parent?.emit('children-changed');
  }

  // ---- components ----

  get components(): readonly Component[] {
    return this.parts;
  }

  addComponent<T extends Component>(type: new () => T): T {
    return this.attach(new type());
  }

  /** Adds an existing component, such as one that was created by its registered name. */
  attach<T extends Component>(component: T): T {
    if (!this.alive) throw new Error(`"${this.name}" is destroyed.`);
    (component as { node: Node }).node = this;
    this.parts.push(component);
    component.onAttached();
    component.updateRunning();
    return component;
  }

  getComponent<T extends Component>(type: ComponentClass<T>): T | null {
    for (const part of this.parts) if (part instanceof type) return part;
    return null;
  }

  /** Like `getComponent`, but throws if there is no such component. */
  component<T extends Component>(type: ComponentClass<T>): T {
    const found = this.getComponent(type);
    if (!found) throw new Error(`"${this.name}" has no component ${type.name}.`);
    return found;
  }

  getComponentInChildren<T extends Component>(type: ComponentClass<T>): T | null {
    for (const node of this.walk()) {
      const found = node.getComponent(type);
      if (found) return found;
    }
    return null;
  }

  getComponentsInChildren<T extends Component>(type: ComponentClass<T>): T[] {
    const found: T[] = [];
    for (const node of this.walk()) {
      for (const part of node.parts) if (part instanceof type) found.push(part);
    }
    return found;
  }

  destroyComponent(component: Component): void {
    const index = this.parts.indexOf(component);
    if (index < 0) return;
    this.parts.splice(index, 1);
    component.dispose();
  }

  /**
   * Adds a component's picture above those of earlier components and below the children. For engine
   * files only.
   */
  addPicture(display: Container): void {
    this.view.addChildAt(display, this.pictures++);
    this.markChanged();
  }

  removePicture(display: Container): void {
    if (display.parent !== this.view) return;
    this.view.removeChild(display);
    this.pictures--;
    this.markChanged();
  }

  /**
   * Replaces a component's picture with another, which is drawn in the same order as the old one.
   */
  replacePicture(display: Container, next: Container): void {
    if (display.parent !== this.view) return;
    this.view.addChildAt(next, this.view.getChildIndex(display));
    this.view.removeChild(display);
    this.markChanged();
  }

  override markChanged(): this {
    if (this.running) picture.changed = true;
    return this;
  }

  /** Makes this node the root of the tree that is on the screen. For the stage only. */
  becomeScreenRoot(): void {
    this.setRunning(true);
  }

  // ---- touch ----

  /**
   * Keeps touches away from this node and all nodes below it, until `removeOneTouchBlock` has been
   * called as often.
   */
  addTouchBlock(): void {
    this.blocks++;
  }

  removeOneTouchBlock(): void {
    if (this.blocks > 0) this.blocks--;
  }

  get isTouchBlocked(): boolean {
    return this.blocks > 0;
  }

  // ---- internal ----

  protected override describeEvent(event: string): string {
    return `${event} of "${this.name}"`;
  }

  protected override notifyResized(): this {
    for (const part of this.parts) part.callHook('onResize');
    this.emit('size-changed');
    return this.markChanged();
  }

  private detach(): void {
    const parent = this.parentNode;
    if (!parent) return;
    parent.childNodes.splice(parent.childNodes.indexOf(this), 1);
    parent.view.removeChild(this.view);
    this.parentNode = null;
    parent.markChanged();
  }

  private updateRunning(): void {
    this.setRunning(this.alive && this.ownActive && (this.parentNode?.running ?? false));
  }

  private setRunning(value: boolean): void {
    if (this.running === value) return;
    this.running = value;
    this.turned = clock.drawSteps;
    // Iterates over copies, because hooks may change both lists. Updating an entry twice does no
    // harm.
    for (const part of [...this.parts]) part.updateRunning();
    for (const child of [...this.childNodes]) if (child.parentNode === this) child.updateRunning();
    this.emit('active-changed', value);
  }

  private destroyTree(): void {
    this.alive = false;
    // A hook may have added this node to the tree again, or have moved its children elsewhere.
    this.detach();
    this.updateRunning();
    for (const child of [...this.childNodes]) {
      if (child.parentNode !== this) continue;
      child.parentNode = null;
      child.destroyTree();
    }
    this.childNodes.length = 0;
    for (const part of this.parts.splice(0)) part.dispose();
    this.emit('destroyed');
    this.removeAllListeners();
    const view = this.view;
    this.view = grave;
    view.destroy();
  }
}
