/*
 * Connects each Android payment channel to the shared native payment flow. Each agent supplies two
 * things: the name of the native class, passed to the base constructor, and the payment type from
 * the protocol. The two must belong to the same channel.
 */
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { NativePayAgent } from '../native/native-pay-agent';

const { EnPayType } = pbMsg;

@registered('PayQuickGameSDKAgent')
export class PayQuickGameSDKAgent extends NativePayAgent {
  protected readonly payType = EnPayType.PAY_TYPE_QUICK;

  constructor() {
    super('QuickGameSDK');
  }
}

@registered('PayQhSDKAgent')
export class PayQhSDKAgent extends NativePayAgent {
  protected readonly payType = EnPayType.PAY_TYPE_ENERGY;

  constructor() {
    super('QhSDK');
  }
}

@registered('PayTolvSDKAgent')
export class PayTolvSDKAgent extends NativePayAgent {
  protected readonly payType = EnPayType.PAY_TYPE_TOLSDK;

  constructor() {
    super('TolvSDK');
  }

  /**
   * Only the Tolv agent overrides this; the other agents here keep the answer of the base class.
   */
  override isNativeH5Pay(): boolean {
    return true;
  }
}

@registered('PayWZSDKAgent')
export class PayWZSDKAgent extends NativePayAgent {
  protected readonly payType = EnPayType.PAY_TYPE_WZSDK;

  constructor() {
    super('WZSDK');
  }
}

@registered('PayWeChatSDKAgent')
export class PayWeChatSDKAgent extends NativePayAgent {
  protected readonly payType = EnPayType.PAY_TYPE_WX_APP;

  constructor() {
    super('WechatSDK');
  }
}
