/*
 * Draws the tariffs tab from a catalog that the caller holds; no state is kept here. PaperList
 * gets the rows, the sort and the choices, together with the columns for its table and a function
 * that draws one card. Table and cards take the route from routeBadge and the price from
 * amountText, and the shared text uses amountText too, so a price reads the same in all three
 * places. Service mode adds the customer to each of them.
 */
import type { Tariff } from '@/lib/documents/papers';
import { formatRub } from '@/lib/format/money';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import type { Column } from '@/ui/tables/columns';
import { DocumentCardFrame, DocumentCardLine } from '../cards/DocumentCardFrame';
import { PaperList, type PaperSectionProps } from '../papers/PaperList';
import { customerText, dayCell } from '../papers/paperCells';
import { shareDocumentText } from '../shareDocumentText';
import { TransportTypeIcon } from './TransportTypeIcon';
import { type TariffSortColumn, tariffRoute } from './tariffRows';
import type { TariffsCatalog } from './useTariffsCatalog';

/**
 * The key type ties a column to the sort keys of tariffRows: a column with an unknown key does not
 * compile. routeBadge is declared further down and can be used here because function declarations
 * are hoisted; as a const it would throw when the module loads.
 */
const COLUMNS: readonly (Column<Tariff> & { key: TariffSortColumn })[] = [
  { key: 'docDate', title: 'Дата', width: 8, sortBy: true, cell: ({ docDate }) => dayCell(docDate) },
  { key: 'docNumber', title: 'Номер', width: 8, sortBy: true, cell: ({ docNumber }) => docNumber || '—' },
  { key: 'customerName', title: 'Заказчик', width: 12, sortBy: true, cell: customerText },
  { key: 'route', title: 'Маршрут', width: 7, sortBy: true, cell: routeBadge },
  {
    key: 'transportType',
    title: 'Тип',
    width: 4,
    sortBy: true,
    cell: ({ transportType }) => <TransportTypeIcon transportType={transportType} />,
  },
  {
    key: 'dangerous',
    title: 'Опасный груз',
    width: 6,
    sortBy: true,
    cell: ({ isDangerous }) => (isDangerous ? 'Да' : 'Нет'),
  },
  { key: 'tariff', title: 'Тариф', width: 7, sortBy: true, figures: true, cell: (row) => <b>{amountText(row)}</b> },
];
/**
 * Made once for the module, so the list passed on keeps its identity between renders.
 */
const OWN_COLUMNS = COLUMNS.filter(({ key }) => key !== 'customerName');

export function TariffsSection(props: PaperSectionProps & TariffsCatalog) {
  // In the element below the props are spread first, so the ones named after them win where a name
  // occurs twice.
  const { effectiveServiceMode, isDocFavorite, toggleDocFavorite } = props;
  return (
    <PaperList
      {...props}
      sort={props.tariffsSort}
      choices={[props.tariffsCustomerFilter, props.tariffsRouteFilter, props.tariffsTypeFilter]}
      label="Тарифы"
      rows={props.filteredTariffs}
      loading={props.tariffsLoading}
      loadingText="Загрузка тарифов..."
      error={props.tariffsError}
      onRetry={props.reloadTariffs}
      emptyText="Нет данных по тарифам"
      columns={effectiveServiceMode ? COLUMNS : OWN_COLUMNS}
      card={(tariff) => (
        <DocumentCardFrame
          head={tariff.docNumber || '—'}
          date={tariff.docDate}
          onShare={() => shareTariff(tariff, effectiveServiceMode)}
          isFavorite={isDocFavorite('tariffs', tariff.id)}
          onToggleFavorite={() => toggleDocFavorite('tariffs', tariff.id)}
        >
          <DocumentCardLine end={<b>{amountText(tariff)}</b>}>{routeBadge(tariff)}</DocumentCardLine>
          <DocumentCardLine>
            <TransportTypeIcon transportType={tariff.transportType} size={18} />
            {tariff.isDangerous ? 'Опасный груз' : 'Не опасный'}
          </DocumentCardLine>
          {effectiveServiceMode && <DocumentCardLine>{`Заказчик: ${customerText(tariff)}`}</DocumentCardLine>}
        </DocumentCardFrame>
      )}
    />
  );
}

function routeBadge(tariff: Tariff) {
  // An empty route gives a dash instead of a badge without text.
  const route = tariffRoute(tariff);
  return route ? <RouteLabelBadge route={route} /> : '—';
}

/** With kopecks also in the table: a price per kilogram must not be rounded. */
function amountText({ tariff }: Tariff): string {
  // Null alone means that there is no price. A price of 0 is formatted like any other.
  return tariff === null ? '—' : formatRub(tariff);
}

/**
 * A missing date or price leaves its line out, because shareDocumentText drops empty and false
 * entries, while number, route and type keep their line with a dash. A tariff without date and
 * price, shared without the customer, therefore gives four lines.
 */
function shareTariff(tariff: Tariff, withCustomer: boolean) {
  return shareDocumentText(`Тариф ${tariff.docNumber}`, [
    `Тариф: ${tariff.docNumber || '—'}`,
    tariff.docDate && `Дата: ${tariff.docDate}`,
    withCustomer && `Заказчик: ${customerText(tariff)}`,
    `Маршрут: ${tariffRoute(tariff) || '—'}`,
    `Тип: ${tariff.transportType || '—'}`,
    `Опасный груз: ${tariff.isDangerous ? 'Да' : 'Нет'}`,
    tariff.tariff !== null && `Тариф: ${amountText(tariff)}`,
  ]);
}
