/*
 * Lets the user choose who is to get a notification: one radio button for each audience type, with
 * the hint of the chosen one below. For the types that need a list a text area follows. The choice
 * and the text live in the draft of the broadcast, and changes go back through its two setters.
 */
import { Textarea } from '@mantine/core';
import { Hint } from '../../controls/Hint';
import { isListAudience } from './broadcast';
import styles from './broadcast.module.css';
import { PUSH_AUDIENCE_TYPES } from './templates';
import type { PushBroadcast } from './usePushBroadcast';

/**
 * Spread into the text area as its props. Each type that `isListAudience` accepts needs an entry
 * here.
 */
const LISTS = {
  logins: { label: 'Логины', placeholder: 'buh@company.example\nsklad@company.example' },
  inns: { label: 'ИНН компаний', placeholder: '3906204178\n7709341261' },
};

/** Who is to get the notification. */
export function AudienceFields({ draft, setAudienceType, setListText }: PushBroadcast) {
  const { audienceType, listText } = draft;
  const hint = PUSH_AUDIENCE_TYPES.find(({ value }) => value === audienceType)?.hint;
  return (
    <fieldset className={styles.group}>
      <legend>Аудитория</legend>
      <div className={styles.audiences}>
        {PUSH_AUDIENCE_TYPES.map(({ value, label }) => (
          <label key={value}>
            <input
              type="radio"
              name="push-audience"
              checked={value === audienceType}
              onChange={() => setAudienceType(value)}
            />
            {label}
          </label>
        ))}
      </div>
      <Hint>{hint}</Hint>
      {isListAudience(audienceType) && (
        <Textarea
          {...LISTS[audienceType]}
          rows={4}
          value={listText}
          onChange={(event) => setListText(event.currentTarget.value)}
        />
      )}
    </fieldset>
  );
}
