import { IconBug } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { forgetStoredAccounts } from '@/lib/accounts/accountsStorage';
import { useOutsidePress } from '@/lib/browser/events';
import { reloadPage } from '@/lib/browser/reload';
import { writeStored } from '@/lib/browser/storage';
import { IconButton } from '@/ui/IconButton';
import styles from './layout.module.css';

/** Cleared besides the saved accounts. */
const CLEARED_KEYS = [
  'quarn.dateFilterState',
  'quarn.theme',
  'quarn.favorites',
  'quarn.cargo.tableMode',
  'quarn.docs.tableMode',
  'quarn.docs.section',
];

/** Help for support calls; shown only while the address asks for it. */
export function DebugMenu() {
  const [open, setOpen] = useState(false);
  const anchor = useRef<HTMLDivElement>(null);
  useOutsidePress(anchor, () => setOpen(false), open);

  const clearAndReload = () => {
    for (const key of CLEARED_KEYS) writeStored(key, null);
    // Last: a page that has signed out writes nothing any more.
    forgetStoredAccounts();
    reloadPage();
  };
  const copyDiagnostics = async () => {
    try {
      await navigator.clipboard.writeText(diagnosticText());
      setOpen(false);
    } catch {
      // The open menu says enough.
    }
  };

  return (
    <div ref={anchor} className={styles.menuAnchor}>
      <IconButton title="Меню отладки" aria-expanded={open} onClick={() => setOpen(!open)}>
        <IconBug size={20} stroke={1.75} />
      </IconButton>
      {open && (
        <div className={styles.menu}>
          <button type="button" onClick={reloadPage}>
            Обновить страницу
          </button>
          <button type="button" data-one-press onClick={clearAndReload}>
            Очистить данные и обновить
          </button>
          <button type="button" onClick={copyDiagnostics}>
            Копировать инфо для отладки
          </button>
        </div>
      )}
    </div>
  );
}

function diagnosticText(): string {
  const { origin, pathname, search } = window.location;
  return JSON.stringify(
    {
      // Messengers hand over signed data behind the "#": whoever has them can sign in.
      url: origin + pathname + search,
      userAgent: navigator.userAgent,
      localStorageKeys: Object.keys(window.localStorage).filter((key) => key.startsWith('quarn.')),
    },
    null,
    2,
  );
}
