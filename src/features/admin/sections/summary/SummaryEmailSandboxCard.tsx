/*
 * Lets an admin put together one letter, look at it and send it. The choices, the preview and the
 * results live in the sandbox object, and the parts of the card read from it and call back into
 * it. A user opens the choice of companies, a user and a company together allow a preview, and the
 * HTML of the preview allows sending. The directory can be loaded anew at any step.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { IconSend } from '@tabler/icons-react';
import { useMemo } from 'react';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { Hint } from '../../controls/Hint';
import { ResultText } from './ResultText';
import { type Choice, SearchedSelect } from './SearchedSelect';
import styles from './summary.module.css';
import { SUMMARY_EMAIL_TYPE_GROUPS, SUMMARY_EMAIL_TYPES } from './summaryLetters';
import type { SummaryEmailSandbox } from './useSummaryEmailSandbox';

/**
 * Built once, in the order of the groups. A type whose group is not in the list of groups would
 * not be offered.
 */
const TYPE_CHOICES = SUMMARY_EMAIL_TYPE_GROUPS.map((group) => ({
  group,
  items: SUMMARY_EMAIL_TYPES.filter((type) => type.group === group).map(({ id, label }) => ({ value: id, label })),
}));

interface SummaryEmailSandboxCardProps {
  sandbox: SummaryEmailSandbox;
  /** The letter stands below the other cards. */
  onShowLetter: () => void;
}

/** Tries a single letter: it has to be looked at before it can be sent. */
export function SummaryEmailSandboxCard({ sandbox, onShowLetter }: SummaryEmailSandboxCardProps) {
  const { letter, preview, sending, sendMessage, directoryLoading } = sandbox;
  // Both a user and a company are needed, even for a preview. The period does not count, so empty
  // dates do not lock the buttons.
  const isComplete = letter.targetLogin !== '' && letter.inn !== '';
  // The company choice is keyed by the user: another user mounts it anew, and a search typed for
  // the former one's companies is gone. The user choice has no such key and keeps its search
  // state.
  return (
    <ConsoleCard title="Письмо одному пользователю">
      <NativeSelect
        className={styles.type}
        label="Тип email-уведомления"
        data={TYPE_CHOICES}
        value={letter.emailType}
        onChange={(event) => {
          // The field gives a plain string. Looking it up turns it into a known type id, and an
          // unknown value changes nothing.
          const type = SUMMARY_EMAIL_TYPES.find(({ id }) => id === event.currentTarget.value);
          if (type) sandbox.chooseEmailType(type.id);
        }}
      />
      <div className={styles.columns}>
        <UserChoice {...sandbox} />
        <CompanyChoice key={letter.targetLogin} {...sandbox} />
      </div>
      <LetterPeriod {...sandbox} />
      <div className={styles.buttons}>
        <BusyButton
          busy={preview?.loading === true}
          disabled={!isComplete}
          onClick={() => void sandbox.previewOrSendSummaryEmail('preview')}
        >
          Предпросмотр
        </BusyButton>
        <BusyButton
          variant="default"
          leftSection={<IconSend size={16} stroke={2} aria-hidden="true" />}
          busy={sending}
          disabled={!isComplete || !preview?.html}
          onClick={() => void sandbox.previewOrSendSummaryEmail('send')}
        >
          Отправить
        </BusyButton>
        <BusyButton
          className={styles.apart}
          variant="default"
          busy={directoryLoading}
          onClick={sandbox.loadSummaryDirectory}
        >
          Обновить справочники
        </BusyButton>
      </div>
      <FormError>{preview?.error ?? null}</FormError>
      <ResultText message={sendMessage} />
      {preview?.html && (
        <p className={styles.subject}>
          <span>
            {preview.subject && `Тема: ${preview.subject}. `}
            Получатель: {letter.targetLogin}
          </span>
          <Button size="xs" variant="subtle" onClick={onShowLetter}>
            Показать письмо
          </Button>
        </p>
      )}
      <Hint>
        «Отправить» сработает только если у пользователя включён соответствующий тумблер в профиле → Уведомления →
        Email.
      </Hint>
    </ConsoleCard>
  );
}

