import { wholeOrDash } from '@/lib/format/numbers';
import { PUSH_EVENT_IDS, pushTemplateEventLabel } from '@/lib/push/pushEvents';
import { firstNonEmptyText, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { extractLastMileInfo } from '../../lastMileInfo';
import {
  formatPlanDate,
  pickInvoiceNumber,
  pickInvoiceSum,
  pickPlannedDeliveryDate,
  stripNumberPrefix,
} from './cargoRecordFields';
import { defaultPushBodyTemplate, type PushTemplate } from './pushTemplates';
import {
  ensureBillNumber,
  firstNonEmptyField,
  notificationSubject,
  renderTemplate,
  SAMPLE_CARGO_RECORD,
} from './templates';

/** Where the planned date of a shipment stands first of all; a filled one holds even when it is an empty date. */
const DIRECT_PLAN_DATE_KEYS = [
  'DateArrivalPlan',
  'DateDeliveryPlan',
  'DeliveryDatePlan',
  'PlanDate',
  'DatePlan',
  'PlannedDeliveryDate',
  'plan_date',
];

const TITLE = 'QUARN';
const NONE = '—';

/** What stands for the placeholders of a template. */
export function buildPushTemplateValues(eventId: string, cargoNumber: string, shipment: WireRecord) {
  const number = cargoNumber.trim();
  const { autoReg, autoType, driver, driverTel } = extractLastMileInfo(shipment);
  return {
    cargo_number: number,
    number,
    stage_label: pushTemplateEventLabel(eventId),
    mest: storedText(shipment.Mest),
    w: storedText(shipment.W),
    pw: storedText(shipment.PW),
    volume: storedText(shipment.Value),
    sender: firstText(shipment, ['Sender']) || NONE,
    receiver: firstText(shipment, ['Receiver', 'Poluchatel']) || NONE,
    bill_sum: wholeOrDash(pickInvoiceSum(shipment)),
    bill_number: stripNumberPrefix(pickInvoiceNumber(shipment)),
    auto_reg: autoReg || NONE,
    auto_type: autoType || NONE,
    driver: driver || NONE,
    driver_tel: driverTel || NONE,
    plan_date: formatPlanDate(firstNonEmptyField(shipment, DIRECT_PLAN_DATE_KEYS) ?? pickPlannedDeliveryDate(shipment)),
    version_name: firstText(shipment, ['version_name', 'versionName', 'VersionName']) || NONE,
  };
}

function storedText(value: unknown): string {
  return String(value ?? NONE);
}

type Wording = Pick<PushTemplate, 'titleTemplate' | 'bodyTemplate' | 'enabled'>;

export interface RenderedPushMessage {
  title: string;
  /** Empty when the event is switched off. */
  body: string;
  /** The event's own template has decided. */
  usedCustomTemplate: boolean;
}

/** The notification about an event of a shipment, in the words of the event's template or in the standard ones. */
export function renderPushMessage(
  eventId: string,
  cargoNumber: string,
  record: unknown,
  templates: Readonly<Record<string, Partial<Wording> | undefined>> = {},
): RenderedPushMessage {
  const shipment = isRecord(record) ? record : {};
  const template = templates[eventId];
  if (template?.enabled === false) return { title: TITLE, body: '', usedCustomTemplate: true };

  const values = buildPushTemplateValues(eventId, cargoNumber, shipment);
  const titleOf = (text = '') => renderTemplate(text, values).trim() || TITLE;
  const bodyOf = (text: string) => ensureBillNumber(eventId, renderTemplate(text, values).trim(), values);
  if (template?.bodyTemplate?.trim()) {
    return { title: titleOf(template.titleTemplate), body: bodyOf(template.bodyTemplate), usedCustomTemplate: true };
  }
  if (!PUSH_EVENT_IDS.some((known) => known === eventId)) {
    return { title: TITLE, body: legacyPushBody(cargoNumber, shipment), usedCustomTemplate: false };
  }
  const title = titleOf(notificationSubject(eventId));
  return { title, body: bodyOf(defaultPushBodyTemplate(eventId)), usedCustomTemplate: false };
}

/** What is said of events that have no standard text. */
export function legacyPushBody(cargoNumber: string, shipment: WireRecord): string {
  const { Mest, PW, W, Value } = shipment;
  const sender = firstNonEmptyText(shipment, ['Sender']) || NONE;
  const receiver = firstNonEmptyText(shipment, ['Receiver', 'Poluchatel']) || NONE;
  const facts = [
    `мест: ${storedText(Mest)}`,
    `платный вес: ${storedText(PW)}`,
    `вес: ${storedText(W)}`,
    `объём: ${storedText(Value)}`,
    `отправитель: ${sender}`,
    `получатель: ${receiver}`,
  ];
  return `Обновление статуса перевозки. № ${cargoNumber} - ${facts.join(', ')}.`;
}

/** The template as it would reach a customer. One that is switched off shows its title above the standard text. */
export function previewPushTemplate(template: Wording & Pick<PushTemplate, 'eventId'>): {
  title: string;
  body: string;
} {
  const { eventId, titleTemplate, enabled } = template;
  const cargoNumber = SAMPLE_CARGO_RECORD.Number;
  const isUsed = enabled && template.bodyTemplate.trim() !== '';
  const { title, body } = renderPushMessage(
    eventId,
    cargoNumber,
    SAMPLE_CARGO_RECORD,
    isUsed ? { [eventId]: template } : {},
  );
  if (isUsed) return { title, body };
  const values = buildPushTemplateValues(eventId, cargoNumber, SAMPLE_CARGO_RECORD);
  return { title: renderTemplate(titleTemplate, values).trim() || TITLE, body };
}
