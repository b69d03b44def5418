/** The loading screen. */
export const loadingTexts = {
  loading_tagline: '合成 · 装扮 · 开小店',
  loading_wake: '正在叫醒邻居……',
  loading_sweep: '正在打扫小巷……',
  loading_slow: '网络有点慢，再等一小会儿……',
  loading_doors: '正在打开店门……',
  loading_shelves: '正在摆好货架……',
  loading_begin: '开始营业',
  loading_guest: '游客进入',
  loading_wechat: '微信登录',
  loading_apple: '苹果登录',
  loading_agreed: '已阅读并同意',
  loading_terms: '《协议与隐私》',
  loading_age: '适龄提示',
  loading_advice: '适度游戏益脑，沉迷游戏伤身。合理安排时间，享受健康生活。',
  loading_logging_in: '正在登录，稍等一下……',
  loading_sign_in: '请登录后进入游戏',
};
