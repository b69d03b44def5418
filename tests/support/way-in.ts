/** What a player taps on the way in, whichever of it the build shows. */
export const loginButtons = ['agree_btn', 'quickButton', 'wechatButton', 'appleButton'];
