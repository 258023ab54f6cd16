/*
 * Lays out a new order as a column of cards with the price beside it. The entered data lives in
 * `useOrderForm`: each card gets its part of the form and reports back through `change`, which
 * takes a function from the old form to the new one. The direction decides the two cities, and
 * with them which pickup points either side offers. The draft key ties all this to one unfinished
 * form, so the component has to be mounted anew for another key, as its host does.
 */
import { Button } from '@mantine/core';
import { IconArrowLeft } from '@tabler/icons-react';
import { useCallback, useEffect, useRef } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { directionCities } from '@/lib/calculator/transportModes';
import { FormWorkContext } from '@/lib/forms/formWork';
import { filterPickupPointsForCity } from '@/lib/orders/pickupPoints';
import type { PlaceChange } from '@/lib/orders/placeState';
import { usePickupPointsList } from '@/lib/orders/usePickupPointsList';
import { CalcColumns } from '@/ui/calculator/CalcColumns';
import { CalcRouteCard } from '@/ui/calculator/CalcRouteCard';
import { ExtrasCard } from '@/ui/calculator/ExtrasCard';
import { TariffCard } from '@/ui/calculator/TariffCard';
import { useQuarnCalcSummaryLayoutSync } from '@/ui/calculator/useQuarnCalcSummaryLayoutSync';
import { IconButton } from '@/ui/IconButton';
import { OrderPlaceSection } from '@/ui/orders/OrderPlaceSection';
import { CustomerLine } from '../../CustomerLine';
import { OrderCargoAttachmentCard } from './OrderCargoAttachmentCard';
import { OrderPriceBar, OrderQuoteSummary } from './OrderQuoteSummary';
import { OrderSuccessModal } from './OrderSuccessModal';
import { type OrderCargoState, withOrderDirection, withPlace } from './orderForm';
import styles from './orderForm.module.css';
import { SupplierSenderPicker } from './SupplierSenderPicker';
import { type OrderForm, type OrderFormProps, useOrderForm } from './useOrderForm';

interface DocumentsOrderFormProps extends OrderFormProps {
  /** Under which an unfinished form is kept. */
  draftKey: string;
}

/** An order straight into the accounting system, with its price beside it. */
export function DocumentsOrderForm({ draftKey, ...props }: DocumentsOrderFormProps) {
  // Also brings what the cards below only display: tariffs, extras, the price, the reason an order
  // cannot go out yet, and the number once it is placed.
  const orderForm = useOrderForm(draftKey, props);
  const { form, change, submitting } = orderForm;
  const page = useRef<HTMLDivElement>(null);
  const routeCard = useRef<HTMLElement>(null);
  const mainColumn = useRef<HTMLDivElement>(null);
  // Shared by the summary, which puts it around the last fields, and by the price bar on phones,
  // whose button stands elsewhere but has to find and focus those same fields.
  const terms = useRef<HTMLDivElement>(null);
  const isMobile = useIsMobile();
  // The function is returned, not called, so it runs as the effect's cleanup: once, when the form
  // goes away.
  useEffect(() => focusNewOrderButton, []);
  useQuarnCalcSummaryLayoutSync(page, routeCard, mainColumn, { clampBottomToMain: true });
  // Lifts a change of the cargo to a change of the whole form. It works on the cargo as it is when
  // the change is applied, so a file that finishes loading late does not bring back older values
  // of the other fields.
  const changeCargo = useCallback(
    (update: (old: OrderCargoState) => OrderCargoState) => change((old) => ({ ...old, cargo: update(old.cargo) })),
    [change],
  );
  // The context hands `reportWork` to whatever is rendered below without passing it through each
  // card. Deleting the draft and the arrow back are both disabled while the order is being
  // submitted, so neither can pull the form away from under it.
  return (
    <FormWorkContext value={orderForm.reportWork}>
      <div ref={page} className={styles.page}>
        {orderForm.isChanged && (
          <div className={styles.draft}>
            <p role="status">
              Черновик сохранён в открытом приложении для этой компании, включая выбранные файлы. Можно вернуться к нему
              из журнала. При перезагрузке или выходе из аккаунта черновик будет удалён.
            </p>
            <Button variant="default" disabled={submitting} data-one-press onClick={orderForm.deleteDraft}>
              Удалить черновик
            </Button>
          </div>
        )}
        <div className={styles.head}>
          <IconButton title="Назад к заявкам" disabled={submitting} onClick={props.onBack}>
            <IconArrowLeft size={20} stroke={1.75} />
          </IconButton>
          <div>
            <h2>Новая заявка</h2>
            <CustomerLine inn={props.activeInn} name={props.activeCustomerName} />
          </div>
        </div>
        <CalcColumns mainRef={mainColumn} summary={<OrderQuoteSummary orderForm={orderForm} terms={terms} />}>
          <CalcRouteCard
            cardRef={routeCard}
            direction={form.direction}
            onDirectionChange={(direction) => change((old) => withOrderDirection(old, direction))}
          />
          <SupplierSenderPicker
            auth={props.auth}
            value={form.sender}
            onChange={(sender) => change((old) => ({ ...old, sender }))}
          />
          <OrderPlaces orderForm={orderForm} />
          <OrderCargoAttachmentCard
            authScope={orderForm.scope}
            direction={form.direction}
            isFivepostCustomer={orderForm.isFivepostCustomer}
            state={form.cargo}
            onChange={changeCargo}
            chargeableHint={orderForm.cargo}
          />
          <TariffCard
            tariffs={orderForm.tariffs}
            chosen={form.mainlineMode}
            onChoose={(mainlineMode) => change((old) => ({ ...old, mainlineMode }))}
          />
          <ExtrasCard
            extras={orderForm.extras}
            chosen={form.extraCodes}
            onChange={(extraCodes) => change((old) => ({ ...old, extraCodes }))}
            error={orderForm.extrasError}
            onRetry={orderForm.retryExtras}
          />
        </CalcColumns>
        {isMobile && <OrderPriceBar orderForm={orderForm} terms={terms} />}
        {orderForm.placedNumber && <OrderSuccessModal number={orderForm.placedNumber} onClose={orderForm.finish} />}
      </div>
    </FormWorkContext>
  );
}

