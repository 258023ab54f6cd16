import { Hono } from 'hono';
import { PickupValidationError } from '@/lib/pickup/inputRules';
import { asText } from '@/lib/wire/record';
import { signedIn } from '../access';
import { ApiError, readBody } from '../request';
import type { Login } from '../sample/logins';
import type { Sample } from '../sample/sample';
import type { PickupAction } from './pickup/command';
import { READS } from './pickup/reads';

/** One endpoint for the whole pickup system: the body names the action. */
export default function pickupRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/pickup', async (c) => {
    const { login, password, requestId, action, ...fields } = await readBody(c);
    const account = signedIn(sample, { login, password });
    const run = allowedAction(account, asText(action));
    const { pickup } = sample;

    // A command that comes twice was not answered the first time; it must not be carried out again.
    const key = asText(requestId) && `${account.id} ${asText(requestId)}`;
    if (key && pickup.answers.has(key)) return c.json(pickup.answers.get(key));
    const answer = await Promise.resolve()
      .then(() => run({ sample, pickup, account, fields }))
      .catch(refuse);
    if (key) pickup.answers.set(key, answer);
    return c.json(answer);
  });

  return routes;
}

function allowedAction({ permissions = {} }: Login, name: string): PickupAction {
  if (!permissions.dispatcher && !permissions.driver) throw new ApiError(403, 'Нет доступа к заборной логистике');
  const action = Object.hasOwn(READS, name) ? READS[name] : undefined;
  if (!action) throw new ApiError(400, 'Неизвестная команда');
  return action;
}

function refuse(error: unknown): never {
  if (error instanceof PickupValidationError) throw new ApiError(400, error.message);
  throw error;
}
