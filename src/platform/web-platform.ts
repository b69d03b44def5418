import { PLATFORM_TYPE } from '../core/framework-enum';
import { pbMsg } from '../protocol/messages';
import { PlatformBase } from './platform-base';

/** A page in a browser. */
export class WebPlatform extends PlatformBase {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.WEB;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_UNKNOWN;
  }
  version(): string {
    return '2.1.7';
  }

  override enableShare(): boolean {
    return true;
  }
}

export { WebPlatform as Adapter };
