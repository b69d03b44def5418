/**
 * Start-up, prefabs and saved data find classes by their names alone. Whatever nothing else imports
 * stands here.
 */
import '../board/model/connect-player';
import '../board/view/touch-event-handler';
import '../core/i18n-label';
import '../core/tips-manager';
import '../platform/front/login-ban-prompt-view-controller';
import '../platform/front/privacy-detail-view-controller';
import '../platform/game-ad-manager';
import '../platform/server-config-manager';
import '../store/energy/plus-power-view-controller';
import '../player/on-game-start-manager';
import '../rooms/editor/room-editor';
import '../tasks/task-manager';
import '../tasks/unclaimed/unclaimed-item-list-view-controller';
import '../ui/curtain/animation-view-controller';
import '../ui/developer/test-box';
import '../ui/main/screen-touch-view-controller';
import '../ui/tabs/cup-tab-view-controller';
import '../ui/tabs/tab-view-controller';
import './room/room-view-controller';
