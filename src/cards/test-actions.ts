import { SeasoncardModel } from '../config/models';
import { tip } from '../core/tips-manager';
import { PlayerManager } from '../player/player-manager';
import type { TestActions } from '../ui/developer/test-actions';
import { TestFun } from '../ui/developer/test-fun';
import { CardController } from './model/card-controller';
import { testFlags } from './wish/wish-merge';

/** Gives the player one card by its id, or every card of a season by the id of the season's box. */
function giveCards(id: string): void {
  const cards = CardController.instance;
  const inBox = SeasoncardModel.modelsArray.filter(({ boxId }) => boxId === id);
  for (const card of inBox.length > 0 ? inBox : [{ id }]) cards.addCard(card.id);
  PlayerManager.sync();
  cards.checkGroupCardAllGet(id);
}

export const testActions: TestActions = {
  [TestFun.AddQuanYi]: { prompt: 'test_prompt_card', run: (_, id) => giveCards(id) },
  [TestFun.OnlyMergeLuckCard]: {
    run: () => {
      testFlags.onlyMergeLuckCard = !testFlags.onlyMergeLuckCard;
      tip(testFlags.onlyMergeLuckCard ? 'test_on' : 'test_off');
    },
  },
};
