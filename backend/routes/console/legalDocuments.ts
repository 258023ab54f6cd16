/*
 * Shows the versions of the offer and the consent together with who accepted them, and publishes
 * new versions. The GET derives everything from two stores: a journal of acceptances, a summary
 * with one row per login, and the version in force for each document. The search narrows the
 * journal and the summary but not the versions.
 */
import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { type LegalDocument, versionInForce } from '../../sample/legalTexts';
import { findLogin } from '../../sample/logins';
import type { Sample } from '../../sample/sample';

export default function legalDocumentRoutes({ legal, legalAcceptances, logins, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-legal-documents', (c) => {
    const typed = (c.req.query('q') ?? '').trim().toLowerCase();
    // Joining with line breaks keeps a match from running across two neighbouring fields.
    // Undefined fields join as empty text, and an empty search finds every row.
    const found = (...texts: (string | undefined)[]) => texts.join('\n').toLowerCase().includes(typed);
    const inForce = { offer: versionInForce(legal, 'offer'), consent: versionInForce(legal, 'consent') };
    const journal = legalAcceptances.newestFirst().map(({ id, accepted_at, login, version }) => ({
      id,
      accepted_at,
      login,
      document_type: version.document_type,
      version_label: version.version_label,
    }));
    // The map keeps one entry per login however often it appears in the journal, which gives the
    // summary one row for each.
    const companies = new Map(
      journal.map(({ login }) => [login, findLogin(logins, login)?.companies[0]?.name] as const),
    );
    const summary = [...companies].map(([login, company_name]) => {
      // The journal runs from newest to oldest, so the first hit is the latest acceptance.
      const last = (document: LegalDocument) =>
        journal.find((entry) => entry.login === login && entry.document_type === document);
      const [offer, consent] = [last('offer'), last('consent')];
      return {
        login,
        company_name,
        offer_version_label: offer?.version_label,
        offer_accepted_at: offer?.accepted_at,
        consent_version_label: consent?.version_label,
        consent_accepted_at: consent?.accepted_at,
      };
    });
    // Texts of the listed versions are replaced by their length to keep the list short.
    return c.json({
      versions: legal.newestFirst().map(({ body_text, ...version }) => ({
        ...version,
        body_length: body_text.length,
        is_current: inForce[version.document_type]?.id === version.id,
      })),
      journal: journal.filter(({ login, version_label }) => found(login, companies.get(login), version_label)),
      summary: summary.filter((row) =>
        found(row.login, row.company_name, row.offer_version_label, row.consent_version_label),
      ),
      current: inForce,
    });
  });

  routes.post('/admin-legal-documents', async (c) => {
    const { document_type, version_label, body_text } = await readBody(c);
    const label = asText(version_label);
    if (document_type !== 'offer' && document_type !== 'consent') throw new ApiError(400, 'Неизвестный документ');
    // Trimming serves only to refuse a blank text; the text is stored as it was sent.
    if (!label || typeof body_text !== 'string' || !body_text.trim()) throw new ApiError(400, 'Нужны метка и текст');
    const earlier = legal.newestFirst().filter((version) => version.document_type === document_type);
    // Numbers run separately for each document: after two offers the next is offer-3, whatever the
    // number of consents. This relies on versions being added and not removed.
    legal.save({
      id: `${document_type}-${earlier.length + 1}`,
      document_type,
      version_label: label,
      body_text,
      published_at: clock().toISOString(),
    });
    return c.json({ ok: true });
  });

  return routes;
}
