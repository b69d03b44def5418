import { agreementTerms, hostedPrivacyTerms } from './terms';

/** Texts that only phone apps and mini-game platforms show. */
export const hostTexts = {
  qq_share_game: '最近超火超解压的小游戏！',
  qq_share_invite: '这游戏太上头了！快来和我一起玩！',
  host_copied: '复制成功',
  shortcut_added: '添加成功',
  shortcut_failed: '添加失败',
  login_real_name_failed: '实名认证失败',
  login_account_changed: '账号已切换，请重新打开小巷',
  profile_failed: '没能获取头像和昵称，请稍后再试',
  contact_copied: '客服联系方式已复制',
  service_failed: '没能打开客服，请稍后再试',

  privacy_read_first: '开门之前，请先看看条款',
  privacy_consent:
    '感谢您选择&0。为了更好地保障您的个人权益，在使用我们的服务前，请务必审慎的阅读我们《用户协议》与《隐私政策》的全部内容，了解我们对于个人信息的处理规则和申请权限的目的，特别提醒您注意前述协议中关于我们免除自身责任，限制您的权力的相关条款与争议解决方式、司法管辖等内容。同意并接受全部条款后方可开始使用我们的服务。',
  terms_maker: '桂花小巷',
  terms_both: '用户协议与隐私政策',
  terms_policy_of: '&0隐私政策',
  huawei_privacy_policy: `${hostedPrivacyTerms}<br/><br/>${agreementTerms}`,
  qq_privacy_policy: hostedPrivacyTerms,
  qq_user_agreement: agreementTerms,

  UI_savefail: '获取权限失败，请重新尝试或截图扫码~',
  UI_baocuncg: '图片保存成功',
  UI_baocunsb: '图片保存失败',
  wx_share_title: '来串个门',
  wx_share_group: '玩家群',
  wx_share_account: '公众号',
  wx_share_waiting: '二维码还在路上',
  wx_share_welcome: '街坊们都在群里等你',
  wx_share_save: '点一下图片，存到相册再扫码',
  wx_share_follow: '小巷的新鲜事，先告诉你',
  wx_share_scan: '截个图，用微信扫一扫',

  ios_pay_title: '这样付款',
  ios_pay_total: '应付 &0',
  ios_pay_link_1: '复制付款链接',
  ios_pay_link_2: '粘贴到浏览器里付款',
  ios_pay_service_1: '打开客服会话',
  ios_pay_service_2: '点客服发来的链接付款',
  ios_pay_back: '回到小巷，东西自动送到',
  ios_pay_copy: '复制链接',
  ios_pay_go: '去找客服',
  ios_pay_copied: '链接已复制，去浏览器里打开吧',

  drawer_logout: '注销账号',
  logout_question: '注销后，进度和买过的东西\n都会删除，无法找回',
  logout_confirm: '确定注销',
  logout_failed: '没能注销，请稍后再试',
};
