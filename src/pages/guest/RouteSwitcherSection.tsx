/*
 * Lets the visitor switch between transport directions and step through the stages of the chosen
 * one. RouteSwitcherSection owns both choices; Stages receives the stage id with a setter and
 * draws the stage tabs and their panel. The picture, texts, chips and links all follow from the
 * landing found for the current direction. Both tab rows leave key presses to chooseTabByKey and
 * keep just the selected tab in the page's tab order.
 */
import { IconArrowRight, IconCheck } from '@tabler/icons-react';
import { type ReactNode, useId, useState } from 'react';
import type { Direction } from '@/lib/calculator/transportModes';
import { calculatorUrlForDirection } from '@/lib/guest/guestRoutes';
import { CorridorPicture } from './CorridorPicture';
import { GuestChips } from './GuestChips';
import { GuestNavLink } from './GuestNavLink';
import { GuestSectionHeading } from './GuestSectionHeading';
import button from './guestButton.module.css';
import styles from './RouteSwitcherSection.module.css';
import { ROUTE_LANDINGS, type RouteLanding } from './routeLandings';
import { chooseTabByKey } from './tabKeys';
import { tie } from './typography';

interface RouteSwitcherSectionProps {
  onCalculator: (direction: Direction) => void;
  /**
   * When it is left out, the link to the route's own page is not drawn.
   */
  onRouteLanding?: (path: string) => void;
}

/**
 * Caps the list in the stage panel; a landing with fewer features shows what it has.
 */
const FEATURES_SHOWN = 4;

export function RouteSwitcherSection({ onCalculator, onRouteLanding }: RouteSwitcherSectionProps) {
  const [direction, setDirection] = useState<Direction>('mow_kgd');
  // Optional chaining is needed because this hook runs even for an empty list: hooks must come
  // before the early return below.
  const [stageId, setStageId] = useState(ROUTE_LANDINGS[0]?.stages[0]?.id);
  const boardId = useId();
  // State keeps just the id, and the record is looked up on each render. An id that is not in the
  // list falls back to the first landing, so null is returned for an empty list alone.
  const landing = ROUTE_LANDINGS.find(({ id }) => id === direction) ?? ROUTE_LANDINGS[0];
  if (!landing) return null;

  // Both values change in one click handler, so React renders once. The stage goes back to the
  // start: a visitor on the third stage of one direction sees the first stage of the other.
  const chooseDirection = ({ id, stages }: RouteLanding) => {
    setDirection(id);
    setStageId(stages[0]?.id);
  };

  return (
    <section className={styles.section} aria-label="Направления QUARN">
      <GuestSectionHeading
        eyebrow="Направления"
        title="Коридор Москва ↔ Калининград"
        lead="Один маршрут — два направления. Выберите сторону движения и пройдите этапы от забора до выдачи."
      />
      <div className={styles.directions} role="tablist" aria-label="Направление перевозки" onKeyDown={chooseTabByKey}>
        {ROUTE_LANDINGS.map((row) => (
          <button
            key={row.id}
            type="button"
            role="tab"
            aria-selected={row.id === landing.id}
            aria-controls={boardId}
            tabIndex={row.id === landing.id ? 0 : -1}
            className={styles.direction}
            onClick={() => chooseDirection(row)}
          >
            <b>
              {row.fromCode}
              <IconArrowRight size={20} stroke={1.75} aria-hidden="true" />
              {row.toCode}
            </b>
            <span>{`${row.from} → ${row.to}`}</span>
            <small>{row.corridorLabel}</small>
          </button>
        ))}
      </div>
      <div className={`q-card ${styles.board}`} id={boardId} data-direction={landing.id}>
        <CorridorPicture landing={landing} />
        <div className={styles.main}>
          <div className={styles.focus}>
            <h3>{tie(landing.focus)}</h3>
            <p>{tie(landing.summary)}</p>
            <GuestChips label="Режимы перевозки" items={landing.modes} accent />
            <GuestChips label="Типы грузов" items={landing.cargo} />
          </div>
          <Stages landing={landing} stageId={stageId} onStage={setStageId}>
            <GuestNavLink
              href={calculatorUrlForDirection(landing.direction)}
              onNavigate={() => onCalculator(landing.direction)}
              className={button.button}
              data-look="primary"
            >
              Рассчитать это направление
              <IconArrowRight size={16} aria-hidden="true" data-move />
            </GuestNavLink>
            {onRouteLanding && (
              <GuestNavLink
                href={landing.path}
                onNavigate={() => onRouteLanding(landing.path)}
                className={button.button}
              >
                Подробнее о маршруте
              </GuestNavLink>
            )}
          </Stages>
        </div>
      </div>
    </section>
  );
}

interface StagesProps {
  landing: RouteLanding;
  /**
   * May be undefined or belong to another landing; the lookup in Stages then settles on the first
   * stage.
   */
  stageId: string | undefined;
  onStage: (id: string) => void;
  /** The buttons below the stage's text. */
  children: ReactNode;
}

/**
 * The features come from the landing, not the stage, so the list stays the same while the stage
 * text changes. Each feature is its own React key, so they must not repeat within a landing. Runs
 * of whitespace in the stage's detail, line breaks included, shrink to one space before it is
 * shown.
 */
function Stages({ landing, stageId, onStage, children }: StagesProps) {
  // One panel serves all stage tabs. Each tab's id is this value plus the stage id, which lets the
  // panel name the selected tab as its label.
  const panelId = useId();
  const stage = landing.stages.find(({ id }) => id === stageId) ?? landing.stages[0];
  // A landing without stages draws nothing here, and the buttons passed as children disappear with
  // it.
  if (!stage) return null;
  return (
    <>
      <div
        className={styles.stages}
        role="tablist"
        aria-label="Этапы маршрута"
        aria-orientation="vertical"
        onKeyDown={chooseTabByKey}
      >
        {landing.stages.map(({ id, title }, index) => (
          <button
            key={id}
            type="button"
            role="tab"
            id={`${panelId}-${id}`}
            aria-selected={id === stage.id}
            aria-controls={panelId}
            tabIndex={id === stage.id ? 0 : -1}
            className={styles.stage}
            onClick={() => onStage(id)}
          >
            <b>{String(index + 1).padStart(2, '0')}</b>
            {title}
          </button>
        ))}
      </div>
      <div className={styles.panel} role="tabpanel" id={panelId} aria-labelledby={`${panelId}-${stage.id}`}>
        <h3>{tie(stage.title)}</h3>
        <p>{tie(stage.detail.replace(/\s+/g, ' '))}</p>
        <ul>
          {landing.features.slice(0, FEATURES_SHOWN).map((feature) => (
            <li key={feature}>
              <IconCheck size={16} aria-hidden="true" />
              {feature}
            </li>
          ))}
        </ul>
        <div className={styles.buttons}>{children}</div>
      </div>
    </>
  );
}
