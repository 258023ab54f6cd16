/*
 * Lays out the channel cards under a common heading, or a short note when the programme has no
 * channels. Apart from the channel itself, the cards receive identical props, the draft store and
 * the save function among them.
 */
import { GrowthChannelCard, type GrowthChannelCardProps } from './GrowthChannelCard';
import styles from './GrowthChannels.module.css';
import type { GrowthChannel } from './growthModel';
import { GrowthCard } from './growthParts';

/**
 * Derived from the card's props, so a new prop of the card is required here too and reaches it
 * through the spread.
 */
interface GrowthChannelsSectionProps extends Omit<GrowthChannelCardProps, 'channel'> {
  channels: readonly GrowthChannel[];
}

/** Where the company is present, as the team itself has noted it. */
export function GrowthChannelsSection({ channels, ...card }: GrowthChannelsSectionProps) {
  // Keyed by channel id, so a card keeps its state when the order of the channels changes.
  return (
    <>
      <GrowthCard
        eyebrow="DISTRIBUTION"
        title="Каналы присутствия"
        text="Ручной реестр готовности. Статус подтверждает команда; он не подключает OAuth, публикацию или аналитику."
      />
      {channels.length === 0 ? (
        <p className={`q-card ${styles.none}`}>В программе пока нет каналов.</p>
      ) : (
        <ul className={styles.cards}>
          {channels.map((channel) => (
            <li key={channel.id}>
              <GrowthChannelCard channel={channel} {...card} />
            </li>
          ))}
        </ul>
      )}
    </>
  );
}
