import type { Store } from './store';

export type LegalDocument = 'offer' | 'consent';

export interface LegalVersion {
  id: string;
  document_type: LegalDocument;
  version_label: string;
  body_text: string;
}

/** Somebody has agreed to a version. */
export interface LegalAcceptance {
  id: number;
  /** The owner, as `loginKey` writes it. */
  login: string;
  version: LegalVersion;
  accepted_at: string;
}

/** What was published last is in force. */
export function versionInForce(legal: Store<LegalVersion>, document: LegalDocument): LegalVersion | undefined {
  return legal.newestFirst().find((version) => version.document_type === document);
}

/** What is in force at the start. */
export const LEGAL_VERSIONS: readonly LegalVersion[] = [
  {
    document_type: 'offer',
    id: 'offer-4',
    version_label: '4 от 01.09.2026',
    body_text: `ПУБЛИЧНАЯ ОФЕРТА
на оказание услуг по организации перевозки грузов, редакция 4

1. Общие положения
1.1. Перевозчик предлагает юридическим лицам и предпринимателям услуги по перевозке грузов между Москвой и Калининградом.
1.2. Заявка, отправленная из личного кабинета, означает согласие с этими условиями.

2. Порядок работы
2.1. Заказчик передаёт груз на склад или вызывает водителя по адресу.
2.2. Вес и объём проверяются на складе. Стоимость считается по данным склада.
2.3. Ход перевозки и документы видны в личном кабинете.

3. Оплата
3.1. Счёт оплачивается в течение шести календарных дней после его даты.
3.2. Груз выдаётся после оплаты, если договор не говорит иного.

4. Ответственность
4.1. Перевозчик отвечает за сохранность груза с приёма до выдачи в пределах объявленной стоимости.
4.2. Претензия подаётся в личном кабинете с фотографиями и документами на груз.`,
  },
  {
    document_type: 'consent',
    id: 'consent-2',
    version_label: '2 от 01.03.2026',
    body_text: `СОГЛАСИЕ НА ОБРАБОТКУ ПЕРСОНАЛЬНЫХ ДАННЫХ
редакция 2

1. Я разрешаю перевозчику обрабатывать моё имя, телефон, адрес электронной почты и должность.
2. Данные нужны для входа в личный кабинет, оформления заявок, связи о перевозке и выдачи груза.
3. Данные передаются водителям и складам ровно в той мере, в какой это нужно для перевозки.
4. Согласие действует до отзыва. Отозвать его можно письмом на адрес перевозчика.

Согласие дано в электронной форме.`,
  },
];
