/*
 * Draws the fields of the claim form without keeping their values. Fields show what is in
 * state.form and report edits through state.change as partial updates, while the accepted goods
 * have a state of their own in goods. The claim type and the chosen signs decide which parts
 * appear. Some parts carry a mark with their field name, by which the editor dialog finds the
 * input to focus after a refused save.
 */
import { Textarea, TextInput } from '@mantine/core';
import { type ReactNode, useId } from 'react';
import {
  CLAIM_MANIPULATION_SIGNS,
  CLAIM_MAX_PHOTOS,
  CLAIM_PACKAGING_TYPES,
  CLAIM_TYPE_LABELS,
  CLAIM_TYPES,
} from '@/lib/claims/claimModel';
import { NumberField } from '@/ui/forms/NumberField';
import { RuPhoneInput } from '@/ui/forms/RuPhoneInput';
import { SwitchRow } from '@/ui/forms/SwitchRow';
import { AcceptedGoods } from './AcceptedGoods';
import { CargoNumberField } from './CargoNumberField';
import styles from './ClaimFormFields.module.css';
import type { ClaimForm } from './claimForm';
import { FieldGroup } from './FieldGroup';
import { FilesField } from './FilesField';
import type { CargoGoods } from './useCargoGoods';
import type { ClaimFormState } from './useClaimForm';

/**
 * The dialog creates both state and goods, because it needs them itself for saving and for
 * guarding against an accidental close. Making either of them here would cut the fields off from
 * what is saved.
 */
interface ClaimFormFieldsProps {
  state: ClaimFormState;
  goods: CargoGoods;
  claimCargoOptions: readonly string[];
}

/** What a claim consists of, in the order in which people tell it. */
export function ClaimFormFields({ state, goods, claimCargoOptions }: ClaimFormFieldsProps) {
  // The messages for an empty cargo number and an empty description wait for checked, so a form
  // just opened shows neither. After that they are worked out on each render and go away as soon
  // as something is typed. Spaces alone count as empty.
  const { form, change, checked } = state;
  // Signs, their photos and packaging are asked about for damaged cargo alone. Choosing another
  // type hides these parts, but the handler itself passes on nothing except claimType.
  const isDamage = form.claimType === 'cargo_damage';
  // The photo field for signs appears once at least one sign is switched on. Those photos share
  // one limit with the ordinary ones: if the maximum is 10 and 3 photos of signs are there, the
  // ordinary field gets 7 as its most.
  return (
    <div className={styles.form}>
      <Field of="cargoNumber">
        <CargoNumberField
          autoFocus
          value={form.cargoNumber}
          options={claimCargoOptions}
          error={checked && !form.cargoNumber.trim() && 'Укажите номер перевозки'}
          onType={(cargoNumber) => change({ cargoNumber })}
          onChoose={(cargoNumber) => {
            // Typing a number takes this step alone, through onType. The lookup below is for a
            // number chosen from the list, which is complete, while a typed one may still be half
            // written.
            change({ cargoNumber });
            // The number is passed along because state.form in this render still holds the
            // previous one.
            goods.lookUp(cargoNumber);
          }}
        />
      </Field>
      <FieldGroup title="Тип претензии">
        <ClaimTypeChoice value={form.claimType} onChange={(claimType) => change({ claimType })} />
      </FieldGroup>
      <Field of="amount">
        <NumberField
          label="Сумма требования, ₽"
          placeholder="Введите сумму в рублях"
          fault="Некорректная сумма требования"
          value={form.amount}
          onChange={(amount) => change({ amount })}
        />
      </Field>
      <FieldGroup title="Укажите номера мест">
        <AcceptedGoods goods={goods} />
      </FieldGroup>
      {isDamage && (
        <>
          <FieldGroup title="Наличие манипуляционных знаков">
            <Switches
              options={CLAIM_MANIPULATION_SIGNS}
              chosen={form.manipulationSigns}
              onChange={(manipulationSigns) => change({ manipulationSigns })}
            />
          </FieldGroup>
          {form.manipulationSigns.length > 0 && (
            <FilesField
              title="Фото манипуляционных знаков"
              kind="photos"
              camera
              files={form.signPhotos}
              onChange={(signPhotos) => change({ signPhotos })}
            />
          )}
          <FieldGroup title="Упаковка">
            <Switches
              options={CLAIM_PACKAGING_TYPES}
              chosen={form.packagingTypes}
              onChange={(packagingTypes) => change({ packagingTypes })}
            />
          </FieldGroup>
        </>
      )}
      <Field of="description">
        <Textarea
          label="Описание"
          placeholder="Опишите суть претензии, расчет суммы и обстоятельства"
          autosize
          minRows={4}
          maxRows={12}
          value={form.description}
          error={checked && !form.description.trim() && 'Опишите, что случилось'}
          onChange={(event) => change({ description: event.currentTarget.value })}
        />
      </Field>
      <TextInput
        type="url"
        label="Ссылка на видео (опционально)"
        placeholder="https://..."
        value={form.videoLink}
        onChange={(event) => change({ videoLink: event.currentTarget.value })}
      />
      <Field of="photos">
        <FilesField
          title="Фото (до 10 файлов)"
          kind="photos"
          camera
          saved={form.saved.photos}
          files={form.photos}
          most={CLAIM_MAX_PHOTOS - form.signPhotos.length}
          onChange={(photos) => change({ photos })}
        />
      </Field>
      <Field of="documents">
        <FilesField
          title="PDF документы (до 5MB каждый)"
          kind="documents"
          saved={form.saved.documents}
          files={form.documents}
          onChange={(documents) => change({ documents })}
        />
      </Field>
      <section>
        <h3 className={styles.contactsTitle}>Контакты</h3>
        <div className={styles.contacts}>
          <TextInput
            label="ФИО контактного лица"
            autoComplete="name"
            value={form.contactName}
            onChange={(event) => change({ contactName: event.currentTarget.value })}
          />
          <RuPhoneInput
            label="Телефон"
            placeholder="+7 (___) ___-__-__"
            value={form.phone}
            onChange={(phone) => change({ phone })}
          />
          <TextInput
            type="email"
            label="Email"
            placeholder="Email"
            autoComplete="email"
            value={form.email}
            onChange={(event) => change({ email: event.currentTarget.value })}
          />
        </div>
      </section>
    </div>
  );
}

