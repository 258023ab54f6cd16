import { useCallback } from 'react';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { rowCargoNumber } from '@/lib/documents/documentNumbers';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';

/** Opens the card of a shipment: with its row where that is loaded, else the card asks for it. */
export function useSendingCargoOpener(
  perevozkiItems: readonly Perevozka[],
  onOpenCargo: AppNavigation['openCargoInPlace'],
) {
  return useCallback(
    (number: string) => {
      const key = cargoNumberKey(number);
      onOpenCargo(
        number,
        perevozkiItems.find((row) => cargoNumberKey(rowCargoNumber(row)) === key),
      );
    },
    [perevozkiItems, onOpenCargo],
  );
}
