/*
 * Holds a fixed list of site promotion tasks and turns it into numbered tasks with a definite done
 * state. The rows leave out what can be filled in, and buildSeoChecklist adds it on each call.
 */
import { SITE_ORIGIN } from '@/lib/settings';

export interface SeoTask {
  /**
   * Place in the list, counted from 1. A row inserted in the middle renumbers those after it, so
   * new rows that must not disturb existing ids go at the end.
   */
  id: number;
  /**
   * Free text, not a closed set: most rows hold a short Latin key, one a Russian name.
   */
  category: string;
  title: string;
  description: string;
  /** What only the owner of the site can do. */
  owner_action: string;
  doc_link?: string;
  is_done: boolean;
  notes?: string;
}

/**
 * A row can't set its own id, and may leave out is_done when the task is still open.
 */
type Row = Omit<SeoTask, 'id' | 'is_done'> & { is_done?: boolean };

const ROWS: readonly Row[] = [
  {
    category: 'tech',
    title: 'Карта сайта в вебмастере',
    description: 'Поисковики узнают о новых страницах из sitemap.xml.',
    owner_action: 'Подтвердите права на сайт и добавьте адрес карты.',
    doc_link: `${SITE_ORIGIN}/sitemap.xml`,
    is_done: true,
    notes: 'Добавлена вместе с доменом.',
  },
  {
    category: 'tech',
    title: 'Скорость первой страницы',
    description: 'Главная читается до загрузки скриптов.',
    owner_action: 'Ничего: проверяем при каждой сборке.',
    is_done: true,
  },
  {
    category: 'content',
    title: 'Статья о сроках',
    description: 'Люди спрашивают, сколько едет груз. Ответ должен быть на сайте, а не только у менеджера.',
    owner_action: 'Согласуйте сроки, которые можно назвать публично.',
  },
  {
    category: 'telegram',
    title: 'Закреплённое сообщение канала',
    description: 'Новые подписчики видят калькулятор и адреса складов.',
    owner_action: 'Закрепите сообщение с правами владельца канала.',
    doc_link: 'https://telegram.org/tour/channels',
  },
  {
    category: 'content',
    title: 'Авторы статей',
    description: 'У материала есть имя и должность, а не «администратор».',
    owner_action: 'Назовите двух сотрудников, которые готовы подписывать статьи.',
    is_done: true,
  },
  {
    category: 'offpage',
    title: 'Карточка компании на картах',
    description: 'Склады в Москве и Калининграде с часами работы и фотографиями.',
    owner_action: 'Подтвердите организацию по телефону.',
    doc_link: 'https://yandex.ru/support/business-priority/',
  },
  {
    category: 'conversion',
    title: 'Заявка после расчёта',
    description: 'Из калькулятора заявка уходит в одно нажатие.',
    owner_action: 'Проверьте, куда приходят уведомления о заявках.',
    is_done: true,
  },
  {
    category: 'llm',
    title: 'Короткие ответы для помощников',
    description: 'Каждая страница начинается с ответа, который можно процитировать целиком.',
    owner_action: 'Прочитайте ответы и отметьте неточные.',
    // Whoever filled this in pasted a bookmark in place of an address.
    doc_link: 'javascript:alert(document.domain)',
  },
  {
    category: 'Партнёры',
    title: 'Ссылки с сайтов партнёров',
    description: 'Порт и терминалы упоминают нас как перевозчика.',
    owner_action: 'Попросите партнёров поставить ссылку на страницу направления.',
  },
];

/**
 * The row is spread last so that its own is_done wins over the default: the first task becomes id
 * 1 and done, the third id 3 and not done. Each call makes new objects, so changing a returned
 * task leaves ROWS as it was.
 */
export const buildSeoChecklist = (): SeoTask[] => ROWS.map((row, index) => ({ id: index + 1, is_done: false, ...row }));
