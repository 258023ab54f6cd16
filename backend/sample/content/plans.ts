/*
 * Builds the sample media plan: a stored plan for each blog article, then four materials that are
 * in work, only planned or called off. Both lists describe a material by day offsets and partial
 * texts, so they can be made once at load, without a clock. `buildPlans` turns the offsets into
 * dates from `now`, fills the gaps in the texts and replays them through `writeRevision`, which
 * leaves the last text as the current one and the others as history. Ids come from the position in
 * the joined list, so its order matters.
 */
import { DAY_MS, isoDate } from '@/lib/dates/calendar';
import { ARTICLES, type BlogArticle } from '../articles';
import { SAMPLE_LOGINS } from '../logins';
import { type ArticleText, type StoredPlan, writeRevision } from './records';

/**
 * Lies under each partial text in `buildPlans`, so that a revision has all the fields even where a
 * material was only planned.
 */
export const NO_TEXT: ArticleText = {
  article_title: '',
  article_slug: '',
  meta_description: '',
  author_name: '',
  source_notes: '',
  body_markdown: '',
  telegram_teaser: '',
  email_subject: '',
  email_teaser: '',
};

const EDITOR = SAMPLE_LOGINS.manager.login;
const MODEL = 'Модель';
const KEYWORDS = 'перевозка москва калининград, логистика B2B';

const USUAL_CHANNELS = ['site', 'telegram', 'email'];

/**
 * `generated` travels beside the fields only as far as `buildPlans`, which takes it out of the
 * text and chooses the actor by it.
 */
type WrittenText = Partial<ArticleText> & { generated?: boolean };

interface PlannedMaterial {
  title: string;
  /** From today. */
  days: number;
  brief: string;
  channels?: readonly string[];
  cancelled?: boolean;
  /** The oldest first; without any the material was only planned. */
  texts?: readonly WrittenText[];
  /**
   * Counts the texts from 1, as revisions do: 2 means the second text. Left out, it is stored as
   * null.
   */
  site_revision?: number;
}

function textOf({ slug, title, meta_description, body_markdown }: BlogArticle): Partial<ArticleText> {
  return {
    article_title: title,
    article_slug: slug,
    meta_description,
    author_name: 'Редакция QUARN',
    source_notes: 'Сверено с положением об услугах и расписанием рейсов.',
    body_markdown,
    telegram_teaser: `${title}. Коротко — в новой статье.`,
    email_subject: title,
    email_teaser: meta_description,
  };
}

/** The articles of the blog, each with its history; the last one has been changed since. */
const PUBLISHED = ARTICLES.map((article, index): PlannedMaterial => {
  const text = textOf(article);
  const isLast = index === ARTICLES.length - 1;
  // An early draft: the first two blocks between blank lines. A body with fewer blocks stays
  // whole.
  const first = { ...text, body_markdown: article.body_markdown.split('\n\n', 2).join('\n\n') };
  const changed = {
    ...text,
    body_markdown: `${article.body_markdown}\n- Не уверены в сроке — спросите менеджера до отправки.`,
  };
  // Articles stand two weeks apart: index 0 is planned 42 days back, index 1 28 days, index 3
  // today. Revision 2 is the full text, so for the last article visitors read revision 2 while
  // revision 3 is the current one.
  return {
    title: article.title,
    days: -42 + index * 14,
    brief: 'Для закупщиков и логистов, без рекламных обещаний.',
    texts: isLast ? [first, text, changed] : [first, text],
    site_revision: 2,
  };
});

/**
 * Their ids continue after those of the articles, so an entry put in front moves the ids of the
 * ones behind it.
 */
