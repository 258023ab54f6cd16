/*
 * Draws the form that registers a new user: customers, email, preset, rights and password. Values,
 * checks and sending belong to the registration object; the parts here read it and call its
 * handlers. While a registration is being sent the fields are disabled, which costs them the
 * focus, so useFormFocus remembers where it was. It also takes the focus to the form on opening
 * and back again on closing.
 */
import { Button, Input, PasswordInput, TextInput } from '@mantine/core';
import { IconEye, IconEyeOff } from '@tabler/icons-react';
import { useLayoutEffect, useRef } from 'react';
import { Card } from '@/ui/Card';
import { CheckBox } from '@/ui/forms/CheckBox';
import { BusyButton } from '../../controls/BusyButton';
import { PermissionToggleRows } from '../../permissions/PermissionToggleRows';
import { NO_CUSTOMER_NEEDED } from '../../permissions/permissionModel';
import { type PresetChoice, PresetSelect } from './PresetSelect';
import { SelectedCustomersField } from './SelectedCustomersField';
import styles from './UserRegistrationForm.module.css';
import type { UserRegistration } from './useUserRegistration';

interface RegistrationPartProps {
  registration: UserRegistration;
}

interface UserRegistrationFormProps extends RegistrationPartProps {
  isSuperAdmin: boolean;
  presetChoice: PresetChoice;
  /** Names of customers by tax number. */
  customerNames: ReadonlyMap<string, string>;
}

export function UserRegistrationForm(props: UserRegistrationFormProps) {
  const { registration, isSuperAdmin, presetChoice, customerNames } = props;
  const { formEmail, formEmailError, formSubmitting } = registration;
  // Has to come before the effect below. Effects run in the order of their calls, so when the form
  // opens with asksForEmail already set, the form takes the focus first and the email field has it
  // in the end.
  const form = useFormFocus(formSubmitting);
  const emailField = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => {
    // Runs on a change of asksForEmail; to move the focus here a second time, it has to turn false
    // in between.
    if (registration.asksForEmail) emailField.current?.focus();
  }, [registration.asksForEmail]);

  // With noValidate the browser neither stops a submit nor shows its own messages for required,
  // type or minLength. An email error stops it here by disabling the submit button. That button is
  // outside the fieldset and shows the wait through busy.
  return (
    <Card
      title="Регистрация пользователя"
      aside={
        <Button variant="subtle" aria-label="Закрыть форму регистрации" onClick={registration.closeAddUserForm}>
          Отмена
        </Button>
      }
    >
      <form ref={form} noValidate tabIndex={-1} className={styles.form} onSubmit={registration.handleAddUser}>
        {/* What is typed while the registration is under way would be lost with its success. */}
        <fieldset disabled={formSubmitting}>
          <div className={styles.who}>
            <CustomersPart registration={registration} customerNames={customerNames} />
            <TextInput
              ref={emailField}
              className={styles.email}
              type="email"
              label="Email"
              placeholder="ivanov@company.ru"
              required
              withAsterisk={false}
              autoComplete="off"
              value={formEmail}
              error={formEmailError}
              onChange={(event) => registration.setFormEmail(event.currentTarget.value)}
            />
          </div>
          <PresetSelect
            {...presetChoice}
            value={registration.formSelectedPresetId}
            onChange={registration.choosePreset}
          />
          <PermissionToggleRows
            permissions={registration.formPermissions}
            financial={registration.formFinancial}
            serviceMode={registration.formAccessAllInns}
            isSuperAdmin={isSuperAdmin}
            onToggle={registration.togglePerm}
            onServiceMode={registration.setServiceMode}
            onFinancial={registration.toggleFinancial}
          />
          <PasswordPart registration={registration} />
        </fieldset>
        <BusyButton type="submit" busy={formSubmitting} disabled={formEmailError !== null}>
          Зарегистрировать
        </BusyButton>
      </form>
    </Card>
  );
}

/**
 * Offers the choice of customers only when the registration needs one; otherwise it says why none
 * is asked for.
 */
