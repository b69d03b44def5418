import { i18nManager } from '../../core/i18n-manager';
import { type Frame, Label, type Node, Sprite, Widget } from '../../engine';
import { wornDecoration } from '../../player/decorations';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { PLButton } from '../../ui';
import { showCardBehindRow, showFramedAvatar } from '../../ui/decorate/player-look';
import { displayNameOf } from '../../ui/decorate/player-name';

const dividers = ['up', 'down', 'gap'] as const;
const MEDAL_COUNT = 3;
/** Widths of the score at the right end of a row, and of the gift next to the score. */
const SCORE_WIDTH = 164;
const GIFT_WIDTH = 76;

/** The parts of a row that differ between rankings. */
export interface RankLook {
  /** The id of the row in the props table with the prize of this place. */
  readonly propsId?: string;
  /** The title that the player wears. It replaces the player's level. */
  readonly title?: string;
  /** A picture on the corner of the avatar. */
  readonly badge?: Frame | null;
  /**
   * What is drawn below the row: the end of the zone that moves up a grade, the start of the one
   * that moves down, or a gap where places are left out.
   */
  readonly divider?: (typeof dividers)[number];
}

/** One player's row in a ranking. `node` is made from the prefab "rank_item". */
export class BaseRankItem {
  private readonly parts;
  private readonly medals: readonly Node[];
  private readonly usualIcon: Frame | null;
  private propsId = '';

  constructor(
    readonly node: Node,
    onGift: (propsId: string, gift: Node) => void,
  ) {
    const part = (path: string) => node.child(path);
    this.parts = {
      own: part('own'),
      others: part('others'),
      card: part('card').component(Sprite),
      /** They mark the player's own row if a business card covers its mint ground. */
      ownMarks: [part('own_rim'), part('left/own_place')],
      place: part('left/place').component(Label),
      avatar: part('left/avatar').component(Sprite),
      frame: part('left/frame').component(Sprite),
      badge: part('left/badge').component(Sprite),
      name: part('left/name').component(Label),
      nameRoom: part('left/name').component(Widget),
      level: part('left/level').component(Label),
      honor: part('left/honor'),
      honorWords: part('left/honor/words').component(Label),
      icon: part('right/score/icon').component(Sprite),
      value: part('right/score/value').component(Label),
      gift: part('right/gift'),
      dividers: dividers.map((name) => ({ name, node: part(`divider_${name}`) })),
    };
    this.medals = Array.from({ length: MEDAL_COUNT }, (_, index) =>
      part(`left/medal_${index + 1}`),
    );
    this.usualIcon = this.parts.icon.frame;
    const { gift } = this.parts;
    gift.component(PLButton).onTouchEnd = () => onGift(this.propsId, gift);
  }

  setData(rank: pbMsg.Rank, isSelf: boolean, look: RankLook, scoreIcon?: Frame | null): void {
    const { parts } = this;
    const { rankId } = rank;
    parts.own.active = isSelf;
    parts.others.active = !isSelf;
    for (const [index, medal] of this.medals.entries()) medal.active = rankId === index + 1;
    parts.place.node.active = rankId === 0 || rankId > MEDAL_COUNT;
    parts.place.string = rankId > 0 ? String(rankId) : i18nManager.getLabel('rank_list_unranked');

    const hasCard = showCardBehindRow(parts.card, rank.businessCard);
    for (const mark of parts.ownMarks) mark.active = isSelf && hasCard;
    showFramedAvatar(parts.avatar, parts.frame, rank);
    parts.badge.node.active = Boolean(look.badge);
    if (look.badge) parts.badge.frame = look.badge;
    parts.name.string = displayNameOf(rank);
    parts.level.node.active = !look.title;
    parts.level.string = i18nManager.getLabel('rank_list_level', [rank.level]);
    parts.honor.active = Boolean(look.title);
    parts.honorWords.string = look.title ?? '';

    parts.icon.frame = scoreIcon ?? this.usualIcon;
    parts.value.string = String(rank.value);
    this.propsId = look.propsId ?? '';
    parts.gift.active = this.propsId !== '';
    parts.nameRoom.right = SCORE_WIDTH + (parts.gift.active ? GIFT_WIDTH : 0);
    for (const { name, node } of parts.dividers) node.active = name === look.divider;
  }
}

/**
 * Returns the player's own row. Place and score come from the server's list, the rest from the
 * current record.
 */
export function ownRankRow({ selfRank, selfValue }: pbMsg.NsGetActivityRank): pbMsg.Rank {
  const { userData } = PlayerManager.instance;
  const { nickName, avatarUrl, userId, level } = userData.playerData;
  return pbMsg.Rank.create({
    rankId: selfRank,
    value: selfValue,
    nickName,
    avatarUrl,
    userId,
    level,
    systemAvatar: wornDecoration(userData, 'avatarId'),
    avatarBox: wornDecoration(userData, 'avatarBoxId'),
    businessCard: wornDecoration(userData, 'businessCardId'),
  });
}
