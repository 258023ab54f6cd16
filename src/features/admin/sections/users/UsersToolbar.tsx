/*
 * Draws the controls above the list of users: adding, view, search, export, filters and sorting.
 * It keeps no filter itself: each choice is read from the shared section state and written back
 * through its setters, and the list follows on the next render. The selects go through one generic
 * wrapper fed with pairs of value and text, and the figures in the texts come from counts held in
 * the state. Only the search field has state of its own, to keep typing ahead of the slower
 * filtering.
 */
import { Button, NativeSelect } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import { useState, useTransition } from 'react';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { SearchInput } from '@/ui/forms/SearchInput';
import { useScrollBox } from '@/ui/useScrollBox';
import { ChoiceRow } from '../../controls/ChoiceRow';
import type { ActivityFilter, LastLoginFilter, RightsFilter, UsersSortKey } from '../../users/usersFilters';
import type { UsersSectionState } from '../../users/useUsersSectionState';
import { type PresetChoice, PresetsFailure } from './PresetSelect';
import styles from './UsersToolbar.module.css';

/**
 * Kept as literals, so that the view setter gets one of these two values and not just a string.
 */
const VIEWS = [
  { value: 'login', label: 'По логинам' },
  { value: 'customer', label: 'По заказчикам' },
] as const;

/**
 * Each value is also the key of its count, so a new filter here needs a figure under the same name
 * in the counts.
 */
const RIGHTS: readonly (readonly [RightsFilter, string])[] = [
  ['all', 'Все'],
  ['cms', 'С доступом в CMS'],
  ['no_cms', 'Без доступа в CMS'],
  ['service_mode', 'Со служебным режимом'],
  ['supervisor', 'Руководитель — с правом'],
  ['no_supervisor', 'Руководитель — без права'],
  ['analytics', 'Аналитика — с правом'],
  ['no_analytics', 'Аналитика — без права'],
  ['home', 'Главная — с правом'],
  ['no_home', 'Без главной'],
  ['dashboard', 'Дашборд — с правом'],
  ['no_dashboard', 'Без дашборда'],
  ['sendings', 'Отправки — с правом'],
  ['no_sendings', 'Отправки — без права'],
];

/**
 * Key and direction share one value because a select holds a single string. The handler splits it
 * at the hyphen, so a sort key must not contain one.
 */
const SORTINGS: readonly (readonly [`${UsersSortKey}-${SortOrder}`, string])[] = [
  ['email-asc', 'По email (А–Я)'],
  ['email-desc', 'По email (Я–А)'],
  ['date-desc', 'По дате (новые)'],
  ['date-asc', 'По дате (старые)'],
  ['active-desc', 'Сначала активные'],
  ['active-asc', 'Сначала неактивные'],
];

interface UsersToolbarProps {
  list: UsersSectionState;
  presetChoice: PresetChoice;
  onAddUser: () => void;
  /** Only where the users may be taken away as a file. */
  onExport?: () => void;
}

