import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { chargeableWeight } from '@/lib/calculator/chargeableWeight';
import {
  type CalcAuth,
  fetchAddressSuggestions,
  fetchCalcOptions,
  fetchCalcQuote,
  geocodeCalcAddress,
} from '@/lib/calculator/client';
import type { CalcOrderRequest, CalcQuoteRequest, GeocodeRequest } from '@/lib/calculator/records';
import type { CityKey, Direction } from '@/lib/calculator/transportModes';
import { useSettledQuote } from '@/lib/calculator/useSettledQuote';
import { worded } from '@/lib/calculator/worded';
import { dayFromToday } from '@/lib/dates/periods';
import { useListContext } from '@/lib/shell/listContext';
import { type CalcForm, type CalcSide, missingEntry, quoteRequest, type SideName, withDirection } from './calcForm';
import { readKept } from './savedCalcForm';

/** Long enough for the next letter, short enough that the price seems to follow the form. */
const TYPING_PAUSE_MS = 300;

export type Calculator = ReturnType<typeof useCalculator>;

/** The calculator's form, and the price that follows it. Without a direction the form keeps the one that it was left with. */
export function useCalculator(auth: CalcAuth, initialDirection: Direction | null) {
  const [form, setForm] = useState(() => {
    const { form: kept } = readKept(auth?.login ?? '');
    return initialDirection ? withDirection(kept, initialDirection) : kept;
  });
  const [givenDirection, setGivenDirection] = useState(initialDirection);
  if (initialDirection !== givenDirection) {
    setGivenDirection(initialDirection);
    if (initialDirection) setForm(withDirection(form, initialDirection));
  }

  const login = auth?.login;
  const password = auth?.password;
  const account = useMemo<CalcAuth>(
    () => (login === undefined || password === undefined ? null : { login, password }),
    [login, password],
  );
  const address = useMemo(
    () => ({
      fetchSuggestions: (text: string, city: CityKey) => worded(fetchAddressSuggestions(account, text, city)),
      geocode: (request: GeocodeRequest) => worded(geocodeCalcAddress(account, request)),
    }),
    [account],
  );

  // The options depend on the charged weight, and that on the factor which comes with them.
  const [volumetricFactor, setVolumetricFactor] = useState(0);
  const cargo = chargeableWeight(form.places, volumetricFactor);
  const settledKg = useDebouncedValue(cargo.ch, TYPING_PAUSE_MS);
  const { data: options, ...optionsLoad } = useLatestLoad(
    () => worded(fetchCalcOptions(account, form.direction, settledKg), 'Не удалось загрузить услуги'),
    [account, form.direction, settledKg],
    [account],
  );
  if (options && options.volumetricFactor !== volumetricFactor) setVolumetricFactor(options.volumetricFactor);

  const { activeInn, activeCustomerName } = useListContext();
  const request = quoteRequest(form, cargo.ch, { inn: activeInn, companyName: activeCustomerName });
  const price = useQuote(account, request);
  const { quote } = price;
  // Those of another weight or direction would mislead.
  const estimates = optionsLoad.error ? [] : (options?.mainlineOptions ?? []);
  const missing = missingEntry(form, cargo.ch);
  const order: CalcOrderRequest | null =
    request && quote && !missing ? { ...request, dataZabora: form.dataZabora } : null;
  const change = (part: Partial<CalcForm>) => setForm((old) => ({ ...old, ...part }));

  return {
    account,
    address,
    form,
    setForm,
    change,
    changeSide: (name: SideName, part: Partial<CalcSide>) =>
      setForm((old) => ({ ...old, [name]: { ...old[name], ...part } })),
    cargo,
    extras: options?.extras ?? [],
    /** Why there are no extras to choose; the last known ones stay. */
    extrasError: options ? null : optionsLoad.error,
    retryExtras: optionsLoad.reload,
    tariffs: quote?.mainlineOptions.length ? quote.mainlineOptions : estimates,
    /** Null until all is entered and there is a price. */
    order,
    /** The same at a press: the form may have been standing open since before the day of the pickup. */
    takeOrder: () => {
      if (form.dataZabora >= dayFromToday(0)) return order;
      change({ dataZabora: '' });
      return null;
    },
    missing,
    ...price,
  };
}

function useQuote(account: CalcAuth, request: CalcQuoteRequest | null) {
  const ask = (asked: CalcQuoteRequest) => worded(fetchCalcQuote(account, asked), 'Ошибка расчёта');
  return useSettledQuote(request && withoutNames(request), ask, TYPING_PAUSE_MS, [account]);
}

/** Typing the names of the people at both ends does not change the price. */
function withoutNames(request: CalcQuoteRequest): CalcQuoteRequest {
  const nobody = { phone: '', fullName: '' };
  return { ...request, fromParty: { ...request.fromParty, ...nobody }, toParty: { ...request.toParty, ...nobody } };
}
