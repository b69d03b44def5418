/**
 * Start-up, prefabs and saved data find classes by their names alone. Whatever nothing else imports
 * stands here.
 */
import '../board/model/connect-player';
import '../board/view/screens';
import '../board/view/touch-event-handler';
import '../core/i18n-label';
import '../core/tips-manager';
import '../platform/front/login-ban-prompt-view-controller';
import '../platform/front/privacy-detail-view-controller';
import '../platform/game-ad-manager';
import '../platform/server-config-manager';
import '../player/on-game-start-manager';
import '../rooms/book/atlas-view-controller';
import '../rooms/building/build-room-view-controller';
import '../rooms/editor/room-editor';
import '../rooms/map/chapter-map-view-controller';
import '../rooms/pass/pass-room-view-controller';
import '../rooms/room-view-controller';
import '../tasks/task-manager';
import '../tasks/unclaimed/unclaimed-item-list-view-controller';
import '../ui/curtain/animation-view-controller';
import '../ui/main/screen-touch-view-controller';
import '../ui/tabs/cup-tab-view-controller';
import '../ui/tabs/tab-view-controller';
import '../store/energy/plus-power-view-controller';
import '../ui/level/level-info-view-controller';
import '../ui/level/up-level-view-controller';
import '../ui/main/main-view-controller';
import '../ui/reward/reward-image';
import '../ui/reward/reward-view-controller';
import '../ui/settings/setting-view-controller';
import '../ui/status/status-bar-view-controller';
import '../tasks/task-view';
