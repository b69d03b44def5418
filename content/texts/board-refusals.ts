/** Short messages on the board that say why an action isn't possible now. */
export const boardTipTexts = {
  tishi_qpfull: '棋盘已经满啦！快去腾腾位置吧！',
  tishi_tilibuzhu: '体力不支啦！兑换一些吧！',
  tishi_cd: '物品冷却中！休息一下吧！',
  tishi_opening: '宝箱开启中，请稍等…',
  tishi_opening2: '一次只能开一个箱子',
  tishi_opening3: '仓库里有箱子正在打开',
  tishi_offline: '新的赛季准备中~明天再来吧！',
  function_need_upgrade: '该功能&0级开放。快去升级吧！',
};
