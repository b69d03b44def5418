/** The story that opens the game. Each page has one or two short lines. */
export const storyTexts = {
  story_1: '外婆出远门，留给糯糯一把旧钥匙，\n还有桂花巷里的一座空房子。',
  story_2: '门一开，灰尘都跳起舞来。\n该从哪儿收拾起呢？',
  story_3: '“新邻居？欢迎欢迎！”\n点心和笑脸，把门口挤得满满的。',
  story_4: '大家一起动手吧！\n让老房子和小巷，重新热闹起来。',
  story_skip: '跳过',
  story_next: '点一下继续',
};
