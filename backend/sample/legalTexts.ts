/*
 * Builds the editions of two legal documents and a sample history of who agreed to them.
 * `buildLegalAcceptances` builds the versions itself and finds, for each invented acceptance, the
 * edition in force at that moment. Both lists run oldest first, and the lookup relies on this. The
 * timestamps are ISO strings in UTC, so comparing them as text compares them in time.
 */
import { loginKey } from '@/lib/accounts/loginKey';
import { isoDate } from '@/lib/dates/calendar';
import { getDateInfo } from '@/lib/dates/format';
import { SAMPLE_LOGINS, type SampleLogin } from './logins';
import { createRandom } from './random';
import type { Store } from './store';

export type LegalDocument = 'offer' | 'consent';

export interface LegalVersion {
  id: string;
  document_type: LegalDocument;
  version_label: string;
  body_text: string;
  published_at: string;
}

/** Somebody has agreed to a version. */
export interface LegalAcceptance {
  id: number;
  /** The owner, as `loginKey` writes it. */
  login: string;
  /**
   * The whole version rather than its id, so the text agreed to comes with the entry.
   */
  version: LegalVersion;
  accepted_at: string;
}

/** What was published last is in force. */
export function versionInForce(legal: Store<LegalVersion>, document: LegalDocument): LegalVersion | undefined {
  // The first match from the newest end wins; undefined while the store has no version of this
  // document.
  return legal.newestFirst().find((version) => version.document_type === document);
}

interface Document {
  title: string;
  /** Each edition has added one of them. */
  sections: readonly string[];
  /** When each edition was published. */
  daysAgo: readonly number[];
}

/**
 * `sections` and `daysAgo` go in step, oldest first: a new edition needs one entry at the end of
 * each.
 */
const DOCUMENTS: Readonly<Record<LegalDocument, Document>> = {
  offer: {
    title: 'ПУБЛИЧНАЯ ОФЕРТА\nна оказание услуг по организации перевозки грузов',
    daysAgo: [880, 610, 320, 122],
    sections: [
      `1. Общие положения
1.1. Перевозчик предлагает юридическим лицам и предпринимателям услуги по перевозке грузов между Москвой и Калининградом.
1.2. Заявка, отправленная из личного кабинета, означает согласие с этими условиями.`,
      `2. Порядок работы
2.1. Заказчик передаёт груз на склад или вызывает водителя по адресу.
2.2. Вес и объём проверяются на складе. Стоимость считается по данным склада.
2.3. Ход перевозки и документы видны в личном кабинете.`,
      `3. Оплата
3.1. Счёт оплачивается в течение шести календарных дней после его даты.
3.2. Груз выдаётся после оплаты, если договор не говорит иного.`,
      `4. Ответственность
4.1. Перевозчик отвечает за сохранность груза с приёма до выдачи в пределах объявленной стоимости.
4.2. Претензия подаётся в личном кабинете с фотографиями и документами на груз.`,
    ],
  },
  consent: {
    title: 'СОГЛАСИЕ НА ОБРАБОТКУ ПЕРСОНАЛЬНЫХ ДАННЫХ',
    daysAgo: [870, 600, 410, 306],
    sections: [
      '1. Я разрешаю перевозчику обрабатывать моё имя, телефон, адрес электронной почты и должность.',
      '2. Данные нужны для входа в личный кабинет, оформления заявок, связи о перевозке и выдачи груза.',
      '3. Данные передаются водителям и складам ровно в той мере, в какой это нужно для перевозки.',
      '4. Согласие действует до отзыва. Отозвать его можно письмом на адрес перевозчика.',
    ],
  },
};

/** The editions of both documents, the oldest first. */
export function buildLegalVersions(now: Date): LegalVersion[] {
  const versions = (['offer', 'consent'] as const).flatMap((document_type) => {
    const { title, sections, daysAgo } = DOCUMENTS[document_type];
    // Edition 2 of the offer, 610 days old, holds the title, its number and the first two
    // sections.
    return daysAgo.map((days, index): LegalVersion => {
      const edition = index + 1;
      // A day number below 1 rolls back into earlier months and years, so 880 can be subtracted
      // directly.
      const published = new Date(now.getFullYear(), now.getMonth(), now.getDate() - days, 10, 30);
      return {
        id: `${document_type}-${edition}`,
        document_type,
        version_label: `${edition} от ${getDateInfo(isoDate(published)).text}`,
        body_text: [title, `Редакция ${edition}`, ...sections.slice(0, edition)].join('\n\n'),
        published_at: published.toISOString(),
      };
    });
  });
  // Merges the two documents by date: offer 880 days ago, consent 870, offer 610, consent 600 and
  // so on.
  return versions.sort((one, other) => one.published_at.localeCompare(other.published_at));
}

/** Everybody but staff agrees to what is in force by signing in. */
export function buildLegalAcceptances(now: Date): LegalAcceptance[] {
  const random = createRandom(1601);
  const versions = buildLegalVersions(now);
  // A login without `permissions` counts as a customer. Drivers and dispatchers stay in as well,
  // as they lack `service_mode`.
  const customers = Object.values<SampleLogin>(SAMPLE_LOGINS).filter(({ permissions }) => !permissions?.service_mode);
  return customers
    .flatMap(({ login }) => {
      const documents: LegalDocument[] = login === SAMPLE_LOGINS.withoutSums.login ? ['offer'] : ['offer', 'consent'];
      return Array.from({ length: random.whole(2, 6) }, () => {
        // Squaring crowds the dates towards today: a draw of 0.5 gives 200 days ago, not 400. The
        // limit of 800 days stays below the 870 of the first consent, so both documents already
        // have an edition.
        const accepted_at = new Date(now.getTime() - random.next() ** 2 * 800 * 86_400_000).toISOString();
        return documents.flatMap((document) => {
          // The last match is the edition in force: for 500 days ago that is edition 2 of the
          // offer, as edition 3 came 180 days later.
          const version = versions.findLast(
            ({ document_type, published_at }) => document_type === document && published_at <= accepted_at,
          );
          return version ? [{ login: loginKey(login), version, accepted_at }] : [];
        });
      }).flat();
    })
    .sort((one, other) => one.accepted_at.localeCompare(other.accepted_at))
    .map((acceptance, index) => ({ ...acceptance, id: index + 1 }));
}
