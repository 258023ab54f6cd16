import { CardStack } from '../../controls/CardStack';
import { PushBroadcastCard } from './PushBroadcastCard';
import { PushControlJournal } from './PushControlJournal';
import { PushSubscribersCard } from './PushSubscribersCard';
import { PushTemplatesEditor } from './PushTemplatesEditor';
import type { PushCardProps } from './useReportedLoad';

/** Who gets notifications on a phone, in which words, and what is sent by hand. */
export function PushNotificationsSection(props: PushCardProps) {
  return (
    <CardStack>
      <PushSubscribersCard {...props} />
      <PushTemplatesEditor {...props} />
      <PushControlJournal {...props} />
      <PushBroadcastCard {...props} />
    </CardStack>
  );
}
