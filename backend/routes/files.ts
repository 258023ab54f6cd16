/*
 * Hands out documents and pickup photos as base64 inside JSON. A download goes from the kind of
 * document named in the request to one of three tables, which say where to look and what title to
 * print; pdf or html then makes the file. What the caller may see is settled beforehand as a
 * scope, and the search passes over whatever lies outside it. A document not found and one out of
 * scope therefore both end in the same 404.
 */
import { Hono } from 'hono';
import { cargoNumberKey, formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { asText, type WireRecord } from '@/lib/wire/record';
import { type CompanyScope, inScope, loginScope, signedIn, signedInToAccounting } from '../access';
import { askedByConsole } from '../consoleToken';
import { ApiError, readBody } from '../request';
import { toBase64 } from '../sample/base64';
import { hasPickupPhotos, serialOf } from '../sample/cargoRow';
import type { Papers } from '../sample/papers';
import { textPdf } from '../sample/pdf';
import { pickupPhoto } from '../sample/photo';
import type { Sample } from '../sample/sample';
import { type Shipment, stageTime } from '../sample/shipments';
import type { StageKey } from '../sample/stages';

/**
 * The answer of a download as it goes over the wire: data is base64, and isHtml is set for pages
 * and left out for PDFs.
 */
interface DocumentFile {
  data: string;
  name: string;
  isHtml?: boolean;
}

export default function fileRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/download', async (c) => {
    const body = await readBody(c);
    const scope = askedByConsole(sample, c) ? 'all' : loginScope(signedInToAccounting(sample, body));
    const file = documentFile(sample, body, scope);
    if (!file) throw new ApiError(404, 'file not found');
    return c.json(file);
  });

  routes.post('/cargo-pickup-photos', async (c) => {
    const body = await readBody(c);
    const shipment = findShipment(sample, body.number, loginScope(signedIn(sample, body)));
    if (!shipment) throw new ApiError(404, 'Перевозка не найдена');
    const count = hasPickupPhotos(shipment) ? 3 : 0;
    // The callback is async, so this is an array of promises until Promise.all below; the order of
    // the photos is kept. Serial number plus index gives each photo of a shipment its own input,
    // and the same one on a later request.
    const photos = Array.from({ length: count }, async (_, index) => ({
      id: `${shipment.number}-${index + 1}`,
      content_type: 'image/png',
      base64: toBase64(await pickupPhoto(serialOf(shipment) + index)),
    }));
    return c.json({ photos: await Promise.all(photos) });
  });

  return routes;
}

/** Documents of a shipment by the name of the request. The acceptance act is for every party, the others for the customer. */
const CARGO_DOCUMENTS: Record<string, { title: string; from: StageKey }> = {
  ЭР: { title: 'FORWARDING RECEIPT', from: 'received' },
  АПП: { title: 'ACCEPTANCE ACT', from: 'received' },
  Счет: { title: 'INVOICE', from: 'measured' },
  Акт: { title: 'UNIVERSAL TRANSFER DOCUMENT', from: 'sent' },
};
/** Documents by their own number, and in which list they stand. */
const OWN_DOCUMENTS: Record<string, { title: string; list: 'invoices' | 'acts' }> = {
  Счет: { title: 'INVOICE', list: 'invoices' },
  РеестрКсчету: { title: 'REGISTER OF AN INVOICE', list: 'invoices' },
  Акт: { title: 'UNIVERSAL TRANSFER DOCUMENT', list: 'acts' },
};
/**
 * Papers of the customer's account as a whole, found by docNumber and answered as HTML.
 */
const ACCOUNT_DOCUMENTS: Record<string, { name: string; title: string; list: keyof Papers }> = {
  АктСверки: { name: 'Акт сверки', title: 'Акт сверки взаимных расчётов', list: 'sverki' },
  Договор: { name: 'Договор', title: 'Договор транспортной экспедиции', list: 'dogovors' },
};

