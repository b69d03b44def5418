import { agreementTerms, privacyTerms } from './terms';

/** Texts from the start of the game to the end of the login. */
export const loginTexts = {
  login_again: '再试一次',
  login_copied: '编号已复制',
  login_not_copied: '没能复制',
  UI_platform_error: '该小程序暂不支持电脑端登录，\n请在手机上游玩。',
  UI_account_disabled: '这个账号的数据受损，已经停用。\n请把编号发给我们',
  UI_login_internet_error: '还没连上小巷，请看看网络',
  UI_pb_version_low: '版本过低，\n请更新新版本后重新登录。',
  login_update: '重新打开',
  login_to_store: '先去更新',
  login_need_consent: '请勾选并同意登录按钮下的隐私协议后再进入游戏',

  login_ban_title: '歇一会儿',
  tishi_zuobifengjin: '我们发现了不寻常的操作\n再等&0就能进来',

  login_notice_title: '小巷公告',
  login_notice_ok: '知道了',

  player_choice_title: '欢迎回来',
  player_choice_question: '你有两家店，接着开哪一家？',
  player_choice_here: '这台手机的游客店',
  player_choice_there: '账号里的老店',
  player_choice_note: '回老店后，游客店不再开门，买的东西也带不走',
  player_choice_stay: '留在这家',
  player_choice_account: '回到老店',

  privacy_title: '欢迎来到小巷',
  privacy_message: '开门之前，先说清楚三件小事',
  privacy_refused: '没有你的同意，小巷就不开门',
  privacy_kept: '进度和随机编号存在本机和服务器上',
  privacy_not_asked: '不要姓名、电话和位置，也不跟踪你',
  privacy_gone: '清除浏览器数据，本机的记录就没了',
  privacy_read: '看看全部条款',
  privacy_refuse: '不同意',
  privacy_agree: '同意，开门',

  terms_title: '条款全文',
  terms_privacy: '隐私说明',
  terms_agreement: '用户协议',
  terms_privacy_text: privacyTerms,
  terms_agreement_text: agreementTerms,

  ad_loading_01: '今天的视频次数用完啦，明天再来',
};
