/*
 * Draws the card for the rules of the automatic mailing, with buttons to save them, to show who is
 * selected and to send at once. It keeps no rules itself: they come from the mailing object, and
 * edits go back through changeRules as partial changes. Until the rules are known the card shows a
 * spinner, or the error with a way to retry. The one piece of local state is the text being typed
 * into the field for days.
 */
import { NativeSelect, TextInput } from '@mantine/core';
import { IconSend } from '@tabler/icons-react';
import { useState } from 'react';
import { formatShortDateTime } from '@/lib/dates/format';
import { CheckBox } from '@/ui/forms/CheckBox';
import { SwitchRow } from '@/ui/forms/SwitchRow';
import { ListStateView } from '@/ui/lists/ListStateView';
import { Spinner } from '@/ui/Spinner';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { Hint } from '../../controls/Hint';
import { RecipientsList } from './RecipientsList';
import { ResultText } from './ResultText';
import styles from './summary.module.css';
import { CRITERIA, limitDays, PERIOD_MODES, SCHEDULES, type SummaryRules } from './summaryRules';
import type { SummaryMailing } from './useSummaryMailing';

const NOTE =
  'Vercel: понедельник 09:00 МСК (если включено). Не более одного письма на получателя (логин) за рассылку и не более одного письма на адрес за календарные сутки (МСК). Служебные аккаунты (access_all_inns, service_mode) исключены. Критерии: приёмки, доставки или неоплаченные счета за период. Получатель может отключить еженедельную сводку в профиле → Уведомления → Email.';

interface SummaryRulesCardProps {
  mailing: SummaryMailing;
  /**
   * Handed on to runSummaryMailingNow when the send button is pressed; the card itself never calls
   * it.
   */
  reloadDirectory: () => void;
}

/** When letters go out by themselves and to whom; and the button that sends them at once. */
export function SummaryRulesCard({ mailing, reloadDirectory }: SummaryRulesCardProps) {
  const { config, configError, rules, hasUnsavedRules, busyAction, message, preview } = mailing;
  // The three buttons share one busyAction, so while any action runs they are all disabled and
  // only the one concerned shows as busy. They also wait for the rules, since none of them makes
  // sense without. A message is shown here only if it is meant for the 'rules' card.
  return (
    <ConsoleCard title="Автоотправка (cron)" note={NOTE}>
      {/* Without the stored rules a save would replace them with invented ones. */}
      {rules && <RulesFields {...mailing} rules={rules} />}
      {!rules && !configError && <Spinner height="small" label="Загрузка правил…" />}
      {!rules && configError && (
        <ListStateView loading={false} error={configError} emptyText="" onRetry={mailing.refreshSummaryStatus} />
      )}
      {config?.lastRunAt && (
        <Hint>
          Последний запуск: {formatShortDateTime(config.lastRunAt)}
          {config.lastRunStatus && ` · ${config.lastRunStatus}`}
        </Hint>
      )}
      <div className={styles.buttons}>
        <BusyButton
          busy={busyAction === 'save'}
          disabled={!rules || busyAction !== null}
          onClick={() => void mailing.saveSummaryRules()}
        >
          Сохранить правила
        </BusyButton>
        <BusyButton
          variant="default"
          busy={busyAction === 'recipients'}
          disabled={!rules || busyAction !== null}
          onClick={() => void mailing.showSummaryRecipients('rules')}
        >
          Показать выборку
        </BusyButton>
        <BusyButton
          className={styles.apart}
          variant="default"
          leftSection={<IconSend size={16} stroke={2} aria-hidden="true" />}
          busy={busyAction === 'run'}
          disabled={!rules || busyAction !== null}
          onClick={() => void mailing.runSummaryMailingNow(reloadDirectory)}
        >
          Отправить сейчас
        </BusyButton>
      </div>
      <p className={styles.warning}>
        {hasUnsavedRules && busyAction !== 'save' && 'Правила изменены, но не сохранены: рассылка идёт по прежним. '}
        {mailing.isPreviewOutdated && 'Показанная выборка сделана до изменения правил.'}
      </p>
      <ResultText message={message?.card === 'rules' ? message : null} />
      {preview && preview.recipients.length > 0 && (
        <RecipientsList recipients={preview.recipients} isOutdated={mailing.isPreviewOutdated} />
      )}
    </ConsoleCard>
  );
}

