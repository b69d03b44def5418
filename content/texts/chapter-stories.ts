import type { NpcId } from '../art/npc';

export interface StoryPage {
  /** Text below the picture: two lines of at most 18 characters each. */
  readonly words: string;
  /** Characters in the picture, from left to right. */
  readonly cast: readonly (NpcId | 'grandmother')[];
  /**
   * Object that the characters show to the player: the name of an icon, or of a drawing in
   * `story-pages.ts`.
   */
  readonly prop?: string;
  /** Background of the picture: the lane, or the room with this id. */
  readonly scene: 'lane' | number;
  /** Shows the room empty, as the player found it. Otherwise the room is fully furnished. */
  readonly isBare?: boolean;
}

/** Stories that open the chapters of the map. The keys are the ids of the chapters. */
export const chapterStories = {
  1050002: [
    {
      scene: 1060003,
      cast: ['npc1'],
      prop: 'love-letter',
      words: '收拾卧室的时候，\n枕头底下掉出一封外婆的信。',
    },
    {
      scene: 1060005,
      isBare: true,
      cast: ['npc1', 'npc4'],
      prop: 'old-key',
      words: '“老屋后头还有三间房，\n替我去找找我最心爱的东西吧。”',
    },
    {
      scene: 'lane',
      cast: ['npc2', 'npc1'],
      prop: 'bouquet',
      words: '柿子说：“外婆从前开花店，\n整条巷子都是香的！”',
    },
    {
      scene: 1060004,
      isBare: true,
      cast: ['npc7', 'npc1', 'npc4'],
      prop: 'broom',
      words: '那就让老屋再开一次花吧！\n先从滴滴答答的浴室开始。',
    },
  ],
  1050003: [
    {
      scene: 1060006,
      cast: ['npc2', 'npc1'],
      prop: 'lane-photo',
      words: '花架后面藏着一张老照片：\n全巷的人，围着一棵桂花树。',
    },
    {
      scene: 1060007,
      isBare: true,
      cast: ['npc8', 'npc1'],
      prop: 'teapot',
      words: '考拉慢慢说：“茶馆关了，渡船停了，\n老桂树也好多年没开花了。”',
    },
    {
      scene: 1060008,
      isBare: true,
      cast: ['npc6', 'npc1', 'npc3'],
      prop: 'envelope',
      words: '“要是大家都回来呢？”\n白果连夜送出了一叠请帖。',
    },
    {
      scene: 'lane',
      cast: ['npc8', 'npc4', 'npc1', 'npc5', 'npc6'],
      prop: 'red-paper-lantern',
      words: '约好啦，月圆那天再聚！\n第一件事：让茶馆飘出茶香。',
    },
  ],
} as const satisfies Record<string, readonly StoryPage[]>;

/** The story that plays after the last room is finished. */
export const endingStory: readonly StoryPage[] = [
  {
    scene: 1060009,
    cast: [],
    words: '月圆那晚，老桂树开花了。\n香气一直飘到河对岸。',
  },
  {
    scene: 1060008,
    cast: ['grandmother', 'npc1'],
    prop: 'luggage',
    words: '渡船靠岸，外婆回来啦。\n“我最心爱的，就是这份热闹呀。”',
  },
  {
    scene: 1060009,
    cast: ['npc9', 'npc4', 'grandmother', 'npc1', 'npc2'],
    words: '咔嚓！老照片旁边，\n多了一张新的全家福。',
  },
  {
    scene: 'lane',
    cast: ['npc3', 'npc1'],
    prop: 'love-letter',
    words: '河对岸来信了，也想请糯糯帮忙。\n新房间正在路上，敬请期待！',
  },
];

const numbered = (prefix: string, pages: readonly StoryPage[]) =>
  pages.map(({ words }, index) => [`${prefix}_${index + 1}`, words] as const);

export const chapterStoryTexts = Object.fromEntries([
  ...Object.entries(chapterStories).flatMap(([id, pages]) =>
    numbered(`chapter_story_${id}`, pages),
  ),
  ...numbered('story_ending', endingStory),
]);
