import { TextInput } from '@mantine/core';
import { type ReactNode, useRef, useState } from 'react';
import { toggled } from '@/lib/lists/toggled';
import { comparableText } from '@/lib/wire/searchText';
import { FilterButton } from './FilterButton';
import { FilterDropdownPortal } from './FilterDropdownPortal';
import { FilterMenu, FilterMenuItem } from './FilterMenu';
import styles from './FilterMenu.module.css';

export interface ChoiceOption<Value extends string> {
  value: Value;
  label: string;
  icon?: ReactNode;
}

interface ChoiceFilterFrame<Value extends string> {
  /** Name of the filter, without its colon. */
  label: string;
  options: readonly ChoiceOption<Value>[];
  open: boolean;
  onOpenChange: (open: boolean) => void;
  /** Text of the button where it is not "Все", the one chosen label or "Выбрано: 2". */
  value?: string;
  /** The value goes on where the label stops. */
  asSentence?: boolean;
  /** Placeholder of a search field above the options; without it there is none. */
  search?: string;
  /** The entry that chooses none. */
  allLabel?: string;
  /** Says below the options why some are missing. */
  note?: string;
}

/** One option at a time: the list closes with the choice. */
interface SingleChoice<Value extends string, None extends string> {
  selected: NoInfer<Value | None>;
  /** What `selected` is while nothing is chosen, if not the empty text. */
  none?: None;
  onChange: (selected: NoInfer<Value | None>) => void;
}

/** Any number of options: the list stays open. */
interface MultiChoice<Value extends string> {
  selected: ReadonlySet<NoInfer<Value>>;
  onChange: (selected: Set<NoInfer<Value>>) => void;
}

type AnyChoice = SingleChoice<string, string> | MultiChoice<string>;

const isMultiChoice = (choice: AnyChoice): choice is MultiChoice<string> => typeof choice.selected !== 'string';

/** A button with the list of a filter's options. "Все" stands first and chooses none. */
export function ChoiceFilter<Value extends string>(props: ChoiceFilterFrame<Value> & MultiChoice<Value>): ReactNode;
export function ChoiceFilter<Value extends string, None extends string = ''>(
  props: ChoiceFilterFrame<Value> & SingleChoice<Value, None>,
): ReactNode;
export function ChoiceFilter(props: ChoiceFilterFrame<string> & AnyChoice) {
  const { label, options, open, onOpenChange, value, search, allLabel, note } = props;
  const triggerRef = useRef<HTMLButtonElement>(null);
  const choice = readChoice(props);
  return (
    <>
      <FilterButton
        ref={triggerRef}
        label={label}
        value={value ?? chosenText(choice.chosen, options)}
        asSentence={props.asSentence}
        active={choice.chosen.length > 0}
        open={open}
        onPress={() => onOpenChange(!open)}
      />
      <FilterDropdownPortal triggerRef={triggerRef} isOpen={open} onClose={() => onOpenChange(false)}>
        <ChoiceList
          label={label}
          options={options}
          search={search}
          allLabel={allLabel}
          note={note}
          {...choice}
          onDone={() => onOpenChange(false)}
        />
      </FilterDropdownPortal>
    </>
  );
}

interface Choice {
  chosen: readonly string[];
  multi: boolean;
  press: (value: string) => void;
  clear: () => void;
}

function readChoice(choice: AnyChoice): Choice {
  if (isMultiChoice(choice)) {
    const { selected, onChange } = choice;
    return {
      chosen: [...selected],
      multi: true,
      press: (value) => onChange(toggled(selected, value)),
      clear: () => onChange(new Set()),
    };
  }
  const { selected, none = '', onChange } = choice;
  return { chosen: selected === none ? [] : [selected], multi: false, press: onChange, clear: () => onChange(none) };
}

function chosenText(chosen: readonly string[], options: readonly ChoiceOption<string>[]): string {
  const [first] = chosen;
  if (first === undefined) return 'Все';
  if (chosen.length > 1) return `Выбрано: ${chosen.length}`;
  return options.find((option) => option.value === first)?.label ?? first;
}

interface ChoiceListProps
  extends Choice,
    Pick<ChoiceFilterFrame<string>, 'label' | 'options' | 'search' | 'allLabel' | 'note'> {
  onDone: () => void;
}

/** Lives as long as the list is open, so the search starts empty each time. */
function ChoiceList({
  label,
  options,
  search,
  allLabel = 'Все',
  note,
  chosen,
  multi,
  press,
  clear,
  onDone,
}: ChoiceListProps) {
  const [query, setQuery] = useState('');
  const wanted = comparableText(query.trim());
  const found = wanted ? options.filter((option) => comparableText(option.label).includes(wanted)) : options;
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
            clear();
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
              press(value);
              if (!multi) onDone();
            }}
          >
            {icon}
            {text}
            {chosen.includes(value) && <span aria-hidden="true">✓</span>}
          </FilterMenuItem>
        ))}
      </FilterMenu>
      {note && (
        <p role="status" className={styles.note}>
          {note}
        </p>
      )}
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
