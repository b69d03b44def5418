/**
 * Start-up, prefabs and saved data find classes by their names alone. Whatever nothing else imports
 * stands here.
 */
import '../board/model/board-time';
import '../board/model/theme-controller';
import '../core/i18n-label';
import '../core/tips-manager';
import '../platform/front/login-ban-prompt-view-controller';
import '../platform/front/privacy-detail-view-controller';
import '../platform/game-ad-manager';
import '../platform/server-config-manager';
import './room/room-view-controller';