/** The form has taken the focus with it: whoever works by key goes on at the button that opened it. */
function focusNewOrderButton() {
  // Focus falls to the body when the focused element is removed. If it is anywhere else, the user
  // has already moved on and it must not be taken away; if the opening button is not on the page,
  // nothing happens.
  if (document.activeElement === document.body) document.querySelector<HTMLElement>('[data-opens="order"]')?.focus();
}

/** Where the cargo is fetched, and where it goes. */
function OrderPlaces({ orderForm: { scope, form, change } }: { orderForm: OrderForm }) {
  // Loaded once for both sides; each then gets only the points of its own city.
  const { pvzList, pvzLoading, pvzError, reloadPvz } = usePickupPointsList(scope, true);
  // Kept stable for as long as `change` is, so the sections do not get a new callback with every
  // keystroke.
  const changeFrom = useCallback((place: PlaceChange) => change((old) => withPlace(old, 'from', place)), [change]);
  const changeTo = useCallback((place: PlaceChange) => change((old) => withPlace(old, 'to', place)), [change]);
  // Turning the route round swaps these two, and with them both lists of points and both default
  // cities.
  const cities = directionCities(form.direction);
  // Describes the whole list before it is split by city. With 5 points and none of them in the
  // sender's city, the total is 5 and the catalog does not count as empty, though that side's list
  // is. It counts as empty only after loading has ended without an error.
  const catalogue = {
    authScope: scope,
    pvzLoading,
    pvzError,
    onPvzRetry: reloadPvz,
    pvzCatalogEmpty: !pvzLoading && !pvzError && pvzList.length === 0,
    pvzTotalCount: pvzList.length,
  };
  return (
    <>
      <OrderPlaceSection
        {...catalogue}
        title="Отправить"
        side="from"
        pvzList={filterPickupPointsForCity(pvzList, cities.from, scope.inn)}
        state={form.fromState}
        onChange={changeFrom}
        defaultCity={cities.from}
      />
      <OrderPlaceSection
        {...catalogue}
        title="Вручить"
        side="to"
        pvzList={filterPickupPointsForCity(pvzList, cities.to, scope.inn)}
        state={form.toState}
        onChange={changeTo}
        defaultCity={cities.to}
      />
    </>
  );
}
