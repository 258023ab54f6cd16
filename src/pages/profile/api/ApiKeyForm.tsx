/*
 * Collects the name, rights and companies of a new API key and hands them to the caller, who does
 * the issuing. The whole draft is one state object that is replaced, not mutated, on each edit.
 * That replacement carries meaning: after a successful issue the form compares objects to learn
 * whether the draft was touched in the meantime. Busy and error come from outside, and a failed
 * issue leaves the fields as they were.
 */
import { Button, TextInput } from '@mantine/core';
import { type ReactNode, useState } from 'react';
import type { CustomerCompany } from '@/lib/accounts/types';
import { stripCompanyForm } from '@/lib/format/names';
import { toggled } from '@/lib/lists/toggled';
import { partnerApiScopeTitle } from '@/lib/partnerApi/scopes';
import { CheckBox } from '@/ui/forms/CheckBox';
import { FormError } from '@/ui/forms/FormError';
import { GUIDE_SCOPES } from './ApiGuide';
import styles from './api.module.css';
import type { NewApiKey } from './apiKeys';

interface ApiKeyFormProps {
  /**
   * The choice appears from two companies on; with a single one there is nothing to narrow down.
   */
  companies: readonly CustomerCompany[];
  /** Why there are none to choose from. */
  companyNote: ReactNode;
  busy: boolean;
  error: string | null;
  /** Gives whether there is a new key. */
  onIssue: (key: NewApiKey) => Promise<boolean>;
}

/**
 * A new key starts with each right of the guide ticked. An empty allowedInns stands for all
 * companies, not for none.
 */
const EMPTY: NewApiKey = { label: '', scopes: [...GUIDE_SCOPES], allowedInns: [] };

export function ApiKeyForm({ companies, companyNote, busy, error, onIssue }: ApiKeyFormProps) {
  const [key, setKey] = useState(EMPTY);
  const issue = async () => {
    // Trimmed on the way out and not while typing, since otherwise a space between two words would
    // vanish as it is typed.
    const isIssued = await onIssue({ ...key, label: key.label.trim() });
    // Whoever has begun the next key meanwhile keeps it.
    if (isIssued) setKey((typed) => (typed === key ? EMPTY : typed));
  };
  return (
    <form
      className={`q-card ${styles.form}`}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault();
        void issue();
      }}
    >
      <h3>Новый ключ</h3>
      <TextInput
        label="Название"
        placeholder="Например, наша 1С"
        required
        maxLength={100}
        value={key.label}
        onChange={(event) => setKey({ ...key, label: event.currentTarget.value })}
      />
      <fieldset>
        <legend>Права</legend>
        {GUIDE_SCOPES.map((scope) => (
          <CheckBox
            key={scope}
            checked={key.scopes.includes(scope)}
            onChange={() => setKey({ ...key, scopes: [...toggled(key.scopes, scope)] })}
          >
            {partnerApiScopeTitle(scope)}
          </CheckBox>
        ))}
      </fieldset>
      {companies.length > 1 && (
        <fieldset>
          <legend>Только эти компании (без выбора — все)</legend>
          {companies.map(({ inn, name }) => (
            <CheckBox
              key={inn}
              checked={key.allowedInns.includes(inn)}
              onChange={() => setKey({ ...key, allowedInns: [...toggled(key.allowedInns, inn)] })}
            >
              {stripCompanyForm(name)}
            </CheckBox>
          ))}
        </fieldset>
      )}
      {companyNote}
      <FormError>{error}</FormError>
      <Button type="submit" disabled={busy || key.scopes.length === 0}>
        {busy ? 'Выпускаем…' : 'Выпустить ключ'}
      </Button>
    </form>
  );
}
