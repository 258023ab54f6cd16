/*
 * Shows a pickup job in full: the status timeline, the main facts, and folded parts for the
 * unloading place and the conditions on site. The job comes in through the props and is passed
 * down to the parts. Only the order number can be edited here, and only by dispatchers, through
 * act. Links to the order and the shipment are built in one hook, which leaves a link out when the
 * target list would not show the row and sends the jump through the guard for unsaved changes.
 */
import type { ReactNode } from 'react';
import { getDateInfo } from '@/lib/dates/format';
import { safeExternalUrl } from '@/lib/download/storedFile';
import { jobWindowText, pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupJobData } from '@/lib/pickup/records';
import { siteInstructionsDisplayText } from '@/lib/pickup/siteInstructions';
import { useListContext } from '@/lib/shell/listContext';
import { useAppNavigation } from '@/lib/shell/useAppNavigation';
import { CallLink } from '@/ui/CallLink';
import { CargoNumberLink, OrderLink } from '@/ui/cargo/links';
import { DetailField, DetailFields } from '@/ui/DetailField';
import { PickupJobStatusBadge } from '../badges';
import { useGuardedNavigation } from '../editor/unsavedChanges';
import { FoldedPart } from '../FoldedPart';
import { pickupMapRouteLink } from '../mapLinks';
import type { PickupCall } from '../pickupClient';
import type { PickupAct } from '../pickupContext';
import { JobStatusTimeline } from './JobStatusTimeline';
import { OrderNumberEditor } from './OrderNumberEditor';
import styles from './PickupJobCard.module.css';
import { volumeText, weightText } from './PickupJobSummary';

interface PickupJobCardProps {
  job: PickupJob;
  call: PickupCall;
  /** Dispatchers may change the order number. */
  dispatcher: boolean;
  /**
   * Reaches the stylesheet as data-compact. React writes the attribute for false as well, so a
   * style has to match the value "true" and not the mere presence.
   */
  compact?: boolean;
  busy: boolean;
  act: PickupAct;
}

const NO_DATA = 'Нет данных';

/** Everything that is known about a pickup. */
export function PickupJobCard({ compact = false, ...props }: PickupJobCardProps) {
  const { job, call } = props;
  const { data } = job;
  return (
    <div className={styles.card} data-compact={compact}>
      <JobStatusTimeline id={job.id} version={job.version} call={call} photoCount={job.photo_count ?? 0} />
      <section className={styles.overview} aria-label="Основное о заборе">
        <PickupJobStatusBadge status={job.status} />
        <h3>{data.senderName}</h3>
        <p>{data.address}</p>
        <JobFacts {...props} />
        {data.defaultPlaceAddress && (
          <FoldedPart title="Место выгрузки">
            <p>{data.defaultPlaceAddress}</p>
          </FoldedPart>
        )}
      </section>
      <FoldedPart title="Контакты и условия забора">
        <JobConditions job={job} />
      </FoldedPart>
    </div>
  );
}

function JobFacts({ job, dispatcher, busy, act }: Omit<PickupJobCardProps, 'call'>) {
  const { data } = job;
  // Either way may be undefined. It is passed on as it is, and the number then stands as plain
  // text.
  const { openOrder, openCargo } = useWaysOut(data);
  // Serves the reading branch only, where a blank number gives way to the no-data text. The
  // dispatcher's editor takes the whole job and is shown for a blank number too, since that is
  // where one is entered.
  const order = data.zayavkaNumber.trim();
  // The linked transport number wins over the one typed into the job. With no linked number and a
  // typed '  ', the trim leaves an empty text and the field says there is no data.
  const transport = job.linked_transport_number || data.cargoNumber.trim();
  // The planned amounts come from the job's data, the actual count from the job itself. That count
  // is compared with null below, so an actual 0 is shown as 0 and not as a dash.
  const plan = `План: ${pickupJobPlaceCount(data)} мест · ${weightText(data.weightKg)} · ${volumeText(data.volumeM3)}`;
  return (
    <DetailFields>
      <DetailField label="Окно забора" value={jobWindowText(job)} />
      <DetailField
        label="Груз"
        value={
          <>
            {plan}
            <br />
            Факт: {job.actual_places === null ? '—' : `${job.actual_places} мест`}
          </>
        }
      />
      <DetailField label="Заказчик" value={data.customerName || '—'} />
      <DetailField
        label="Номер заявки"
        value={
          dispatcher ? (
            <OrderNumberEditor job={job} busy={busy} act={act} onOpen={openOrder} />
          ) : order ? (
            <OrderLink number={order} onOpen={openOrder} />
          ) : (
            NO_DATA
          )
        }
      />
      <DetailField
        label="Номер перевозки"
        value={transport ? <CargoNumberLink number={transport} onOpen={openCargo} /> : NO_DATA}
      />
    </DetailFields>
  );
}