const IN_WORK: readonly PlannedMaterial[] = [
  {
    title: 'Ночная приёмка на складе',
    days: -3,
    brief: 'Отложено: ночной смены пока не будет.',
    cancelled: true,
    texts: [{ article_title: 'Склад принимает грузы ночью' }],
  },
  {
    title: 'Негабарит на пароме',
    days: 4,
    brief: 'Что измерить и какие фотографии прислать, чтобы груз взяли на ближайший рейс.',
    texts: [
      {
        article_title: 'Негабаритный груз на пароме: что подготовить',
        article_slug: 'negabarit-na-parome',
        meta_description: 'Размеры, центр тяжести и крепление: три вещи, которые решают, попадёт ли груз на рейс.',
        author_name: 'Редакция QUARN',
        source_notes: 'Размеры и порядок погрузки сверены с расписанием рейсов.',
        body_markdown: `Негабарит едет на пароме чаще, чем кажется: станки, лодки, металлоконструкции. Места под него в рейсе немного, поэтому порт решает по вашим данным.

## Что измерить

- Длину, ширину и высоту вместе с упаковкой.
- Вес и место, где у груза центр тяжести.
- Расстояние между точками крепления.

## Что прислать

Две фотографии с разных сторон и схему строповки, если она есть. Ответ приходит до закрытия списка на рейс.`,
        telegram_teaser: 'Везёте станок или лодку? Проверьте три размера до заявки.',
        email_subject: 'Негабарит на пароме',
        email_teaser: 'Что измерить и прислать, чтобы груз попал на ближайший рейс.',
      },
    ],
  },
  {
    title: 'Сборный груз для интернет-магазина',
    days: 9,
    brief: 'Магазин отправляет 10–30 коробок в неделю. Показать, как собрать их в одну партию.',
    channels: ['site', 'telegram', 'email', 'vk', 'dzen'],
    texts: [
      { article_title: 'Сборный груз для магазина', article_slug: 'sbornyj-gruz-dlya-magazina' },
      {
        generated: true,
        article_title: 'Сборный груз для интернет-магазина: одна партия в неделю',
        article_slug: 'sbornyj-gruz-dlya-magazina',
        meta_description: 'Как отправлять товары в Калининград раз в неделю и платить за одну партию.',
        author_name: 'Редакция QUARN',
        source_notes: 'Черновик модели по фактам service.groupage и service.door.',
        body_markdown: `Когда заказы приходят каждый день, отправлять их по одному дорого. Соберите неделю в одну партию.

## Как это устроено

- Коробки копятся на вашем складе до выбранного дня.
- Водитель забирает их все сразу.
- Мы гарантируем доставку за пять дней.`,
      },
    ],
  },
  {
    title: 'Перевозка 500 кг MOW–KGD: паром vs авто',
    days: 16,
    brief: 'Один и тот же груз двумя дорогами: цена, срок, бумаги.',
    channels: ['site', 'telegram'],
  },
];

/** The oldest first; the published ones have the ids of their articles. */
export function buildPlans(now: Date): StoredPlan[] {
  return [...PUBLISHED, ...IN_WORK].map((material, index) => {
    // Materials that name no channels share one array, so it must not be changed in place.
    const { title, days, brief, channels = USUAL_CHANNELS, cancelled, texts = [], site_revision = null } = material;
    const dayFromNow = (offset: number) => new Date(now.getTime() + offset * DAY_MS);
    // Texts are two days apart, and the last is two days older than the planned day or today,
    // whichever is earlier. Planned for day 9 with two texts, they date from 4 and 2 days ago;
    // planned for day -42, from 46 and 44. Without texts the offset is 0, and the empty revision
    // dates from `now`.
    const written = (place: number, { generated, ...text }: WrittenText = {}) => ({
      actor: generated ? MODEL : EDITOR,
      created_at: dayFromNow(Math.min(days, 0) - 2 * (texts.length - place)).toISOString(),
      text: { ...NO_TEXT, ...text },
      ...(generated && { generated }),
    });
    const plan: StoredPlan = {
      id: index + 1,
      title,
      planned_date: isoDate(dayFromNow(days)),
      brief,
      target_keywords: KEYWORDS,
      channels,
      ...(cancelled && { cancelled }),
      current: { revision: 1, ...written(0, texts[0]) },
      earlier: [],
      site_revision,
    };
    // The first text is already revision 1, so the rest are replayed from the second; `place`
    // restarts at 0 after the slice, hence the 1 added for the date.
    return texts.slice(1).reduce((last, text, place) => writeRevision(last, written(place + 1, text)), plan);
  });
}
