/*
 * Lets the player switch between two QR codes and save the group's code as an image. Opening the
 * view selects a tab and starts loading both pictures, each of which appears with its hints once
 * it has arrived. Loaded frames are borrowed from a shared store, and the map of loaded URLs
 * records what must be given back on closing. Loads may outlast the view, so they check again
 * whether their result is still wanted.
 */
import { retryLoadWhileWanted } from '../../../core/assets/load-while-wanted';
import { remoteFrames } from '../../../core/assets/remote-frames';
import { tip } from '../../../core/tips-manager';
import { fade, fadeInNewContent, Node, registered, Sprite, tween } from '../../../engine';
import { BaseView } from '../../../ui';
import { sharePictureUrl } from '../../build-settings';
import { PlatformManager } from '../../platform-manager';
import { tryOrNull } from '../host-call';
import { WXPlatform } from './wx-platform';

const GROUP = 'group.png';
const ACCOUNT = 'gzh.png';

/**
 * Shows the QR codes of the players' group and of the official account. The account's code is shown
 * first, unless the parameter is false.
 */
@registered('WxShareView')
export class WxShareView extends BaseView<boolean | undefined> {
  private readonly parts = this.needs({
    share_img: Sprite,
    pic_gzh: Sprite,
    label_on: Node,
    wjq: Node,
    gzh: Node,
    wjq_sel: Node,
    gzh_sel: Node,
    save_hint: Node,
    welcome_hint: Node,
    scan_hint: Node,
  });
  /**
   * Holds an entry exactly while this view keeps a borrowed frame for that sprite. Hints, saving
   * and the release on closing all depend on it.
   */
  private readonly loadedUrls = new Map<Sprite, string>();
  private isSaving = false;

  override viewPrefabDirectory(): string {
    return 'remote/-views/share/prefab';
  }

  protected override onInit(): void {
    // The group's node is active while its code is shown, so passing its state selects the other
    // tab.
    this.addClickEventListenerByName('button', () =>
      this.showAccountOrGroupCode(this.parts.wjq.active, 0.18),
    );
    this.addClickEventListener(this.parts.share_img.node, () => void this.saveGroupQrCode());
  }

  protected override onOpen(showsAccount = true): void {
    this.isSaving = false;
    this.showAccountOrGroupCode(showsAccount, 0);
    // Closing has emptied the map, so this hides the hints until the pictures arrive again.
    this.showHintsOfLoadedQrCodes();
    void this.loadQrCode(this.parts.share_img, GROUP);
    void this.loadQrCode(this.parts.pic_gzh, ACCOUNT);
  }

  protected override onClose(): void {
    // Takes the frame off the sprite before releasing it, so that the sprite doesn't keep using a
    // picture that the store may drop.
    for (const [sprite, url] of this.loadedUrls) {
      sprite.frame = null;
      sprite.node.active = false;
      remoteFrames.release(url);
    }
    this.loadedUrls.clear();
  }

  private showAccountOrGroupCode(isAccount: boolean, slideSeconds: number): void {
    const { wjq, gzh, wjq_sel, gzh_sel, label_on } = this.parts;
    gzh.active = gzh_sel.active = isAccount;
    wjq.active = wjq_sel.active = !isAccount;
    fadeInNewContent(isAccount ? gzh : wjq);
    // The label slides to the selected tab's marker. With 0 seconds, as on opening, it has no
    // visible slide.
    const { x } = isAccount ? gzh_sel : wjq_sel;
    tween(label_on).to(slideSeconds, { x }, { easing: 'backOut' }).start();
  }

  private async loadQrCode(sprite: Sprite, file: string): Promise<void> {
    const url = sharePictureUrl(file);
    // False once the view is hidden or the sprite already has its picture, for example from
    // another load started by closing and reopening the view.
    const isWanted = () => this.viewController.isViewVisible && !this.loadedUrls.has(sprite);
    const borrow = async () => {
      const frame = await remoteFrames.load(url);
      // The wait may have changed the answer. A frame that isn't entered in the map would be
      // missed by `onClose`, so it is given back here.
      if (!isWanted()) return remoteFrames.release(url);
      this.loadedUrls.set(sprite, url);
      sprite.frame = frame;
      fade(sprite.node, true);
      this.showHintsOfLoadedQrCodes();
    };
    await retryLoadWhileWanted(`The code ${file}`, borrow, isWanted);
  }

  private showHintsOfLoadedQrCodes(): void {
    const { save_hint, welcome_hint, scan_hint, share_img, pic_gzh } = this.parts;
    save_hint.active = welcome_hint.active = this.loadedUrls.has(share_img);
    scan_hint.active = this.loadedUrls.has(pic_gzh);
  }

  private async saveGroupQrCode(): Promise<void> {
    const { platform } = PlatformManager.instance;
    const canSave = platform instanceof WXPlatform && this.loadedUrls.has(this.parts.share_img);
    // Further taps are ignored while a save is running.
    if (!canSave || this.isSaving) return;
    this.isSaving = true;
    // An old host has no folder for the file.
    const file = tryOrNull(() => platform.getUserFilePath('groupQR.jpg'));
    // A failed download becomes false, so it ends in the same tip as a missing file path.
    const isThere =
      file && (await platform.downloadFile(sharePictureUrl(GROUP), file).catch(() => false));
    if (isThere) await platform.saveImage(file);
    else tip('UI_baocunsb');
    this.isSaving = false;
  }
}
