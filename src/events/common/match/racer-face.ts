import { type Node, Sprite } from '../../../engine';
import { ownRankRow } from '../../../passcard/rank/base-rank-item';
import { pbMsg } from '../../../protocol/messages';
import { showFramedAvatar } from '../../../ui/decorate/player-look';
import { isOwnPlayer } from './own-racer';

type Face = Pick<pbMsg.Rank, 'userId' | 'systemAvatar' | 'avatarUrl' | 'avatarBox'>;

/**
 * The player as a racer. The look comes from the player's record, because the server may not know
 * about a new look yet.
 */
export const playerAsRacer = (): pbMsg.Rank => ownRankRow(pbMsg.NsGetActivityRank.create());

/** Shows a racer in a node that was made with the kit's `racerFace`. */
export function showFace(node: Node, racer: Face): void {
  const face = isOwnPlayer(racer) ? playerAsRacer() : racer;
  const [avatar, frame] = [node.child('avatar'), node.child('frame')];
  showFramedAvatar(avatar.component(Sprite), frame.component(Sprite), face);
}
