import { TextInput } from '@mantine/core';
import { type ReactNode, useRef, useState } from 'react';
import { FilterButton } from './FilterButton';
import { FilterDropdownPortal } from './FilterDropdownPortal';
import { FilterMenu, FilterMenuItem } from './FilterMenu';
import styles from './FilterMenu.module.css';

export interface ChoiceOption<Value extends string> {
  value: Value;
  label: string;
  icon?: ReactNode;
}

interface ChoiceListProps<Value extends string> {
  /** Name of the filter, without its colon. */
  label: string;
  options: readonly ChoiceOption<Value>[];
  /** With a set several options may be chosen and the list stays open; the texts "" and "all" choose none. */
  selected: ReadonlySet<string> | string;
  onToggle: (value: Value) => void;
  onClear: () => void;
  /** Placeholder of a search field above the options; without it there is none. */
  search?: string;
  /** The entry that chooses none. */
  allLabel?: string;
}

interface ChoiceFilterProps<Value extends string> extends ChoiceListProps<Value> {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  /** Text of the button where it is not "Все", the one chosen label or "Выбрано: 2". */
  value?: string;
}

export function ChoiceFilter<Value extends string>({ open, onOpenChange, value, ...list }: ChoiceFilterProps<Value>) {
  const triggerRef = useRef<HTMLButtonElement>(null);
  const chosen = chosenValues(list.selected);
  return (
    <>
      <FilterButton
        ref={triggerRef}
        label={list.label}
        value={value ?? chosenText(chosen, list.options)}
        active={chosen.length > 0}
        open={open}
        onPress={() => onOpenChange(!open)}
      />
      <FilterDropdownPortal triggerRef={triggerRef} isOpen={open} onClose={() => onOpenChange(false)}>
        <ChoiceList {...list} onDone={() => onOpenChange(false)} />
      </FilterDropdownPortal>
    </>
  );
}

function chosenValues(selected: ReadonlySet<string> | string): string[] {
  if (typeof selected !== 'string') return [...selected];
  return selected === '' || selected === 'all' ? [] : [selected];
}

function chosenText(chosen: readonly string[], options: readonly ChoiceOption<string>[]): string {
  const [first] = chosen;
  if (first === undefined) return 'Все';
  if (chosen.length > 1) return `Выбрано: ${chosen.length}`;
  return options.find((option) => option.value === first)?.label ?? first;
}

/** Lives as long as the list is open, so the search starts empty each time. */
function ChoiceList<Value extends string>({
  label,
  options,
  selected,
  onToggle,
  onClear,
  search,
  allLabel = 'Все',
  onDone,
}: ChoiceListProps<Value> & { onDone: () => void }) {
  const [query, setQuery] = useState('');
  const wanted = query.trim().toLowerCase();
  const found = wanted ? options.filter((option) => option.label.toLowerCase().includes(wanted)) : options;
  const chosen = chosenValues(selected);
  const multi = typeof selected !== 'string';
  return (
    <>
      {search !== undefined && (
        <TextInput
          type="search"
          className={styles.search}
          aria-label={search}
          placeholder={search}
          value={query}
          onChange={(event) => setQuery(event.currentTarget.value)}
        />
      )}
      <FilterMenu label={label}>
        <FilterMenuItem
          chosen={chosen.length === 0}
          onClick={() => {
            onClear();
            onDone();
          }}
        >
          {allLabel}
        </FilterMenuItem>
        {found.map(({ value, label: text, icon }) => (
          <FilterMenuItem
            key={value}
            chosen={chosen.includes(value)}
            multi={multi}
            onClick={() => {
              onToggle(value);
              if (!multi) onDone();
            }}
          >
            {icon}
            {text}
            {chosen.includes(value) && <span aria-hidden="true">✓</span>}
          </FilterMenuItem>
        ))}
      </FilterMenu>
    </>
  );
}

/** Open state of a bar's dropdowns, of which one at most is open: `<ChoiceFilter {...menu('status')} … />`. */
export function useOneOpen<Name extends string>() {
  const [openName, setOpenName] = useState<Name | null>(null);
  const menu = (name: Name) => ({
    open: openName === name,
    // A list that closes late must not close the one opened after it.
    onOpenChange: (open: boolean) => setOpenName((old) => (open ? name : old === name ? null : old)),
  });
  return { menu, closeAll: () => setOpenName(null) };
}
