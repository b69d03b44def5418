import { GameModule } from '../../core/game-enum';
import { PlayerPrefs } from '../../player/player-prefs';
import { RoomConfigController } from './room-config-controller';
import { RoomResourceLoader } from './room-resource-loader';

/** A few pictures with a sentence each. */
export interface ChapterStory {
  /** Atlas with the frames `page_1`, `page_2` …; the story has as many pages as it has frames. */
  readonly atlasPath: string;
  /** Key of the title. */
  readonly title: string;
  /** With `_1`, `_2` … the keys of the pages' texts. */
  readonly textPrefix: string;
  /** From 1; null for the ending, which opens no chapter. */
  readonly chapterNumber: number | null;
}

const chapterOf = (roomId: string) =>
  RoomConfigController.roomBelongChapterModel(GameModule.Main, roomId);

/** A story is told before the first room of a chapter that has one. */
export function isNextRoomNeedChapterStory(currentRoomId: string, nextRoomId: string): boolean {
  const chapter = chapterOf(nextRoomId);
  if (!chapter || chapter.story === 0 || chapter === chapterOf(currentRoomId)) return false;
  return [...chapter.belongArea].sort()[0] === nextRoomId;
}

export function storyBetween(currentRoomId: string, nextRoomId: string): ChapterStory | null {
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

/** Told when the last room is finished. */
export function endingAfter(lastRoomId: string): ChapterStory {
  const chapterNumber = RoomConfigController.chapterIndexOfRoom(lastRoomId) + 1;
  return {
    atlasPath: RoomResourceLoader.chapterResourcePath(chapterNumber, 'ending'),
    title: 'chapter_ending_title',
    textPrefix: 'story_ending',
    chapterNumber: null,
  };
}

/** The device remembers it. No state: it was never due here. */
type StoryState = 'told' | 'missed';

const keyOf = ({ atlasPath }: ChapterStory): string => `story_state_${atlasPath}`;
const stateOf = (story: ChapterStory) => PlayerPrefs.getString(keyOf(story), null);

/** What was told once stays told: the ending can be seen again, also on a bad line. */
export function setStoryState(story: ChapterStory, state: StoryState): void {
  if (stateOf(story) !== 'told') PlayerPrefs.setString(keyOf(story), state);
}

/** The story of this room's chapter, if its pictures didn't come in time. */
export function missedStoryOf(roomId: string): ChapterStory | null {
  const story = storyOfChapter(roomId);
  return story && stateOf(story) === 'missed' ? story : null;
}

/** The last room was finished on this device, and the player has not seen the ending yet. */
export const isEndingDue = (lastRoomId: string): boolean =>
  stateOf(endingAfter(lastRoomId)) === 'missed';
