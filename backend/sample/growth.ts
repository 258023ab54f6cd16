/*
 * Fills the stores of a content programme with sample tasks, channels and a history of status
 * changes. `createGrowthProgram` makes one `daysAgo` function from `now` and hands it to the three
 * builders, so the same number of days gives the same timestamp in each of them. The records refer
 * to each other by plain strings: tasks name the tasks they depend on, and changes name the task
 * or channel they belong to. No type checks these references, so an id, a title or a status that
 * changes in one builder must be changed by hand in the others.
 */
import { shiftDay } from './calendar';
import { SAMPLE_LOGINS } from './logins';
import { createStore, type Store } from './store';

/**
 * The two fields after the id go together: the sample records either have both a time and a login,
 * or leave both empty.
 */
interface Saved {
  /**
   * Tasks use "T" and two digits, channels a short word such as "telegram"; changes find their
   * record by this value.
   */
  id: string;
  /** Empty when nobody has saved the record. */
  updated_at: string;
  /**
   * A login from `SAMPLE_LOGINS`, unlike a task's `owner`, which is free text.
   */
  updated_by: string;
}

/**
 * Every text field is required, so a missing value is an empty string and a missing list an empty
 * array, not undefined.
 */
export interface GrowthTaskRow extends Saved {
  title: string;
  description: string;
  /**
   * What must be true before the task counts as done.
   */
  acceptance: string;
  track: string;
  /**
   * Runs from 1 to 4 here. In the sample a task depends on tasks of its own phase or an earlier
   * one.
   */
  phase: number;
  /**
   * "P0" to "P3" in the sample; the type takes any string.
   */
  priority: string;
  /**
   * The sample uses planned, in_progress, review, blocked and done. The type is a plain string, so
   * a misspelt status compiles.
   */
  status: string;
  /**
   * A person, a team or a department by its displayed name; empty while nobody has taken the task.
   */
  owner: string;
  notes: string;
  /**
   * In the sample only the done tasks, T00 and T04, fill this in.
   */
  evidence: string;
  /**
   * Ids of other tasks. They don't hold a status back: T05 is in progress although T03, which it
   * names, is blocked.
   */
  dependencies: readonly string[];
  /**
   * Paths within the project, kept as text; nothing here opens them.
   */
  files: readonly string[];
  links: readonly { label: string; url: string }[];
}

/**
 * A channel has a `name` where a task has a `title`; the history stores either of them as `title`.
 */
export interface GrowthChannelRow extends Saved {
  name: string;
  description: string;
  /**
   * Free text, not always a web address: it may be empty, and the sample for VK holds words, so
   * check it before making a link of it.
   */
  url: string;
  /**
   * The sample uses not_connected, configuring, attention and connected, a different set from that
   * of the tasks.
   */
  status: string;
  notes: string;
}

/** A saved change of a task or a channel. */
export interface GrowthChangeRow {
  id: number;
  /**
   * Says in which store to look up `entity_id`, as that field alone doesn't tell a task from a
   * channel.
   */
  entity_type: 'task' | 'channel';
  entity_id: string;
  /**
   * A copy of the task's title or the channel's name, not a reference, so renaming the record
   * doesn't touch it.
   */
  title: string;
  from_status: string;
  /**
   * In the sample this equals the status that the record has now, as no record has a second, later
   * change.
   */
  to_status: string;
  note?: string;
  created_at: string;
  /**
   * Empty when no person made the change, so it can't be taken for granted as a login.
   */
  created_by: string;
}

/** The search and content programme, as everybody in the console works on it. */
export interface GrowthProgram {
  /**
   * Each store gets its own builder below; nothing here keeps the three in step once they are
   * filled.
   */
  tasks: Store<GrowthTaskRow>;
  channels: Store<GrowthChannelRow>;
  changes: Store<GrowthChangeRow>;
}

/**
 * Taken from the sample logins rather than typed again, so the records keep naming an existing
 * login if its text changes.
 */
const ADMIN = SAMPLE_LOGINS.admin.login;
const MANAGER = SAMPLE_LOGINS.manager.login;

/**
 * The three texts are required for each task; whatever else a plan leaves out comes from the
 * defaults in `task`.
 */
type Plan = Pick<GrowthTaskRow, 'title' | 'description' | 'acceptance'> & Partial<GrowthTaskRow>;

/**
 * Completes a short plan to a full row. T06, for example, gives no status, owner or date, so it
 * becomes "planned" with these fields empty, while its own `dependencies` and `links` replace the
 * empty lists.
 */
