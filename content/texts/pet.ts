import { ruleNumbers } from './rule-numbers';

export const petTexts = {
  pet_rule_1: '在小巷或杯赛生产，掉出猫粮',
  pet_rule_note_1: '体力用得越多，跟着掉出来的猫粮就越多',
  pet_rule_2: '合成，再喂给猫咪',
  pet_rule_note_2: '点两下就能喂，份量越大，小鱼越多。\n猫咪每升一级都有奖励',
  pet_rule_3: '猫咪也会点菜',
  pet_rule_note_3: `${ruleNumbers.catHours}小时内送上它想吃的那一份，小鱼翻倍`,
  pet_use_title: '等一等',
  pet_use_question: '猫咪点的正是这一份，\n留着交付能得双倍小鱼',
  pet_use_keep: '留着',
  pet_use_now: '现在就喂',
};
