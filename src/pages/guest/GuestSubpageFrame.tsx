import { IconArrowLeft } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import './guest.css';
import { GuestNavLink } from './GuestNavLink';
import styles from './GuestSubpageFrame.module.css';
import { SCENE_SIZE } from './guestTables';
import { tie } from './typography';

interface GuestSubpageFrameProps {
  /** Stands beside the back button. */
  title: string;
  /** Left out where the page stands below a head that has the way back: then there is no bar. */
  onBack?: () => void;
  backLabel?: string;
  /** The way back is an ordinary link to the start page, unless it leads elsewhere. */
  backAsLink?: boolean;
  hero?: ReactNode;
  children: ReactNode;
}

/** The company page shows it inside the signed-in portal too, which has its own main part: so there is none in here. */
export function GuestSubpageFrame({
  title,
  onBack,
  backLabel = 'Назад',
  backAsLink = true,
  hero,
  children,
}: GuestSubpageFrameProps) {
  const arrow = <IconArrowLeft size={20} stroke={1.75} aria-hidden="true" />;
  return (
    <div className="guest-shell">
      {onBack && (
        <header className={`${frame.side} ${styles.bar}`}>
          <div className={frame.frame}>
            {backAsLink ? (
              <GuestNavLink
                href="/"
                onNavigate={onBack}
                className={styles.back}
                aria-label={backLabel}
                title={backLabel}
              >
                {arrow}
              </GuestNavLink>
            ) : (
              <IconButton title={backLabel} className={styles.back} onClick={onBack}>
                {arrow}
              </IconButton>
            )}
            <span>{title}</span>
          </div>
        </header>
      )}
      {hero}
      <div className={`${frame.frame} ${styles.column}`}>{children}</div>
    </div>
  );
}

interface GuestSubpageHeroProps {
  title: string;
  lead: string;
  imageSrc: string;
  imageAlt: string;
}

export function GuestSubpageHero({ title, lead, imageSrc, imageAlt }: GuestSubpageHeroProps) {
  return (
    <section className={styles.hero} aria-label="QUARN">
      <img src={imageSrc} alt={imageAlt} {...SCENE_SIZE} fetchPriority="high" />
      <div className={styles.veil} />
      <div className={`${frame.frame} ${styles.text}`}>
        <p className={styles.brand}>QUARN</p>
        <h1>{tie(title)}</h1>
        <p className={styles.lead}>{tie(lead)}</p>
      </div>
    </section>
  );
}
