import { TutorialOption } from '../../src/guide/tutorial-option';
import { roles } from '../art/palette';
import { itemIdOf } from './chain';
import { eventLessons } from './event-lessons';
import { cellWithItem, chosenByChecker, mergeStep, produceStep, type Step } from './lesson-steps';
import { flower, fruit, gift, giftStar, kitchen, tree } from './main-chains';
import type { Tables } from './rows';

const { Click, Drag, Arrow, NPC, Prompt } = TutorialOption;

const [plant, smallTree, giftBox] = [itemIdOf(tree, 4), itemIdOf(tree, 5), itemIdOf(gift, 3)];
const boxToOpen = `BoardGridBox_${giftBox}`;

/**
 * Lessons: steps that block everything else until the player has done them. The keys are the ids of
 * the first steps; the others count up from there. Lessons for features that open later are in
 * `event-lessons.ts`.
 */
const lessons: Readonly<Record<number, readonly Step[]>> = {
  210001: [
    {
      at: ['TabBar_Board'],
      does: 'ClickTabBar_Board',
      says: '欢迎来到桂花巷！|先去*摘点花*吧。',
    },
    produceStep(plant, itemIdOf(flower, 1), '点一点*盆栽*，摘一朵花。'),
    produceStep(plant, itemIdOf(flower, 1), '再摘一朵。'),
    mergeStep(itemIdOf(flower, 1), '把*一样的*拖到一起！'),
    mergeStep(itemIdOf(flower, 2), '*藤蔓*下也有一朵，|拖过去解开它。'),
    produceStep(plant, itemIdOf(fruit, 1), '郁金香开啦！|盆栽还会*结果子*。'),
    mergeStep(itemIdOf(fruit, 1), '你已经会了，再来一次！'),
  ],
  210009: [
    { at: ['TaskComplete'], does: 'TaskFinish', says: '邻居想要这个，|*点一下*送给他。' },
    { at: ['TaskComplete'], does: 'TaskFinish', says: '赚到*星星*了！|这一单也齐了。' },
  ],
  210011: [
    { at: ['TaskMagic'], does: 'OpenBuildRoom', says: '星星够了，|回家*布置客厅*吧！' },
    { at: ['BuildRoomObject'], does: 'BuildRoomObject', says: '就从这一件开始！' },
  ],
  210013: [
    { at: ['BoardReceive'], does: 'OpenReceiveList', says: '升级的*礼物*在这里，|打开看看。' },
    {
      at: [`BoardReceiveItem_${plant}`],
      does: `TakeItemFromReceive_${plant}`,
      says: '又一盆*盆栽*！拿下来。',
    },
    mergeStep(plant, '盆栽也能*合成*。'),
    produceStep(smallTree, giftBox, '长成小树了！|树上藏着什么？'),
    {
      ...{ at: [boxToOpen], does: 'SelectBoardItem_0', orElse: 210019 },
      says: '是*礼盒*！点点它。',
    },
    { at: ['BoardItemInfo_1', boxToOpen], does: 'BoardUnlock', says: '礼盒要先*打开*。' },
    {
      at: ['BoardItemInfo_2', boxToOpen],
      does: 'BoardSpeedUp',
      says: '不想等？这次*免费加速*！',
    },
  ],
  210020: [
    {
      at: ['StatusBarEntry_1'],
      does: 'OpenView_PlusPowerView',
      arrow: true,
      says: '*体力*不够时，|点这里补充。',
    },
    { at: ['BuyEnergy'], does: 'FreeBuyEnergy', says: '第一次*免费*，收下吧！' },
  ],
  210022: [
    {
      at: ['StatusBarEntry_4'],
      does: 'OpenView_StoreView',
      arrow: true,
      says: '*商店*开门了，|进去逛逛吧。',
    },
    { at: ['StoreFree'], does: 'Press', says: '每天都有*免费*的礼物，|收下今天的吧！' },
  ],
  210024: [
    {
      at: cellWithItem(itemIdOf(giftStar, 2)),
      does: 'BoardUseResourceItem',
      says: '福星！*点两下*，变成星星。',
    },
  ],
  210026: [
    {
      at: cellWithItem(itemIdOf(kitchen, 4)),
      does: 'SelectBoardItem',
      says: '合出*搅拌碗*了！点点它。',
    },
    { at: ['BoardItemDetail'], does: 'Press', arrow: true, says: '点这里，看它*能做什么*。' },
  ],
  210030: [
    {
      at: ['BoardItemInfo_2'],
      does: 'BoardSpeedUp',
      says: '它累了，要歇一会儿。|这次*免费*叫醒它！',
    },
  ],
  210038: [
    { at: chosenByChecker, does: 'RoomPuzzle', above: true, says: '帮帮小猫，|*选对的*那一样！' },
  ],
  210040: [{ does: 'GoNext', above: true, says: '真棒！这回*你来选*。' }],
  210082: [
    { at: ['BoardBubble'], does: 'SelectBubble', says: '*泡泡*里有好东西，|一会儿就飘走。' },
    { at: ['BoardItemInfo_1'], does: 'BoardUnlock', says: '这一次*免费*，打开吧！' },
  ],
  210090: [
    {
      ...{ at: chosenByChecker, does: 'BoardPutIntoWare', drag: true, goesTo: 210111 },
      says: '放满了！|先拖一个到*仓库*。',
    },
  ],
  210111: [
    { at: ['WareHouse'], does: 'Press', says: '*收好*啦！|点开仓库看看。' },
    { at: ['WareHouseGrid'], does: 'GoNext', says: '想用的时候*点一下*，|它就回到棋盘上。' },
  ],
};

