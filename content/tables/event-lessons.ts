/*
 * Holds scripted lessons as plain data: each key leads to a list of steps, and a step says what
 * stays visible, which action it is about and what the NPC says. Steps in one list follow each
 * other, while `goesTo` links separate entries, as in 210046 to 210047 to 210096, so renumbering a
 * key means changing the `goesTo` that names it. Some steps have no `at`, and others leave the
 * place to `chosenByChecker` because it isn't fixed in the data. Item ids are computed from chains
 * and levels, even inside the action name that opens the recipe in 210065, so they follow the
 * chain definitions.
 */
import { itemIdOf } from './chain';
import { baked, greens, pantry } from './chef-board';
import { cellWithItem, chosenByChecker, mergeStep, type Step } from './lesson-steps';
import { scratchTicket, snack } from './main-chains';

/**
 * Builds the two steps of the cooking lesson 210065 in which an ingredient is dragged into the
 * machine. The item's cell comes first in `at` and the machine second, so both ends of the drag
 * stay undimmed. The cell is found through the item id instead of a fixed position, so the lesson
 * doesn't depend on where the item lies on the board. Both calls share the same action name, and
 * only item and text differ: first level 2 of `greens`, then level 2 of `pantry`. The step that
 * takes out the finished dish has to come after both.
 */
const cookStep = (itemId: string, says: string): Step => ({
  at: [...cellWithItem(itemId), 'BoardMachine'],
  does: 'BoardMachinePutItemIn',
  drag: true,
  says,
});

/**
 * Shared by two lessons, so a change to `at` or `does` here affects three steps. Lesson 210097
 * starts with it and then goes on to the merge. Lesson 220002 uses it twice in a row: first
 * unchanged, then as a copy with its own text and a `goesTo`. In that copy the spread has to come
 * first, because later properties win; with the spread last, the text from here would replace the
 * new one. The copy leaves this object as it is, so the first step keeps its text. The target
 * 210098 is not a key of `eventLessons`, so searching the keys for it finds nothing.
 */
const placeMoon: Step = {
  at: ['MidAutumnJoinBoard'],
  does: 'Press',
  says: '点一下，|把*月亮*摆上来。',
};

/**
 * Step of a lesson in which the player taps the button for the next page of the album's
 * introduction. A lesson dims everything that `at` doesn't list, so `at` also lists the page, which
 * the player has to read.
 */
const turnPage = {
  at: ['Node_CardIntroView_next_btn', 'Node_CardIntroView_pages'],
  does: 'Press',
} as const;

/**
 * Lessons for features that open later: cards, cups, the league and the live events. The keys are
 * the ids of the first steps.
 */
