import { type MessageClass, pbMsg } from './messages';
import { NetworkConverter } from './network-converter';
import { redactForLog } from './readable';

const { EnCode } = pbMsg;

/** One of the messages that a reply brings. */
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

  toJSON(): unknown {
    return { cmd: this.cmd, code: this.code, content: redactForLog(this.content) };
  }
}

export class NetworkResponse {
  private constructor(
    readonly rawResponseMessage: pbMsg.NsMessage,
    /** How the request ended. Each part has a code of its own besides. */
    readonly errorCode: number,
    readonly contents: readonly NetworkResponsePart[],
  ) {}

  /** Throws when a part is damaged. */
  static parseMessage(requestId: number, message: pbMsg.NsMessage): NetworkResponse {
    const { bodies } = message;
    // A failed request comes back as one body under its own id; everything else is a success.
    const failure = bodies.length === 1 && bodies[0]?.mid === requestId ? bodies[0].code : 0;
    return new NetworkResponse(message, failure, failure ? [] : bodies.flatMap(parsePart));
  }

  get isSuccess(): boolean {
    return this.errorCode === EnCode.CODE_SUCCESS;
  }

  /** The server's clock in seconds; 0 when it didn't say. */
  get serverTime(): number {
    return this.rawResponseMessage.sTime;
  }

  /** All parts of a message class, or with a reply id. */
  takeResponseParts<T extends object>(key: MessageClass<T>): NetworkResponsePart<T>[];
  takeResponseParts(key: pbMsg.EnMid): NetworkResponsePart[];
  takeResponseParts(key: MessageClass | pbMsg.EnMid): NetworkResponsePart[] {
    return this.contents.filter((part) => part.matches(key));
  }

  takeResponsePart<T extends object>(key: MessageClass<T>): NetworkResponsePart<T> | null;
  takeResponsePart(key: pbMsg.EnMid): NetworkResponsePart | null;
  takeResponsePart(key: MessageClass | pbMsg.EnMid): NetworkResponsePart | null {
    return this.contents.find((part) => part.matches(key)) ?? null;
  }

  /** What the server says of a failure, if it says anything. */
  get serverText(): string {
    return this.isSuccess ? '' : (this.rawResponseMessage.bodies[0]?.errMsg ?? '');
  }

  /** Why the request failed: the server's text, or the name of the code; empty after a success. */
  errorMessage(): string {
    if (this.isSuccess) return '';
    return this.serverText || EnCode[this.errorCode] || `Code ${this.errorCode}`;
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
