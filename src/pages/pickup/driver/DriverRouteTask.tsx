/*
 * Turns the current stage of the route into the card the driver acts on. Sending waiting marks, a
 * completed route and a published one each return early; what remains is work at a stop, the
 * deposit, or the question whether a changed route was seen. Actions on the route carry its id and
 * version and go through the page's act function. Work that has begun stays mounted but hidden
 * behind that question, so that its state survives.
 */
import { Button } from '@mantine/core';
import { IconNavigation } from '@tabler/icons-react';
import { useRef } from 'react';
import { pluralForm } from '@/lib/format/plurals';
import type { PickupRoute } from '@/lib/pickup/records';
import { isPickupJobCollected } from '@/lib/pickup/statuses';
import { Card } from '@/ui/Card';
import { pickupMapRouteLink } from '../mapLinks';
import { sendingText } from '../outbox/outbox';
import { usePickupPage } from '../pickupContext';
import { allPickupStopsHandled } from '../routeRules';
import { DepositConfirmation } from './DepositConfirmation';
import { DriverStopWizard } from './DriverStopWizard';
import shared from './driver.module.css';
import type { DriverTask } from './driverTask';
import { UnloadPlace } from './StopNotes';

interface DriverRouteTaskProps {
  route: PickupRoute;
  task: DriverTask;
  /** Nothing about the route can be done now. */
  blocked: boolean;
}

/** What the route asks of its driver now. Staff who only look on see the stops, but none of the steps between them. */
export function DriverRouteTask({ route, task, blocked }: DriverRouteTaskProps) {
  const { account, act, busy, canOperate, stops, outbox, onStopInput, showError } = usePickupPage();
  // Tells the server which version the driver had on the screen when starting or acknowledging.
  const seen = { id: route.id, version: route.version };
  const { stage, stop, keptMarks } = task;
  // False beyond the early returns means that the route changed and has to be acknowledged first.
  const isAtWork = stage === 'on_stop' || stage === 'deposit';
  const hasBegun = useRef(false);
  // Once true it stays true while this component is mounted. If the question comes first, the stop
  // is not mounted behind it; if work had begun, it is only hidden and not thrown away.
  hasBegun.current ||= isAtWork;

  // Replaces everything else, the stop included, until the marks are sent. The button is locked by
  // busy alone, as blocked may hold because of the very marks it has to send.
  if (stage === 'sync') {
    return (
      <Card title="Отправьте сохранённые отметки">
        <p>
          {outbox.sending
            ? sendingText(outbox.sending)
            : `На устройстве ${keptMarks} отметок. Действия, зависящие от их результата, станут доступны после синхронизации.`}
        </p>
        <Button size="lg" disabled={busy} data-one-press onClick={() => void outbox.sync()}>
          Отправить отметки
        </Button>
      </Card>
    );
  }
  if (stage === 'completed') {
    return (
      <Card title="Маршрут завершён">
        <p>Спасибо. Все точки закрыты, данные сохранены.</p>
      </Card>
    );
  }
  if (stage === 'published') {
    // A viewer who cannot operate the route has nothing to start.
    if (!canOperate) return null;
    const count = `${stops.length} ${pluralForm(stops.length, 'точка', 'точки', 'точек')}`;
    return (
      <Card title="Маршрут готов">
        <p>{count}. Проверьте дату и нажмите старт — порядок остановок задан диспетчером.</p>
        <Button
          size="lg"
          disabled={blocked}
          data-one-press
          onClick={() => void act({ action: 'start', ...seen }, 'Приступил к выполнению', true)}
        >
          Маршрут проверен — начать
        </Button>
      </Card>
    );
  }
  // The acknowledge button tests busy and the waiting marks instead of blocked, since an
  // unacknowledged change itself sets blocked. The wizard is keyed by the stop id, so each stop
  // begins with its own state and nothing typed at one shows up at the next. Without a stop, the
  // deposit takes its place, for those who can operate the route.
  return (
    <>
      {!isAtWork && canOperate && (
        <Card title="Маршрут обновлён">
          <p>Диспетчер изменил состав или порядок. Подтвердите, что ознакомились — затем продолжите работу.</p>
          <Button
            size="lg"
            disabled={busy || keptMarks > 0}
            data-one-press
            onClick={() => void act({ action: 'acknowledge', ...seen }, 'Изменения просмотрены')}
          >
            Ознакомился с маршрутом
          </Button>
        </Card>
      )}
      {/* Behind the question it stays in the page: the driver may be in the middle of a number or a photo. */}
      {hasBegun.current && (
        <div hidden={!isAtWork}>
          {stop ? (
            <DriverStopWizard
              key={stop.id}
              login={account.login}
              job={stop}
              isArrivalKept={task.isArrivalKept}
              index={stops.indexOf(stop)}
              total={stops.length}
              busy={blocked}
              isSending={outbox.sending?.body.id === stop.id}
              act={act}
              onDraftChange={onStopInput}
              showError={showError}
            />
          ) : (
            canOperate && <Deposit route={route} blocked={blocked} />
          )}
        </div>
      )}
    </>
  );
}

/**
 * Joins the depot's address, the unloading place of each collected stop and the confirmation form.
 * Stops that were closed without cargo are left out of the unloading list.
 */
function Deposit({ route, blocked }: { route: PickupRoute; blocked: boolean }) {
  // Both busy and blocked are needed: busy locks the fields during an action, while blocked only
  // keeps the driver from confirming.
  const { act, call, busy, error, stops, onStopInput } = usePickupPage();
  // Without an address both the text and the navigation link are left out.
  const address = route.snapshot.depot?.data.address ?? '';
  // The form gets all stops and picks those without an order number itself. What act resolves to
  // decides whether it closes, and a rejected validation call appears as the message under that
  // number. Confirming also waits until no newer version of the route is known and all stops are
  // handled.
  return (
    <Card title="Сдача на склад">
      <p>Все заборы закрыты. Подтвердите передачу груза на склад QUARN.</p>
      {address && (
        <>
          <p>{address}</p>
          <Button
            component="a"
            variant="default"
            href={pickupMapRouteLink({ latitude: null, longitude: null, address })}
            target="_blank"
            rel="noopener noreferrer"
            leftSection={<IconNavigation size={20} />}
          >
            Навигация до склада
          </Button>
        </>
      )}
      {stops
        .filter(({ status }) => isPickupJobCollected(status))
        .map(({ id, data }) => (
          <UnloadPlace key={id} data={data} label={`${data.senderName} · место выгрузки`} />
        ))}
      {route.hasNewerVersion && (
        <p className={shared.warning}>
          Отметки на сервере. Сдача откроется, когда обновятся данные маршрута: проверьте связь и нажмите «Обновить» в
          шапке.
        </p>
      )}
      <DepositConfirmation
        startsOpen
        jobs={stops}
        busy={busy}
        disabled={blocked || route.hasNewerVersion === true || !allPickupStopsHandled(stops)}
        error={error}
        onConfirm={(zayavka_numbers) =>
          act(
            { action: 'deposit', id: route.id, version: route.version, zayavka_numbers },
            'Грузы сданы на склад',
            true,
          )
        }
        onDraftChange={onStopInput}
        validateOrder={({ id, version }, number) => call({ action: 'validate_pickup_order', id, version, number })}
      />
    </Card>
  );
}
