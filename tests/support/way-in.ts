/** What a player taps on the way in, whichever of it the build shows. */
export const wayIn = ['agree_btn', 'quickButton', 'wechatButton', 'appleButton'];
