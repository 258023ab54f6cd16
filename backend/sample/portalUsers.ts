/*
 * Makes the sample's portal logins: a fixed list of special users comes first, then generated ones
 * fill the list up to the requested count. A single seeded generator is handed from user to user,
 * so the outcome depends on the customers and on the order of the draws, not on the run. Ids and
 * passwords are added last, over the joined list.
 */
import type { CustomerRow } from './customers';
import type { Login } from './logins';
import { PRESETS } from './presets';
import { createRandom, type Random } from './random';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const USERS_PER_CUSTOMER = 3;
/**
 * Within one customer the names differ: indexes 3, 4 and 5 have places 0, 1 and 2 and so take
 * entries 3, 5 and 7.
 */
const POSTS = ['zakupki', 'buh', 'sklad', 'logist', 'dispetcher', 'direktor', 'ved', 'a.sokolova', 'i.petrov'] as const;

/**
 * Leaves out the three fields that buildPortalUsers fills in for everyone at the end.
 */
type User = Omit<Login, 'id' | 'kind' | 'password'>;

/** Portal users of the customers, beside the logins for trying things out. The password is the name before the @. */
export function buildPortalUsers(
  now: Date,
  customers: readonly CustomerRow[],
  count: number,
  firstId: number,
): Login[] {
  // These are kept whatever the count is: there are ten written out and one for each preset.
  const special = specialUsers(now, customers);
  const random = createRandom(1304);
  // A count below the number of special users yields no generated ones instead of a negative
  // length. Three users in a row share a customer, and the remainder starts again at the first
  // customer when the list runs out. Without customers the index is NaN and customerUser gets
  // undefined.
  const users = Array.from({ length: Math.max(0, count - special.length) }, (_, index) =>
    customerUser(now, customers[Math.floor(index / USERS_PER_CUSTOMER) % customers.length], index, random),
  );
  // Ids follow the position in the joined list, so another special user moves the id of each
  // generated one.
  return [...special, ...users].map((user, index) => ({
    ...user,
    id: firstId + index,
    kind: 'user',
    password: mailedPassword(user.login),
  }));
}

/** What the sample "mails": nobody would ever read a secret one. */
export function mailedPassword(login: string): string {
  // The limit of 1 keeps only the part before the first @; a login without an @ is returned whole.
  return login.split('@', 1)[0] ?? login;
}

function customerUser(now: Date, customer: CustomerRow | undefined, index: number, random: Random): User {
  const { inn = '', customer_name = '', email } = customer ?? {};
  // An address without an @ has no second part, so it falls back to the domain made from the INN,
  // just as a missing address does.
  const domain = email?.split('@')[1] ?? `inn${inn}.example`;
  const place = index % USERS_PER_CUSTOMER;
  // The order of the draws matters: one more or one fewer changes what all later users get. Some
  // draws depend on the data, such as the one for the login, which is made only for place 0 with
  // an address.
  const preset = random.pick(PRESETS);
  const neverSignedIn = random.chance(0.15);
  // The cube on the last sign-in crowds it towards the present: a draw of 0.5 gives 0.125 × 60, or
  // 7.5 days ago.
  return {
    // Some have the very address that the directory knows of their customer.
    login: place === 0 && email && random.chance(0.4) ? email : `${POSTS[(index + place) % POSTS.length]}@${domain}`,
    companies: [{ inn, name: customer_name }],
    ownCompany: place === 1 && random.chance(0.4),
    // Most have grown away from what they were given at first.
    permissions: { ...preset.permissions, ...(random.chance(0.6) && { doc_tariffs: random.chance(0.5), eor: false }) },
    accessAllInns: preset.serviceMode,
    financialAccess: preset.financial,
    active: !random.chance(0.12),
    createdAt: before(now, random.whole(45, 900) * DAY_MS + random.whole(0, 23) * HOUR_MS),
    ...(!neverSignedIn && { lastLoginAt: before(now, random.next() ** 3 * 60 * DAY_MS) }),
  };
}

function before(now: Date, ms: number): string {
  return new Date(now.getTime() - ms).toISOString();
}

/** Users who show what the others do not. */
function specialUsers(now: Date, customers: readonly CustomerRow[]): User[] {
  const companies = customers.map(({ inn, customer_name }) => ({ inn, name: customer_name }));
  // With fewer than three customers the first company stands in for the missing ones, and with
  // none a blank company does, so the list below can be built anyway.
  const [first = { inn: '', name: '' }, second = first, third = first] = companies;
  const cargo = { home: true, cargo: true };
  const createdAt = before(now, 100 * DAY_MS);
  // Spread first in the rows below, so that a row may replace the companies while keeping the
  // permissions and creation time.
  const department = { companies: [first], permissions: cargo, createdAt };
  return [
    { ...department, login: 'anna@otdel.example', lastLoginAt: before(now, 0) },
    { ...department, login: 'boris@otdel.example', lastLoginAt: before(now, 59 * 60_000), trouble: 'locked' },
    { ...department, login: 'vera@otdel.example', lastLoginAt: before(now, 25 * HOUR_MS), trouble: 'locked' },
    { ...department, login: 'galina@otdel.example', lastLoginAt: before(now, 7 * DAY_MS), trouble: 'mail' },
    { ...department, login: 'dmitry@otdel.example', lastLoginAt: before(now, 40 * DAY_MS) },
    { ...department, login: 'several@holding.example', companies: [first, second, third] },
    { ...department, login: 'own@holding.example', companies: [second], ownCompany: true },
    { ...department, login: 'nameless@holding.example', companies: [{ inn: '', name: 'Компания без ИНН' }] },
    { login: 'service@office.example', companies: [], permissions: { ...cargo, service_mode: true }, createdAt },
    {
      login: 'everybody@office.example',
      companies: [],
      permissions: { ...cargo, service_mode: false },
      accessAllInns: true,
      createdAt,
    },
    ...PRESETS.map(({ id, permissions, financial, serviceMode }) => ({
      login: `preset${id}@office.example`,
      companies: serviceMode ? [] : [second],
      permissions,
      financialAccess: financial,
      accessAllInns: serviceMode,
      createdAt,
    })),
  ];
}
