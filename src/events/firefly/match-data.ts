import { PlayerManager } from '../../player/player-manager';
import { mergeRewards, rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { isOwnPlayer } from '../common/match/own-racer';

/** Rows of the props table, or empty: for all of the team, and for the player's place in it. */
export interface Prizes {
  readonly groupReward: string;
  readonly rankReward: string;
}

export const rewardsOf = ({ groupReward, rankReward }: Prizes): pbMsg.RewardItem[] =>
  mergeRewards([groupReward, rankReward].filter(Boolean).flatMap((id) => rewardsOfProps(id)));

const totalScore = (team: readonly pbMsg.Rank[]): number =>
  team.reduce((sum, { value }) => sum + value, 0);

const byScore = (one: pbMsg.Rank, other: pbMsg.Rank): number => other.value - one.value;

/** One match as the server told of it last. It is not saved. */
export class MatchData implements Prizes {
  /** Best first. */
  selfRank: pbMsg.Rank[] = [];
  enemyRank: pbMsg.Rank[] = [];
  /** 0 until it is known. */
  targetScore = 0;
  level = 0;
  /** What the player would get now. */
  groupReward = '';
  rankReward = '';
  /** By user id: the scores that the match screen showed last, from which it flies on. */
  readonly shownScores = new Map<string, number>();

  get selfScore(): number {
    return totalScore(this.selfRank);
  }
  get enemyScore(): number {
    return totalScore(this.enemyRank);
  }
  /** In the own team, from 0. */
  get ownPlace(): number {
    return this.selfRank.findIndex(isOwnPlayer);
  }

  update(reply: pbMsg.NsSearchFireflyForestData): void {
    const { selfRank, enemyRank, targetScore, level, groupReward, rankReward } = reply;
    Object.assign(this, { targetScore, level, groupReward, rankReward });
    this.selfRank = [...(selfRank?.list ?? [])].sort(byScore);
    this.enemyRank = [...(enemyRank?.list ?? [])].sort(byScore);
  }

  /** Returns the larger of this score and the server's. The player wins a tie, as on the server. */
  raiseOwnScore(score: number): number {
    const { userId } = PlayerManager.instance.userData;
    const own = this.selfRank.find(isOwnPlayer) ?? pbMsg.Rank.create({ userId });
    own.value = Math.max(own.value, score);
    this.selfRank = [own, ...this.selfRank.filter((racer) => racer !== own)].sort(byScore);
    return own.value;
  }
}
