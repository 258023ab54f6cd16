/*
 * Lists shipments and shows a single one, each seen through the role a company has in it. PARTY
 * maps a role to the company in that role, and the caller's scope is tested against that company.
 * The list uses the one role that the request names, while the detail tries the roles in turn, and
 * the role also goes into the building of the answer. Shipment numbers are compared by their
 * cargoNumberKey on both sides.
 */
import { Hono } from 'hono';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { CargoRole } from '@/lib/cargo/perevozka';
import { textsOf } from '@/lib/wire/record';
import {
  type CompanyScope,
  companyScope,
  inPeriod,
  inScope,
  loginScope,
  readPeriod,
  signedInToAccounting,
} from '../access';
import { askedByConsole } from '../consoleToken';
import { ApiError, readBody } from '../request';
import { cargoDetail, cargoRow, cargoTracking, consoleCargoRow } from '../sample/cargoRow';
import type { Company } from '../sample/companies';
import type { Sample } from '../sample/sample';
import { deliveredDay, receivedDay, type Shipment } from '../sample/shipments';

const PARTY: Record<CargoRole, (shipment: Shipment) => Company> = {
  Customer: (shipment) => shipment.customer,
  Sender: (shipment) => shipment.sender,
  Receiver: (shipment) => shipment.receiver,
};

function isRole(value: unknown): value is CargoRole {
  // Object.hasOwn keeps inherited names such as `toString` from passing as roles.
  return typeof value === 'string' && Object.hasOwn(PARTY, value);
}

export default function cargoRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/perevozki', async (c, next) => {
    const body = await readBody(c);
    // The summaries by e-mail are steered through this address, too.
    if (body.action) return next();
    // The console is recognised by its token, so no login is read for it: it gets all companies
    // and rows of its own shape.
    const forConsole = askedByConsole(sample, c);
    const scope = forConsole ? 'all' : companyScope(sample, body);
    const period = readPeriod(body);
    const role = isRole(body.mode) ? body.mode : 'Customer';
    // The period applies to the day of receipt unless 'vr' asks for the day of delivery.
    const dayOf = body.dateField === 'vr' ? deliveredDay : receivedDay;
    // Named shipments come whatever the period.
    const named = new Set(textsOf(body.includeCargoNumbers).map(cargoNumberKey));
    // The scope is tested apart from the period, so naming a shipment lifts the limit of dates but
    // not that of companies.
    const rows = sample.shipments
      .filter((shipment) => inScope(scope, PARTY[role](shipment)))
      .filter((shipment) => inPeriod(dayOf(shipment), period) || named.has(cargoNumberKey(shipment.number)))
      .map((shipment) => (forConsole ? consoleCargoRow : cargoRow)(shipment, role));
    return c.json({ items: rows });
  });

  routes.post('/getperevozka', async (c) => {
    const body = await readBody(c);
    const key = cargoNumberKey(body.number);
    const found = sample.shipments.find((shipment) => cargoNumberKey(shipment.number) === key);
    // Where a shipment is, the portal also asks without credentials.
    if (found && !body.login && !body.password) return c.json({ Response: cargoTracking(found) });
    // An unknown number skips the sign-in and gets the same 404 as a shipment in which the login
    // has no role.
    const role = found && strongestRole(found, loginScope(signedInToAccounting(sample, body)));
    if (!found || !role) throw new ApiError(404, 'Перевозка не найдена');
    return c.json(cargoDetail(found, role));
  });

  return routes;
}

/**
 * The order of the roles is their rank: a company that is both customer and receiver gets
 * 'Customer'. Null means that none of the three parties is in scope.
 */
function strongestRole(shipment: Shipment, scope: CompanyScope): CargoRole | null {
  const roles = ['Customer', 'Sender', 'Receiver'] as const;
  return roles.find((role) => inScope(scope, PARTY[role](shipment))) ?? null;
}