export const eventLessons: Readonly<Record<number, readonly Step[]>> = {
  210042: [{ at: ['TabBar_Card'], does: 'ClickTabBar_Card', says: '*卡册*开放了，|去翻翻看吧！' }],
  210043: [{ at: ['CardFunc'], does: 'Press', arrow: true, says: '先看看*怎么集卡*。' }],
  210044: [{ ...turnPage, goesTo: 210045 }],
  210045: [turnPage],
  210046: [
    { at: ['CardMain'], does: 'ChangeCardTab', says: '新卡放进了*小巷卡册*。', goesTo: 210047 },
  ],
  210047: [
    {
      at: ['CardGroup'],
      does: 'OpenCardGroup',
      says: '这一组有*新卡*，|点开看看！',
      goesTo: 210096,
    },
  ],
  210096: [{ at: ['CardDetail'], does: 'ClaimCardEnengy', says: '点一下新卡，|收下*体力*！' }],
  220047: [{ at: ['CardDivination'], does: 'Press', says: '多余的卡别闲着，|拿去*占卜*换新卡！' }],
  210057: [{ at: ['TabBar_Cup'], does: 'ClickTabBar_Cup', says: '*杯赛*开放了，|去看看吧！' }],
  210058: [{ does: 'GoNext', says: '每个杯赛都有*自己的棋盘*，|还有新场景可以布置。' }],
  210061: [{ at: ['CupFirstCard'], does: 'GoNext', says: '这一场*已经解锁*，|奖杯在等你！' }],
  210064: [{ at: ['CupStart'], does: 'Press', says: '一开始就*计时*，|出发吧！' }],
  210065: [
    {
      at: ['TaskItem'],
      does: `OpenChefDescView_${itemIdOf(baked, 1)}`,
      says: '客人想吃*披萨*，|点开看看菜谱。',
    },
    {
      at: ['HideChefDescView', 'Node_ChefDescView_recipe'],
      does: 'HideView_ChefDescView',
      arrow: true,
    },
    cookStep(itemIdOf(greens, 2), '把*番茄*拖进烤炉。'),
    cookStep(itemIdOf(pantry, 2), '再放*面饼*，就开烤啦！'),
    { at: ['BoardMachine'], does: 'BoardMachineTakeTargetItem', says: '叮！点一下，*出炉*。' },
    { at: ['TaskComplete'], does: 'TaskFinish', says: '趁热*上菜*吧！' },
    {
      at: ['ChefAtlasView'],
      does: 'OpenChefAtlasView',
      arrow: true,
      says: '做过的菜都在*菜谱*里，|新菜还有钻石拿。',
    },
  ],
  210049: [
    { at: chosenByChecker, does: 'GoNext', says: '*蝴蝶*停在这儿了！|合成或交付就能收下。' },
  ],
  210050: [
    {
      at: ['Node_BoardView_butterfly_entrance'],
      does: 'GoNext',
      says: '蝴蝶飞进了*花园*，|攒够就有奖励。',
    },
  ],
  210051: [{ does: 'GoNext', says: '它们只停*一小会儿*，|抓紧合成吧！' }],
  210084: [{ at: ['Space'], does: 'Press', says: '点*出发*，|和邻居比比谁飞得快！' }],
  210091: [
    { at: chosenByChecker, does: 'SelectBoardItem', says: '掉出一份*猫粮*！|点两下就能喂猫。' },
  ],
  210092: [mergeStep(itemIdOf(snack, 1), '先*合成*再喂，|猫咪吃得更香。')],
  210093: [
    {
      at: ['Node_BoardView_pet_limit_task_bottom'],
      does: 'GoNext',
      says: '猫咪*点菜*了！|按时送到，小鱼翻倍。',
    },
  ],
  220008: [
    { at: chosenByChecker, does: 'GoNext', says: '派对期间，生产会|掉出*刮刮券*，试试看！' },
    {
      at: cellWithItem(itemIdOf(scratchTicket, 1)),
      does: 'BoardUseResourceItem',
      says: '*点两下*，把它收好。',
    },
  ],
  220010: [
    { at: ['ScratchFirstGrid'], does: 'ScratchFirstGrid', says: '用手指*擦一擦*，|看看藏着什么！' },
  ],
  220070: [
    {
      at: chosenByChecker,
      does: 'BoardUseResourceItem',
      says: '掉出一只*拼图盒*！|点两下，打开它。',
    },
  ],
  220071: [
    { at: ['Node_BoardView_jigsaw_entrance'], does: 'Press', says: '拼图收在*这里*，|去拼上吧！' },
    { at: ['JigsawPiece'], does: 'Press', says: '点一下放上去，|拼满*九块*就有奖励。' },
  ],
  210095: [
    {
      at: ['Node_BoardView_mid_atum_entrance'],
      does: 'Press',
      says: '玉兔接住了*月亮*，|点开去赏月吧！',
    },
  ],
  210097: [
    placeMoon,
    {
      at: ['MidAutumnBoardGrid_2_0', 'MidAutumnBoardGrid_3_0'],
      does: 'BoardMerge',
      drag: true,
      says: '两个*一样的*月亮，|合成更圆的。',
    },
    { at: ['MidAutumnContinue'], does: 'Press' },
    { at: ['MidAutumnProgress'], does: 'GoNext', says: '一路合成到*月饼*，|就能换大奖。' },
    { at: ['MidAutumnCollect'], does: 'Press', says: '回去多多*合成*，|收集更多月亮！' },
  ],
  220002: [placeMoon, { ...placeMoon, says: '还有一个，也摆上。', goesTo: 210098 }],
  220012: [{ at: chosenByChecker, does: 'GoNext', says: '*气球*飘来了！|合成或交付就能收下。' }],
  220013: [
    {
      at: ['Node_BoardView_balloon_entrance'],
      does: 'GoNext',
      says: '气球攒在*这里*，|飞得越高奖励越多。',
    },
  ],
  220014: [{ does: 'GoNext', says: '嘉年华只有*一小会儿*，|抓紧合成吧！' }],
  220023: [
    { at: chosenByChecker, does: 'GoNext', says: '掉出一只*玻璃瓶*！|继续生产，看谁会来。' },
  ],
  220024: [{ at: chosenByChecker, does: 'GoNext', says: '抓到*萤火虫*啦！|装满一瓶就有礼物。' }],
  220025: [{ at: chosenByChecker, does: 'SelectBoardItem', says: '*装满了*！|点两下，取出礼物。' }],
  220026: [
    { at: chosenByChecker, does: 'SelectBoardItem', says: '满瓶*装不下*了，|先把礼物取出来吧。' },
  ],
  220027: [
    {
      at: ['Node_BoardView_firefly_entrance'],
      does: 'GoNext',
      says: '邻居也在抓萤火虫，|*组队*比一场吧！',
    },
  ],
  220028: [{ at: chosenByChecker, does: 'GoNext', says: '*虫群*停在这里了，|趁现在多点几下！' }],
  220029: [
    {
      at: ['Node_FireflyMatchView_ours_firefly/banner'],
      does: 'GoNext',
      says: '你抓的每一只，|都算给*我们队*。',
    },
    {
      at: ['Node_FireflyMatchView_click_treasure'],
      does: 'GoNext',
      says: '先点亮六只瓶子，|*宝箱*就是我们的！',
    },
  ],
  220015: [
    {
      at: ['Node_BoardView_halloween_entrance'],
      does: 'Press',
      says: '捡到一把*锤子*！|去敲彩罐吧。',
    },
  ],
  220016: [
    {
      at: ['Node_HalloweenActivityView_join_btn'],
      does: 'Press',
      says: '点*开始*，|叫邻居一起来敲！',
    },
  ],
  220022: [
    {
      at: ['Node_HalloweenActivityView_pinata_btn'],
      does: 'Press',
      says: '点*彩罐*敲一下，|敲得越多名次越高！',
    },
  ],
  220040: [{ at: ['DreamMainEntrance'], does: 'Press', says: '*星图*就在这里，|点开看看吧。' }],
  220041: [
    {
      // The second entry is the star that the text mentions. It is listed so that the lesson
      // doesn't dim it.
      at: ['Node_DreamActivityView_go_btn', 'Node_DreamActivityView_stars/star'],
      does: 'Press',
      says: '去赚*星星*，|点亮第一颗！',
    },
  ],
  220048: [
    {
      at: ['Node_BoardView_candy_entrance'],
      does: 'GoNext',
      says: '合成掉出了*糖果*，|都攒在这里。',
    },
  ],
  220049: [
    { at: ['Node_BoardView_candy_entrance'], does: 'Press', says: '糖罐满了，|去*糖果路*上走走！' },
  ],
  220050: [
    {
      at: ['Node_CandyView_go_btn'],
      does: 'Press',
      // The racers are in the lower half, so the NPC speaks above them.
      above: true,
      says: '花糖果*前进*，|别让邻居抢了先！',
    },
  ],
  220051: [
    { at: ['CandyWelFreeReward'], does: 'AutoReceiveFree', says: '每间屋都有*见面礼*，|收下吧。' },
  ],
  220052: [
    { at: ['CandyWelBigReward'], does: 'GoNext', says: '*好礼*只有一份，|谁先用糖果换就归谁。' },
  ],
  220044: [
    {
      at: ['Node_BoardView_workshop_task_wait_view'],
      does: 'Press',
      says: '点一下*铃铛*，|精灵工坊就开工！',
    },
  ],
  220037: [
    { at: ['TabBar_Rank'], does: 'ClickTabBar_Rank', says: '*星星联赛*开赛了，|去和邻居比一比！' },
  ],
  220038: [
    { at: ['Node_TabRankTipView_ok_btn', 'Node_TabRankTipView_steps'], does: 'CloseRankTip' },
    {
      at: ['RankWeekGift'],
      does: 'OpenWeekRule',
      arrow: true,
      says: '每个段位的*奖励*，|都在这里。',
    },
  ],
};
