/*
 * Draws the block of an order form that says where cargo is picked up or delivered, and turns what
 * is pressed into changes of a place that the parent owns. Every control answers through onChange;
 * what is kept here is only the state of a running lookup, inside usePickupPointChoice. One pair
 * of search functions serves that hook, the address field and the map dialog. Switching the kind
 * of place goes through `begin`, which ends a running lookup first, while typing in a field goes
 * through `change`, which merges into the newest place.
 */
import { Button, NativeSelect } from '@mantine/core';
import { useEffect, useMemo } from 'react';
import { type CityKey, cityLocative } from '@/lib/calculator/transportModes';
import { fetchOrderAddressSuggestions, geocodeOrderAddress, type OrderAuthScope } from '@/lib/orders/orderApi';
import { type PickupPoint, pickupPointLabel } from '@/lib/orders/pickupPoints';
import { emptyCourierPlace, type OrderPlaceState, type PlaceChange, placeAtWarehouse } from '@/lib/orders/placeState';
import { AddressPickerModal } from '../address/AddressPickerModal';
import { AddressSearchField } from '../address/AddressSearchField';
import type { FetchSuggestions, GeocodeAddress } from '../address/resolveSuggestion';
import { WarehouseNote } from '../address/WarehouseNote';
import { Card } from '../Card';
import { ModeSwitch } from '../forms/ModeSwitch';
import { InlineErrorAlert } from '../InlineErrorAlert';
import { Spinner } from '../Spinner';
import styles from './orders.module.css';
import { PartyContactFields } from './PartyContactFields';
import { usePickupPointChoice } from './usePickupPointChoice';

interface OrderPlaceSectionProps {
  title: string;
  side: 'from' | 'to';
  authScope: OrderAuthScope;
  /** On offer: those of the city and of the customer. */
  pvzList: readonly PickupPoint[];
  pvzLoading: boolean;
  pvzError?: string | null;
  onPvzRetry?: () => void;
  /** The customer has no points at all. */
  pvzCatalogEmpty?: boolean;
  /** How many the customer has in all cities. */
  pvzTotalCount?: number;
  /**
   * usePickupPointChoice compares this by identity. Progress, error and map dialog belong to one
   * object, and a new one with equal fields already ends them, so the parent must hand on the same
   * object while nothing has changed.
   */
  state: OrderPlaceState;
  /**
   * Gets a place or a function of the old one. The functions must be run on the newest place: a
   * late answer compares it with the place it was asked for and leaves a newer one alone.
   */
  onChange: (change: PlaceChange) => void;
  /**
   * Used for the warehouse, for a fresh courier place and for a point that does not tell its own
   * city.
   */
  defaultCity: CityKey;
  /** No choice of the warehouse. */
  courierOnly?: boolean;
  courierLabel?: string;
  /**
   * When set, a chosen point without confirmed coordinates stays out of the place until the map
   * dialog is confirmed; until then the select shows the earlier choice.
   */
  confirmPvzOnMap?: boolean;
  /** Nothing is kept about whom the driver meets there. */
  withoutContact?: boolean;
}

/** Where cargo is taken or handed over: at the warehouse, at a pickup point of the customer or at a new address. */
export function OrderPlaceSection(props: OrderPlaceSectionProps) {
  const { title, side, authScope, state, onChange, defaultCity, pvzList } = props;
  const { courierOnly = false, courierLabel = 'Курьером', confirmPvzOnMap = false, withoutContact = false } = props;
  const search = useAddressSearch(authScope);
  const choice = usePickupPointChoice({
    authScope,
    pvzList,
    state,
    onChange,
    defaultCity,
    confirmPvzOnMap,
    geocode: search.geocode,
  });
  const isAtWarehouse = state.deliveryMode === 'point';

  // A warehouse place can still come in through `state` when only a courier is on offer. Until the
  // parent has taken the replacement, neither the warehouse note nor the courier fields are drawn.
  // Afterwards isAtWarehouse is false, so the effect does not loop even if onChange is a new
  // function on each render.
  useEffect(() => {
    if (courierOnly && isAtWarehouse) onChange(emptyCourierPlace(defaultCity));
  }, [courierOnly, isAtWarehouse, defaultCity, onChange]);

  // For changes that replace the whole place. startOver comes first, so that a lookup or a save
  // still under way counts as outdated and cannot put its point into the new place.
  const begin = (place: PlaceChange) => {
    choice.startOver();
    onChange(place);
  };
  // Merges into the place as it is when the change is applied, not as it was drawn, so two edits
  // in a row do not undo each other.
  const change = (fields: Partial<OrderPlaceState>) => onChange((old) => ({ ...old, ...fields }));
  // Set only while the place is still the one the point was found for, so the dialog disappears
  // when the place changes underneath it.
  const { pending } = choice;
  return (
    <Card title={title}>
      {!courierOnly && (
        <ModeSwitch
          modes={[
            ['courier', courierLabel],
            ['point', side === 'from' ? 'Со Склада' : 'на Складе'],
          ]}
          value={state.deliveryMode}
          onChoose={(mode) =>
            begin((old) => (mode === 'point' ? placeAtWarehouse(old, defaultCity) : emptyCourierPlace(old.city)))
          }
        />
      )}
      {isAtWarehouse && !courierOnly && <WarehouseNote city={defaultCity} />}
      {!isAtWarehouse && <p className={styles.hint}>Выберите адрес из ранее использованных или введите новый</p>}
      {!isAtWarehouse && state.addressKind === 'pvz' && (
        <PickupPointSelect
          {...props}
          choice={choice}
          onNewAddress={() => begin(emptyCourierPlace(defaultCity, 'custom'))}
        />
      )}
      {!isAtWarehouse && state.addressKind === 'custom' && (
        <>
          <AddressSearchField
            side={side}
            city={state.city}
            query={state.query}
            setQuery={(query) => change({ query })}
            addr={state.addr}
            setAddr={(addr) => change({ addr })}
            onQuickCity={(city) => change({ city, addr: null, query: '' })}
            {...search}
          />
          {!withoutContact && (
            <PartyContactFields
              phone={state.phone}
              setPhone={(phone) => change({ phone })}
              contactName={state.contactName}
              setContactName={(contactName) => change({ contactName })}
            />
          )}
          <Button variant="transparent" className={styles.link} onClick={() => begin(emptyCourierPlace(defaultCity))}>
            Выбрать из ПВЗ
          </Button>
        </>
      )}
      {pending && (
        <AddressPickerModal
          open
          onClose={() => choice.setPending(null)}
          city={pending.city}
          screenTitle="Подтвердите точку ПВЗ на карте"
          confirmLabel="Сохранить координаты ПВЗ"
          query={pending.query}
          setQuery={(query) => choice.setPending((old) => old && { ...old, query })}
          draftAddr={pending.candidate}
          setDraftAddr={(candidate) => choice.setPending((old) => old && { ...old, candidate })}
          onConfirm={(address) => void choice.confirm(pending, address)}
          {...search}
        />
      )}
    </Card>
  );
}