export function UsersToolbar({ list, presetChoice, onAddUser, onExport }: UsersToolbarProps) {
  // Gives the attributes that are spread on the box around the filters, with this text as its
  // label.
  const filters = useScrollBox<HTMLDivElement>('Фильтры и сортировка');
  // Counts are looked up by filter value, except for presets: their ids are known only at run
  // time, so their count is a function of the id.
  const counts = list.usersFilterCounts;
  /** No figures before the users are there. */
  const counted = (text: string, count: number) => (list.users.length > 0 ? `${text} (${count})` : text);
  // The choice of all stays without a figure here and under the last login, while under the rights
  // it has one.
  const activity: Choices<ActivityFilter> = [
    ['all', 'Все'],
    ['active', counted('Активные', counts.active)],
    ['inactive', counted('Неактивные', counts.inactive)],
  ];
  const lastLogin: Choices<LastLoginFilter> = [
    ['all', 'Все'],
    ['7d', counted('Входили за 7 дней', counts.last_login_7d)],
    ['30d', counted('Входили за 30 дней', counts.last_login_30d)],
    ['old', counted('Давно не входили', counts.last_login_old)],
    ['never', counted('Никогда не входили', counts.last_login_never)],
  ];
  return (
    <div className={styles.toolbar}>
      <Button
        leftSection={<IconPlus size={16} stroke={2} />}
        aria-label="Добавить пользователя — открыть форму регистрации"
        onClick={onAddUser}
      >
        Добавить пользователя
      </Button>
      <ChoiceRow label="Вид списка" options={VIEWS} value={list.usersViewMode} onChange={list.setUsersViewMode} />
      <SearchField value={list.usersSearchQuery} onSearch={list.setUsersSearchQuery} />
      {onExport && (
        <Button variant="default" className={styles.export} onClick={onExport}>
          Выгрузить в CSV
        </Button>
      )}
      <div {...filters} className={styles.filters}>
        <Choice
          caption="Права:"
          label="Фильтр по правам доступа"
          choices={RIGHTS.map(([value, text]) => [value, counted(text, counts[value])])}
          value={list.usersFilterBy}
          onChange={list.setUsersFilterBy}
        />
        <Choice
          caption="Активность:"
          label="Фильтр по активности"
          choices={activity}
          value={list.usersFilterActive}
          onChange={list.setUsersFilterActive}
        />
        <Choice
          caption="Вход:"
          label="Фильтр по последнему входу"
          choices={lastLogin}
          value={list.usersFilterLastLogin}
          onChange={list.setUsersFilterLastLogin}
        />
        <Choice
          caption="Пресет:"
          label="Фильтр по пресету прав"
          choices={[
            ['', 'Все'],
            ...presetChoice.presets.map(({ id, label }) => [id, counted(label, counts.preset(id))] as const),
          ]}
          value={list.usersFilterPresetId}
          onChange={list.setUsersFilterPresetId}
        />
        <Choice
          caption="Сортировка:"
          label="Сортировка списка пользователей"
          choices={SORTINGS}
          value={`${list.usersSortBy}-${list.usersSortOrder}`}
          onChange={(sorting) => {
            // For example, "date-desc" becomes the key "date" and the order "desc". The cast holds
            // because the handler only gets values out of the table of sortings.
            const [key, order] = sorting.split('-') as [UsersSortKey, SortOrder];
            // Both setters run in the same event, so React draws the list once, with the new key
            // and the new order together.
            list.setUsersSortBy(key);
            list.setUsersSortOrder(order);
          }}
        />
      </div>
      <PresetsFailure {...presetChoice} />
    </div>
  );
}

interface SearchFieldProps {
  value: string;
  onSearch: (text: string) => void;
}

/** Holds the typed text itself: a letter is there at once, and 5,000 users follow as soon as there is time. */
function SearchField({ value, onSearch }: SearchFieldProps) {
  // Starts from the shared query, so a field that is mounted again shows the search still in
  // force.
  const [text, setText] = useState(value);
  // True while the list for the latest text is not drawn yet. Until then the field shows the typed
  // text, afterwards the shared value, so a query changed elsewhere shows up too.
  const [isSearching, startSearch] = useTransition();
  return (
    <SearchInput
      id="admin-users-search"
      className={styles.search}
      label="Поиск: логин, ИНН, наименование юрлица"
      placeholder="Логин, ИНН, наименование организации…"
      value={isSearching ? text : value}
      onChange={(typed) => {
        // Must stay outside the transition: an update inside it may wait, and the field would hold
        // the letter back.
        setText(typed);
        // React may drop a render begun for an earlier letter when the next one is typed.
        startSearch(() => onSearch(typed));
      }}
    />
  );
}

/**
 * Pairs of value and shown text, in the order in which they are offered.
 */
type Choices<T extends string> = readonly (readonly [T, string])[];

interface ChoiceProps<T extends string> {
  caption: string;
  /** Says more than the caption to a screen reader. */
  label: string;
  choices: Choices<T>;
  value: T;
  onChange: (value: T) => void;
}

/**
 * The type of the value follows from the choices, so a setter cannot be joined to the wrong table
 * of options.
 */
function Choice<T extends string>({ caption, label, choices, value, onChange }: ChoiceProps<T>) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the field stands inside
    <label>
      {caption}
      <NativeSelect
        aria-label={label}
        data={choices.map(([option, text]) => ({ value: option, label: text }))}
        value={value}
        onChange={({ currentTarget }) => {
          // Looked up by position, which gives the typed value without a cast. This relies on the
          // options being drawn in the order of the choices. With nothing selected the index is
          // -1, the lookup gives undefined, and no change is reported.
          const chosen = choices[currentTarget.selectedIndex];
          if (chosen) onChange(chosen[0]);
        }}
      />
    </label>
  );
}
