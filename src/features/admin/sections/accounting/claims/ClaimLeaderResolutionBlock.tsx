import { Button, Textarea } from '@mantine/core';
import { useState } from 'react';
import { formatPrice } from '@/lib/calculator/price';
import { FormError } from '@/ui/forms/FormError';
import { NumberField } from '@/ui/forms/NumberField';
import { StatusLine } from '../../../controls/StatusLine';
import styles from './claimCard.module.css';
import { claimStatusLabel } from './claimLooks';
import type { AdminClaimCard } from './useAdminClaimDetail';

interface ClaimLeaderResolutionBlockProps {
  requestedAmount: number | null;
  card: AdminClaimCard;
  isUpdating: boolean;
}

export function ClaimLeaderResolutionBlock({ requestedAmount, card, isUpdating }: ClaimLeaderResolutionBlockProps) {
  const { fields, changeFields, decision, decide } = card;
  // A reply may take the comment along: what is typed until it has arrived would be lost.
  const isLocked = card.adminClaimAttachSubmitting;
  // Granting a part of it needs a smaller sum.
  const isAll = requestedAmount !== null && requestedAmount > 0 && fields.approvedAmount >= requestedAmount;
  const [isRefused, setRefused] = useState(false);
  const grant = (isSound: boolean) => {
    setRefused(!isSound);
    if (isSound) void decide('approved');
  };
  return (
    <section>
      <h3>Резолюция руководителя</h3>
      <div className={styles.resolution}>
        <Textarea
          aria-label="Комментарий руководителя"
          placeholder="Комментарий руководителя"
          rows={2}
          value={fields.leaderComment}
          readOnly={isLocked}
          onChange={(event) => changeFields({ leaderComment: event.currentTarget.value })}
        />
        <div className={styles.amount}>
          <NumberField
            label="Удовлетворённая сумма"
            value={fields.approvedAmount}
            onChange={(approvedAmount) => changeFields({ approvedAmount })}
          />
          {requestedAmount !== null && <p className={styles.second}>Заказчик просит {formatPrice(requestedAmount)}</p>}
        </div>
        <div className={styles.buttons} data-one-press>
          <Button disabled={isUpdating} onClick={() => grant(true)}>
            Удовлетворить
          </Button>
          <Button variant="default" disabled={isUpdating} onClick={() => grant(!isAll)}>
            Удовлетворить частично
          </Button>
          <Button
            variant="default"
            c="var(--q-danger-text)"
            disabled={isUpdating}
            onClick={() => void decide('rejected')}
          >
            Отказать
          </Button>
        </div>
        <FormError>{isRefused && isAll ? 'Укажите сумму меньше той, что просит заказчик' : null}</FormError>
        <StatusLine>{decision && `Решение сохранено: ${claimStatusLabel(decision)}`}</StatusLine>
      </div>
    </section>
  );
}
