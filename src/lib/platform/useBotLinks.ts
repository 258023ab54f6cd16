import { TELEGRAM_BOT_URL } from '@/lib/settings';
import { getWebApp } from './messengerHost';

const botLinks = {
  /** Opens a link outside the application: through the messenger, else in a new window. */
  openExternalLink(url: string): void {
    const webApp = getWebApp();
    if (webApp?.openLink) webApp.openLink(url);
    else window.open(url, '_blank', 'noopener,noreferrer');
  },

  /** Opens the company's Telegram bot. Nothing about the account goes with it. */
  openTelegramBotWithAccount(): void {
    const webApp = getWebApp();
    if (webApp?.openTelegramLink) webApp.openTelegramLink(TELEGRAM_BOT_URL);
    else botLinks.openExternalLink(TELEGRAM_BOT_URL);
  },
};

export function useBotLinks(): typeof botLinks {
  return botLinks;
}