function documentFile(sample: Sample, body: WireRecord, scope: CompanyScope): DocumentFile | null {
  const method = asText(body.metod);
  const number = asText(body.number);
  const ofAccount = ACCOUNT_DOCUMENTS[method];
  if (ofAccount) {
    // The date may come under either name; without one the number is enough.
    const date = asText(body.dateDoc) || asText(body.dateDog);
    const inn = asText(body.inn);
    const known = sample.papers[ofAccount.list].some(
      ({ customer, row }) =>
        row.docNumber === number &&
        (!date || row.docDate === date) &&
        inScope(scope, customer) &&
        // Contracts are kept by customer: without one none is found.
        (inn ? customer.inn === inn : method !== 'Договор'),
    );
    return known && number ? html(`${ofAccount.name} ${number}`, ofAccount.title, number) : null;
  }

  const ofCargo = CARGO_DOCUMENTS[method];
  const own = OWN_DOCUMENTS[method];
  // A kind missing from all three tables is a mistake in the request, so it gets 400 and not the
  // 404 of a document that was not found.
  if (!ofCargo && !own) throw new ApiError(400, `Неизвестный вид документа: ${method}`);
  // Some kinds stand in both tables, so their number is tried as that of a shipment first and as
  // the document's own number after that.
  const shipment = ofCargo && findShipment(sample, number, scope);
  // findShipment lets senders and receivers through as well, so the customer is checked again for
  // everything but the acceptance act. The stage must have been reached: an invoice is not there
  // before the cargo is measured.
  if (shipment && (method === 'АПП' || inScope(scope, shipment.customer)) && stageTime(shipment, ofCargo.from)) {
    return pdf(`${method}_${number}`, ofCargo.title, `Cargo ${shipment.number}`);
  }
  // Numbers start anew each year; not every request names the day.
  const document =
    own &&
    sample[own.list].findLast(
      ({ customer, row }) =>
        row.Number === number && inScope(scope, customer) && (!body.dateDoc || row.DateDoc === body.dateDoc),
    );
  return document ? pdf(`${method}_${number}`, own.title, `No. ${number} of ${document.day}`) : null;
}

/**
 * The number is compared by its key, so different spellings can meet. Customer, sender and
 * receiver are all put to the scope, and a shipment outside it counts as not found.
 */
function findShipment(sample: Sample, number: unknown, scope: CompanyScope): Shipment | null {
  const key = cargoNumberKey(number);
  const found = sample.shipments.find((shipment) => cargoNumberKey(shipment.number) === key);
  return found && inScope(scope, found.customer, found.sender, found.receiver) ? found : null;
}

function pdf(name: string, title: string, subject: string): DocumentFile {
  // btoa throws on characters beyond Latin-1, so the printed lines have to stay within it; that is
  // why the titles in the PDF tables are English. The file name is not encoded and may be Russian.
  return { data: btoa(textPdf(['QUARN', title, '', subject, '', 'Sample document'])), name: `${name}.pdf` };
}

function html(name: string, title: string, number: string): DocumentFile {
  // Sample amounts in steps of 12 500, from 12 500,00 in the first row to 50 000,00 in the fourth,
  // without the space between thousands.
  const rows = ['Сальдо на начало', 'Оказано услуг', 'Оплачено', 'Сальдо на конец'].map(
    (line, index) => `<tr><td>${line}</td><td style="text-align:right">${(index + 1) * 12_500},00</td></tr>`,
  );
  const page = `<!doctype html><html lang="ru"><meta charset="utf-8"><title>${title}</title>
<body style="font-family:sans-serif"><h1 style="font-size:20px">${title} № ${escapeHtml(formatCargoNumber(number))}</h1>
<table border="1" cellpadding="6" style="border-collapse:collapse">${rows.join('')}</table>
<p>Учебный документ</p></body></html>`;
  // The page holds Cyrillic, so it becomes UTF-8 bytes before base64; btoa on the text itself
  // would throw.
  return { data: toBase64(new TextEncoder().encode(page)), name: `${name}.html`, isHtml: true };
}

function escapeHtml(text: string): string {
  // The ampersand has to go first, or the one in a fresh &lt; would be escaped again. Quotes stay
  // as they are, so the result belongs between tags, not inside an attribute.
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
}
