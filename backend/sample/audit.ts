/*
 * Writes the journal of console changes and makes up its past. New entries get their id and time
 * from the store and the clock, so callers hand over only what changed. The sample past repeats a
 * handful of typical changes, spread over about four weeks before `now`, and ties those about
 * users to sample logins.
 */
import type { WireRecord } from '@/lib/wire/record';
import { SAMPLE_LOGINS, sampleLogins } from './logins';
import { createRandom } from './random';
import type { Store } from './store';

type AuditAction =
  | 'admin_login'
  | 'user_register'
  | 'user_update'
  | 'user_archived'
  | 'email_settings_saved'
  | 'preset_created'
  | 'preset_updated'
  | 'preset_deleted'
  | 'admin_push_send';

/** What somebody changed in the console. */
export interface AuditEntry {
  id: number;
  created_at: string;
  action: AuditAction;
  target_type: 'user' | 'session' | 'settings' | 'preset';
  target_id?: string | number;
  /** Of a user they begin with the `login`. */
  details: WireRecord;
}

interface Journal {
  audit: Store<AuditEntry>;
  clock: () => Date;
}

/** Every change that the console makes goes through here. */
export function noteChange({ audit, clock }: Journal, change: Omit<AuditEntry, 'id' | 'created_at'>): void {
  audit.save({ id: audit.nextId(), created_at: clock().toISOString(), ...change });
}

type Past = Omit<AuditEntry, 'id' | 'created_at'>;

/**
 * The tuple type demands at least one entry, so an empty list does not compile. User entries leave
 * out `target_id` and the login, which `buildAudit` adds.
 */
const HABITS: readonly [Past, ...Past[]] = [
  { action: 'admin_login', target_type: 'session', details: { login: SAMPLE_LOGINS.admin.login } },
  { action: 'user_update', target_type: 'user', details: { permissions: true } },
  { action: 'user_update', target_type: 'user', details: { reset_password: true, emailSent: true } },
  { action: 'user_update', target_type: 'user', details: { financial_access: false } },
  { action: 'email_settings_saved', target_type: 'settings', details: { host: 'smtp.quarn.example', port: 465 } },
  { action: 'preset_updated', target_type: 'preset', target_id: 1, details: { label: 'Заказчик' } },
  { action: 'admin_push_send', target_type: 'settings', details: { audience: 'cargo_in_transit', sent: 48 } },
];

/** The last weeks of the journal, the oldest entry first. */
export function buildAudit(now: Date): AuditEntry[] {
  const random = createRandom(1603);
  const users = sampleLogins().filter(({ kind }) => kind === 'user');
  const count = 60;
  return Array.from({ length: count }, (_, index) => {
    // Entries lie 11 hours apart and the random part stays below that, so order by id is also
    // order by time: the first is 660 to 669 hours old, the last 11 to 20.
    const hoursAgo = (count - index) * 11 + random.whole(0, 9);
    const habit = random.pick(HABITS);
    // Drawn for every entry, even one that is not about a user, so each entry takes the same draws
    // from the generator.
    const user = users[random.whole(0, users.length - 1)];
    return {
      ...habit,
      id: index + 1,
      created_at: new Date(now.getTime() - hoursAgo * 3_600_000).toISOString(),
      ...(habit.target_type === 'user' && {
        target_id: user?.id,
        details: { login: user?.login, ...habit.details },
      }),
    };
  });
}