function CustomersPart({
  registration,
  customerNames,
}: Pick<UserRegistrationFormProps, 'registration' | 'customerNames'>) {
  const { formPermissions, formAccessAllInns, selectedCustomers } = registration;
  if (registration.needsCustomer) {
    return (
      <SelectedCustomersField
        customers={selectedCustomers}
        names={customerNames}
        showEmail
        onPick={() => registration.setCustomerPickModalOpen(true)}
        onRemove={registration.removeSelectedCustomer}
        onClear={registration.clearCustomerSelection}
      />
    );
  }
  // Service mode has its own text, whichever of the two flags turns it on; any other case gets the
  // general note. The label is a div because there is no input for it to belong to.
  return (
    <Input.Wrapper label="Заказчик" labelElement="div">
      <p className={styles.noCustomer}>
        {formAccessAllInns || formPermissions.service_mode
          ? 'Служебный режим — выбор заказчика не требуется'
          : NO_CUSTOMER_NEEDED}
      </p>
    </Input.Wrapper>
  );
}

/**
 * Mail and typed password exclude each other: the password field is there only while mailing is
 * off. Its value and visibility are kept in the registration and not in the field. The status line
 * depends on typedPassword alone and vanishes when that is empty.
 */
function PasswordPart({ registration }: RegistrationPartProps) {
  const { formSendEmail, formPassword, formPasswordVisible, typedPassword } = registration;
  return (
    <>
      <CheckBox checked={formSendEmail} onChange={registration.setFormSendEmail}>
        Отправить пароль на email
      </CheckBox>
      {!formSendEmail && (
        <PasswordInput
          className={styles.password}
          label="Пароль"
          placeholder="Минимум 8 символов, буквы и цифры"
          description="Минимум 8 символов, обязательно буквы и цифры. Простые пароли (123, password и т.п.) запрещены."
          inputWrapperOrder={['label', 'input', 'description']}
          minLength={8}
          autoComplete="new-password"
          visible={formPasswordVisible}
          onVisibilityChange={registration.setFormPasswordVisible}
          visibilityToggleIcon={({ reveal }) =>
            reveal ? <IconEyeOff size={20} stroke={1.75} /> : <IconEye size={20} stroke={1.75} />
          }
          visibilityToggleButtonProps={{
            'aria-label': formPasswordVisible ? 'Скрыть пароль' : 'Показать пароль',
            tabIndex: 0,
          }}
          value={formPassword}
          onChange={(event) => registration.setFormPassword(event.currentTarget.value)}
        />
      )}
      {typedPassword && (
        <p role="status" className="q-warning">
          Пароль: <b>{typedPassword}</b> — сохраните, email не отправлен
        </p>
      )}
    </>
  );
}

/** Gives the ref of the form, for whoever works by keyboard. */
function useFormFocus(submitting: boolean) {
  const form = useRef<HTMLFormElement>(null);

  // It opens above the list, maybe out of sight, and far from the button that opened it.
  useLayoutEffect(() => {
    // Read before the form takes the focus; one line later it would be the form itself.
    const opener = document.activeElement;
    const place = form.current;
    // The form can be focused from code because of its tabIndex of -1, which also keeps it out of
    // the Tab order.
    place?.focus();
    return () => {
      const focused = document.activeElement;
      // The focus goes back to the opener only if closing would lose it: it is in the form, or
      // already on the body because its field was disabled. Somebody who has moved on to another
      // place stays there.
      if (focused === document.body || place?.contains(focused)) focusAgain(opener);
    };
  }, []);

  // A disabled field loses the focus; after a refusal it is needed again.
  useLayoutEffect(() => {
    // Nothing is remembered while idle. When sending starts, the effect notes the focused element;
    // its cleanup runs when sending ends or the form closes.
    if (!submitting) return;
    const field = document.activeElement;
    return () => {
      // Only a lost focus is given back. After a success the cleanup above has run first, so the
      // opener normally has the focus by now and keeps it.
      if (document.activeElement === document.body) focusAgain(field);
    };
  }, [submitting]);

  return form;
}

/**
 * The active element may be null or of a kind that is no HTMLElement; then nothing happens. An
 * element that has left the page ignores the call.
 */
function focusAgain(element: Element | null): void {
  if (element instanceof HTMLElement) element.focus();
}
