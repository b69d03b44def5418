export enum ChannelErrorCode {
  /** A wrong argument, a call that comes too often, or a failure that names no code. */
  Refused = -1,
  BasicSdkNotSupported = 90001,
  UnLogin,
  ParameterInvalid,
  PayUnsupportedMiddleware,
  PayUnsupportedChannel,
  PayUserCancel,
}

/** The service's code for a login that has ended. A login ends when the player logs in again. */
export const SESSION_ENDED = 401;

const messages: Readonly<Record<number, string>> = {
  [ChannelErrorCode.BasicSdkNotSupported]: '基础库不支持',
  [ChannelErrorCode.UnLogin]: '用户未登录',
  [ChannelErrorCode.PayUserCancel]: '用户取消支付',
};

/**
 * Every call of the SDK fails with this error. `errCode` may also be a code of the host or of the
 * service.
 */
export class ChannelError extends Error {
  constructor(
    readonly errCode: number,
    readonly errMsg = messages[errCode] ?? '',
    readonly errExtra?: string,
  ) {
    super(errMsg);
  }

  static from(cause: unknown): ChannelError {
    if (cause instanceof ChannelError) return cause;
    const { errCode, errNo, errMsg, message } = Object(cause) as Record<string, unknown>;
    const code = errCode ?? errNo;
    return new ChannelError(
      typeof code === 'number' ? code : ChannelErrorCode.Refused,
      String(errMsg ?? message ?? cause),
    );
  }
}

export const createRefusal = (reason: string): ChannelError =>
  new ChannelError(ChannelErrorCode.Refused, reason);
