/**
 * Texts of the wish merge, in which players exchange spare cards for a new one, with its rules and
 * records.
 */
export const wishTexts = {
  wish_title: '心愿占卜',
  wish_name_it: '许个心愿',
  wish_slots_note: '三张多余的卡，换一张卡',
  wish_merge: '占卜',
  wish_rules: '规则',
  wish_records: '记录',
  wish_luck_note: '幸运值攒满，下次必得心愿卡',
  wish_luck_full: '幸运值已满，这次必得心愿卡！',
  select_luck_card: '先选一张心愿卡吧',
  select_mat_card: '先放入三张多余的卡吧',
  no_match_mat: '赛季已结束，赛季卡不能再放入了',
  no_match_wish: '赛季已结束，换一张心愿卡吧',

  wish_pick_wish: '选择心愿卡',
  wish_season_cards: '赛季卡册',
  wish_mark: '心愿',
  wish_confirm_wish: '就要它',
  wish_none_missing: '已开放的卡组里，没有缺的卡',

  wish_pick_materials: '放入多余的卡',
  wish_sort_default: '默认',
  wish_sort_count: '数量',
  wish_sort_level: '品质',
  wish_sort_main: '小巷',
  wish_sort_season: '赛季',
  wish_confirm_materials: '放好了',
  wish_none_spare: '这里还没有多余的卡，去开卡盒吧',
  no_container: '三个位置都放满了',
  no_leftCard: '这张卡没有多余的了',
  select_mat_tips: '点下面的卡，把它放进来',
  select_three_matCards: '要放满三张才行',

  wish_result: '占卜结果',
  wish_came_true: '心愿达成',
  wish_result_new: '一张新卡，已放进卡册！',
  wish_result_again: '这张已经有了，留着下次占卜吧',
  wish_result_note: '占卜得到“&0”，已放进卡册！',
  wish_take: '收下',

  wish_rule_title: '占卜规则',
  wish_rule_wish: '许下心愿',
  wish_rule_wish_note: '点水晶球，选一张还没有的卡。',
  wish_rule_merge: '三张换一张',
  wish_rule_merge_note: '放入三张多余的卡，换一张随机的卡。\n卡册里的最后一张不会被用掉。',
  wish_rule_luck: '攒满幸运值',
  wish_rule_luck_note: '每次占卜加&0点。攒到&1点，\n下一次必得心愿卡，然后重新累计。',
  wish_odds: '各品质的概率',
  wish_odds_note:
    '从已开放的小巷卡和本季缺的卡中抽取，\n同品质机会相同。某品质无卡可抽时，\n改抽最接近的品质。',
  wish_understood: '知道了',

  wish_record_title: '占卜记录',
  wish_record_time: '&0月&1日 &2:&3',
  wish_record_note: '保留最近30次',
  wish_no_records: '还没有占卜过',
};
