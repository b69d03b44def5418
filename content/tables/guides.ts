import { thing } from './chain';
import { flower, giftStar, kitchen, tree } from './main-chains';
import type { Tables } from './rows';
import { startBoard } from './start-board';

/** What a guide shows: a tapping or a sliding finger, an npc who speaks, or just a bubble. */
const show = { tap: 1, drag: 2, speaker: 16, bubble: 32 };

interface Step {
  /** A tap on it, or a drag from the first to the second. */
  readonly at?: readonly string[];
  readonly does: string;
  readonly says?: string;
  readonly drag?: boolean;
}

const [column, line] = startBoard.mainboards.find(({ type }) => type === 0)?.grid ?? [];
/** The plant that stands free on the board of a new player. */
const plant = `BoardGrid_${column}_${line}`;

/** Steps that hold everything else until the player did them, one after the other. */
const lessons: Readonly<Record<number, readonly Step[]>> = {
  210001: [
    {
      at: [plant],
      does: `BoardBorn_${thing(flower, 1)}`,
      says: '欢迎来到桂花巷！点一点盆栽，摘一朵花。',
    },
    { at: [plant], does: `BoardBorn_${thing(flower, 1)}`, says: '再摘一朵一样的。' },
    {
      at: [`BoardGridAllItems_${thing(flower, 1)}`],
      does: 'BoardMerge',
      drag: true,
      says: '把两朵拖到一起，会变成更美的花！',
    },
    {
      at: [`BoardGridAllItems_${thing(flower, 2)}`],
      does: 'BoardMerge',
      drag: true,
      says: '拖到藤下同样的花上，就能解开它。',
    },
    { does: 'GoNext', says: '郁金香开了！正好有邻居想要。' },
  ],
  210009: [
    { at: ['TaskComplete'], does: 'TaskFinish', says: '点这里，把花交给邻居。' },
    { does: 'GoNext', says: '谢谢你！星星可以用来布置房间。' },
  ],
  210011: [
    { at: ['TaskMagic'], does: 'OpenBuildRoom', says: '星星够了，去布置客厅吧！' },
    { at: ['BuildRoomObject'], does: 'BuildRoomObject', says: '先装上一扇窗，让阳光进来。' },
  ],
  210013: [
    { at: ['BoardReceive'], does: 'OpenReceiveList', says: '升级送来一份礼物，打开看看。' },
    { at: ['BoardReceiveItem'], does: 'TakeItemFromReceive', says: '又一盆盆栽！把它放上来。' },
    {
      at: [`BoardGridAllItems_${thing(tree, 4)}`],
      does: 'BoardMerge',
      drag: true,
      says: '两盆合成小树，能摘得更多。',
    },
  ],
  210020: [
    {
      at: ['StatusBarEntry_power'],
      does: 'OpenView_PlusPowerView',
      says: '体力用完了，点这里补充。',
    },
    { at: ['BuyEnergy'], does: 'FreeBuyEnergy', says: '第一次免费，收下吧！' },
  ],
  210022: [
    {
      at: ['StatusBarEntry_store'],
      does: 'OpenView_StoreView',
      says: '商店开门了，每天都有免费的礼物。',
    },
  ],
  210024: [
    {
      at: [`BoardGridItem_${thing(giftStar, 2)}`],
      does: 'BoardUseResourceItem',
      says: '福星！点两下，收进口袋。',
    },
  ],
  210025: [{ at: ['TaskMagic'], does: 'OpenBuildRoom', says: '布置房间，会有新的邻居来。' }],
  210026: [
    {
      at: [`BoardGridItem_${thing(kitchen, 4)}`],
      does: 'SelectBoardItem',
      says: '找到搅拌碗了！看看它能做什么。',
    },
    { at: ['BoardItemDetail'], does: 'OpenView_MergeLineView', says: '点这里，看它会变成什么。' },
  ],
  210030: [
    { at: ['BoardItemInfo_2'], does: 'BoardSpeedUp', says: '它在休息。着急的话，可以叫醒它。' },
  ],
  210082: [
    { at: ['BoardBubble'], does: 'SelectBubble', says: '泡泡里有好东西，点一点它。' },
    { at: ['BoardItemInfo_1'], does: 'BoardUnlock', says: '这一次免费，打开吧！' },
  ],
  210090: [
    {
      at: ['BoardGridItem', 'WareHouse'],
      does: 'BoardPutIntoWare',
      drag: true,
      says: '桌面满了，先放进仓库。',
    },
  ],
};

/** Hints for idle moments. The game points the empty ones at cells that it finds. */
const hints: Readonly<Record<number, Step>> = {
  210031: { at: ['TaskMagic'], does: 'OpenBuildRoom' },
  210032: { at: ['WareHouse'], does: 'GoNext' },
  210033: { at: ['TaskComplete'], does: 'TaskFinish' },
  210034: { does: 'BoardMerge', drag: true },
  210035: { does: 'SelectBoardItem' },
  210036: { at: ['TabBar_board'], does: 'ClickTabBar_board' },
  210037: { at: ['MainBuildButton'], does: 'OpenBuildRoom' },
};

const steps = Object.entries(lessons).flatMap(([first, list]) =>
  list.map((step, index) => ({
    id: Number(first) + index,
    step,
    isLast: index === list.length - 1,
  })),
);

/** What the npcs say in them. */
export const guideTexts = Object.fromEntries(
  steps.map(({ id, step }) => [`guide_merge_${id}`, step.says ?? '']),
);

export const guides = {
  guides: [
    ...steps.map(({ id, step, isLast }) => ({
      ...row(id, step),
      force: true,
      next: isLast ? '0' : String(id + 1),
      display: [step.drag ? show.drag : step.at ? show.tap : 0, show.speaker],
      overlay: true,
      overlayAlpha: 125,
      npclocation: [0, -260],
      npcLang: `guide_merge_${id}`,
    })),
    ...Object.entries(hints).map(([id, step], index) => ({
      ...row(Number(id), step),
      next: '0',
      display: [step.drag ? show.drag : show.tap],
      // What comes first in the list matters more.
      priority: 100 - index,
    })),
  ],
} satisfies Tables;

function row(id: number, { at = [], does }: Step) {
  return { id: String(id), locations: [...at], action: [does] };
}
