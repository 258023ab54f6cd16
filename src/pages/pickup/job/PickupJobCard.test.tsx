/*
 * Checks which numbers on a pickup's card are links, depending on the company the lists are set to
 * and on the navigation offered. Each case gives the list settings, the navigation and the numbers
 * expected as buttons.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ListContextProvider } from '@/lib/shell/listContext';
import { AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { NOWHERE } from '@/testing/nowhere';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart } from '@/testing/render';
import { PickupJobCard } from './PickupJobCard';

/**
 * Customer and sender have different INNs, so a case can match one without the other. The cargo
 * number is stored with leading zeros and expected on the card as 117001.
 */
const job = pickupJob({}, { customerInn: '1', senderInn: '2', zayavkaNumber: 'ЗК-5', cargoNumber: '000117001' });

test.each([
  ['of all companies', { useServiceRequest: true, activeInn: '3' }, NOWHERE, ['ЗК-5', '117001']],
  ['of the customer', { activeInn: '1' }, NOWHERE, ['ЗК-5', '117001']],
  ['of the sender', { activeInn: '2' }, NOWHERE, ['117001']],
  ['of somebody else', { activeInn: '3' }, NOWHERE, []],
  ['without orders', { activeInn: '1' }, { ...NOWHERE, openOrderByNumber: undefined }, ['117001']],
])('for lists %s only what they show is a link', async (_, chosen, navigation, links) => {
  const lists = {
    useServiceRequest: false,
    searchText: '',
    activeCustomerName: '',
    showCustomerColumn: true,
    ...chosen,
  };
  await renderPart(
    <AppNavigationContext value={navigation}>
      <ListContextProvider value={lists}>
        <PickupJobCard job={job} call={async () => ({})} dispatcher={false} busy={false} act={async () => true} />
      </ListContextProvider>
    </AppNavigationContext>,
  );
  await expect.element(page.getByText('ЗК-5')).toBeVisible();
  // elements() reads the page at once without waiting, so the visibility check before it has to
  // come first.
  const shown = ['ЗК-5', '117001'].filter((number) => page.getByRole('button', { name: number }).elements().length > 0);
  expect(shown).toEqual(links);
});
