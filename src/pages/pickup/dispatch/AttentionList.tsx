/*
 * Lists the events that wait for a dispatcher and offers the actions that fit each. An 'ack' item
 * is about a route, which can be opened and its driver called. The other kinds are about a job:
 * its contacts can be called and the job opened, and a 'problem' also gets a repeat pickup and a
 * form for the decision. Nothing is worked out or kept here; items arrive ready, and presses go to
 * the parent's callbacks.
 */
import { Button } from '@mantine/core';
import type { ReactNode } from 'react';
import type { PickupContact, PickupJob, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobPending } from '@/lib/pickup/statuses';
import { CallLink } from '@/ui/CallLink';
import { FieldHint } from '../editor/fields';
import { useFocusKeptWithin } from '../useFocusKeptWithin';
import styles from './AttentionList.module.css';
import type { AttentionItem } from './attention';

interface AttentionListProps {
  /**
   * Shown in the order given. Each `id` is a React key and has to be unique in the list.
   */
  items: readonly AttentionItem[];
  onJob: (job: PickupJob) => void;
  onRoute: (route: PickupRoute) => void;
  /** Plans the pickup once more, for the cargo that stayed. */
  onRepeat: (job: PickupJob) => void;
  /**
   * A function, so the list needs to know nothing of how a decision is sent; it is called for
   * problems alone.
   */
  renderResolution: (job: PickupJob) => ReactNode;
}

/** What needs a decision now, with whom to call. */
export function AttentionList({ items, ...actions }: AttentionListProps) {
  // The heading's tabIndex of -1 lets a script focus it without making it a tab stop; it is the
  // element that the selector given to the hook names.
  return (
    <section className={styles.list} aria-labelledby="attention" {...useFocusKeptWithin('h2')}>
      <h2 id="attention" tabIndex={-1}>
        Требуют внимания · {items.length}
      </h2>
      <FieldHint>Проблемы, окна забора и подтверждения маршрутов. Время в пути не рассчитывается.</FieldHint>
      {items.length === 0 && <p>Сейчас нет событий, требующих внимания.</p>}
      {items.map((item) => (
        <article key={item.id} className={styles.item} data-tone={item.tone}>
          <h3>{item.title}</h3>
          <p>{item.detail}</p>
          {item.kind === 'ack' ? (
            <RouteActions route={item.route} onRoute={actions.onRoute} />
          ) : (
            <JobActions job={item.job} isProblem={item.kind === 'problem'} {...actions} />
          )}
        </article>
      ))}
    </section>
  );
}

function RouteActions({ route, onRoute }: { route: PickupRoute; onRoute: AttentionListProps['onRoute'] }) {
  // A route may have no driver, and a driver no phone; either way the call link is left out and
  // the route can still be opened.
  const phone = route.snapshot.driver?.data.phone;
  return (
    <div className={styles.actions}>
      <Button variant="default" onClick={() => onRoute(route)}>
        Открыть маршрут
      </Button>
      {phone && <CallLink phone={phone}>Позвонить водителю</CallLink>}
    </div>
  );
}

interface JobActionsProps extends Omit<AttentionListProps, 'items' | 'onRoute'> {
  job: PickupJob;
  isProblem: boolean;
}

/**
 * The button's wording must agree with what the parent does in `onJob`: both test for a pending
 * status, to edit such a job and to open the route of any other.
 */
function JobActions({ job, isProblem, onJob, onRepeat, renderResolution }: JobActionsProps) {
  const { senderName, address, contacts } = job.data;
  // Contacts without a phone get no link. The key joins phone and extension, because two people
  // may share one number and differ in the extension.
  return (
    <>
      <p>
        <b>{senderName}</b>
        <br />
        {address}
      </p>
      <div className={styles.actions}>
        {contacts
          .filter(({ phone }) => phone)
          .map((contact) => (
            <CallLink key={`${contact.phone} ${contact.extension}`} phone={contact.phone}>
              {callText(contact)}
            </CallLink>
          ))}
        <Button variant="default" onClick={() => onJob(job)}>
          {isPickupJobPending(job.status) ? 'Изменить дату / данные' : 'Открыть маршрут'}
        </Button>
        {isProblem && (
          <Button variant="default" onClick={() => onRepeat(job)}>
            Создать повторный забор
          </Button>
        )}
      </div>
      {isProblem && (
        <>
          <FieldHint>
            Проверьте новую дату и количество оставшихся мест. Решение по текущей точке фиксируется отдельно.
          </FieldHint>
          {renderResolution(job)}
        </>
      )}
    </>
  );
}

function callText({ name, phone, extension }: PickupContact): string {
  // The link is given the phone alone, so the extension has to be readable here. No name, phone
  // 100 and extension 12 give «Позвонить: 100 · доб. 12».
  return `Позвонить: ${name || phone}${extension ? ` · доб. ${extension}` : ''}`;
}
