/**
 * Russian labels for ad placements, looked up by the codes for type and for status; a Map iterates
 * in insertion order, so the entries come out as listed here.
 */
export const AD_PLACEMENT_TYPES = new Map([
  ['blogger', 'Блогер / инфлюенсер'],
  ['banner', 'Баннер / медийка'],
  ['native', 'Нативная интеграция'],
  ['podcast', 'Подкаст / эфир'],
  ['event', 'Мероприятие / стенд'],
  ['pr_article', 'PR-статья / пресс-релиз'],
  ['seo_link', 'SEO-ссылка / каталог'],
  ['referral', 'Реферал / партнёр'],
  ['rented_space', 'Арендованное место'],
  ['other', 'Другое'],
]);

export const AD_PLACEMENT_STATUSES = new Map([
  ['planned', 'Запланировано'],
  ['active', 'Активно'],
  ['completed', 'Завершено'],
  ['cancelled', 'Отменено'],
]);
