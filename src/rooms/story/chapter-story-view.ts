import { AudioPath } from '../../core/audio-path';
import { i18nLabel } from '../../core/i18n-label';
import {
  type Atlas,
  clock,
  type Frame,
  fade,
  Node,
  Prefab,
  registered,
  Skeleton,
  Sprite,
  stage,
  tween,
  tweens,
  uiSound,
} from '../../engine';
import { BaseView, PLButton } from '../../ui';
import type { ChapterStory } from '../model/chapter-story';

export interface StoryOptions {
  readonly story: ChapterStory;
  readonly pictures: Atlas;
  readonly onEnd: (byPlayer: boolean) => void;
}

/** Height of the title, photos and text together, with the margins. */
const HEIGHT = 1290;
/** Angles of the photos on the pile, in degrees. They are used in turn. */
const TILTS = [-2.5, 2, -1.2, 3];
/**
 * Seconds after turning a page in which another tap is ignored, so that a double tap turns only one
 * page.
 */
const TURN = 0.45;

/**
 * Shows a story as photos that land on a pile, each with a sentence. A tap anywhere shows the next
 * photo.
 */
@registered('ChapterStoryView')
export class ChapterStoryView extends BaseView<StoryOptions> {
  private readonly parts = this.needs({
    content: Node,
    title: i18nLabel,
    chapter: i18nLabel,
    pile: Node,
    words: i18nLabel,
    dots: Node,
    next: Node,
    go_btn: PLButton,
    go_text: i18nLabel,
    skip_btn: PLButton,
    fireworks: Skeleton,
    story_photo: Prefab,
  });
  private pages: readonly Frame[] = [];
  private turnedAt = Number.NEGATIVE_INFINITY;

  override viewPrefabDirectory(): string {
    return 'remote/-views/chapterstory';
  }

  protected override onInit(): void {
    const { skip_btn, go_btn, next } = this.parts;
    skip_btn.onTouchEnd = go_btn.onTouchEnd = () => this.param.onEnd(true);
    this.node.on('touch-end', () => this.turnPage(), this);
    tween(next).to(0.7, { opacity: 90 }).to(0.7, { opacity: 255 }).repeatForever().start();
    stage.on('resize', this.fitToScreen, this);
    this.fitToScreen();
  }

  protected override onOpen({ story, pictures }: StoryOptions): void {
    const { title, chapter, go_text, dots, pile } = this.parts;
    const { chapterNumber } = story;
    this.pages = pictures.frameNames.flatMap(
      (_, index) => pictures.frame(`page_${index + 1}`) ?? [],
    );
    title.string = story.title;
    chapter.string = chapterNumber ? 'chapter_number' : 'chapter_ending';
    chapter.params = [chapterNumber ?? ''];
    go_text.string = chapterNumber ? 'chapter_begin' : 'chapter_back';
    for (const [index, dot] of dots.children.entries()) dot.active = index < this.pages.length;
    pile.destroyAllChildren();
    this.turnPage();
  }

  protected override onDestroy(): void {
    stage.offOwner(this);
    // The view may have been loaded without ever being shown.
    this.param?.onEnd(false);
  }

  private fitToScreen(): void {
    this.parts.content.scale = Math.min(1, stage.size.height / HEIGHT);
  }

  private turnPage(): void {
    const index = this.parts.pile.children.length;
    const picture = this.pages[index];
    if (!picture || clock.time - this.turnedAt < TURN) return;
    this.turnedAt = clock.time;
    if (index > 0) uiSound.play(AudioPath.SFX_BUTTONPRESS);
    this.addPhotoToPile(picture, TILTS[index % TILTS.length] ?? 0);
    this.showWords(index);
    if (index < this.pages.length - 1) return;
    this.showOnlyCloseButton();
    if (this.param.story.chapterNumber === null) this.playFireworks();
  }

  private addPhotoToPile(picture: Frame, angle: number): void {
    const photo = this.parts.story_photo.instantiate();
    const sprite = photo.find('picture')?.getComponent(Sprite);
    if (sprite) sprite.frame = picture;
    this.parts.pile.addChild(photo);
    photo.setPosition(520, 90).setScale(1.15);
    photo.angle = angle - 16;
    photo.opacity = 0;
    tween(photo).to(0.14, { opacity: 255 }).start();
    tween(photo).to(TURN, { x: 0, y: 0, scale: 1, angle }, { easing: 'backOut' }).start();
  }

  private showWords(index: number): void {
    const { words, dots } = this.parts;
    const write = () => {
      words.string = `${this.param.story.textPrefix}_${index + 1}`;
    };
    tweens.stopAllOf(words.node);
    const change = tween(words.node);
    // The previous sentence fades out first.
    if (index > 0) change.to(0.12, { opacity: 0 }).call(write);
    else {
      write();
      change.set({ opacity: 0 }).delay(0.15);
    }
    change.to(0.3, { opacity: 255 }).start();
    for (const [page, dot] of dots.children.entries()) dot.opacity = page === index ? 255 : 70;
  }

  /**
   * On the last page only the button closes the story, so that a player who reads fast doesn't tap
   * the sentence away.
   */
  private showOnlyCloseButton(): void {
    const { next, skip_btn, go_btn } = this.parts;
    tweens.stopAllOf(next);
    for (const node of [next, skip_btn.node]) fade(node, false);
    const button = go_btn.node;
    button.active = true;
    button.scale = 0;
    tween(button).delay(TURN).to(0.25, { scale: 1 }, { easing: 'backOut' }).start();
  }

  private playFireworks(): void {
    uiSound.play(AudioPath.SFX_STAGE_SUCCESS);
    this.parts.fireworks.play(0, 'animation');
  }
}
