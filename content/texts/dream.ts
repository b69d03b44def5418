import { ruleNumbers } from './rule-numbers';

export const dreamTexts = {
  dream_title: '好梦星图',
  dream_rule_1: '赚星星，点亮星图',
  dream_rule_note_1: '完成订单、收下棋盘上的星星都算数，\n布置房间不会扣掉',
  dream_rule_2: '每颗星都藏着礼物',
  dream_rule_note_2: `一共${ruleNumbers.dreamStars}颗星。\n没来得及领的，梦醒时会送到你手上`,
  dream_start: '做个好梦',
  dream_lacking: '再赚&0颗星星，点亮下一颗',
  dream_whole: '整张星图都亮了，今晚一定好梦',
  dream_claim: '领取',
  dream_go: '去赚星星',
  dream_sleep: '晚安',
  dream_end_title: '天亮啦',
  dream_end_count: '这场梦里，你点亮了&0颗星',
  dream_end_whole: '&0颗星全都点亮了！',
  dream_end_note: '礼物都已经送到。\n过些日子，再一起做个好梦',
  dream_end_ok: '早安',
};