/** Searches in the customer's name. The functions stay the same between renders: the fields ask anew with other ones. */
function useAddressSearch({ login, password, inn, customerName }: OrderAuthScope) {
  // Depends on the four strings and not on the object around them: a parent that builds an equal
  // authScope on each render still gets the same functions, while another login or customer gets
  // new ones.
  return useMemo(() => {
    const scope = { login, password, inn, customerName };
    const fetchSuggestions: FetchSuggestions = (text, city) => fetchOrderAddressSuggestions(scope, text, city);
    const geocode: GeocodeAddress = (request) => geocodeOrderAddress(scope, request);
    return { fetchSuggestions, geocode };
  }, [login, password, inn, customerName]);
}

interface PickupPointSelectProps extends OrderPlaceSectionProps {
  choice: ReturnType<typeof usePickupPointChoice>;
  onNewAddress: () => void;
}

/**
 * Shows one wait at a time for two sources, the loading of the list and the lookup of a single
 * point, and blocks the select during either. Picking the empty first option finds no point, and
 * the hook then clears the choice.
 */
function PickupPointSelect({ choice, onNewAddress, state, pvzList, defaultCity, ...list }: PickupPointSelectProps) {
  // Without pvzTotalCount the 0 makes an empty list read as a customer who has no points in any
  // city.
  const { pvzLoading, pvzError = null, onPvzRetry, pvzCatalogEmpty = false, pvzTotalCount = 0 } = list;
  const progress = pvzLoading ? 'Загрузка ПВЗ…' : choice.progress;
  const options = pvzList.map((point) => ({ value: point.Ссылка, label: pickupPointLabel(point) }));
  // The list may still be on its way, or be that of another customer by now: what is chosen is shown all the same.
  if (state.pvzRef && !options.some(({ value }) => value === state.pvzRef)) {
    // With pvzRef "a", no item and query "Ангар 3", an empty list still offers and shows "Ангар
    // 3". The entry goes into `options` only, so it does not count as a point on offer below.
    options.push({ value: state.pvzRef, label: state.pvzItem ? pickupPointLabel(state.pvzItem) : state.query });
  }
  // An empty list means "none" only once nothing is loading and nothing has failed; otherwise the
  // hint would contradict the spinner or the alert.
  const hasNone = !progress && !choice.error && !pvzError && pvzList.length === 0;
  return (
    <>
      <NativeSelect
        label="Пункт из справочника"
        value={state.pvzRef}
        disabled={progress !== ''}
        data={[{ value: '', label: '— Выберите ПВЗ —' }, ...options]}
        onChange={(event) => void choice.choose(event.currentTarget.value)}
      />
      {progress && <Spinner height="small" label={progress} />}
      {choice.error && (
        <InlineErrorAlert
          message={choice.error}
          // The list does not tell when the same point is chosen once more.
          onRetry={state.pvzRef && !state.addr ? () => void choice.choose(state.pvzRef) : undefined}
          retryText="Повторить"
        />
      )}
      {!progress && pvzError && <InlineErrorAlert message={pvzError} onRetry={onPvzRetry} />}
      {hasNone && (
        <p className={styles.hint}>
          {pvzCatalogEmpty || pvzTotalCount === 0
            ? 'Нет ПВЗ у выбранного заказчика. Проверьте заказчика в шапке или обновите справочник в CMS.'
            : `Нет ПВЗ в ${cityLocative(defaultCity)} для этого заказчика и маршрута. Нажмите «Новый адрес» или выберите другой пункт.`}
        </p>
      )}
      {state.addr && <p>{state.addr.fullAddress}</p>}
      <Button variant="transparent" className={styles.link} onClick={onNewAddress}>
        Новый адрес
      </Button>
    </>
  );
}