/**
 * Takes only what the fields use from the mailing, and replaces its rules by ones that cannot be
 * null, which the card checks before drawing.
 */
interface RulesFieldsProps extends Pick<SummaryMailing, 'changeRules' | 'saveSummaryRules' | 'busyAction'> {
  rules: SummaryRules;
}

/**
 * The selects, the days and the criteria only change the draft, which waits for the save button.
 * The switch is different: it calls saveSummaryRules with the opposite of enabled and so saves at
 * once. The criteria are a nested object, so changing one passes a full copy with that key
 * replaced; passing the key alone would lose the others.
 */
function RulesFields({ rules, changeRules, saveSummaryRules, busyAction }: RulesFieldsProps) {
  const { enabled, schedule, periodMode, periodDays, criteria } = rules;
  return (
    <>
      <div className={styles.automatic} data-one-press>
        <SwitchRow
          label="Автоотправка включена"
          checked={enabled}
          // While its own change is being saved it keeps the focus; a press does nothing then.
          disabled={busyAction !== null && busyAction !== 'save'}
          onToggle={() => void saveSummaryRules(!enabled)}
        />
      </div>
      <div className={styles.fields}>
        <NativeSelect
          label="Как часто"
          data={SCHEDULES}
          value={schedule}
          onChange={(event) => {
            // The event gives a plain string. Looking it up in SCHEDULES yields a value of the
            // proper type, and a string that is not in the list changes nothing.
            const chosen = SCHEDULES.find(({ value }) => value === event.currentTarget.value);
            if (chosen) changeRules({ schedule: chosen.value });
          }}
        />
        <NativeSelect
          label="Период в письме"
          data={PERIOD_MODES}
          value={periodMode}
          onChange={(event) => {
            // The same lookup for the period. Choosing 'custom_days' also brings up the field for
            // the days, while periodDays stays among the rules whatever the mode.
            const chosen = PERIOD_MODES.find(({ value }) => value === event.currentTarget.value);
            if (chosen) changeRules({ periodMode: chosen.value });
          }}
        />
        {periodMode === 'custom_days' && (
          <DaysField days={periodDays} onChange={(days) => changeRules({ periodDays: days })} />
        )}
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset has layout rules of its own */}
      <div className={styles.criteria} role="group" aria-label="Критерии">
        {CRITERIA.map(({ key, label }) => (
          <CheckBox
            key={key}
            checked={criteria[key]}
            onChange={(checked) => changeRules({ criteria: { ...criteria, [key]: checked } })}
          >
            {label}
          </CheckBox>
        ))}
      </div>
    </>
  );
}

/** What is typed stays on the screen until the field is left, then the number that it came to. */
function DaysField({ days, onChange }: { days: number; onChange: (days: number) => void }) {
  // Null means that nobody is typing, and the field shows days. An empty string is a real value
  // here: the user may clear the field without the old number jumping back in, and sees it as the
  // placeholder.
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <TextInput
      className={styles.days}
      label="Дней"
      inputMode="numeric"
      autoComplete="off"
      placeholder={String(days)}
      value={typed ?? String(days)}
      onChange={(event) => {
        // The text is kept as typed while the rules get the limited number at each keystroke. With
        // 150 typed, the field shows 150 and the rules hold 90; leaving the field drops the text,
        // and 90 appears.
        setTyped(event.currentTarget.value);
        onChange(limitDays(event.currentTarget.value));
      }}
      onBlur={() => setTyped(null)}
    />
  );
}
