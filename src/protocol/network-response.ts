import { type MessageClass, pbMsg } from './messages';
import { NetworkConverter } from './network-converter';
import { redactForLog } from './redact-for-log';

const { EnCode } = pbMsg;

/** One of the messages that a reply contains. */
export class NetworkResponsePart<T extends object = object> {
  constructor(
    readonly code: number,
    readonly cmd: number,
    readonly content: T,
    readonly serverMessage = '',
  ) {}

  get isSuccess(): boolean {
    return this.code === EnCode.CODE_SUCCESS;
  }

  matches(key: MessageClass | pbMsg.EnMid): boolean {
    return typeof key === 'number' ? this.cmd === key : this.content instanceof key;
  }

  /** Returns what the log shows of this message: no secrets, and only a summary of long parts. */
  toJSON(): unknown {
    return { cmd: this.cmd, code: this.code, content: redactForLog(this.content) };
  }
}

export class NetworkResponse {
  private constructor(
    readonly rawResponseMessage: pbMsg.NsMessage,
    /** The result of the whole request. Each part has its own code, too. */
    readonly errorCode: number,
    readonly contents: readonly NetworkResponsePart[],
  ) {}

  /** Throws if a part is damaged. */
  static parseMessage(requestId: number, message: pbMsg.NsMessage): NetworkResponse {
    const { bodies } = message;
    // The reply to a failed request has a single body with the request's own id. All other replies
    // are successes.
    const failure = bodies.length === 1 && bodies[0]?.mid === requestId ? bodies[0].code : 0;
    return new NetworkResponse(message, failure, failure ? [] : bodies.flatMap(parsePart));
  }

  get isSuccess(): boolean {
    return this.errorCode === EnCode.CODE_SUCCESS;
  }

  /** The server's time in seconds, or 0 if the reply doesn't contain it. */
  get serverTime(): number {
    return this.rawResponseMessage.sTime;
  }

  /**
   * Returns all parts of this message class, or with this message id. In spite of the method's
   * name, they stay in the response.
   */
  takeResponseParts<T extends object>(key: MessageClass<T>): NetworkResponsePart<T>[];
  takeResponseParts(key: pbMsg.EnMid): NetworkResponsePart[];
  takeResponseParts(key: MessageClass | pbMsg.EnMid): NetworkResponsePart[] {
    return this.contents.filter((part) => part.matches(key));
  }

  /**
   * Returns the first part with this message class or message id. The part stays in the response.
   */
  takeResponsePart<T extends object>(key: MessageClass<T>): NetworkResponsePart<T> | null;
  takeResponsePart(key: pbMsg.EnMid): NetworkResponsePart | null;
  takeResponsePart(key: MessageClass | pbMsg.EnMid): NetworkResponsePart | null {
    return this.contents.find((part) => part.matches(key)) ?? null;
  }

  get serverErrorText(): string {
    return this.isSuccess ? '' : (this.rawResponseMessage.bodies[0]?.errMsg ?? '');
  }

  errorMessage(): string {
    if (this.isSuccess) return '';
    return this.serverErrorText || EnCode[this.errorCode] || `Code ${this.errorCode}`;
  }

  description(): unknown {
    return this.contents.map((part) => part.toJSON());
  }
}

function parsePart({ mid, code, body, errMsg }: pbMsg.NsBody): NetworkResponsePart[] {
  const messageClass = NetworkConverter.messageClassFrom(mid);
  if (!messageClass) return [];
  return [new NetworkResponsePart(code, mid, messageClass.decode(body), errMsg)];
}
