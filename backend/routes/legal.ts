/*
 * Shows the offer and the consent in force, tells a login which of them still await acceptance,
 * and records acceptances. An acceptance is added as a new entry holding the version itself, so
 * the status can name the accepted label after a newer version has come. Whether something is
 * pending follows from comparing the newest entry with the version in force; it is not stored.
 */
import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { type LegalDocument, versionInForce } from '../sample/legalTexts';
import type { Sample } from '../sample/sample';

export default function legalRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const { legal, legalAcceptances, clock } = sample;

  routes.get('/legal-public', (c) => c.json({ offer: publicText('offer'), consent: publicText('consent') }));

  routes.get('/legal-status', (c) => {
    const login = loginKey(signedInByHeaders(sample, c).login);
    const [offer, consent] = [statusOf('offer', login), statusOf('consent', login)];
    return c.json({
      current: { offer: offer.current, consent: consent.current },
      accepted: { offer: offer.accepted, consent: consent.accepted },
      pending: { offer: offer.pending, consent: consent.pending, any: offer.pending || consent.pending },
    });
  });

  routes.post('/legal-accept', async (c) => {
    const login = loginKey(signedInByHeaders(sample, c).login);
    const named = await readBody(c);
    const unnamed = !named.offer_version_id && !named.consent_version_id;
    // All ids are checked before anything is saved, so one outdated id leaves no half acceptance.
    // With an id for the offer alone, the consent is skipped; with no ids at all, whatever is in
    // force is accepted.
    const versions = (['offer', 'consent'] as const).flatMap((document) => {
      const id = named[`${document}_version_id`];
      const version = versionInForce(legal, document);
      if (id && id !== version?.id) throw new ApiError(409, 'Вышла новая редакция. Обновите страницу.');
      return version && (id || unnamed) ? [version] : [];
    });
    // Taken once, so that documents accepted together carry the same time.
    const accepted_at = clock().toISOString();
    for (const version of versions) {
      legalAcceptances.save({ id: legalAcceptances.nextId(), login, version, accepted_at });
    }
    return c.json({ ok: true });
  });

  function publicText(document: LegalDocument) {
    const version = versionInForce(legal, document);
    return version ? { id: version.id, version_label: version.version_label, body_text: version.body_text } : null;
  }

  /** A new version asks everybody again. */
  function statusOf(document: LegalDocument, login: string) {
    const current = versionInForce(legal, document);
    // The newest acceptance of this document decides, older ones are ignored.
    const last = legalAcceptances
      .newestFirst()
      .find((entry) => entry.login === login && entry.version.document_type === document);
    // Without a version in force nothing is pending. Without an acceptance, undefined differs from
    // any id, so a first visit is pending, as is an acceptance of version 1 once version 2 is in
    // force.
    return {
      current: current ? { id: current.id, version_label: current.version_label } : null,
      accepted: last ? { accepted_at: last.accepted_at, version_label: last.version.version_label } : null,
      pending: current !== undefined && last?.version.id !== current.id,
    };
  }

  return routes;
}
