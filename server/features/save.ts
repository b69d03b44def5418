import { signOperations } from '../../src/protocol/envelope';
import { pbMsg } from '../../src/protocol/messages';
import { type Feature, type PlayerContext, playerRoute } from '../messages/feature';
import { Refusal } from '../messages/refusal';

const { EnCode } = pbMsg;

export const save: Feature = {
  routes: [
    playerRoute(pbMsg.NcUserSaveData, (context, upload) => {
      storeUpload(context, upload);
      return [];
    }),
  ],
};

/**
 * Stores the parts of the player's record that the game has changed and uploaded. Such an upload
 * also comes with each request that makes the server change the record.
 */
export function storeUpload(
  { player, head, token, now }: PlayerContext,
  upload: pbMsg.NcUserSaveData | null,
): void {
  if (!upload) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const { data, validData, version, preVersion } = upload;
  // Without `preVersion`, this is the first upload of a session or the one after a failure, and it
  // contains the whole record.
  const fits = version > player.version && (!preVersion || preVersion === player.version);
  if (!fits) throw new Refusal(EnCode.CODE_INVALID_USER_DATA_VERSION);

  const operations = data?.operationData;
  if (operations?.data.length) {
    const sign = signOperations(head, token, Buffer.from(operations.data).toString('base64'));
    if (operations.sign !== sign) throw new Refusal(EnCode.CODE_DATA_VERIFY_FAIL);
  }
  // The server returns the whole record to every device that logs in, so the record must not
  // contain a login token.
  if (data?.playerData?.userToken) data.playerData.userToken = '';
  player.raiseRecordLimitDaily(now);
  player.storeAreas(data ?? pbMsg.UserData.create(), validData, version);
}
