import { AssetsManager } from '../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import type { ViewLayer } from '../core/framework-enum';
import { Node, type Prefab, registered, TouchBlocker, timers, tween, tweens } from '../engine';
import { fillParent, MainUI } from './main-ui';

/**
 * Seconds in which the loading picture fades out. A wait that begins during this time takes over
 * the picture.
 */
const FADE_OUT = 0.12;

/**
 * Shows the player that the game is waiting, and blocks touches meanwhile. Several callers can wait
 * at the same time: each of them ends only its own wait, by its handle.
 */
@registered('LoadingManager')
export class LoadingManager extends BaseManager {
  private readonly sheets = new Map<number, Node>();
  private lastHandle = 0;
  /**
   * The node with the loading picture of a wait that has ended, while the picture still fades out.
   */
  private fading: Node | null = null;
  private picture: Promise<Prefab | null> = Promise.resolve(null);

  static get instance(): LoadingManager {
    return Entry.require(LoadingManager);
  }

  /**
   * Whether the game waits for something and blocks touches, even if the loading picture doesn't
   * show yet.
   */
  get isWaiting(): boolean {
    return this.sheets.size > 0;
  }

  /**
   * Blocks touches at once, and shows the loading picture if the wait takes longer than
   * `pictureDelay` seconds. If another wait has just ended, its picture stays on the screen. If
   * `layer` is omitted, the block and the picture lie above everything else.
   */
  showLoading(layer?: ViewLayer, pictureDelay = 0.5): number {
    const handle = ++this.lastHandle;
    const container =
      layer === undefined
        ? MainUI.instance?.containerNamed('loading')
        : MainUI.uiContainerForLayer(layer);
    const sheet = new Node('waiting');
    fillParent(sheet);
    sheet.addComponent(TouchBlocker);
    container?.addChild(sheet);
    this.sheets.set(handle, sheet);
    const [seen] = this.fading?.isValid ? this.fading.children : [];
    if (seen) {
      sheet.addChild(seen);
      this.fading?.destroy();
      fadeIn(seen);
    } else if (pictureDelay > 0) timers.delay(pictureDelay, () => void this.addPicture(sheet));
    else void this.addPicture(sheet);
    return handle;
  }

  /** Does nothing if the handle is unknown. */
  hideLoading(handle?: number | null): void {
    const sheet = this.sheets.get(handle ?? 0);
    if (!sheet) return;
    const [picture] = sheet.children;
    this.sheets.delete(handle ?? 0);
    if (!picture) {
      sheet.destroy();
      return;
    }
    this.fading = sheet;
    sheet.addTouchBlock();
    tweens.stopAllOf(picture);
    tween(picture)
      .to(FADE_OUT, { opacity: 0 })
      .call(() => sheet.destroy())
      .start();
  }

  protected override onInit(): void {
    this.picture = retryLoadWhileWanted(
      'The picture of the loading indicator',
      () => AssetsManager.instance.loadPrefabAsync(PICTURE),
      () => Entry.getManager(LoadingManager) === this,
    );
  }

  private async addPicture(sheet: Node): Promise<void> {
    const prefab = await this.picture;
    if (!sheet.isValid || !prefab) return;
    const picture = prefab.instantiate();
    sheet.addChild(picture);
    // The picture fades in, so that nothing flashes if the wait ends a moment later.
    picture.opacity = 0;
    fadeIn(picture);
    const glass = picture.find('hourglass');
    if (!glass) return;
    tween(glass)
      .by(0.7, { angle: -180 }, { easing: 'backInOut' })
      .delay(0.6)
      .repeatForever()
      .start();
  }
}

function fadeIn(picture: Node): void {
  tweens.stopAllOf(picture);
  tween(picture).to(0.3, { opacity: 255 }).start();
}

const PICTURE = 'gameassets/-views/common/waiting';
