import type { ReactNode } from 'react';
import { CLAIM_MANIPULATION_LABELS, CLAIM_PACKAGING_LABELS, mapIdsToLabels } from '@/lib/claims/claimModel';
import { AppBadge } from '@/ui/AppBadge';
import type { AdminClaimDetail } from './adminClaimsApi';
import styles from './claimCard.module.css';
import { claimCardTone, claimStatusLabel } from './claimLooks';

/** Whose claim it is, and what it says. */
export function ClaimCustomerDataBlock({ detail }: { detail: AdminClaimDetail }) {
  const { claim, claimTypeLabel, customerPayload: given } = detail;
  return (
    <section>
      <h3>Данные клиента и претензии</h3>
      <dl className={styles.facts}>
        <Fact name="Заказчик:">{`${claim.customerCompanyName || '—'} (${claim.customerInn || '—'})`}</Fact>
        <Fact name="Контакты:">{`${claim.customerPhone || '—'} | ${claim.customerEmail || '—'}`}</Fact>
        <Fact name="Перевозка:">
          {claim.cargoNumber && (
            <a href={ordersAddress(claim.cargoNumber)} target="_blank" rel="noopener">
              {claim.cargoNumber}
            </a>
          )}
        </Fact>
        <Fact name="Тип претензии:">{claimTypeLabel}</Fact>
        <Fact name="Статус:">
          <AppBadge tone={claimCardTone(claim.status)}>{claimStatusLabel(claim.status)}</AppBadge>
        </Fact>
        <Fact name="Описание:">{claim.description}</Fact>
      </dl>
      {given && (
        <div>
          <h4>Данные от заказчика</h4>
          <dl className={styles.facts}>
            <Fact name="Контактное лицо:">{given.contactName}</Fact>
            <Fact name="Номера мест:">{given.selectedPlaces.join(', ')}</Fact>
            <Fact name="Манипуляционные знаки:">
              {mapIdsToLabels(given.manipulationSigns, CLAIM_MANIPULATION_LABELS).join(', ')}
            </Fact>
            <Fact name="Упаковка:">{mapIdsToLabels(given.packagingTypes, CLAIM_PACKAGING_LABELS).join(', ')}</Fact>
          </dl>
        </div>
      )}
    </section>
  );
}

function Fact({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div>
      <dt>{name}</dt>
      <dd>{children || '—'}</dd>
    </div>
  );
}

/** The portal's documents, at the orders with this number. */
const ordersAddress = (cargoNumber: string): string =>
  `/?${new URLSearchParams({ tab: 'docs', section: 'Заявки', search: cargoNumber })}`;
