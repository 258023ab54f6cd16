/*
 * Lets an administrator try the robocall service by hand: the state of its key, the fields of a
 * call, the buttons and the raw answer. The fields are controlled, with their text held by the
 * sandbox object from the props. A button turns that text into a payload and passes it to one
 * shared action, whose error and answer come back through the same object and are shown below the
 * buttons.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { FormError } from '@/ui/forms/FormError';
import { ConsoleCard } from '../../controls/ConsoleCard';
import styles from './integrations.module.css';
import { RawAnswer } from './RawAnswer';
import { callPayload, readCallIds } from './robocall';
import { KeyLine, ServiceKeyStatus } from './ServiceKeyStatus';
import type { RobocallSandbox } from './useRobocallSandbox';

export function RobocallSandboxCard(sandbox: RobocallSandbox) {
  return (
    <ConsoleCard
      title="Zvonobot API песочница"
      note={
        <span className={styles.breaks}>
          Тестовые вызовы через серверный прокси: create/get/userInfo/getPhones/getAvailableLanguages.
        </span>
      }
    >
      <ServiceKeyStatus error={sandbox.zvonobotStatusError} onRetry={sandbox.reloadZvonobotStatus}>
        <KeyLine name="ZVONOBOT_API_KEY" isConfigured={sandbox.zvonobotConfigured} hint={sandbox.zvonobotKeyHint} />
      </ServiceKeyStatus>
      <CallFields {...sandbox} />
      <CallButtons {...sandbox} />
      <FormError>{sandbox.zvonobotError}</FormError>
      <RawAnswer label="Ответ Zvonobot" value={sandbox.zvonobotResult} />
    </ConsoleCard>
  );
}

/**
 * Every value here stays a string, including the voice ('0' or '1') and the planned time.
 * Conversion is put off until a button is pressed, so half-typed input does no harm while it is
 * being edited.
 */
function CallFields(sandbox: RobocallSandbox) {
  return (
    <div className={styles.fields}>
      <DigitsField label="Телефон (11 цифр)" value={sandbox.zvonobotPhone} onChange={sandbox.setZvonobotPhone} />
      <DigitsField
        label="Исходящий номер (11 цифр)"
        value={sandbox.zvonobotOutgoingPhone}
        onChange={sandbox.setZvonobotOutgoingPhone}
      />
      <DigitsField
        label="record.id (опционально)"
        value={sandbox.zvonobotRecordId}
        onChange={sandbox.setZvonobotRecordId}
      />
      <DigitsField
        label="plannedAt (unix, опционально)"
        value={sandbox.zvonobotPlannedAt}
        onChange={sandbox.setZvonobotPlannedAt}
      />
      <TextInput
        className={styles.long}
        label="Текст для генерации (если нет record.id)"
        value={sandbox.zvonobotRecordText}
        onChange={(event) => sandbox.setZvonobotRecordText(event.currentTarget.value)}
      />
      <NativeSelect
        aria-label="Голос"
        data={[
          { value: '0', label: 'Голос: жен.' },
          { value: '1', label: 'Голос: муж.' },
        ]}
        value={sandbox.zvonobotRecordGender}
        onChange={(event) => sandbox.setZvonobotRecordGender(event.currentTarget.value)}
      />
      <TextInput
        label="apiCallIdList (через запятую): 123,456"
        autoComplete="off"
        value={sandbox.zvonobotApiCallIds}
        onChange={(event) => sandbox.setZvonobotApiCallIds(event.currentTarget.value)}
      />
    </div>
  );
}

interface DigitsFieldProps {
  label: string;
  value: string;
  onChange: (typed: string) => void;
}

/**
 * The handler is taken out of the props because the input would pass it an event, while the
 * setters expect the text. The numeric mode merely suggests a keypad on touch devices: letters and
 * signs can still be typed or pasted, so the value may hold more than digits.
 */
function DigitsField({ onChange, ...field }: DigitsFieldProps) {
  return (
    <TextInput
      {...field}
      inputMode="numeric"
      autoComplete="off"
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}

function CallButtons(sandbox: RobocallSandbox) {
  const { zvonobotLoading, runZvonobotAction } = sandbox;
  // The fields are gathered at the click from the latest render. callPayload shapes them, so rules
  // about optional fields belong there and not in this handler.
  const createCall = () => {
    const payload = callPayload({
      phone: sandbox.zvonobotPhone,
      outgoingPhone: sandbox.zvonobotOutgoingPhone,
      recordId: sandbox.zvonobotRecordId,
      recordText: sandbox.zvonobotRecordText,
      recordGender: sandbox.zvonobotRecordGender,
      plannedAt: sandbox.zvonobotPlannedAt,
    });
    return runZvonobotAction('create', payload);
  };
  // Each entry pairs a caption, also used as the key, with a function. Because the call is
  // wrapped, the list of ids is read when the button is pressed and not on each render. Two of the
  // requests need no payload and leave it out.
  const questions = [
    ['Получить звонки', () => runZvonobotAction('get', { apiCallIdList: readCallIds(sandbox.zvonobotApiCallIds) })],
    ['Баланс', () => runZvonobotAction('userInfo')],
    ['Номера', () => runZvonobotAction('getPhones', { all: true })],
    ['Языки', () => runZvonobotAction('getAvailableLanguages')],
  ] as const;
  // One loading flag disables all five buttons, as they share one error and one answer field, and
  // overlapping requests would compete for them. The status element stays mounted while empty,
  // since screen readers announce changes inside a live region that is already there.
  return (
    <div className={styles.row}>
      <Button disabled={zvonobotLoading} data-one-press onClick={() => void createCall()}>
        Создать звонок
      </Button>
      {questions.map(([text, ask]) => (
        <Button key={text} variant="default" disabled={zvonobotLoading} onClick={() => void ask()}>
          {text}
        </Button>
      ))}
      <span role="status">{zvonobotLoading && 'Запрос...'}</span>
    </div>
  );
}
