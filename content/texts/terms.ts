/** Joins sections, each with its heading, into one text for a `RichText`. */
const sections = (parts: Readonly<Record<string, string>>): string =>
  Object.entries(parts)
    .map(([heading, text]) => `<size=31><color=#AE2C58>${heading}</color></size><br/>${text}`)
    .join('<br/><br/>');

export const privacyTerms = sections({
  我们保存什么:
    '你第一次进来时，服务器给你一个随机编号和一把登录钥匙。之后保存的是你在游戏里做过的事：棋盘、房间、星星、钻石、订单和等级。',
  存在哪里:
    '编号、钥匙和进度存在这台设备的浏览器里，进度也存在游戏服务器上，这样换了网络也不会丢。',
  我们不要什么:
    '游戏不会询问你的姓名、电话、通讯录或照片，也不读取定位。地区榜上的地区由你自己选，不选也能玩。',
  谁还会知道:
    '别的玩家能在排行榜和赠送记录里看到你的形象、称号、等级和成绩。除此以外，你的数据不会交给别人。',
  怎样删除:
    '清除浏览器数据后，这台设备上的编号、钥匙和进度都会消失。没有钥匙，服务器上的那份进度也不能再打开，所以请想好再清除。',
});

/**
 * Privacy terms of the phone apps and mini-games. Unlike the browser's version of the game, these
 * have accounts, payments, videos and analytics.
 */
export const hostedPrivacyTerms = sections({
  我们保存什么:
    '你在平台上的账号编号，平台或你提供的昵称和头像，购买记录，以及你在游戏里做过的事：棋盘、房间、星星、钻石、订单和等级。',
  存在哪里: '存在这台设备和游戏服务器上。用同一个账号登录，换了手机也能接着玩。',
  谁还会知道:
    '别的玩家能在排行榜和赠送记录里看到你的昵称、形象、称号、等级和成绩。付款由平台处理，我们看不到你的银行卡。统计服务会收到你的编号、设备信息和游戏里的操作；广告服务会读取设备信息，用来播放你点开的视频。',
  怎样删除:
    '点小屋右上角的三条横线，里面有“注销账号”时，点它就行；没有时，请联系客服。注销后，进度、昵称和头像都会删除，只留下对账需要的付款记录。',
});

export const agreementTerms = sections({
  这是什么: '桂花小巷是一款合成与布置的休闲游戏。进度属于你的游戏账号，只能在游戏里使用。',
  请这样玩:
    '请用自己的手来玩，不要修改游戏数据，也不要干扰服务器。发现异常操作时，账号可能会暂停一段时间，严重时会停用。',
  游戏会变: '我们会增加内容、修正错误、调整数值。重要的变化会在进入游戏时用公告告诉你。',
  未成年的朋友: '请在家人的陪伴下玩，玩一会儿就休息一下眼睛。',
});
