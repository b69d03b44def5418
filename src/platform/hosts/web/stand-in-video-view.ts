import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, ProgressBar, registered, tween } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import type { StandInVideoViewController } from './stand-in-video-view-controller';

/** Seconds for each scene of the film. A scene shows one merge. */
const SCENE_SECONDS = 1;
/** Distance from the middle to where each of the two items waits. */
const ITEM_OFFSET = 150;

/** Stand-in for a rewarded video: a short film in which a seed is merged until it is a tree. */
@registered('StandInVideoView')
export class StandInVideoView extends BaseView<undefined> {
  declare viewController: StandInVideoViewController;
  private readonly parts = this.needs({
    left: Node,
    right: Node,
    rays: Node,
    countdown: Label,
    progress: ProgressBar,
    video_close_btn: PLButton,
    video_fail_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-views/video';
  }

  protected override onInit(): void {
    this.parts.video_close_btn.onTouchEnd = () => this.viewController.closeWithAnswer('closed');
    this.parts.video_fail_btn.onTouchEnd = () => this.viewController.closeWithAnswer('failed');
  }

  protected override onOpen(): void {
    const { left, rays, progress } = this.parts;
    const sceneCount = left.children.length;
    const film = tween(left);
    for (let index = 0; index < sceneCount; index++) {
      film.call(() => this.playScene(index, sceneCount)).delay(SCENE_SECONDS);
    }
    progress.progress = 0;
    this.play(
      film.call(() => this.viewController.closeWithAnswer('watched')),
      tween(progress).to(sceneCount * SCENE_SECONDS, { progress: 1 }),
      tween(rays).by(sceneCount * SCENE_SECONDS, { angle: -60 }),
    );
  }

  /** Lets two items appear and merge. In the last scene a single item appears, and grows. */
  private playScene(sceneIndex: number, sceneCount: number): void {
    const { left, right, countdown } = this.parts;
    const scenesLeft = sceneCount - sceneIndex;
    const isLast = scenesLeft === 1;
    countdown.string = i18nManager.getLabel('video_countdown', [scenesLeft * SCENE_SECONDS]);
    for (const side of [left, right]) {
      for (const [index, item] of side.children.entries()) item.active = index === sceneIndex;
      Object.assign(side, { x: 0, scale: 0.5 });
      const x = isLast ? 0 : side === left ? -ITEM_OFFSET : ITEM_OFFSET;
      this.play(
        tween(side)
          .to(0.35, { x, scale: isLast ? 1.6 : 1 }, { easing: 'backOut' })
          .delay(0.3)
          .to(0.3, { x: 0 }, { easing: 'backIn' }),
      );
    }
  }
}
