import { PlayerManager } from '../../player/player-manager';
import { mergeRewardsForDisplay, rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { isOwnPlayer } from '../common/match/own-racer';

/**
 * The prize of the whole team, and the one for the player's place in it. Both are ids of the props
 * table, or empty.
 */
export interface Prizes {
  readonly groupReward: string;
  readonly rankReward: string;
}

export const rewardsOf = ({ groupReward, rankReward }: Prizes): pbMsg.RewardItem[] =>
  mergeRewardsForDisplay(
    [groupReward, rankReward].filter(Boolean).flatMap((id) => rewardsOfProps(id)),
  );

const totalScore = (team: readonly pbMsg.Rank[]): number =>
  team.reduce((sum, { value }) => sum + value, 0);

const byScore = (one: pbMsg.Rank, other: pbMsg.Rank): number => other.value - one.value;

/** One match, as the server's latest reply described it. It isn't saved. */
export class MatchData implements Prizes {
  /** The members of each team, best first. */
  selfRank: pbMsg.Rank[] = [];
  enemyRank: pbMsg.Rank[] = [];
  /** The score that wins the match; 0 until the server has sent it. */
  targetScore = 0;
  level = 0;
  /** The prizes that the player would get if the match ended now. */
  groupReward = '';
  rankReward = '';
  /**
   * The scores that the match screen showed last, by user id. The teams fly on from there when new
   * scores arrive.
   */
  readonly shownScores = new Map<string, number>();

  get selfTeamScore(): number {
    return totalScore(this.selfRank);
  }
  get enemyTeamScore(): number {
    return totalScore(this.enemyRank);
  }
  /** The player's place in the team, starting at 0. */
  get ownIndexInTeam(): number {
    return this.selfRank.findIndex(isOwnPlayer);
  }

  update(reply: pbMsg.NsSearchFireflyForestData): void {
    const { selfRank, enemyRank, targetScore, level, groupReward, rankReward } = reply;
    Object.assign(this, { targetScore, level, groupReward, rankReward });
    this.selfRank = [...(selfRank?.list ?? [])].sort(byScore);
    this.enemyRank = [...(enemyRank?.list ?? [])].sort(byScore);
  }

  /**
   * Raises the player's score to `minimum` if the server reported a lower one, and returns the
   * result. Among racers with the same score, the player comes first, as on the server.
   */
  raiseOwnScore(minimum: number): number {
    const { userId } = PlayerManager.instance.userData;
    const own = this.selfRank.find(isOwnPlayer) ?? pbMsg.Rank.create({ userId });
    own.value = Math.max(own.value, minimum);
    this.selfRank = [own, ...this.selfRank.filter((racer) => racer !== own)].sort(byScore);
    return own.value;
  }
}
