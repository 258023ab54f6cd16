/*
 * Holds the search-engine title, description and path of the guest screens, and builds the
 * structured data of a route landing. The screen table is filled once, when the module loads: some
 * entries are written out here, while others take their texts from the content material found
 * under the same path. The landing's data is built on each call from the landing passed in.
 */
import { siteUrl } from '@/lib/guest/guestRoutes';
import { CONTACT_EMAIL, SITE_ORIGIN } from '@/lib/settings';
import { contentMaterialByPath } from './contentMaterials';
import type { RouteLanding } from './routeLandings';

export interface GuestScreenSeo {
  title: string;
  description: string;
  /** The canonical address is the site's origin and this path, never a query. */
  path: string;
  noindex?: boolean;
  jsonLd?: unknown;
}

export const GUEST_HOME_SEO: GuestScreenSeo = {
  title: 'QUARN — перевозка грузов Москва ↔ Калининград',
  description:
    'B2B-логистика между Москвой и Калининградом: перевозка, калькулятор, документы и отслеживание. Сборные грузы и полная загрузка, паром и авто.',
  path: '/',
};

/**
 * The path serves both as the lookup key and as the canonical path. Without a material the title
 * and description are empty strings, while the path stays set.
 */
function materialSeo(path: string): GuestScreenSeo {
  const material = contentMaterialByPath(path);
  return { title: material?.seo_title ?? '', description: material?.description ?? '', path };
}

/**
 * `satisfies` checks each entry against GuestScreenSeo yet keeps the exact keys, so reading a
 * screen that has no entry fails to compile.
 */
export const GUEST_SCREEN_SEO = {
  calculator: materialSeo('/kalkulyator'),
  app: {
    title: 'Приложение QUARN',
    description: 'Приложение QUARN для управления перевозками: расчёт, заявки, статусы груза и документы в смартфоне.',
    path: '/app',
  },
  faq: materialSeo('/faq'),
  blog: {
    title: 'Блог QUARN — логистика Москва ↔ Калининград',
    description: 'Статьи о перевозках, тарифах и B2B-логистике между Москвой и Калининградом.',
    path: '/blog',
  },
  warehouses: {
    title: 'Склады QUARN — Москва и Калининград',
    description: 'Адреса, режим работы и контакты складов QUARN в Московской области и Калининграде.',
    path: '/sklady',
  },
  about: {
    title: 'О компании QUARN',
    description: 'QUARN — B2B-логистика между Москвой и Калининградом: перевозка, документы и онлайн-калькулятор.',
    path: '/o-kompanii',
  },
} satisfies Record<string, GuestScreenSeo>;

/** Tells search engines what the corridor page offers and which questions it answers. */
export function buildRouteLandingJsonLd(landing: RouteLanding) {
  // Gives two separate schema.org objects however many questions there are: a landing with three
  // questions has one Service and one FAQPage with three entries, in the landing's order.
  return [
    {
      '@context': 'https://schema.org',
      '@type': 'Service',
      name: landing.h1,
      description: landing.seoDescription,
      provider: { '@type': 'Organization', name: 'QUARN', url: SITE_ORIGIN, email: CONTACT_EMAIL },
      areaServed: [
        { '@type': 'City', name: landing.from },
        { '@type': 'City', name: landing.to },
      ],
      url: siteUrl(landing.path),
    },
    {
      '@context': 'https://schema.org',
      '@type': 'FAQPage',
      mainEntity: landing.faq.map(({ q, a }) => ({
        '@type': 'Question',
        name: q,
        acceptedAnswer: { '@type': 'Answer', text: a },
      })),
    },
  ];
}
