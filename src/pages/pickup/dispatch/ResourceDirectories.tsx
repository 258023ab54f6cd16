/*
 * Shows the drivers and vehicles kept for the page's city, taken from the snapshot of the page
 * context, which the components here read for themselves. The page's tab decides the view: with
 * neither kind chosen there are two buttons with counts, otherwise a searchable list of that one
 * kind. Each card joins its entry with the page's routes to tell how busy it is, and a click on a
 * trip leads over to the routes tab. The search text is the one piece of state held here; editing
 * and deleting are passed on to the page.
 */
import { Button, TextInput } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import { useState } from 'react';
import { cityLabel } from '@/lib/calculator/transportModes';
import type { DriverResource, PickupRoute, VehicleResource } from '@/lib/pickup/records';
import { comparableText } from '@/lib/wire/searchText';
import { PickupRouteStatusBadge } from '@/ui/pickup/PickupRouteStatusBadge';
import { DeleteResourceButton } from '../deleteButtons';
import { FieldHint } from '../editor/fields';
import { usePickupPage } from '../pickupContext';
import { showChosenRoute } from '../route/showChosenRoute';
import styles from './ResourceDirectories.module.css';

/** The city's drivers and vehicles: first the choice of the two, then a list. */
export function ResourceDirectories() {
  const { tab, city, snapshot, openTab } = usePickupPage();
  // The key gives each kind a list of its own. Without it React would keep the same component when
  // the tab changes from drivers to vehicles, and the old search text would go on filtering the
  // new list.
  if (tab === 'driver' || tab === 'vehicle') return <ResourceList key={tab} kind={tab} />;
  // Inactive entries count too, just as the list shows them, so the number agrees with an
  // unfiltered list.
  const count = (kind: string) => snapshot.resources.filter((resource) => resource.kind === kind).length;
  return (
    <section className={styles.choice} aria-labelledby="directories">
      <h2 id="directories">Справочники</h2>
      <FieldHint>
        Водители и автомобили города {cityLabel(city)}. Данные используются при назначении маршрутов.
      </FieldHint>
      <div>
        <button type="button" onClick={() => openTab('driver')}>
          <b>Водители</b>
          {count('driver')} записей · ФИО, телефоны, доступность
        </button>
        <button type="button" onClick={() => openTab('vehicle')}>
          <b>Автомобили</b>
          {count('vehicle')} записей · Госномер, тип, вместимость
        </button>
      </div>
    </section>
  );
}

type Resource = DriverResource | VehicleResource;

/**
 * Name and data values are joined into one text, so the search also reaches what the card does not
 * show, such as a note or the stored code "hired". Both sides pass through comparableText and are
 * therefore compared in the same form.
 */
function matches({ name, data }: Resource, search: string): boolean {
  return comparableText([name, ...Object.values(data)].join(' ')).includes(comparableText(search.trim()));
}

function ResourceList({ kind }: { kind: Resource['kind'] }) {
  const { city, snapshot, openTab, openEditor } = usePickupPage();
  const [search, setSearch] = useState('');
  // The filter makes a new array, so sorting in place leaves the shared snapshot alone. Active
  // entries come first: for an inactive one and an active other, 1 - 0 is positive and the other
  // moves ahead. Within each group the order of the snapshot stays.
  const entries = snapshot.resources
    .filter((resource): resource is Resource => resource.kind === kind)
    .sort((one, other) => Number(other.active) - Number(one.active));
  // Kept apart from the entries, so that an empty directory and a search without a match get
  // different messages.
  const found = entries.filter((resource) => matches(resource, search));
  return (
    <section className={styles.directory} aria-labelledby="directory">
      <div className={styles.head}>
        <h2 id="directory">Справочник: {kind === 'driver' ? 'водители' : 'автомобили'}</h2>
        <Button leftSection={<IconPlus size={18} />} onClick={() => openEditor({ kind })}>
          Добавить
        </Button>
      </div>
      <Button variant="transparent" px={0} className={styles.back} onClick={() => openTab('directories')}>
        ← Все справочники
      </Button>
      <TextInput
        type="search"
        label="Поиск в справочнике"
        placeholder="ФИО, телефон или госномер"
        value={search}
        onChange={(event) => setSearch(event.currentTarget.value)}
      />
      {entries.length === 0 && <p>Добавьте первую запись для города {cityLabel(city)}.</p>}
      {entries.length > 0 && found.length === 0 && <p>Ничего не найдено.</p>}
      <ul>
        {found.map((resource) => (
          <ResourceCard key={resource.id} resource={resource} />
        ))}
      </ul>
    </section>
  );
}

/**
 * An inactive entry loses its delete button but can still be edited, which is the way to make it
 * available again. The day is turned round for display: "2026-03-20" becomes "20.03.2026".
 */
function ResourceCard({ resource }: { resource: Resource }) {
  const { busy, act, date, routes, openEditor } = usePickupPage();
  const { kind, name, data, active } = resource;
  const [first, second] = kind === 'driver' ? [resource.data.phone, resource.data.login] : vehicleTexts(resource);
  // A route names its driver and its vehicle in separate fields, so the kind of the entry decides
  // which one is compared with its id.
  const trips = routes.filter((route) => (kind === 'driver' ? route.driver_id : route.vehicle_id) === resource.id);
  return (
    <li className={styles.card}>
      <h3>{name}</h3>
      <p>
        {active ? 'Доступен' : 'Недоступен'} для назначения · {data.type === 'hired' ? 'Наёмный' : 'Собственный'}
      </p>
      <p>{first}</p>
      <p>{second}</p>
      <div className={styles.trips}>
        <b>Рейсы на {date.split('-').reverse().join('.')}</b>
        <p>{workload(trips)}</p>
        {trips.map((route) => (
          <TripLink key={route.id} route={route} />
        ))}
      </div>
      <div className={styles.actions}>
        <Button variant="default" onClick={() => openEditor({ kind, resource })}>
          Изменить
        </Button>
        {active && <DeleteResourceButton resource={resource} busy={busy} act={act} />}
      </div>
    </li>
  );
}

/**
 * The check for a plate tells a vehicle's data from a driver's for the type checker as well.
 * Without a plate the list is empty, and both lines of the card stay blank.
 */
const vehicleTexts = ({ data }: Resource) => ('plate' in data ? [data.plate, data.model] : []);

/**
 * A started trip outweighs planned ones: with one started and one draft the answer is "В рейсе".
 * Trips in any other status count as no active ones, though the card still lists them below.
 */
function workload(trips: readonly PickupRoute[]): string {
  if (trips.some(({ status }) => status === 'started')) return 'В рейсе';
  const isPlanned = trips.some(({ status }) => status === 'draft' || status === 'published');
  return isPlanned ? 'Есть запланированные рейсы' : 'Нет активных рейсов на эту дату';
}

function TripLink({ route }: { route: PickupRoute }) {
  const { selectRoute, openTab } = usePickupPage();
  return (
    <button
      type="button"
      className={styles.trip}
      onClick={() => {
        selectRoute(route.id);
        openTab('routes');
        showChosenRoute();
      }}
    >
      {route.start_time} · {route.name} · <PickupRouteStatusBadge status={route.status} />
    </button>
  );
}
