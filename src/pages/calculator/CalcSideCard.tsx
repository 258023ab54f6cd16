/*
 * Renders one end of the route, sender's or receiver's, from the shared calculator form. The
 * side's name selects the texts, the city and the part of the form to edit, so one component
 * serves both ends. Edits go back through changeSide, change or setForm, and the card holds no
 * form values itself. The pickup date belongs to the whole form and is asked for on the "from"
 * card.
 */
import { TextInput } from '@mantine/core';
import { directionCities } from '@/lib/calculator/transportModes';
import { dayFromToday } from '@/lib/dates/periods';
import { AddressSearchField } from '@/ui/address/AddressSearchField';
import { WarehouseNote } from '@/ui/address/WarehouseNote';
import { Card } from '@/ui/Card';
import { ModeSwitch } from '@/ui/forms/ModeSwitch';
import { RuPhoneInput } from '@/ui/forms/RuPhoneInput';
import styles from './CalcSideCard.module.css';
import { type SideMode, type SideName, withFreshAddress, withSideInCity } from './calcForm';
import { phoneFault, useFaultWhenLeft } from './fieldFaults';
import type { Calculator } from './useCalculator';

/**
 * Each pair is the mode stored in the form and its label. The Record type makes the compiler
 * demand texts for both sides.
 */
const TEXTS: Record<SideName, { title: string; modes: readonly (readonly [SideMode, string])[] }> = {
  from: {
    title: 'Отправить',
    modes: [
      ['point', 'Сдам на склад'],
      ['courier', 'Забрать по адресу'],
    ],
  },
  to: {
    title: 'Вручить',
    modes: [
      ['point', 'Заберу со склада'],
      ['courier', 'Доставить по адресу'],
    ],
  },
};

interface CalcSideCardProps {
  name: SideName;
  calculator: Calculator;
  /** Ask whom the courier meets. */
  withContact: boolean;
}

/** Where the cargo starts or ends: at the company's warehouse or at an address. */
export function CalcSideCard({ name, calculator, withContact }: CalcSideCardProps) {
  // changeSide takes just the fields that differ for the named side. setForm with a function is
  // used for a quick city, since withSideInCity works out a whole new form from the latest one.
  const { form, setForm, change, changeSide, address } = calculator;
  const { title, modes } = TEXTS[name];
  const side = form[name];
  // The city follows from the direction and is not stored with the side, so a change of direction
  // reaches both cards at once.
  const city = directionCities(form.direction)[name];
  // An empty phone counts as no fault here. The hook is called even when the phone field is not
  // shown, because React needs the same hooks in the same order on each render. The field receives
  // just a flag; its onBlur tells the hook that the field was left.
  const phoneCheck = useFaultWhenLeft(side.phone ? phoneFault(side.phone) : null);
  return (
    <Card title={title}>
      <ModeSwitch
        modes={modes}
        value={side.mode}
        onChoose={(mode) => {
          // A press on the mode already chosen is ignored; otherwise the side would go through
          // withFreshAddress again although nothing was switched.
          if (mode !== side.mode) changeSide(name, withFreshAddress(side, city, mode));
        }}
      />
      {side.mode === 'point' ? (
        <WarehouseNote city={city} />
      ) : (
        <AddressSearchField
          side={name}
          city={city}
          query={side.query}
          setQuery={(query) => changeSide(name, { query })}
          addr={side.addr}
          setAddr={(addr) => changeSide(name, { addr })}
          onQuickCity={(chosen) => setForm((old) => withSideInCity(old, name, chosen))}
          {...address}
        />
      )}
      {side.mode === 'courier' && withContact && (
        <div className={styles.pair}>
          <RuPhoneInput
            label="Телефон"
            value={side.phone}
            onChange={(phone) => changeSide(name, { phone })}
            // What is wrong with it stands beside the price.
            error={Boolean(phoneCheck.error)}
            onBlur={phoneCheck.onBlur}
          />
          <TextInput
            label="ФИО контактного лица"
            autoComplete="name"
            value={side.fullName}
            onChange={(event) => changeSide(name, { fullName: event.currentTarget.value })}
          />
        </div>
      )}
      {name === 'from' && (
        <div className={styles.pair}>
          <TextInput
            type="date"
            label="Дата забора"
            min={dayFromToday(0)}
            value={form.dataZabora}
            onChange={(event) => change({ dataZabora: event.currentTarget.value })}
          />
        </div>
      )}
    </Card>
  );
}