/** The ways to the job's order and shipment, absent where the list at their end would not show them to the user. */
function useWaysOut({ customerInn, senderInn }: PickupJobData) {
  const { openOrderByNumber, openCargoFromDocuments } = useAppNavigation();
  const { useServiceRequest, activeInn } = useListContext();
  const guarded = useGuardedNavigation();
  // Gives a function that opens a number, or undefined for no link. With customer '1', sender '2'
  // and active company '2', the shipment is a link and the order is not. If no active company is
  // set, or the job names none of the companies asked about, there is nothing to compare and the
  // link stays.
  const wayTo = (open: ((number: string) => void) | undefined, ...companies: readonly string[]) => {
    // The lists hold the rows of the active company, in service mode those of all.
    const isListed = useServiceRequest || !activeInn || !companies.some(Boolean) || companies.includes(activeInn);
    // The jump is handed to the guard as a callback. Calling open directly would leave the card
    // without regard to a number still being typed in it.
    return open && isListed ? (number: string) => guarded(() => open(number)) : undefined;
  };
  // An order is looked for under its customer alone, a shipment under the customer or the sender.
  return {
    openOrder: wayTo(openOrderByNumber, customerInn),
    openCargo: wayTo(openCargoFromDocuments, customerInn, senderInn),
  };
}

/**
 * Empty parts drop out one by one: a contact without a name is headed 'Контакт', and a document
 * '12' without a date reads '№ 12 — дата не указана'. The resolution is tested before its prefix
 * is added, because Paragraph would otherwise see 'Решение: ' as text and show it alone.
 */
function JobConditions({ job }: { job: PickupJob }) {
  const { data } = job;
  // The stored instructions can carry a '#pk-inst:' marker, as the editor sends them, so the raw
  // field is not what is shown here.
  const instructions = siteInstructionsDisplayText(data.instructions);
  return (
    <>
      <p className={styles.links}>
        <a href={pickupMapRouteLink(data)} target="_blank" rel="noreferrer">
          Навигация ↗
        </a>
        <DirectionsLink directionsUrl={data.directionsUrl} />
      </p>
      {instructions && <p className={styles.text}>{instructions}</p>}
      <p>
        Склад отправителя: {data.warehouseHours || 'График не указан'} · Погрузка: {data.serviceMinutes ?? '—'} мин.
      </p>
      {data.contacts.map(({ name, purpose, phone, extension }) => (
        <p key={`${name} ${phone} ${extension}`}>
          <b>{name || 'Контакт'}</b>
          {purpose && ` · ${purpose}`}
          {phone && ' · '}
          {phone && <CallLink phone={phone} />}
          {extension && ` доб. ${extension}`}
        </p>
      ))}
      {data.documents.length > 0 && (
        <div>
          <p>Получить по документам:</p>
          {data.documents.map(({ number, date }) => (
            <p
              key={`${number} ${date}`}
            >{`№ ${number}${date ? ` от ${getDateInfo(date).text}` : ' — дата не указана'}`}</p>
          ))}
        </div>
      )}
      <Paragraph>{data.requirements}</Paragraph>
      <Paragraph>{data.note}</Paragraph>
      <Paragraph title="Комментарий">{job.note}</Paragraph>
      <Paragraph>{job.resolution.trim() && `Решение: ${job.resolution}`}</Paragraph>
    </>
  );
}

/** The field is free text: only an address of the web becomes a link. */
export function DirectionsLink({ directionsUrl }: { directionsUrl: string }) {
  const url = safeExternalUrl(directionsUrl);
  // A description such as 'через двор' has no address to open but still helps the driver, so it
  // stays as text. A blank field shows nothing.
  if (!url) return directionsUrl.trim() ? <span>Схема проезда: {directionsUrl}</span> : null;
  return (
    <a href={url} target="_blank" rel="noreferrer">
      Схема проезда ↗
    </a>
  );
}

/** What people wrote, with its lines; nothing for a blank text. */
function Paragraph({ title, children }: { title?: string; children: string }): ReactNode {
  if (!children.trim()) return null;
  return (
    <div>
      {title && <h4>{title}</h4>}
      <p className={styles.text}>{children}</p>
    </div>
  );
}
