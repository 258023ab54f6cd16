import { isoDate } from '@/lib/dates/calendar';
import { shiftDay } from './calendar';
import { createRandom } from './random';

type LetterKind = 'registration' | 'password_reset' | 'telegram_pin';

/** How many letters left the portal on each of the last days, the newest first. */
export function lettersByDay(now: Date, days: number) {
  return Array.from({ length: days }, (_, daysAgo) => {
    const date = shiftDay(now, -daysAgo);
    const random = createRandom(date.getDate() + 31 * date.getMonth());
    // On one day the mail server was down for an hour.
    const failed = daysAgo === 4 ? 7 : random.chance(0.1) ? 1 : 0;
    const sent = {
      registration: random.whole(0, 6),
      password_reset: random.whole(0, 4),
      telegram_pin: random.whole(2, 15),
    };
    return {
      day: isoDate(date),
      registration_sent: sent.registration,
      registration_failed: 0,
      password_reset_sent: sent.password_reset,
      password_reset_failed: 0,
      telegram_pin_sent: sent.telegram_pin,
      telegram_pin_failed: failed,
      total_sent: sent.registration + sent.password_reset + sent.telegram_pin,
      total_failed: failed,
    };
  });
}

export function lettersInAll(days: ReturnType<typeof lettersByDay>, kind: LetterKind) {
  return {
    sent: days.reduce((sum, day) => sum + day[`${kind}_sent`], 0),
    failed: days.reduce((sum, day) => sum + day[`${kind}_failed`], 0),
  };
}

/** What the translation service knows. */
const WORDS: Readonly<Record<string, string>> = {
  'jewelry components': 'компоненты для украшений',
  'usb adapter': 'USB-адаптер',
  'phone case': 'чехол для телефона',
  'wool socks': 'шерстяные носки',
};

/** The Russian words for a name of goods; a text that it doesn't know comes back as it is. */
export function translate(text: string): string {
  return WORDS[text.trim().toLowerCase()] ?? text;
}
