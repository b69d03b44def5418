import type { Feature } from '../../core/define-feature';
import { wechatFeature } from '../../platform/hosts/wechat/feature';

export const platformFeatures: readonly Feature[] = [wechatFeature];