/**
 * Hints for idle moments. They neither dim nor block the screen. A hint replaces any hint that is
 * further down in this list.
 */
const hints: readonly (readonly [id: number, ...steps: Step[]])[] = [
  [210025, { at: ['TaskMagic'], does: 'Dismiss', says: '布置房间，邻居就会来' }],
  [210031, { at: ['TaskMagic'], does: 'Dismiss' }],
  [210033, { at: ['TaskComplete'], does: 'Dismiss' }],
  [210032, { at: chosenByChecker, does: 'Dismiss', drag: true }],
  [210034, { at: chosenByChecker, does: 'Dismiss', drag: true }],
  [220011, { at: ['ScratchAnyGrid'], does: 'Dismiss' }],
  [210035, { at: chosenByChecker, does: 'Dismiss' }],
  [220036, { at: chosenByChecker, does: 'Dismiss' }],
  [210037, { at: ['MainBuildButton'], does: 'Dismiss', says: '星星够布置一件啦' }],
  [210036, { at: ['TabBar_Board'], does: 'Dismiss', says: '去赚更多星星' }],
  [
    210052,
    { at: ['Node_MainView_drawer_btn'], does: 'Follow', says: '想换个装扮吗？' },
    { at: ['DrawerBtn'], does: 'Dismiss', says: '在这里挑' },
  ],
];

const numberedSteps = (first: number, steps: readonly Step[]) =>
  steps.map((step, index) => ({
    step,
    id: String(first + index),
    next: String(index === steps.length - 1 ? (step.goesTo ?? 0) : first + index + 1),
  }));

const lessonSteps = Object.entries({ ...lessons, ...eventLessons }).flatMap(([id, steps]) =>
  numberedSteps(Number(id), steps),
);
const hintSteps = hints.flatMap(([id, ...steps]) => numberedSteps(id, steps));

const toRichText = (words: string) =>
  words.replace(/\*(.+?)\*/g, `<color=${roles.rose.base}>$1</color>`).replace('|', '<br/>');

/**
 * Lessons whose text keys are numbered from 1, in the order of these steps. All other text keys end
 * with the id of the step.
 */
const speechOf: Readonly<Record<string, readonly number[]>> = {
  guide_merge_card: [210042, 210043, 210046, 210047, 210096],
  guide_butterfly: [210049, 210050, 210051],
  guide_cupChallenge_new_0: [210057, 210058, 210061, 210064],
  guide_theme_new_0: [210052, 210053],
};

function speechKey(id: string): string {
  for (const [stem, ids] of Object.entries(speechOf)) {
    if (ids.includes(Number(id))) return `${stem}${ids.indexOf(Number(id)) + 1}`;
  }
  return `guide_merge_${id}`;
}

export const guideTexts = Object.fromEntries(
  [...lessonSteps, ...hintSteps].flatMap(({ id, step: { says } }) =>
    says ? [[speechKey(id), toRichText(says)]] : [],
  ),
);

export const guides = {
  guides: [
    ...lessonSteps.map((one) => ({
      ...row(one, NPC),
      force: true,
      overlay: true,
      overlayAlpha: 150,
      npclocation: [0, one.step.above ? 440 : -380],
    })),
    ...hintSteps.map((one, index) => ({ ...row(one, Prompt), priority: 100 - index })),
  ],
} satisfies Tables;

function row({ id, next, step }: (typeof lessonSteps)[number], voice: TutorialOption) {
  const { at, does, says, drag, arrow, orElse } = step;
  return {
    id,
    next,
    locations: [...(at ?? [])],
    action: [does],
    ...(orElse && { childGuide: String(orElse) }),
    display: [
      ...(at ? [drag ? Drag : Click] : []),
      ...(arrow ? [Arrow] : []),
      ...(says ? [voice] : []),
    ],
    ...(says && { npcLang: speechKey(id) }),
  };
}
