/*
 * Holds the choices and the order of the tariffs tab and derives its rows from them. usePaperList
 * loads the rows, tariffOptions reads from them what can be chosen, and selectTariffs filters and
 * sorts them. The section and the toolbar filters work on the one result, so a choice made in the
 * toolbar reaches the list.
 */
import { useMemo, useState } from 'react';
import { useFilterResetListener } from '@/lib/filters/events';
import { useTableSort } from '@/lib/lists/useTableSort';
import { fetchTariffs } from '../papers/papersClient';
import { type PaperListInputs, useCustomerChoice, usePaperList } from '../papers/usePaperList';
import { selectTariffs, type TariffSortColumn, tariffOptions } from './tariffRows';

/**
 * Taken from the hook itself: a name added to its result becomes a prop of both components.
 */
export type TariffsCatalog = ReturnType<typeof useTariffsCatalog>;

const firstOrder = (column: TariffSortColumn) => (column === 'docDate' || column === 'tariff' ? 'desc' : 'asc');

/** The tab "Тарифы": its rows, filters and order. */
export function useTariffsCatalog(inputs: PaperListInputs) {
  const { rows, loading, error, reload } = usePaperList(inputs, fetchTariffs);
  const [tariffsCustomerFilter, setTariffsCustomerFilter] = useCustomerChoice(inputs.effectiveServiceMode);
  const [tariffsRouteFilter, setTariffsRouteFilter] = useState('all');
  const [tariffsTypeFilter, setTariffsTypeFilter] = useState('all');
  const tariffsSort = useTableSort<TariffSortColumn>({ column: 'docDate', order: 'desc' }, firstOrder);
  useFilterResetListener(() => {
    setTariffsRouteFilter('all');
    setTariffsTypeFilter('all');
  });

  // Depends on the loaded rows alone, so choosing a route does not shorten the list of types.
  const options = useMemo(() => tariffOptions(rows), [rows]);
  const { column, order } = tariffsSort;
  const filteredTariffs = useMemo(() => {
    const choices = { customer: tariffsCustomerFilter, route: tariffsRouteFilter, type: tariffsTypeFilter };
    return selectTariffs(rows, choices, column ?? 'docDate', order);
  }, [rows, tariffsCustomerFilter, tariffsRouteFilter, tariffsTypeFilter, column, order]);

  return {
    tariffsLoading: loading,
    tariffsError: error,
    reloadTariffs: reload,
    filteredTariffs,
    tariffsSort,
    tariffsCustomerFilter,
    setTariffsCustomerFilter,
    tariffsRouteFilter,
    setTariffsRouteFilter,
    tariffsTypeFilter,
    setTariffsTypeFilter,
    ...options,
  };
}
