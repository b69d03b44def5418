/** All screens round the boards; the game makes their controllers by their names. */
import '../panel/sale-prompt-view-controller';
import './board-view-controller';
import './chain/merge-line-item-detail-view-controller';
import './chain/merge-line-view-controller';
import './warehouse/ware-house-view-controller';
import './custom-box/custom-box-view-controller';
import './double-bet/double-bet-tips-view-controller';
import './double-bet/double-bet-view-controller';
import './theme/theme-view-controller';
