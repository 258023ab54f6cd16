import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { LEGAL_VERSIONS } from '../sample/legalTexts';

type Acceptance = { accepted_at: string; version_label: string };
type LegalDocument = keyof typeof LEGAL_VERSIONS;

export default function legalRoutes(): Hono {
  const routes = new Hono();
  const accepted = new Map<string, Partial<Record<LegalDocument, Acceptance>>>();

  routes.get('/legal-public', (c) => c.json(LEGAL_VERSIONS));

  routes.get('/legal-status', (c) => {
    const own = accepted.get(loginKey(signedInByHeaders(c).login)) ?? {};
    const pending = { offer: !own.offer, consent: !own.consent };
    return c.json({
      current: { offer: versionName('offer'), consent: versionName('consent') },
      accepted: { offer: own.offer ?? null, consent: own.consent ?? null },
      pending: { ...pending, any: pending.offer || pending.consent },
    });
  });

  routes.post('/legal-accept', async (c) => {
    const key = loginKey(signedInByHeaders(c).login);
    const named = await readBody(c);
    const unnamed = !named.offer_version_id && !named.consent_version_id;
    const own = { ...accepted.get(key) };
    for (const document of ['offer', 'consent'] as const) {
      const id = named[`${document}_version_id`];
      if (!unnamed && !id) continue;
      if (id && id !== LEGAL_VERSIONS[document].id) throw new ApiError(409, 'Вышла новая редакция. Обновите страницу.');
      const { version_label } = LEGAL_VERSIONS[document];
      own[document] = { accepted_at: new Date().toISOString(), version_label };
    }
    accepted.set(key, own);
    return c.json({ ok: true });
  });

  return routes;
}

function versionName(document: LegalDocument) {
  const { id, version_label } = LEGAL_VERSIONS[document];
  return { id, version_label };
}
