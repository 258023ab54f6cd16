/*
 * Puts the company page together from fixed texts: a hero, a list of advantages, a numbered list
 * of steps and, unless the caller declines, the warehouses. The frame takes the hero as a prop and
 * the sections as its children. Advantages and steps come from the two constants below, the
 * warehouses from a shared table. The page itself loads nothing and keeps no state.
 */
import { IconFileCheck, IconPlugConnected, IconRadar2, IconRoute } from '@tabler/icons-react';
import { CORPORATE_SITE_URL } from '@/lib/settings';
import styles from './GuestAboutPage.module.css';
import { GuestSectionHeading } from './GuestSectionHeading';
import { GuestSubpageFrame, GuestSubpageHero } from './GuestSubpageFrame';
import { GuestWarehousePanel } from './GuestWarehousePanel';
import { GUEST_IMAGES } from './guestTables';
import { GUEST_WAREHOUSES } from './guestWarehouseContent';
import { tie } from './typography';

interface GuestAboutPageProps {
  onBack?: () => void;
  /** Shown in place of the warehouses' own e-mail addresses. */
  emailLabel?: string;
  /**
   * Left out, it counts as true. False removes the whole section with its heading, as
   * GuestAuthShell does; emailLabel matters only while the section is drawn.
   */
  showWarehouses?: boolean;
}

/**
 * Each icon is the component itself, not a drawn element, so the page sets size and stroke once
 * for the whole list. The titles serve as React keys and must differ from one another.
 */
const ADVANTAGES = [
  {
    icon: IconRoute,
    title: 'Специализация на направлении',
    text: 'Выстроенная логистика между Москвой и Калининградом для сборных и комплектных грузов.',
  },
  {
    icon: IconRadar2,
    title: 'Контроль на каждом этапе',
    text: 'От забора и складской обработки до магистральной перевозки и вручения получателю.',
  },
  {
    icon: IconFileCheck,
    title: 'Документы без задержек',
    text: 'Счета, УПД и закрывающие документы доступны в цифровом виде и собраны в одном месте.',
  },
  {
    icon: IconPlugConnected,
    title: 'Интеграция с бизнесом',
    text: 'API и электронный документооборот помогают встроить перевозки во внутренние процессы компании.',
  },
];

/**
 * The order counts, because the page draws these in a numbered list. Each text is also its own
 * React key, so no step may appear twice.
 */
const STEPS = [
  'Рассчитываем перевозку и согласовываем условия',
  'Организуем забор, обработку и магистральную доставку',
  'Показываем актуальные статусы движения груза',
  'Формируем финансовые и закрывающие документы',
];

/**
 * The fields of a warehouse are spread into its panel first, so emailLabel and websiteUrl win over
 * fields of the same name. The city is the key: two warehouses in one city would collide.
 */
export function GuestAboutPage({ onBack, emailLabel, showWarehouses = true }: GuestAboutPageProps) {
  return (
    <GuestSubpageFrame
      title="О компании"
      onBack={onBack}
      hero={
        <GuestSubpageHero
          title="Соединяем бизнес Москвы и Калининграда"
          lead="Берём на себя всю цепочку перевозки — от первого расчёта и забора груза до доставки, контроля статусов и закрывающих документов."
          imageSrc={GUEST_IMAGES.aboutVisual}
          imageAlt="Складской и портовый коридор QUARN"
        />
      }
    >
      <section>
        <GuestSectionHeading
          eyebrow="Что мы делаем"
          title="Логистика как часть вашего бизнеса"
          lead="QUARN объединяет транспорт, складские операции, сопровождение и электронные документы в один управляемый процесс — чтобы команда клиента тратила меньше времени на координацию."
        />
        <ul className={styles.advantages}>
          {ADVANTAGES.map(({ icon: Icon, title, text }) => (
            <li key={title}>
              <Icon size={32} stroke={1.5} aria-hidden="true" />
              <h3>{tie(title)}</h3>
              <p>{tie(text)}</p>
            </li>
          ))}
        </ul>
      </section>
      <section className={styles.section}>
        <GuestSectionHeading
          eyebrow="Наш подход"
          title="Один партнёр на всём пути груза"
          lead="От расчёта до закрывающих документов — всё в одном контуре QUARN."
        />
        <ol className={styles.steps}>
          {STEPS.map((step) => (
            <li key={step}>{tie(step)}</li>
          ))}
        </ol>
      </section>
      {showWarehouses && (
        <section className={styles.section}>
          <GuestSectionHeading eyebrow="Инфраструктура" title="Склады QUARN" />
          <div className={styles.warehouses}>
            {GUEST_WAREHOUSES.map((warehouse) => (
              <GuestWarehousePanel
                key={warehouse.city}
                {...warehouse}
                emailLabel={emailLabel}
                websiteUrl={CORPORATE_SITE_URL}
              />
            ))}
          </div>
        </section>
      )}
    </GuestSubpageFrame>
  );
}
