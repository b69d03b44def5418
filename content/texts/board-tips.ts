/** What the board says when something can't be done now. */
export const boardTipTexts = {
  tishi_qpfull: '棋盘已经满啦！快去腾腾位置吧！',
  tishi_tilibuzhu: '体力用完了，歇一会儿再来',
  tishi_cd: '它正在休息，过会儿再来吧',
  tishi_opening: '箱子正在打开，稍等一下',
  tishi_opening2: '一次只能开一个箱子',
  tishi_opening3: '仓库里有箱子正在打开',
  tishi_offline: '新一季还在准备，明天再来吧',
  function_need_upgrade: '&0 级就能用了',
};