function task(id: string, track: string, phase: number, priority: string, plan: Plan): GrowthTaskRow {
  const blank = { status: 'planned', owner: '', notes: '', evidence: '', updated_at: '', updated_by: '' };
  // `plan` has to be spread last: before the defaults, its status, owner and lists would be
  // overwritten by the blank ones.
  return { id, track, phase, priority, ...blank, dependencies: [], files: [], links: [], ...plan };
}

/**
 * Each task depends only on tasks that stand above it, so the dependencies form no circle. Keep to
 * that when adding one. Where a task also appears in `buildChanges`, its `updated_at` uses the
 * same number of days: T07 has 4 in both places.
 */
function buildTasks(daysAgo: (days: number) => string): GrowthTaskRow[] {
  return [
    task('T00', 'foundation', 1, 'P0', {
      title: 'Центр программы и её документы',
      description: 'Одно место, где видно, что делается, кем и зачем, и два документа с решениями программы.',
      acceptance: 'Раздел консоли открывает задачи, каналы и историю, оба документа скачиваются.',
      status: 'done',
      owner: 'Команда портала',
      evidence: 'Раздел «SEO / AEO / GEO» консоли, папка docs.',
      files: ['docs/SEO_AEO_GEO.md', 'docs/seo-aeo-geo-content-factory-2026-09-30.md'],
      updated_at: daysAgo(24),
      updated_by: ADMIN,
    }),
    task('T01', 'foundation', 1, 'P0', {
      title: 'Аудит публичного сайта',
      description: 'Снимок ответов всех публичных адресов: статус, заголовок, описание, канонический адрес, разметка.',
      acceptance: 'Отчёт перечисляет каждый публичный адрес и каждое расхождение с картой сайта.',
      status: 'in_progress',
      owner: 'Марина Лебедева',
      notes: 'Адреса из карты сайта пройдены, остались статьи блога.',
      dependencies: ['T00'],
      files: ['public/sitemap.xml', 'public/robots.txt'],
      updated_at: daysAgo(2),
      updated_by: MANAGER,
    }),
    task('T02', 'foundation', 1, 'P0', {
      title: 'Счётчик посещений и цель «Заявка отправлена»',
      description: 'Посещения публичных страниц и отправленные заявки считаются без личных данных в адресах.',
      acceptance: 'Номер счётчика стоит в настройках сборки, тестовая заявка видна в отчёте по цели.',
      status: 'review',
      owner: 'Игорь Савин',
      notes: 'Код готов. Ждём первую заявку с рабочего сайта.',
      files: ['src/lib/analytics/publicAnalytics.ts', '.env.example'],
      updated_at: daysAgo(1),
      updated_by: ADMIN,
    }),
    task('T03', 'foundation', 1, 'P1', {
      title: 'Подтвердить факты о компании',
      description: 'Тексты страниц опираются на факты об услугах. Срок их проверки истёк 31 октября 2026 года.',
      acceptance: 'У каждого факта есть владелец, источник и новый срок проверки.',
      status: 'blocked',
      owner: 'Отдел перевозок',
      notes: 'Нужен ответственный от перевозок, который подтвердит условия забора и доставки до двери.',
      files: ['src/pages/guest/contentMaterials.ts'],
      updated_at: daysAgo(3),
      updated_by: MANAGER,
    }),
    task('T04', 'seo', 1, 'P0', {
      title: 'Публичные страницы читаются без скриптов',
      description: 'Поисковый робот получает готовый текст, заголовок и описание до запуска приложения.',
      acceptance: 'Главная, калькулятор, вопросы, склады, о компании и оба направления отдают текст сразу.',
      status: 'done',
      owner: 'Команда портала',
      evidence: 'Страницы рисуются при сборке, это проверяет сквозной сценарий публичных страниц.',
      files: ['build/prerenderGuest.tsx', 'e2e/publicPages.spec.ts'],
      updated_at: daysAgo(20),
      updated_by: ADMIN,
    }),
    task('T05', 'seo', 2, 'P0', {
      title: 'Открыть страницы услуг',
      description:
        'Тексты о сборных грузах, пароме, авиа и полной загрузке написаны, но их адреса пока не открываются.',
      acceptance: 'Четыре адреса раздела «Услуги» отвечают готовой страницей и стоят в карте сайта.',
      status: 'in_progress',
      owner: 'Команда портала',
      dependencies: ['T03', 'T04'],
      files: ['src/pages/guest/contentMaterials.ts', 'src/lib/guest/guestRoutes.ts', 'public/sitemap.xml'],
      updated_at: daysAgo(5),
      updated_by: ADMIN,
    }),
    task('T06', 'seo', 2, 'P1', {
      title: 'Семантическое ядро и карта тем',
      description: 'Запросы клиентов собраны в группы, у каждой группы одна главная страница.',
      acceptance: 'У каждой группы есть намерение, страница, приоритет и дата пересмотра.',
      dependencies: ['T01'],
      links: [{ label: 'Статистика поисковых запросов', url: 'https://wordstat.yandex.ru/' }],
    }),
    task('T07', 'aeo', 2, 'P0', {
      title: 'Прямые ответы на вопросы клиентов',
      description: 'Страница начинается с ответа, подробности и вопросы идут следом.',
      acceptance: 'Каждая страница ответов открывается коротким ответом, который понятен без остального текста.',
      status: 'review',
      owner: 'Марина Лебедева',
      notes: 'Осталось вычитать ответы о документах и упаковке.',
      dependencies: ['T03'],
      files: ['src/pages/guest/contentMaterials.ts', 'src/pages/guest/GuestContentSections.tsx'],
      updated_at: daysAgo(4),
      updated_by: MANAGER,
    }),
    task('T08', 'aeo', 2, 'P1', {
      title: 'Разметка вопросов на всех страницах ответов',
      description: 'Разметку вопросов и услуги сейчас несут только страницы двух направлений.',
      acceptance: 'Проверка разметки проходит без ошибок на каждой странице с вопросами.',
      dependencies: ['T07'],
      files: ['src/pages/guest/guestSeo.ts'],
    }),
    task('T09', 'geo', 2, 'P1', {
      title: 'Описание компании для ИИ',
      description: 'Файл llms.txt и описание открытого расчёта стоимости говорят то же, что и сайт.',
      acceptance: 'Каждая ссылка файла открывается, пример расчёта возвращает цену.',
      status: 'in_progress',
      owner: 'Игорь Савин',
      dependencies: ['T01'],
      files: ['public/llms.txt', 'public/openapi/public-quote.yaml'],
      updated_at: daysAgo(6),
      updated_by: ADMIN,
    }),
    task('T10', 'geo', 3, 'P2', {
      title: 'Наблюдение за ответами ИИ',
      description: 'Один и тот же список вопросов о перевозках задаётся раз в месяц, ответы сохраняются.',
      acceptance: 'Есть список вопросов и первый снимок ответов с датой и ссылками на источники.',
      dependencies: ['T06', 'T09'],
    }),
    task('T11', 'factory', 2, 'P0', {
      title: 'Редактор материалов',
      description: 'Материал проходит путь от плана до публикации с версиями и сверкой с опубликованным текстом.',
      acceptance: 'Статья написана, проверена, опубликована и читается в блоге. Прежнюю версию можно вернуть.',
      status: 'review',
      owner: 'Команда портала',
      dependencies: ['T00'],
      updated_at: daysAgo(7),
      updated_by: ADMIN,
    }),
    task('T12', 'factory', 3, 'P1', {
      title: 'Очередь проверок и черновиков',
      description: 'Проверка источников бесплатна, генерация черновика ограничена дневным бюджетом.',
      acceptance: 'Ни один черновик не выходит на сайт без проверки человеком.',
      dependencies: ['T03', 'T11'],
    }),
    task('T13', 'factory', 3, 'P2', {
      title: 'Правила новостей',
      description: 'Какие источники годятся, о чём пишем и кто подтверждает новость.',
      acceptance: 'Список источников и правила отбора согласованы, по ним подготовлена первая новость.',
      dependencies: ['T12'],
    }),
    task('T14', 'distribution', 3, 'P1', {
      title: 'Telegram-канал и его связь с сайтом',
      description: 'Анонс ведёт на полную статью, статья зовёт в канал.',
      acceptance: 'Переходы из канала видны в отчёте отдельно, у канала есть ответственный.',
      dependencies: ['T02', 'T11'],
    }),
    task('T15', 'distribution', 4, 'P3', {
      title: 'YouTube и VK: вторая жизнь материалов',
      description: 'Лучшие статьи превращаются в короткие видео и посты со ссылкой на сайт.',
      acceptance: 'Три материала вышли в обоих каналах, по каждому видны переходы.',
      dependencies: ['T14'],
    }),
  ];
}

