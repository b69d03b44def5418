import { AssetsManager } from '../core/assets/assets-manager';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import type { ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import { Node, type Prefab, registered, TouchBlocker, timers, tween } from '../engine';
import { coverParent, MainUI } from './main-ui';

/**
 * Tells the player that the game waits, and keeps touches away meanwhile. Whoever shows it takes it
 * away again by its own handle.
 */
@registered('LoadingManager')
export class LoadingManager extends BaseManager {
  private readonly sheets = new Map<number, Node>();
  private lastHandle = 0;
  private picture: Prefab | null = null;

  static get instance(): LoadingManager {
    return Entry.require(LoadingManager);
  }

  /** Above everything when no layer is given. What is over within `delay` seconds shows nothing. */
  showLoading(layer?: ViewLayer, delay = 0.5): number {
    const handle = ++this.lastHandle;
    const container =
      layer === undefined ? MainUI.instance?.place('loading') : MainUI.uiContainerForLayer(layer);
    const sheet = new Node('waiting');
    coverParent(sheet);
    sheet.addComponent(TouchBlocker);
    container?.addChild(sheet);
    this.sheets.set(handle, sheet);
    if (delay > 0) timers.delay(delay, () => this.draw(sheet));
    else this.draw(sheet);
    return handle;
  }

  /** 0, nothing and a handle that was hidden before change nothing. */
  hideLoading(handle?: number | null): void {
    this.sheets.get(handle ?? 0)?.destroy();
    this.sheets.delete(handle ?? 0);
  }

  protected override onInit(): void {
    Entry.require(AssetsManager)
      .loadPrefabAsync(PICTURE)
      .then(
        (prefab) => {
          this.picture = prefab;
        },
        (error) => Logger.warn(`The loading indicator has no picture: ${error}`),
      );
  }

  private draw(sheet: Node): void {
    if (!sheet.isValid || !this.picture) return;
    const picture = this.picture.instantiate();
    sheet.addChild(picture);
    const glass = picture.find('hourglass');
    if (!glass) return;
    tween(glass)
      .by(0.7, { angle: -180 }, { easing: 'backInOut' })
      .delay(0.6)
      .repeatForever()
      .start();
  }
}

const PICTURE = 'gameassets/-views/common/waiting';