function UserChoice({ users, letter: { targetLogin }, directoryLoading, chooseUser }: SummaryEmailSandbox) {
  // SearchedSelect filters anew whenever it gets another array, so this one is made again only
  // when the users change.
  const choices = useMemo<readonly Choice[]>(
    () =>
      users.map(({ login, company_name }) => ({
        value: login,
        text: company_name ? `${login} (${company_name})` : login,
      })),
    [users],
  );
  // The chosen text is the bare login, and it shows only when the user is not among the choices
  // offered. A user at place 350 lies beyond the first 200, so an extra option with the login
  // alone stands in, without the company.
  return (
    <SearchedSelect
      label={`Пользователь (email входа) ${users.length > 0 ? `· ${users.length}` : ''}`}
      choices={choices}
      chosen={targetLogin ? { value: targetLogin, text: targetLogin } : null}
      nothing="— выберите —"
      searchPlaceholder="Поиск по email или компании"
      loading={directoryLoading}
      onChoose={chooseUser}
    />
  );
}

/**
 * The loading and error states of the directory are gathered in the rest object, to be read as a
 * pair below.
 */
function CompanyChoice({ companies, customers, letter, chooseCompany, ...directory }: SummaryEmailSandbox) {
  const { targetLogin, inn, companyName } = letter;
  const choices = useMemo<readonly Choice[]>(
    () => companies.map((company) => ({ value: company.inn, text: `${company.name} · ${company.inn}` })),
    [companies],
  );
  // An empty list proves that the user has no companies only after a load that ended without an
  // error. Until then the warning stays away.
  const isKnown = !directory.directoryLoading && !directory.directoryError;
  const count = companies.length > 0 ? ` · ${companies.length}` : '';
  // The size of the whole directory is shown only in place of the user's own count. 3 companies
  // give "· 3"; none, with 40 customers known, gives "· справ. 40"; with neither, the label ends
  // without a number.
  const known = customers.length > 0 ? ` · справ. ${customers.length}` : '';
  // A company without a name shows its inn twice, on both sides of the dot. A chosen company stays
  // visible even while the field is disabled for lack of companies, since SearchedSelect keeps it
  // as an option of its own.
  return (
    <div>
      <SearchedSelect
        label={`Контрагент (cache_customers)${count || known}`}
        choices={choices}
        chosen={inn ? { value: inn, text: `${companyName || inn} · ${inn}` } : null}
        nothing="— выберите ИНН —"
        searchPlaceholder="Поиск по ИНН или названию"
        disabled={!targetLogin || companies.length === 0}
        onChoose={chooseCompany}
      />
      {targetLogin && companies.length === 0 && isKnown && (
        <p className={styles.warning}>
          Нет контрагентов для пользователя. Проверьте account_companies, email в cache_customers или право «все ИНН».
        </p>
      )}
    </div>
  );
}

function LetterPeriod({ letter: { emailType, dateFrom, dateTo }, changePeriod }: SummaryEmailSandbox) {
  // Only this type takes dates. For the others a hint replaces the fields, but the dates in the
  // letter are not cleared here.
  if (emailType !== 'weekly_summary') {
    return (
      <Hint>
        Период не используется — в письме данные из кэша по выбранному ИНН (или демо-пример, если записей нет).
      </Hint>
    );
  }
  // Each field reports just its own end of the period. A cleared date field gives ''.
  return (
    <div className={styles.fields}>
      <TextInput
        type="date"
        label="С"
        value={dateFrom}
        onChange={(event) => changePeriod({ dateFrom: event.currentTarget.value })}
      />
      <TextInput
        type="date"
        label="По"
        value={dateTo}
        onChange={(event) => changePeriod({ dateTo: event.currentTarget.value })}
      />
    </div>
  );
}
