/** Texts of the window in which players choose their avatar, frame and business card. */
export const decorateTexts = {
  UI_edit_decorate: '编辑',
  decorate_title: '我的形象',
  decorate_avatars: '头像',
  decorate_frames: '头像框',
  decorate_cards: '名片',
  decorate_hint: '点一下就换上',
  decorate_none: '得到新的样式后，会放在这里',
  decorate_left: '还能用&0',
  reward_avatar_frame: '头像框',
  reward_business_card: '名片',
};
