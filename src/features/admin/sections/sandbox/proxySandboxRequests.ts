/*
 * Holds the catalogue of requests that the proxy sandbox offers, each with ready example bodies.
 * The bodies are built once, when the module loads, from shared placeholders and the fields of the
 * example. The order counts: the first entry is what the sandbox opens with and what the lookup
 * falls back to.
 */
import type { PartnerApiCatalogItem } from '@/lib/partnerApi/tryRequest';

/** They are filled in by the console that sends the request. */
const SANDBOX_CREDENTIAL_PLACEHOLDERS = { login: '{{LOGIN}}', password: '{{PASSWORD}}' };
/**
 * Also serves as the key in namesByInn below, so the name there belongs to the same placeholder as
 * the entry in inns.
 */
const INN = '{{INN}}';
const JANUARY = { dateFrom: '2026-01-01', dateTo: '2026-01-31' };

/**
 * The fields come after the credentials and would win over them under the same name. With { inn:
 * INN, isRegisteredUser: true } the body gets four properties: login, password, inn and
 * isRegisteredUser.
 */
const example = (id: string, label: string, fields: object) => ({
  id,
  label,
  body: { ...SANDBOX_CREDENTIAL_PLACEHOLDERS, ...fields },
});

/** What the back end passes on to the accounting system. */
export const PROXY_SANDBOX_REQUESTS = [
  {
    method: 'POST',
    path: '/api/invoices',
    navLabel: 'GetIinvoices (счета)',
    note: 'Прокси к 1С DeliveryWebService/GetIinvoices. Тело JSON: login, password, dateFrom, dateTo (YYYY-MM-DD), inn (опционально), serviceMode (bool), isRegisteredUser (bool, опционально). Ответ — массив счетов или объект ошибки.',
    examples: [
      example('period-inn', 'Период и ИНН', { ...JANUARY, inn: INN, serviceMode: false }),
      example('service-mode', 'Служебный режим (все ИНН за период)', { ...JANUARY, serviceMode: true }),
    ],
  },
  {
    method: 'POST',
    path: '/api/getcustomers',
    navLabel: 'Getcustomers (заказчики)',
    note: 'Прокси к 1С GETAPI?metod=Getcustomers. Тело: login, password. Для CMS-пользователей добавьте isRegisteredUser: true — тогда вернутся компании из БД (account_companies / cache_customers), без вызова 1С. Ответ: { customers, source }.',
    examples: [
      example('registered', 'CMS-пользователь (из БД)', { isRegisteredUser: true }),
      example('1c', 'Прямой запрос 1С (учётка Trimo)', { isRegisteredUser: false }),
    ],
  },
  {
    method: 'POST',
    path: '/api/getcustomer',
    navLabel: 'Getcustomers + Inn (субконто)',
    note: 'Прокси к 1С GETAPI?metod=Getcustomers&Inn=…. Тело: login, password, inn. Для CMS: isRegisteredUser: true. Ответ: { customer: { inn, name, balance, debtsCount, debts? } }, balance = ΣДТ − ΣКт.',
    examples: [example('inn', 'Баланс по ИНН', { inn: INN, isRegisteredUser: true })],
  },
  {
    method: 'POST',
    path: '/api/customer-balances',
    navLabel: 'Customer balances (главная)',
    note: 'Пакетный Getcustomers по массиву inns. Тело: login, password, inns: string[], namesByInn?: Record<string,string>, isRegisteredUser?. Ответ: { balances, totalBalance }.',
    examples: [
      example('batch', 'Несколько компаний', {
        isRegisteredUser: true,
        inns: [INN],
        namesByInn: { [INN]: 'Компания' },
      }),
    ],
  },
] as const satisfies readonly PartnerApiCatalogItem[];

/** The first one when there is none with this path. */
export function findProxySandboxRequest(path: string): PartnerApiCatalogItem {
  // Paths are compared whole, so /api/getcustomer is not mistaken for /api/getcustomers, which
  // stands before it. An unknown path gives the /api/invoices entry.
  return PROXY_SANDBOX_REQUESTS.find((request) => request.path === path) ?? PROXY_SANDBOX_REQUESTS[0];
}
