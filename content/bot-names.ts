/** Words from which the names of bots in rankings are composed. */
export const botNames = {
  moods: words(
    '爱笑的 慢吞吞的 早起的 贪吃的 打盹的 快乐的 迷路的 发呆的 晒太阳的 爱喝茶的 种花的 看海的 软软的 认真的 路过的 想放假的',
  ),
  nouns: words(
    '橘子 汤圆 团子 布丁 奶茶 芋圆 桃桃 柚子 栗子 年糕 豆包 可乐 西瓜 青梅 小熊 猫咪 兔子 松鼠 海豚 企鹅 小鹿 柴犬 云朵 月亮 星星 茉莉 桂花 麦穗 薄荷 樱桃',
  ),
  endings: words('妈妈 同学 姐姐 酱 先生 不加糖 爱吃鱼 在路上 的小院 呀'),
  surnames: words('王 李 张 刘 陈 杨 黄 赵 周 吴 徐 孙 林 何 郭 高 罗 唐 宋 许'),
  titles: words('姐 阿姨 老师 掌柜 小厨 大侠 同学 叔'),
  poems: words(
    '晚风 南山 半夏 听雨 清欢 知秋 暖阳 拾光 初晴 微凉 浅笑 星河 云舒 小满 白露 青禾 春山 归鸟 长安 一诺',
  ),
  latin: words('Momo Lily Coco Sunny Yoyo Kiki Anna Leo Mia Vivi Amy Nana'),
};

/**
 * A function declaration is hoisted, so the table above can call it while the module loads; a
 * const arrow function here would throw. Separate words by exactly one space, since a second one
 * would yield an empty word.
 */
function words(text: string): readonly string[] {
  return text.split(' ');
}
