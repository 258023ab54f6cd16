import { SITE_DOMAIN } from '@/lib/settings';

/** Where a material may appear. */
export const MEDIA_CHANNELS = [
  { id: 'site', label: 'Сайт / блог', hint: `Canonical на ${SITE_DOMAIN}/blog — основа SEO` },
  { id: 'telegram', label: 'Telegram', hint: 'Анонс + ссылка на полную статью на сайте' },
  { id: 'email', label: 'Email', hint: 'Рассылка клиентам / подписчикам' },
  { id: 'vk', label: 'VK', hint: 'Пост в сообществе или личной странице' },
  { id: 'dzen', label: 'Дзен', hint: 'Переопубликация с canonical на сайт' },
  { id: 'vc_ru', label: 'VC.ru', hint: 'Экспертные материалы B2B' },
  { id: 'youtube', label: 'YouTube', hint: 'Короткое видео или описание под ролик' },
  { id: 'habr', label: 'Habr', hint: 'Технические/логистические кейсы' },
  { id: 'max_messenger', label: 'MAX', hint: 'Канал или бот MAX' },
  { id: 'partner_newsletter', label: 'Партнёрская рассылка', hint: 'Гостевой пост у партнёра' },
  { id: 'yandex_business', label: 'Яндекс.Бизнес', hint: 'Посты и новости компании' },
  { id: 'linkedin', label: 'LinkedIn', hint: 'B2B-аудитория, англ/ру' },
] as const;
