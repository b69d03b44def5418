import { type Node, Sprite } from '../../../engine';
import { ownRank } from '../../../passcard/rank/base-rank-item';
import { pbMsg } from '../../../protocol/messages';
import { showAvatar, showDecoration } from '../../../ui/decorate/player-look';
import { isOwn } from './own-racer';

type Face = Pick<pbMsg.Rank, 'userId' | 'systemAvatar' | 'avatarUrl' | 'avatarBox'>;

/** The player as a racer, by the record: the server may not have heard of a new look yet. */
export const ownFace = (): pbMsg.Rank => ownRank(pbMsg.NsGetActivityRank.create());

/** Fills the kit's `racerFace`. */
export function showFace(node: Node, racer: Face): void {
  const { systemAvatar, avatarUrl, avatarBox } = isOwn(racer) ? ownFace() : racer;
  const [avatar, frame] = node.children as readonly [Node, Node];
  showAvatar(avatar.component(Sprite), systemAvatar, avatarUrl);
  void showDecoration(frame.component(Sprite), avatarBox);
}
