import { GameModule } from '../../core/game-enum';
import { PlayerPrefs } from '../../player/player-prefs';
import { RoomConfigController } from './room-config-controller';
import { RoomResourceLoader } from './room-resource-loader';

/** The story of a chapter: a few pictures with a sentence each. */
export interface ChapterStory {
  /**
   * Path of the atlas with the frames `page_1`, `page_2` …: one page of the story for each frame.
   */
  readonly atlasPath: string;
  /** Text key of the title. */
  readonly title: string;
  /** The pages' text keys are this prefix with `_1`, `_2` … */
  readonly textPrefix: string;
  /** Number of the chapter, counted from 1. Null for the ending, because no chapter follows it. */
  readonly chapterNumber: number | null;
}

const chapterOf = (roomId: string) =>
  RoomConfigController.roomBelongChapterModel(GameModule.Main, roomId);

/**
 * Whether the player sees the story of a new chapter on the way to the next room. This is the case
 * if the next room is the first one of a chapter that has a story.
 */
export function isNextRoomNeedChapterStory(currentRoomId: string, nextRoomId: string): boolean {
  const chapter = chapterOf(nextRoomId);
  if (!chapter || chapter.story === 0 || chapter === chapterOf(currentRoomId)) return false;
  return [...chapter.belongArea].sort()[0] === nextRoomId;
}

export function chapterStoryBetweenRooms(
  currentRoomId: string,
  nextRoomId: string,
): ChapterStory | null {
  return isNextRoomNeedChapterStory(currentRoomId, nextRoomId) ? storyOfChapter(nextRoomId) : null;
}

function storyOfChapter(roomId: string): ChapterStory | null {
  const chapter = chapterOf(roomId);
  if (!chapter) return null;
  const chapterNumber = RoomConfigController.chapterIndexOfRoom(roomId) + 1;
  return {
    atlasPath: RoomResourceLoader.chapterResourcePath(chapterNumber, 'story'),
    title: chapter.chapterName,
    textPrefix: `chapter_story_${chapter.id}`,
    chapterNumber,
  };
}

/** Returns the closing story, which is shown when the last room is finished. */
export function gameEndingAfter(lastRoomId: string): ChapterStory {
  const chapterNumber = RoomConfigController.chapterIndexOfRoom(lastRoomId) + 1;
  return {
    atlasPath: RoomResourceLoader.chapterResourcePath(chapterNumber, 'ending'),
    title: 'chapter_ending_title',
    textPrefix: 'story_ending',
    chapterNumber: null,
  };
}

/**
 * Whether the player has seen a story, or missed it, for example because its pictures didn't load.
 * Saved on the device. A story that was never due on this device has no state.
 */
type StoryState = 'told' | 'missed';

const keyOf = ({ atlasPath }: ChapterStory): string => `story_state_${atlasPath}`;
const stateOf = (story: ChapterStory) => PlayerPrefs.getString(keyOf(story), null);

/**
 * Saves the state of a story, unless the story has already been told. It then stays "told", even if
 * its pictures can't be loaded again later.
 */
export function setStoryStateUnlessTold(story: ChapterStory, state: StoryState): void {
  if (stateOf(story) !== 'told') PlayerPrefs.setString(keyOf(story), state);
}

/**
 * Returns the story of this room's chapter if it was skipped because its pictures didn't load in
 * time.
 */
export function chapterStoryToRetry(roomId: string): ChapterStory | null {
  const story = storyOfChapter(roomId);
  return story && stateOf(story) === 'missed' ? story : null;
}

/** Whether the last room was finished on this device without its ending being shown. */
export const wasEndingMissed = (lastRoomId: string): boolean =>
  stateOf(gameEndingAfter(lastRoomId)) === 'missed';
