/*
 * Draws the filter inputs and ties them straight to the section: values come from view.filters,
 * and each change goes out through setFilter. No text is held here, so an input shows what the
 * section has stored.
 */
import { TextInput } from '@mantine/core';
import styles from './marketplace.module.css';
import type { WbSection } from './useWbSection';
import type { WbFilters } from './wbTabs';

/** The filters that the tab knows. */
export function WbFilterRow({ section: { view, setFilter } }: { section: WbSection }) {
  const { tab, filters } = view;
  // Spread into an input, this gives it value and handler for one filter; keyof WbFilters makes a
  // misspelt name a type error.
  const field = (name: keyof WbFilters) => ({
    size: 'sm',
    value: filters[name],
    onChange: (event: { currentTarget: { value: string } }) => setFilter(name, event.currentTarget.value),
  });
  // These inputs have no visible label, so the same words serve as placeholder and accessible
  // name.
  const text = (label: string) => ({ 'aria-label': label, placeholder: label });
  return (
    <div className={styles.filters}>
      <TextInput type="date" label="Дата с" {...field('dateFrom')} />
      <TextInput type="date" label="Дата по" {...field('dateTo')} />
      {tab === 'inbound' && <TextInput {...text('Номер описи')} {...field('inventoryNumber')} />}
      <TextInput {...text('Номер короба')} title="Фильтр по номеру короба (частичное совпадение)" {...field('boxId')} />
      {tab === 'summary' && <TextInput {...text('Номер претензии')} {...field('claimNumber')} />}
      <TextInput type="search" {...text('Поиск по всем полям')} {...field('q')} />
    </div>
  );
}
