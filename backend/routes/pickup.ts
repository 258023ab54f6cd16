/*
 * Takes each pickup command as a POST, signs the sender in, picks the function for the named
 * action and returns its answer. The tables of actions decide which role may call what; the
 * functions behind them get the sample, the account and the remaining fields. Answers are
 * remembered by request id, so a repeated command gets the first answer again.
 */
import { Hono } from 'hono';
import { PickupValidationError } from '@/lib/pickup/inputRules';
import { asText } from '@/lib/wire/record';
import { signedIn } from '../access';
import { ApiError, readBody } from '../request';
import type { Login } from '../sample/logins';
import type { Sample } from '../sample/sample';
import { BILLING_ACTIONS } from './pickup/billing';
import type { PickupAction } from './pickup/command';
import { DIRECTORY_ACTIONS } from './pickup/directories';
import { JOB_ACTIONS } from './pickup/jobs';
import { DRIVER_ACTIONS } from './pickup/marks';
import { validateOrder } from './pickup/orders';
import { READS } from './pickup/reads';
import { checkRoute } from './pickup/routeCheck';
import { ROUTE_ACTIONS, reorder } from './pickup/routes';

/** One endpoint for the whole pickup system: the body names the action. */
export default function pickupRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/pickup', async (c) => {
    // Credentials, request id and action are taken out here, so `fields` holds only the input of
    // the command itself.
    const { login, password, requestId, action, ...fields } = await readBody(c);
    const account = signedIn(sample, { login, password });
    const run = allowedAction(account, asText(action));
    const { pickup } = sample;

    // A command that comes twice was not answered the first time; it must not be carried out again.
    const key = asText(requestId) && `${account.id} ${asText(requestId)}`;
    // The account is part of the key, so equal ids from two logins do not meet. Without a request
    // id the key is empty and nothing is remembered. Sign-in and permission come first, for a
    // repeated command too.
    if (key && pickup.answers.has(key)) return c.json(pickup.answers.get(key));
    // Starting from a resolved promise brings errors that `run` throws at once into the same
    // `catch` as those of a rejected promise.
    const answer = await Promise.resolve()
      .then(() => run({ sample, pickup, account, action: asText(action), fields }))
      .catch(refuse);
    // Reached only on success, since `refuse` throws: a command that was refused can be sent again
    // with the same id.
    if (key) pickup.answers.set(key, answer);
    return c.json(answer);
  });

  return routes;
}

const DISPATCHER_ACTIONS: Record<string, PickupAction> = {
  ...JOB_ACTIONS,
  ...ROUTE_ACTIONS,
  ...DIRECTORY_ACTIONS,
  ...BILLING_ACTIONS,
  check_route: checkRoute,
};

/** Which routes and jobs they may see or change, they find out themselves. */
const SHARED_ACTIONS: Record<string, PickupAction> = { ...READS, reorder, validate_pickup_order: validateOrder };

function allowedAction({ permissions = {} }: Login, name: string): PickupAction {
  // `hasOwn` keeps inherited names such as "toString" from being taken for actions.
  const find = (actions: Record<string, PickupAction>) => (Object.hasOwn(actions, name) ? actions[name] : undefined);
  const { dispatcher, driver } = permissions;
  // The tables of the role come before the shared one, and the dispatcher's before the driver's
  // for somebody who is both.
  const allowed =
    (dispatcher && find(DISPATCHER_ACTIONS)) ||
    (driver && find(DRIVER_ACTIONS)) ||
    ((dispatcher || driver) && find(SHARED_ACTIONS));
  if (allowed) return allowed;
  const isKnown = [DISPATCHER_ACTIONS, DRIVER_ACTIONS, SHARED_ACTIONS].some(find);
  throw isKnown ? new ApiError(403, 'Недостаточно прав') : new ApiError(400, 'Неизвестная команда');
}

/**
 * Broken input rules become a 400 with their own message; any other error goes on unchanged.
 */
function refuse(error: unknown): never {
  if (error instanceof PickupValidationError) throw new ApiError(400, error.message);
  throw error;
}
