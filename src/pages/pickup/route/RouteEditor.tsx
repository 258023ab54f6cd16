/*
 * Edits the basic data of a route, either an existing one or a new one, and sends it as a single
 * `save_route` command. The fields start from the route or from defaults and live in one state
 * object until the form is saved or closed. The dialog calls `save`, which first makes sure of the
 * day for a new route. Only active drivers and vehicles are offered.
 */
import { useState } from 'react';
import { randomUuid } from '@/lib/browser/randomId';
import { type CityKey, cityLocative } from '@/lib/calculator/transportModes';
import type { PickupResource, PickupRoute } from '@/lib/pickup/records';
import { EditorDialog } from '../editor/EditorDialog';
import { FieldHint, FieldRow, LabeledInput, LabeledSelect } from '../editor/fields';
import { requireMeantDay } from '../editor/saveQuestions';
import type { PickupCall } from '../pickupClient';

interface RouteEditorProps {
  /** The route to change; without it a new one. */
  route?: PickupRoute;
  city: CityKey;
  /**
   * City and date go into the command from these props for an existing route too, not from the
   * route itself.
   */
  date: string;
  resources: readonly PickupResource[];
  call: PickupCall;
  /** The route was saved, or the form given up. */
  done: () => void;
}

/**
 * The ids are the values sent as `start_mode`, and `address` also decides whether the address
 * input is shown.
 */
const START_MODES = [
  { id: 'depot', name: 'Склад QUARN' },
  { id: 'address', name: 'Другой адрес' },
];

/** The form of a day's route: who drives what, from when and where. Its stops are chosen on the page. */
export function RouteEditor({ route, city, date, resources, call, done }: RouteEditorProps) {
  const start = route?.snapshot.start;
  // Read on the first render only: a route that changes while the form is open does not overwrite
  // what was typed. A new route starts at 08:00 from the depot.
  const [fields, setFields] = useState({
    name: route?.name ?? '',
    start_time: route?.start_time ?? '08:00',
    start_mode: start?.mode ?? 'depot',
    start_address: start?.address ?? '',
    driver_id: route?.driver_id ?? '',
    vehicle_id: route?.vehicle_id ?? '',
  });
  // Builds on the previous state, so two changes made before the next render do not undo each
  // other.
  const setter = (field: keyof typeof fields) => (text: string) => setFields((old) => ({ ...old, [field]: text }));

  // A route may still name a driver or vehicle that is now inactive. Its id stays in `fields`, yet
  // no option matches it, so the user has to choose again.
  const available = resources.filter(({ active }) => active);
  const drivers = available.filter(({ kind }) => kind === 'driver');
  // Filters and maps in one step, which lets TypeScript know that `data.plate` exists. A result
  // reads "ГАЗель · К001КК 39".
  const vehicles = available.flatMap((resource) =>
    resource.kind === 'vehicle' ? { id: resource.id, name: `${resource.name} · ${resource.data.plate}` } : [],
  );
  const save = async () => {
    // Refusing the question ends the save here, before the command is built. An existing route is
    // saved without being asked about.
    if (!route) requireMeantDay(date, city);
    // Undefined for a new route, and spreading that adds neither id nor version. For an existing
    // one, the version is the one the form was opened with or last given.
    const seen = route && { id: route.id, version: route.version };
    // Each press of save gets a request id of its own. All fields are sent, so an address typed
    // earlier goes along even when the start is the depot.
    return call({ action: 'save_route', requestId: randomUuid(), ...seen, city, date, ...fields });
  };

  return (
    <EditorDialog title={route ? 'Изменить маршрут' : 'Новый маршрут'} onClose={done} onSave={save}>
      <LabeledInput label="Название маршрута" required autoFocus value={fields.name} onChange={setter('name')} />
      <FieldRow>
        <LabeledInput
          label="Время старта"
          type="time"
          required
          value={fields.start_time}
          onChange={setter('start_time')}
        />
        <LabeledSelect
          label="Место старта"
          required
          options={START_MODES}
          value={fields.start_mode}
          onChange={setter('start_mode')}
        />
      </FieldRow>
      {fields.start_mode === 'address' && (
        <LabeledInput
          label="Адрес старта"
          required
          placeholder="Город, улица, дом — например, стоянка автомобиля"
          value={fields.start_address}
          onChange={setter('start_address')}
        />
      )}
      <FieldRow>
        <LabeledSelect
          label="Водитель"
          required
          options={drivers}
          value={fields.driver_id}
          onChange={setter('driver_id')}
        />
        <LabeledSelect
          label="Автомобиль"
          required
          options={vehicles}
          value={fields.vehicle_id}
          onChange={setter('vehicle_id')}
        />
      </FieldRow>
      <FieldHint>
        Конечная точка маршрута — склад QUARN в {cityLocative(city)} (подставляется автоматически). Если водителей или
        машин нет в списке — добавьте их во вкладках «Водители» и «Автомобили».
      </FieldHint>
    </EditorDialog>
  );
}
