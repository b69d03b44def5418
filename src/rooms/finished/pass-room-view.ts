import { AudioPath } from '../../core/audio-path';
import { GameModule } from '../../core/game-enum';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, type Point, registered, Skeleton, stage, tween, uiSound } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { type ChapterRow, RoomConfigController } from '../model/room-config-controller';
import type { PassRoomViewController } from './pass-room-view-controller';
import { fanOutPhotos } from './photos';

/** Height of the whole celebration, with its margins. On a lower screen it is scaled down. */
const HEIGHT = 1050;
/** Seconds for which a short message stays on the screen. */
const READING = 1.3;

@registered('PassRoomView')
export class PassRoomView extends BaseView {
  declare viewController: PassRoomViewController;

  private readonly parts = this.needs({
    party: Node,
    rays: Node,
    content: Node,
    photos: Node,
    chapter_note: Node,
    chapter_text: Label,
    banner: Node,
    room_title: Label,
    cat: Skeleton,
    buttons: Node,
    go_btn: PLButton,
    share_btn: PLButton,
    power_value: Label,
    sign: Node,
    sign_text: Label,
    fireworks: Skeleton,
  });
  /** Resolves the promise of the scene that is being shown. */
  private endWait: (() => void) | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  protected override onInit(): void {
    stage.on('resize', this.fitToScreen, this);
    this.fitToScreen();
    this.parts.go_btn.onTouchEnd = () => this.endWait?.();
    this.parts.share_btn.onTouchEnd = () => this.viewController.shareRoom();
  }

  protected override onClose(): void {
    this.endWait?.();
    this.hideEverything();
  }

  protected override onDestroy(): void {
    stage.offOwner(this);
    this.endWait?.();
  }

  /** Shrinks the celebration if the screen is too low for it, as on a tablet. */
  private fitToScreen(): void {
    this.parts.content.scale = Math.min(1, stage.size.height / HEIGHT);
  }

  /**
   * Celebrates a finished room. Resolves when the player taps the button to continue, or when the
   * window closes.
   */
  celebrateRoomUntilTap(roomId: string, nextRoomId: string | null): Promise<void> {
    const { parts } = this;
    const over = this.showSceneUntilEnd(parts.party);
    const chapter = chapterEndingWith(roomId);
    const rooms = chapter?.belongArea ?? [roomId];
    void fanOutPhotos(parts.photos, rooms, this.viewController.loadPhotosWhileCelebrating(roomId));
    parts.chapter_note.active = chapter !== null;
    parts.chapter_text.string = nextRoomId
      ? i18nManager.getLabel('room_chapter_finished', [
          i18nManager.getLabel(chapter?.chapterName ?? ''),
        ])
      : i18nManager.getLabel('room_more_soon');
    parts.room_title.string = i18nManager.getLabel('room_finished', [nameOf(roomId)]);
    const go = parts.go_btn.node.getComponentInChildren(Label);
    const goText = nextRoomId ? 'room_go_on' : 'room_see_ending';
    if (go) go.string = i18nManager.getLabel(goText, [nameOf(nextRoomId ?? '')]);
    this.refreshShareButton(this.viewController.canShareRooms);

    this.playFireworks();
    parts.cat.play(0, 'Happy', true);
    parts.party.opacity = 0;
    this.play(
      tween(parts.party).to(0.15, { opacity: 255 }),
      tween(parts.rays).by(60, { angle: -360 }).repeatForever(),
    );
    this.popIn(parts.photos, 0, 1);
    this.popIn(parts.chapter_note, 0.7, 1);
    this.popIn(parts.banner, 0.12, 1.12);
    this.popIn(parts.cat.node, 0.24, 1.5);
    this.popIn(parts.buttons, 0.4, 1);
    return over;
  }

  /** Shows a short message. It blocks no touches, so the player can continue meanwhile. */
  async showMessage(text: string): Promise<void> {
    const { sign, sign_text, fireworks } = this.parts;
    const over = this.showSceneUntilEnd(sign);
    sign_text.string = text;
    sign.opacity = 255;
    sign.scale = 0.6;
    this.play(
      tween(sign)
        .to(0.24, { scale: 1 }, { easing: 'backOut' })
        .delay(READING)
        .to(0.18, { scale: 0.9, opacity: 0 }, { easing: 'sineIn' })
        .call(() => this.endWait?.()),
    );
    // Fireworks that are still visible fade out together with the message.
    this.play(
      tween(fireworks.node)
        .delay(0.24 + READING)
        .to(0.18, { opacity: 0 }),
    );
    await over;
  }

  playFireworks(): void {
    uiSound.play(AudioPath.SFX_STAGE_SUCCESS);
    this.parts.fireworks.play(0, 'animation');
  }

  // ---- sharing ----

  refreshShareButton(isOffered: boolean): void {
    const { share_btn, go_btn, power_value } = this.parts;
    share_btn.node.active = isOffered;
    power_value.string = String(this.viewController.shareRewardNumber);
    power_value.node.parent?.setScale(this.viewController.shareRewardNumber > 0 ? 1 : 0);
    go_btn.node.x = isOffered ? 124 : 0;
  }

  getShareButtonWorldPosition(): Point {
    return this.parts.share_btn.node.worldPosition;
  }

  // ---- scenes ----

  /** Ends the previous scene and shows the node `scene`. Resolves when the new scene has ended. */
  private showSceneUntilEnd(scene: Node): Promise<void> {
    this.endWait?.();
    this.hideEverything();
    scene.active = true;
    return new Promise((resolve) => {
      this.endWait = resolve;
    });
  }

  private hideEverything(): void {
    const { party, sign, fireworks, cat } = this.parts;
    this.stopMotions();
    party.active = false;
    sign.active = false;
    fireworks.clearTrack(0);
    fireworks.resetPose();
    fireworks.node.opacity = 255;
    cat.clearTrack(0);
  }

  private popIn(node: Node, delay: number, scale: number): void {
    node.scale = 0;
    this.play(tween(node).delay(delay).to(0.28, { scale }, { easing: 'backOut' }));
  }
}

function chapterEndingWith(roomId: string): ChapterRow | null {
  const chapter = RoomConfigController.roomBelongChapterModel(GameModule.Main, roomId);
  return chapter?.belongArea.at(-1) === roomId ? chapter : null;
}

const nameOf = (roomId: string): string =>
  i18nManager.getLabel(
    RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId)?.areaName ?? '',
  );