/**
 * Channels in every stage, from connected to untouched. Telegram is the one that also has an entry
 * in the history, 8 days ago in both places.
 */
function buildChannels(daysAgo: (days: number) => string): GrowthChannelRow[] {
  // Spread first in a channel, so that the fields after it win. YouTube and Дзен keep all five
  // values; the e-mail channel replaces the status and the two fields about saving but keeps an
  // empty `url` and empty `notes`. The site's own channel sets every field itself and doesn't use
  // this.
  const untouched = { url: '', status: 'not_connected', notes: '', updated_at: '', updated_by: '' };
  return [
    {
      id: 'site_blog',
      name: 'Сайт и блог',
      description: 'Полные версии материалов. Остальные каналы ссылаются сюда.',
      url: 'https://quarn.example/blog',
      status: 'connected',
      notes: 'Публикует редакция, адреса статей не меняются.',
      updated_at: daysAgo(20),
      updated_by: ADMIN,
    },
    {
      ...untouched,
      id: 'telegram',
      name: 'Telegram',
      description: 'Анонсы статей и новости перевозок.',
      url: 'https://t.me/quarn_example',
      status: 'configuring',
      notes: 'Канал создан, ищем ответственного.',
      updated_at: daysAgo(8),
      updated_by: MANAGER,
    },
    {
      ...untouched,
      id: 'youtube',
      name: 'YouTube',
      description: 'Короткие видео: как упаковать груз и оформить документы.',
    },
    {
      ...untouched,
      id: 'vk',
      name: 'VK',
      description: 'Сообщество для клиентов и партнёров.',
      // As it was once typed: no web address.
      url: 'сообщество QUARN',
      status: 'attention',
      notes: 'Проверить, у кого права администратора.',
      updated_at: daysAgo(12),
      updated_by: MANAGER,
    },
    {
      ...untouched,
      id: 'email',
      name: 'Email-рассылка',
      description: 'Письма клиентам, которые согласились их получать.',
      status: 'connected',
      updated_at: daysAgo(15),
      updated_by: ADMIN,
    },
    {
      ...untouched,
      id: 'dzen',
      name: 'Дзен',
      description: 'Повторная публикация статей со ссылкой на оригинал.',
    },
  ];
}

