/**
 * Buttons that a player may have to tap before the game opens: the terms and the kinds of login.
 * Each build shows only some of them.
 */
export const loginButtons = ['agree_btn', 'quickButton', 'wechatButton', 'appleButton'];
