/*
 * Holds the draft of one driver or vehicle and turns it into a single save command. Name and
 * availability have their own state, while all other texts share one record that the fields change
 * key by key. The part of the form that depends on the kind gets this record and the change
 * function; common fields stand around it. On saving, the draft goes to the given call, with a
 * vehicle's capacities brought into plain form first. The dialog receives both the save and the
 * done callback.
 */
import { useState } from 'react';
import { randomUuid } from '@/lib/browser/randomId';
import type { CityKey } from '@/lib/calculator/transportModes';
import type { PickupResource } from '@/lib/pickup/records';
import { EditorDialog } from '../editor/EditorDialog';
import { FieldRow, LabeledCheckbox, LabeledInput, LabeledSelect, LabeledTextArea } from '../editor/fields';
import type { PickupCall } from '../pickupClient';
import { VehicleSpecsFields, withPlainCapacities } from './vehicleSpecs';

interface ResourceEditorProps {
  kind: 'driver' | 'vehicle';
  /** The entry to change; without it a new one. */
  resource?: PickupResource;
  city: CityKey;
  call: PickupCall;
  /** The entry was saved, or the form given up. */
  done: () => void;
}

/** Every text of an entry, those that no form knows included. */
type ResourceData = Readonly<Record<string, string | undefined>>;

/**
 * A new entry starts with these keys and sends them even if nobody fills them in. An existing
 * entry is not completed from here, which is why some fields below have fallbacks of their own.
 */
const BLANK_DATA: Record<ResourceEditorProps['kind'], ResourceData> = {
  driver: { type: 'own', login: '', phone: '', phoneExtra: '', carrier: '', note: '' },
  vehicle: {
    type: 'own',
    plate: '',
    model: '',
    bodyType: '',
    dimensions: '',
    loading: '',
    permits: '',
    capacityKg: '',
    capacityM3: '',
    pallets: '',
    lift: 'Нет',
    note: '',
  },
};

const OWNERSHIPS = [
  { id: 'own', name: 'Собственный' },
  { id: 'hired', name: 'Наёмный' },
];

/** The form of a driver or a vehicle of the city. */
export function ResourceEditor({ kind, resource, city, call, done }: ResourceEditorProps) {
  const isDriver = kind === 'driver';
  const [name, setName] = useState(resource?.name ?? '');
  const [active, setActive] = useState(resource?.active ?? true);
  // The draft is a copy made once, at the first render. It takes in keys that no field shows, so
  // they return with the save; a resource prop that changes later does not reach a form already
  // open.
  const [data, setData] = useState<ResourceData>(() => ({ ...(resource?.data ?? BLANK_DATA[kind]) }));
  // Works from the latest draft and not from the one of this render, so two changes in quick
  // succession both survive, and the other keys stay.
  const change = (field: string, text: string) => setData((old) => ({ ...old, [field]: text }));
  // Both candidates are defined outside this component. A component created here would be a new
  // type at each render, and its inputs would be mounted again and lose focus at every keystroke.
  const Fields = isDriver ? DriverFields : VehicleFields;

  const save = () => {
    // For a new entry this is undefined, and spreading it adds neither id nor version to the
    // command. For an existing one the version is that of the record with which the form was
    // given.
    const entry = resource && { id: resource.id, version: resource.version };
    // Only vehicles go through this step, since it always writes both capacity keys and would add
    // them to a driver.
    const stored = isDriver ? data : withPlainCapacities(data);
    // Each attempt gets a fresh request id, also one repeated after a failed save.
    return call({ action: 'save_resource', requestId: randomUuid(), ...entry, kind, city, name, active, data: stored });
  };
  const title = `${resource ? 'Изменить' : 'Добавить'}: ${isDriver ? 'Водитель' : 'Автомобиль'}`;
  return (
    <EditorDialog title={title} onClose={done} onSave={save}>
      <FieldRow>
        <LabeledInput label={isDriver ? 'ФИО' : 'Название'} required autoFocus value={name} onChange={setName} />
        <LabeledSelect
          label="Принадлежность"
          options={OWNERSHIPS}
          value={data.type ?? 'own'}
          onChange={(type) => change('type', type)}
        />
      </FieldRow>
      <Fields data={data} change={change} />
      <LabeledTextArea
        label="Примечания / ограничения / доступность"
        value={data.note ?? ''}
        onChange={(note) => change('note', note)}
      />
      <LabeledCheckbox label="Доступен для назначения" checked={active} onChange={setActive} />
    </EditorDialog>
  );
}

interface FieldsProps {
  data: ResourceData;
  change: (field: string, text: string) => void;
}

/**
 * The login is trimmed and put into lower case at every change, not on saving, so the field shows
 * exactly what will be sent. Phones and carrier are kept as typed.
 */
function DriverFields({ data, change }: FieldsProps) {
  return (
    <>
      <LabeledInput
        label="Логин (email) в приложении"
        required
        inputMode="email"
        autoCapitalize="none"
        placeholder="name@company.ru"
        inputWrapperOrder={['label', 'input', 'description']}
        description="Пользователь должен быть в CMS → Справочник пользователей с активным бейджем «Водитель»."
        value={data.login}
        onChange={(login) => change('login', login.trim().toLowerCase())}
      />
      <FieldRow>
        <LabeledInput
          label="Основной телефон"
          type="tel"
          required
          value={data.phone}
          onChange={(phone) => change('phone', phone)}
        />
        <LabeledInput
          label="Дополнительный телефон"
          type="tel"
          value={data.phoneExtra}
          onChange={(phone) => change('phoneExtra', phone)}
        />
      </FieldRow>
      <LabeledInput label="Перевозчик" value={data.carrier} onChange={(carrier) => change('carrier', carrier)} />
    </>
  );
}

/**
 * The displayed word is also the stored value: rewording an answer here would leave entries saved
 * before without a matching option.
 */
const LIFTS = ['Нет', 'Да'].map((answer) => ({ id: answer, name: answer }));

/**
 * The names of the specs serve directly as keys of the draft, so the change function can be passed
 * on as it is. The fallback for the lift is for display only: an entry without that key is saved
 * without it until somebody chooses.
 */
function VehicleFields({ data, change }: FieldsProps) {
  return (
    <FieldRow>
      <LabeledInput label="Госномер" required value={data.plate} onChange={(plate) => change('plate', plate)} />
      <VehicleSpecsFields data={data} onChange={change} />
      <LabeledSelect
        label="Гидроборт"
        options={LIFTS}
        value={data.lift ?? 'Нет'}
        onChange={(lift) => change('lift', lift)}
      />
    </FieldRow>
  );
}
