import { Button } from '@mantine/core';
import { type ReactNode, useContext, useEffect, useEffectEvent, useId, useLayoutEffect, useState } from 'react';
import { formText } from '@/lib/forms/formText';
import styles from './editor.module.css';
import { UnsavedChangesContext } from './unsavedChanges';

const isSame = (one: unknown, other: unknown) => formText(one) === formText(other);

/**
 * The local draft of something that others change too. As long as it is untouched it follows the server; input stays,
 * and when the server has moved on meanwhile, `conflict` says so.
 */
export function useVersionedDraft<Value>(serverVersion: number, serverValue: Value) {
  const server = { version: serverVersion, value: serverValue };
  const [base, setBase] = useState(server);
  const [value, setValue] = useState(serverValue);
  const [saving, setSaving] = useState(false);
  const dirty = !isSame(value, base.value);

  const acceptServer = () => {
    setBase(server);
    setValue(serverValue);
  };
  if (!dirty && !saving && base.version !== serverVersion) acceptServer();

  const id = useId();
  const states = useContext(UnsavedChangesContext);
  // Before anybody can press something that would close the host.
  useLayoutEffect(() => {
    states?.report(id, { dirty, busy: saving });
  }, [states, id, dirty, saving]);
  useLayoutEffect(() => () => states?.report(id, null), [states, id]);
  const followOwnSave = useEffectEvent((version: number) => {
    if (dirty && base.version === version) setBase({ ...base, version: version + 1 });
  });
  useEffect(() => states?.onSaved(id, followOwnSave), [states, id]);

  return {
    value,
    setValue,
    saving,
    setSaving,
    dirty,
    /** Never while saving: the draft's own save raises the version too. */
    conflict: dirty && !saving && base.version !== serverVersion,
    /** The one to send with the save. */
    version: base.version,
    /** The server has taken the draft. */
    saved: () => {
      setBase({ version: base.version, value });
      states?.tellSaved(id, base.version);
    },
    /** Drops the input. */
    acceptServer,
    /** The input goes on over what the server has now. */
    keepDraft: () => setBase(server),
  };
}

interface DraftConflictBannerProps {
  /** What the server has now. */
  children: ReactNode;
  acceptServer: () => void;
  keepDraft: () => void;
}

export function DraftConflictBanner({ children, acceptServer, keepDraft }: DraftConflictBannerProps) {
  return (
    <div className={styles.conflict} role="alert">
      <p>Данные забора изменились. Ваш ввод сохранён. {children}</p>
      <div>
        <Button variant="default" data-one-press onClick={acceptServer}>
          Принять данные сервера
        </Button>
        <Button variant="default" data-one-press onClick={keepDraft}>
          Оставить мой ввод
        </Button>
      </div>
    </div>
  );
}
