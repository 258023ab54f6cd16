/*
 * Lists, saves and deletes named permission presets held in the sample store. One POST serves both
 * creation and change, and an id in the body decides which it is. Each change that goes through is
 * written to the audit by note, which the handlers call after the store has been altered.
 */
import { Hono } from 'hono';
import { normalizePermissions } from '@/lib/accounts/accountRules';
import { asText } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { noteChange } from '../../sample/audit';
import type { Sample } from '../../sample/sample';

/** Everybody in the console may use the presets; superadministrators change them. */
export default function presetRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { presets } = sample;

  routes.get('/admin-presets', (c) => c.json({ presets: presets.oldestFirst() }));

  routes.post('/admin-presets', async (c) => {
    requireSuperAdmin(c);
    const { id, label: typed, permissions, financial, serviceMode } = await readBody(c);
    const label = asText(typed);
    const known = presets.find(id);
    // An id that matches nothing is refused, so that a form opened before a deletion does not
    // bring the preset back under a new id.
    if (id !== undefined && !known) throw new ApiError(404, 'Пресет не найден');
    if (!label) throw new ApiError(400, 'Введите название');
    // The preset being changed is left out of the comparison, or saving it under its own label
    // would end in a 409.
    if (presets.newestFirst().some((other) => other.label === label && other !== known)) {
      throw new ApiError(409, 'Пресет с таким названием уже есть');
    }
    // The record is rebuilt from the body: a field missing from an update becomes an empty set of
    // permissions or false, and the stored value is not kept.
    const preset = presets.save({
      id: known?.id ?? presets.nextId(),
      label,
      permissions: normalizePermissions(permissions) ?? {},
      financial: financial === true,
      serviceMode: serviceMode === true,
    });
    note(known ? 'preset_updated' : 'preset_created', preset);
    return c.json({ ok: true });
  });

  routes.delete('/admin-presets', (c) => {
    requireSuperAdmin(c);
    const preset = presets.find(c.req.query('id'));
    // Deleting something already gone is an ordinary answer without an audit entry, so the request
    // can be repeated.
    if (!preset) return c.json({ deleted: false });
    presets.remove(preset.id);
    note('preset_deleted', preset);
    return c.json({ deleted: true });
  });

  function note(action: 'preset_created' | 'preset_updated' | 'preset_deleted', preset: { id: number; label: string }) {
    noteChange(sample, { action, target_type: 'preset', target_id: preset.id, details: { label: preset.label } });
  }

  return routes;
}
