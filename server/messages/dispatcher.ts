import { signReply, signRequest } from '../../src/protocol/envelope';
import { pbMsg, pbVersion } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import type { Faults } from './faults';
import type { Answer, Ask, Feature, PlayerAsk, Proof } from './feature';
import { Player, replyKey } from './player';
import { Refusal } from './refusal';
import type { Store, Transaction } from './store';

const { EnCode } = pbMsg;

export interface Surroundings {
  readonly store: Store;
  readonly features: readonly Feature[];
  /** Milliseconds since 1970. */
  readonly clock: () => number;
  readonly random: () => number;
  readonly faults: Faults | null;
}

/** Who asks, as far as the request had to prove it. */
type Asker = Pick<PlayerAsk, 'player' | 'token'> | null;

/** Checks each request, has the feature answer that knows its id, and stores what that changed. */
export class Dispatcher {
  private readonly answers: ReadonlyMap<number, Answer>;
  private last: Promise<unknown> = Promise.resolve();

  constructor(private readonly around: Surroundings) {
    const answers = around.features.flatMap((feature) => feature.answers ?? []);
    this.answers = new Map(answers.map((answer) => [answer.id, answer]));
  }

  /**
   * Requests are answered one after the other, those of all players: what players share, as a match
   * or a gift, then needs no locks. Each takes a few milliseconds. The answer is null when the
   * connection is to break, which only tests ask for.
   */
  answer(head: pbMsg.NcHead, body: pbMsg.NcBody): Promise<pbMsg.NsMessage | null> {
    const reply = this.last.then(async () => {
      const fault = await this.around.faults?.meet(body.mid);
      if (fault?.lost === 'request') return null;
      const refusal = fault?.code && failure(body.mid, new Refusal(fault.code, fault.text));
      const answer = refusal ? this.envelope(head, [refusal], null) : await this.handle(head, body);
      return fault?.lost === 'reply' ? null : answer;
    });
    this.last = reply.catch(() => {});
    return reply;
  }

  /** Resolves when all requests that came are answered. */
  async ended(): Promise<void> {
    await this.last;
  }

  private async handle(head: pbMsg.NcHead, { mid, body }: pbMsg.NcBody): Promise<pbMsg.NsMessage> {
    let asker: Asker = null;
    try {
      if (head.vPb !== pbVersion) throw new Refusal(EnCode.CODE_INVALID_PB_VERSION);
      const answer = this.answers.get(mid);
      if (!answer) throw new Refusal(EnCode.CODE_INVALID_PROTOCOL);
      const changes = this.around.store.begin();
      asker = await prove(answer.proof, head, changes);
      // A request comes again when its reply was lost. It must not act a second time.
      const key = replyKey(asker?.player.uid ?? '', head.msgId);
      const earlier = await changes.read(key);
      if (earlier) return this.envelope(head, pbMsg.NsMessage.decode(earlier).bodies, asker);

      const messages = await answer.run(this.describe(head, changes, asker), body);
      const bodies = messages.map(toBody);
      if (changes.hasChanges) {
        changes.write(key, pbMsg.NsMessage.encode({ bodies }));
        await changes.commit();
      }
      return this.envelope(head, bodies, asker);
    } catch (error) {
      return this.envelope(head, [failure(mid, error)], asker);
    }
  }

  private describe(head: pbMsg.NcHead, changes: Transaction, asker: Asker): PlayerAsk {
    const { random, features } = this.around;
    const ask: Ask = {
      head,
      changes,
      now: this.now,
      random,
      greet: async (player) =>
        (await Promise.all(features.map((feature) => feature.greet?.(ask, player) ?? []))).flat(),
    };
    // Answers that need no proof don't look for a player.
    return Object.assign(ask, asker) as PlayerAsk;
  }

  private envelope(head: pbMsg.NcHead, bodies: pbMsg.NsBody[], asker: Asker): pbMsg.NsMessage {
    const reply = pbMsg.NsMessage.create({
      cTime: head.cTime,
      sTime: this.now,
      bodies,
      msgId: head.msgId,
    });
    if (asker) reply.sign = signReply(head, reply, asker.token);
    return reply;
  }

  private get now(): number {
    return Math.floor(this.around.clock() / 1000);
  }
}

async function prove(proof: Proof, head: pbMsg.NcHead, changes: Transaction): Promise<Asker> {
  if (proof === 'nothing') return null;
  const player = await Player.find(changes, head.uid);
  if (!player) throw new Refusal(EnCode.CODE_INVALID_USER);
  const tokens = proof === 'session' ? [player.token] : player.tokens;
  const token = tokens.find((one) => signRequest(head, one) === head.sign);
  if (!token) throw new Refusal(EnCode.CODE_INVALID_TOKEN);
  return { player, token };
}

function toBody(message: object): pbMsg.NsBody {
  const mid = NetworkConverter.idOf(message.constructor);
  const messageClass = mid && NetworkConverter.messageClassFrom(mid);
  if (!messageClass) throw new Error('An answer gave something that is no message of a reply.');
  return pbMsg.NsBody.create({ mid, body: messageClass.encode(message) });
}

/** One body under the request's own id: nothing else counts as a failure. */
function failure(mid: number, error: unknown): pbMsg.NsBody {
  if (error instanceof Refusal) {
    return pbMsg.NsBody.create({ mid, code: error.code, errMsg: error.text });
  }
  console.error(`${pbMsg.EnMid[mid] ?? mid} failed:`, error);
  return pbMsg.NsBody.create({ mid, code: EnCode.CODE_SYSTEM_ERROR });
}
