import { type Chain, defineChain, textByLevel } from './chain';

/** The chains of a cup, by the role that each plays on the cup's board. */
export type CupChains = Readonly<
  Record<
    /** Producer of `common` and `rare`. It is ready to be tapped from the start. */
    | 'source'
    | 'common'
    | 'rare'
    /** Producer of `treat`. The first orders give the lower items that merge into it. */
    | 'stall'
    | 'treat'
    /**
     * Chain of the cup's token. Orders give its first item, and the cup's final order wants its
     * highest one.
     */
    | 'token'
    | 'star',
    Chain
  > & {
    /** Turns items of `common` into `treat`. One of the first orders gives the juicer. */
    juicer?: Chain;
  }
>;

const aboutTokens = '合到最高级，交给奖杯订单。';
const stars =
  '杯赛星 heap:glowing-star:1 · 大杯赛星 heap:glowing-star:2 · 一堆杯赛星 heap:glowing-star:3';

export const summerChains: CupChains = {
  source: defineChain(
    [1600001, 1610001],
    ['parasol', '沙滩', textByLevel('合成到小岛，就能玩耍。', [3, '点一点，有水果和玩具。'])],
    '遮阳伞 umbrella · 海滩 beach-with-umbrella · 小岛 desert-island · 度假岛 desert-island@gold',
  ),
  common: defineChain(
    [1600002, 1610011],
    ['tropic', '热带水果', '海风里长大的，又甜又多汁。'],
    '香蕉 banana · 橘子 tangerine · 猕猴桃 kiwi-fruit · 梨 pear · 哈密瓜 melon · 椰子 coconut',
  ),
  rare: defineChain(
    [1600003, 1610021],
    ['toys', '玩具', '在沙滩上玩一下午也不够。'],
    '悠悠球 yo-yo · 飞盘 flying-disc · 足球 soccer-ball · 排球 volleyball · 风筝 kite',
  ),
  star: defineChain([1600004, 1610031], ['cupstar', '杯赛星', '点两下收下，布置海滩小屋。'], stars),
  stall: defineChain(
    [1600005, 1610041],
    ['van', '冷饮车', textByLevel('合成到冷饮车，就能开张。', [3, '点一点，有凉凉的点心。'])],
    '冰块 ice · 保温盒 takeout-box · 冷饮车 delivery-truck',
  ),
  treat: defineChain(
    [1600006, 1610051],
    ['cool', '冷饮', '来上一份，暑气全消。'],
    '汽水 cup-with-straw · 团子 dango · 甜筒 soft-ice-cream · 刨冰 shaved-ice · 凉茶 mate · 海风特调 juice:melon',
  ),
  token: defineChain(
    [1600007, 1610061],
    ['medal', '奖牌', aboutTokens],
    '参赛丝带 reminder-ribbon · 铜牌 3rd-place-medal · 银牌 2nd-place-medal · 金牌 1st-place-medal · 勋章 military-medal · 海浪权杖 trident-emblem@gold',
  ),
  juicer: defineChain(
    [1600008, 1610071],
    ['juicer', '榨汁机', '拖进橘子、猕猴桃或梨，榨出两份冷饮。'],
    '榨汁机 machine:juicer',
  ),
};

export const winterChains: CupChains = {
  source: defineChain(
    [1600101, 1611001],
    ['peak', '雪山', textByLevel('合成到雪山，就能上山。', [3, '点一点，有雪具和小伙伴。'])],
    '石头 rock · 小山 mountain · 雪山 mount-fuji · 大雪山 mount-fuji@gold',
  ),
  common: defineChain(
    [1600102, 1611011],
    ['sled', '雪具', '雪一停，就出门玩个痛快。'],
    '雪靴 hiking-boot · 冰壶 curling-stone · 冰球 ice-hockey · 冰鞋 ice-skate · 滑雪板 skis · 雪橇 sled',
  ),
  rare: defineChain(
    [1600103, 1611021],
    ['furry', '雪地伙伴', '雪地上的小脚印，就是它们留下的。'],
    '松鼠 chipmunk · 雪兔 rabbit · 猫头鹰 owl · 企鹅 penguin · 北极熊 polar-bear',
  ),
  star: defineChain(
    [1600104, 1611031],
    ['snowstar', '杯赛星', '点两下收下，布置雪夜木屋。'],
    stars,
  ),
  stall: defineChain(
    [1600105, 1611041],
    ['stove', '暖炉', textByLevel('合成到暖锅，就能开饭。', [3, '点一点，有热乎乎的点心。'])],
    '蜡烛 candle · 炉火 fire · 暖锅 fondue',
  ),
  treat: defineChain(
    [1600106, 1611051],
    ['warm', '暖食', '捧在手里，一直暖到心里。'],
    '糖炒栗子 chestnut · 烤红薯 roasted-sweet-potato · 麻花 pretzel · 热串串 oden · 苹果派 pie · 烤鸡腿 poultry-leg',
  ),
  token: defineChain(
    [1600107, 1611061],
    ['flake', '冰晶', aboutTokens],
    '冰晶 heap:snowflake:1 · 大冰晶 heap:snowflake:2 · 冰晶花 heap:snowflake:3 · 冰晶罐 heap:snowflake:4 · 冰晶篮 heap:snowflake:5 · 极光球 crystal-ball@gold',
  ),
};
