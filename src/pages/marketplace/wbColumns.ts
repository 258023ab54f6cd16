/** Labels of the tables, by the fields that they show. */
export const WB_GROUP_COLUMNS = {
  inbound: [
    ['inventoryNumber', 'Номер ведомости'],
    ['inventoryCreatedAt', 'Дата ведомости'],
    ['boxCount', 'Кол-во коробов'],
    ['totalPriceRub', 'Общая стоимость, RUB'],
  ],
  returned: [
    ['lineNumber', '№'],
    ['uploadedAt', 'Дата загрузки'],
    ['boxCount', 'Кол-во мест'],
    ['matchedCount', 'Кол-во найдено'],
    ['totalAmountRub', 'Сумма'],
  ],
  claims: [
    ['uploadedAt', 'Дата загрузки'],
    ['revisionNumber', 'Ревизия'],
    ['isActive', 'Сводная'],
    ['itemCount', 'Кол-во мест'],
    ['totalAmountRub', 'Сумма'],
  ],
} as const;

/**
 * Each key serves twice: it names the field of the row, and formatWbSummaryCell chooses by it how
 * the value reads. A key renamed here alone falls through to formatWbCell and loses its "—" for an
 * absent value. That is how lvPerevozkaNasha and status1c read now: they stay empty, since no set
 * there names them. The line number, the lv columns and status1c are not in WB_SUMMARY_SORT_KEYS,
 * so the back end has no order for them.
 */
export const WB_SUMMARY_COLUMNS = [
  ['lineNumber', '№'],
  ['shk', 'ШК'],
  ['boxId', 'Номер короба'],
  ['inboundBoxShk', 'ШК короба'],
  ['isReturned', 'Возвращена'],
  ['claimRowNumber', 'Номер строки претензии'],
  ['claimPriceRub', 'Цена из претензии'],
  ['inventoryNumber', 'Номер описи'],
  ['inboundRowNumber', 'Номер строки в описи'],
  ['inboundTitle', 'Описание в описи'],
  ['inboundPriceRub', 'Стоимость в описи'],
  ['lvPerevozkaNasha', 'Перевозка QUARN'],
  ['lvOtchetDostavki', 'Отчет о доставке'],
  ['lvOtpavkaAp', 'Отправка'],
  ['lvDataInfo', 'Дата получена информация'],
  ['lvDataUpakovano', 'Дата упаковано'],
  ['lvDataKonsolidirovano', 'Дата консолидировано'],
  ['lvDataUletelo', 'Дата отправки'],
  ['lvDataKVrucheniyu', 'Дата к Вручению'],
  ['lvDataDostavleno', 'Дата Доставлено'],
  ['status1c', 'Статус (Trimo)'],
] as const;

/** The back end sorts the summary by these. */
export const WB_SUMMARY_SORT_KEYS: ReadonlySet<string> = new Set([
  'shk',
  'boxId',
  'inboundBoxShk',
  'isReturned',
  'claimRowNumber',
  'claimPriceRub',
  'inventoryNumber',
  'inboundRowNumber',
  'inboundTitle',
  'inboundPriceRub',
]);

/**
 * By the rules of formatWbCell the two price keys read as money and inventoryCreatedAt is cut to
 * its day, while massKg is printed as it comes: 1234.5 is "1 234,50" as a price, but "1234.5" as a
 * mass. isWbFigure still counts massKg among the figures; boxNumber matches none of its patterns.
 */
export const WB_INBOUND_LINE_COLUMNS = [
  ['lineNumber', '№'],
  ['inventoryNumber', 'Номер ввозной описи'],
  ['inventoryCreatedAt', 'Дата создания ввозной описи'],
  ['boxNumber', 'Номер короба'],
  ['boxShk', 'ШК короба'],
  ['shk', 'ШК'],
  ['article', 'Артикул'],
  ['brand', 'Бренд'],
  ['description', 'Описание'],
  ['priceRub', 'Цена, RUB'],
  ['isReturned', 'Возврат'],
  ['priceRubAfterReturn', 'Сумма с учётом возврата'],
  ['massKg', 'Масса'],
] as const;

/**
 * For formatWbReturnedMatchCell, which says "нет данных" for an empty value under each of these
 * keys but boxId.
 */
export const WB_RETURNED_MATCH_COLUMNS = [
  ['inboundInventoryNumber', 'Номер описи'],
  ['boxId', 'Номер короба'],
  ['inboundRowNumber', '№ строки описи'],
  ['inboundTitle', 'Наименование'],
  ['inboundPriceRub', 'Стоимость по описи'],
] as const;

/** With the headings under which claims files bring them. */
export const WB_CLAIM_LINE_COLUMNS: readonly (readonly [label: string, headings: readonly string[]])[] = [
  ['ID', ['id']],
  ['Тип', ['тип']],
  ['ID заявки на оплату', ['id заявки на оплату']],
  ['Тип брака', ['тип брака']],
  ['Дата заявки на оплату', ['дата заявки на оплату']],
  ['СЦ', ['сц']],
  ['Дата претензии', ['дата претензии']],
  ['Цена, руб.', ['цена, руб.', 'цена руб.', 'цена, руб']],
  ['Комментарий', ['комментарий', 'описание']],
  ['Отмена удержания', ['отмена удержания']],
  ['Статус', ['статус', 'status']],
];

/** Amounts and counts stand right. */
export const isWbFigure = (key: string): boolean => /Rub|Count|massKg|RowNumber|lineNumber/.test(key);