/** Marks the place to which the focus goes when this part is refused. */
function Field({ of, children }: { of: keyof ClaimForm; children: ReactNode }) {
  // The type of "of" ties the mark to a real field of the form, so a renamed field fails to
  // compile here and doesn't quietly lose its focus. The editor searches inside this element for
  // an input or a textarea. A fault in a field without such a mark would leave the focus where it
  // is.
  return <div data-field={of}>{children}</div>;
}

interface ClaimTypeChoiceProps {
  value: ClaimForm['claimType'];
  onChange: (type: ClaimForm['claimType']) => void;
}

function ClaimTypeChoice({ value, onChange }: ClaimTypeChoiceProps) {
  // Radio buttons exclude one another by sharing a name. A generated one keeps this group apart
  // from any other on the page, where a fixed name could clash.
  const name = useId();
  return (
    <div className={styles.types}>
      {CLAIM_TYPES.map((type) => (
        <label key={type}>
          <input type="radio" name={name} checked={type === value} onChange={() => onChange(type)} />
          {CLAIM_TYPE_LABELS[type]}
        </label>
      ))}
    </div>
  );
}

interface SwitchesProps {
  options: readonly { id: string; label: string }[];
  /**
   * Holds ids, not labels; an id that is missing from options has no switch and stays in the list
   * untouched.
   */
  chosen: readonly string[];
  onChange: (chosen: readonly string[]) => void;
}

/** Keeps the order in which they were switched on. */
function Switches({ options, chosen, onChange }: SwitchesProps) {
  return (
    <div className={styles.switches}>
      {options.map(({ id, label }) => {
        // The switch has no state of its own: it is on exactly when its id is in the chosen list.
        const checked = chosen.includes(id);
        // With [a, b] chosen, switching a off gives [b], and switching it on again gives [b, a].
        // Either way a new array is made, so the list held by the form is not changed in place.
        return (
          <SwitchRow
            key={id}
            label={label}
            checked={checked}
            onToggle={() => onChange(checked ? chosen.filter((other) => other !== id) : [...chosen, id])}
          />
        );
      })}
    </div>
  );
}
