/*
 * Puts the integration cards in one column and feeds them from a single set of tools. The tools
 * are created here and spread whole into the cards, each of which takes the props it names, so an
 * action in one card can refresh what another shows.
 */
import { CardStack } from '../../controls/CardStack';
import { ApiKeysJournal } from './ApiKeysJournal';
import { ConnectivitySandboxCard } from './ConnectivitySandboxCard';
import { DocumentCacheBackfillCard } from './DocumentCacheBackfillCard';
import { IntegrationHealthCard } from './IntegrationHealthCard';
import { PartnerApiNotesCard } from './PartnerApiNotesCard';
import { RobocallSandboxCard } from './RobocallSandboxCard';
import { TranslationSandboxCard } from './TranslationSandboxCard';
import { useIntegrationsTools } from './useIntegrationsTools';

interface IntegrationsSectionProps {
  /**
   * Empty when there is no session. The key journal is then left out, while the other cards stay.
   */
  adminToken: string;
}

/** What the portal needs of other systems, and whether it gets it. */
export function IntegrationsSection({ adminToken }: IntegrationsSectionProps) {
  const tools = useIntegrationsTools(adminToken);
  return (
    <CardStack>
      <ConnectivitySandboxCard {...tools} />
      <DocumentCacheBackfillCard {...tools} />
      <IntegrationHealthCard {...tools} />
      <RobocallSandboxCard {...tools} />
      <TranslationSandboxCard {...tools} />
      {adminToken && <ApiKeysJournal adminToken={adminToken} />}
      <PartnerApiNotesCard {...tools} />
    </CardStack>
  );
}
