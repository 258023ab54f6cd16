import { useEffect, useRef } from 'react';
import { moveFocus } from '@/ui/filters/oneTabStop';
import styles from './calculatorTariffs.module.css';
import { TARIFF_EDITOR_TABS, type TariffTab } from './tariffTabs';

interface TariffTabBarProps {
  value: TariffTab;
  /** Tabs with edits that are not saved. */
  unsaved: readonly TariffTab[];
  /** Id of what the tabs show. */
  panelId: string;
  onChoose: (tab: TariffTab) => void;
}

/** For the keyboard the tabs are one stop: arrows move between them, Enter chooses. */
export function TariffTabBar({ value, unsaved, panelId, onChoose }: TariffTabBarProps) {
  const chosen = useRef<HTMLButtonElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a phone shows only a few of them
  useEffect(() => {
    chosen.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }, [value]);
  return (
    <div
      role="tablist"
      aria-label="Разделы тарифов"
      className={styles.tabs}
      onKeyDown={(event) => moveFocus(event, [...event.currentTarget.querySelectorAll('button')])}
    >
      {TARIFF_EDITOR_TABS.map(({ key, label }) => (
        <button
          key={key}
          ref={key === value ? chosen : undefined}
          type="button"
          role="tab"
          aria-selected={key === value}
          aria-controls={panelId}
          tabIndex={key === value ? 0 : -1}
          title={unsaved.includes(key) ? 'Есть несохранённые правки' : undefined}
          data-unsaved={unsaved.includes(key) || undefined}
          onClick={() => onChoose(key)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