/** The oldest first. */
function buildChanges(daysAgo: (days: number) => string): GrowthChangeRow[] {
  // Not a full history: T01, for one, is in progress without an entry here. Ids are left out
  // because the position decides them, so a new entry belongs where its date puts it, which is at
  // the end if it is the latest.
  const changes: Omit<GrowthChangeRow, 'id'>[] = [
    {
      entity_type: 'task',
      entity_id: 'T00',
      title: 'Центр программы и её документы',
      from_status: 'review',
      to_status: 'done',
      created_at: daysAgo(24),
      created_by: ADMIN,
    },
    {
      entity_type: 'task',
      entity_id: 'T04',
      title: 'Публичные страницы читаются без скриптов',
      from_status: 'in_progress',
      to_status: 'done',
      created_at: daysAgo(20),
      created_by: ADMIN,
    },
    {
      entity_type: 'channel',
      entity_id: 'telegram',
      title: 'Telegram',
      from_status: 'not_connected',
      to_status: 'configuring',
      created_at: daysAgo(8),
      created_by: MANAGER,
    },
    {
      entity_type: 'task',
      entity_id: 'T07',
      title: 'Прямые ответы на вопросы клиентов',
      from_status: 'in_progress',
      to_status: 'review',
      created_at: daysAgo(4),
      created_by: MANAGER,
    },
    {
      entity_type: 'task',
      entity_id: 'T03',
      title: 'Подтвердить факты о компании',
      from_status: 'planned',
      to_status: 'blocked',
      note: 'Нет ответственного от перевозок',
      created_at: daysAgo(3),
      created_by: MANAGER,
    },
    {
      entity_type: 'task',
      entity_id: 'T02',
      title: 'Счётчик посещений и цель «Заявка отправлена»',
      from_status: 'in_progress',
      to_status: 'review',
      created_at: daysAgo(1),
      // Written by a scheduled check, which has no login.
      created_by: '',
    },
  ];
  // Numbers from 1 in list order, so a higher id means a later change: T00, 24 days ago, gets 1
  // and T02, yesterday, gets 6. An entry put in the middle moves the ids of all that follow.
  return changes.map((change, index) => ({ id: index + 1, ...change }));
}

/**
 * All dates hang on `now`, so the programme looks equally fresh whenever it is created. The time
 * of day is worked out from the number of days: 24 days ago gives 9 + 0 hours and 408 % 60
 * minutes, thus 9:48, and 7 days ago gives 16:59. The hour stays between 9 and 16, and equal day
 * counts give equal times.
 */
export function createGrowthProgram(now: Date): GrowthProgram {
  // Within the working day, at another time each day.
  const daysAgo = (days: number) => shiftDay(now, -days, 9 + (days % 8), (days * 17) % 60).toISOString();
  // The stores receive functions rather than finished lists. All three functions close over the
  // same `daysAgo`, which keeps a record and its change on the same timestamp.
  return {
    tasks: createStore(() => buildTasks(daysAgo)),
    channels: createStore(() => buildChannels(daysAgo)),
    changes: createStore(() => buildChanges(daysAgo)),
  };
}
