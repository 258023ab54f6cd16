import { setting } from '@/lib/settings';

/* @__NO_SIDE_EFFECTS__ */
function detail(name: string, sample: string): string {
  return setting(`COMPANY_${name}`, sample);
}

interface DetailsPanel {
  title: string;
  rows: readonly { label: string; value: string }[];
}

const LEGAL_NAME = detail('NAME', 'ООО «Кварн»');

/** The carrier's legal data. A deployment sets its own; the samples here belong to nobody. */
export const COMPANY_REQUISITES = {
  name: LEGAL_NAME,
  inn: detail('INN', '0000000000'),
  ogrn: detail('OGRN', '0000000000000'),
  address: detail('ADDRESS', '236000, Калининград, Причальная улица, 12'),
  offices: [
    { city: 'Москва / МО', phone: detail('PHONE_MOSCOW', '+7 (495) 000-00-00') },
    { city: 'Калининград', phone: detail('PHONE_KALININGRAD', '+7 (401) 200-00-00') },
  ],
  disclosures: {
    edo: {
      title: 'Электронный документооборот',
      rows: [
        { label: 'Оператор ЭДО:', value: detail('EDO_OPERATOR', 'ООО «Оператор ЭДО»') },
        { label: 'Наименование:', value: LEGAL_NAME },
        { label: 'ID участника ЭДО:', value: detail('EDO_ID', '2XX-0000000000-000000000') },
      ],
    },
    goslog: {
      title: 'ГосЛог',
      rows: [
        { label: 'Номер записи в реестре:', value: detail('GOSLOG_NUMBER', '000000') },
        { label: 'Дата и номер решения:', value: detail('GOSLOG_DECISION', '01.01.2026 № 000') },
      ],
    },
  },
} as const;

const { edo, goslog } = COMPANY_REQUISITES.disclosures;

/** The site's footer names the company right above, so its name is left out here. */
export const FOOTER_DISCLOSURES: readonly DetailsPanel[] = [
  { ...edo, rows: edo.rows.filter((row) => row.label !== 'Наименование:') },
  goslog,
];
