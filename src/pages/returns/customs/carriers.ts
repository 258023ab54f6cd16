import { COMPANY_REQUISITES } from '@/lib/companyDetails';

/** An entry of the carriers' directory, which the server keeps. */
export interface ReturnsCarrier {
  id: string;
  name: string;
  legalAddress: string;
  inn: string;
  kpp: string;
  loadingAddress: string;
  unloadingAddress: string;
}

/** What a person types in; only the name has to be there. */
export type CarrierForm = Omit<ReturnsCarrier, 'id'>;

export const EMPTY_CARRIER_FORM: CarrierForm = {
  name: '',
  legalAddress: '',
  inn: '',
  kpp: '',
  loadingAddress: '',
  unloadingAddress: '',
};

/** The last entry of the choice: it opens the form for a new carrier. */
export const NEW_CARRIER_OPTION = '__new__';

const OWN_NAMES = /кварн|kvarn/;

/** Whether the company carries a packing list by itself; it then needs no instruction. */
export function isOwnCompanyCarrier(carrier: Pick<ReturnsCarrier, 'inn' | 'name'> | null | undefined): boolean {
  if (!carrier) return false;
  if (carrier.inn.trim() === COMPANY_REQUISITES.inn) return true;
  return OWN_NAMES.test(carrier.name.toLowerCase().replace(/[«»"']/g, ''));
}

/** The carrier's card, a line for each thing known of it. */
export function formatCarrierCard(carrier: CarrierForm): string {
  const line = (label: string, value: string) => (value ? `${label}: ${value}` : '');
  const codes = [carrier.inn.trim(), carrier.kpp.trim()].filter(Boolean).join(' / ');
  const facts = [
    carrier.legalAddress.trim(),
    line('ИНН / КПП', codes),
    line('Факт. адрес загрузки', carrier.loadingAddress.trim()),
    line('Факт. адрес выгрузки', carrier.unloadingAddress.trim()),
  ];
  return [carrier.name.trim(), ...facts.filter(Boolean)].join('\n');
}
