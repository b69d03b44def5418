import { random } from '../engine';
import { pbMsg } from '../protocol/messages';
import { createAreaClass } from './record-model';
import { storedLogin } from './stored-login';

/** Who the player is, how far they have come, and which one-time events have happened. */
export class UserPlayerDataModel extends createAreaClass(pbMsg.UserPlayerData) {
  override level = 1;
  override isNew = true;
  override noviceCheck = true;

  avatarUrl = '';
  nickName = '';
  /** Names of the guides that the player has finished. */
  readonly finishGuides = new Set<string>();

  /** The login token isn't part of the record, because others can read the record. */
  override get userToken(): string {
    return storedLogin.read()?.token ?? '';
  }

  get isLogined(): boolean {
    return this.userId !== '' && this.userToken !== '';
  }
  /** Whether the player has logged in, by whatever means, and has a name and a picture. */
  get isWechatLogined(): boolean {
    return this.isLogined && this.avatarUrl !== '' && this.nickName !== '';
  }

  /**
   * Whether the rookie guide applies to this player. Until the player has finished it, each launch
   * starts the game from the beginning.
   */
  get checkNovice(): boolean {
    return this.noviceCheck;
  }
  set checkNovice(applies: boolean) {
    this.noviceCheck = applies;
  }

  /** A random number from 1 to 100 that is drawn once for each player. */
  get userEventTag(): number {
    return this.eventTag;
  }
  /** Whether this player reports frequent analytics events. One player in ten does. */
  get needTrackEvent(): boolean {
    return this.userEventTag <= 10;
  }

  updatePlayerData(login: pbMsg.NsUserLogin | null | undefined): void {
    if (!login) return;
    this.userId = login.uid;
    this.avatarUrl = login.avatarUrl;
    this.nickName = login.nickName;
    this.isNew = login.isNew;
  }

  chooseEventTagOnce(): void {
    if (this.eventTag <= 0) this.eventTag = random.integerBetween(1, 100);
  }

  override serialization(): pbMsg.UserPlayerData {
    this.finishGuide = [...this.finishGuides];
    return this;
  }

  override deserialization(saved: pbMsg.UserPlayerData | null | undefined): this {
    if (!saved) return this;
    const { userToken: _, ...fields } = saved;
    Object.assign(this, fields);
    for (const guide of saved.finishGuide) this.finishGuides.add(guide);
    return this;
  }
}
