/*
 * Shows one page of a chapter's story, or of the game's ending, on top of the opened game. The
 * scene picks the story by the first part of the state, loads its pictures, starts the story and
 * taps the caption until the wanted page is reached.
 */
import { Entry } from '../../../src/core/entry';
import { Finger } from '../../../src/engine/host/node/finger';
import { chapterStoryBetweenRooms, gameEndingAfter } from '../../../src/rooms/model/chapter-story';
import { ChapterStoryViewController } from '../../../src/rooms/story/chapter-story-view-controller';
import { openGameWithStatusBar, playSeconds } from '../open-game';
import type { Scene } from '../scene';

/**
 * The story of a chapter. `--state` is the chapter and the page, such as 2-1 or 3-4, or the ending
 * and its page, such as ending-2.
 */
export const scene: Scene = async (context) => {
  const [name = '', page = '1'] = context.state.split('-');
  await openGameWithStatusBar(context);
  // A name without an entry here gets the story between rooms 1060003 and 1060004.
  const story =
    {
      '3': chapterStoryBetweenRooms('1060006', '1060007'),
      ending: gameEndingAfter('1060009'),
    }[name] ?? chapterStoryBetweenRooms('1060003', '1060004');
  const stories = Entry.require(ChapterStoryViewController);
  const pictures =
    story && (await context.screen.runUntilSettled(stories.preloadChapterResources(story)));
  if (!pictures) throw new Error('The story could not be loaded.');
  // Not awaited, so that the taps below can run while the story is showing.
  void stories.showChapterStory(story, pictures);
  await playSeconds(context, 1);
  // Page 1 needs no tap, and page 4 takes three.
  for (let turn = 1; turn < Number(page); turn++) {
    new Finger(context.screen).tap('caption');
    await playSeconds(context, 1);
  }
};

scene.shots = ['2-1', '5-2', 'ending-2'];
