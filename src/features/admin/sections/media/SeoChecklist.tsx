/*
 * Shows the search checklist, grouped by category, with the progress above it. useMediaList loads
 * the items together with a summary, and SeoChecklist derives the categories from the items and
 * draws a card for each. Every ChecklistRow gets the same list, through which useRowChoice ties
 * the mark of the row to its update on the back end.
 */
import { IconCircle, IconCircleCheckFilled } from '@tabler/icons-react';
import { safeExternalUrl } from '@/lib/download/storedFile';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { MediaStatus } from './MediaStatus';
import { fetchSeoChecklist, type SeoChecklistItem, type SeoChecklistSummary, updateSeoChecklistItem } from './mediaApi';
import styles from './SeoChecklist.module.css';
import { type MediaList, useMediaList, useRowChoice } from './useMediaList';

/**
 * Titles of the cards. A category that is missing here is still shown, under its raw name, because
 * the lookup falls back to the category itself.
 */
const SEO_CHECKLIST_CATEGORY_LABELS = new Map([
  ['tech', 'Техника'],
  ['content', 'Контент'],
  ['telegram', 'Telegram'],
  ['offpage', 'Off-page'],
  ['conversion', 'Конверсия'],
  ['llm', 'LLM / AI'],
]);

interface SeoChecklistProps {
  adminToken: string;
}

export function SeoChecklist({ adminToken }: SeoChecklistProps) {
  const list = useMediaList(adminToken, fetchSeoChecklist);
  // Until something has loaded, list.data is empty: there are no items, so no cards, and without a
  // summary there is no progress block.
  const { items = [], summary } = list.data ?? {};
  // A Set keeps the order in which values were first added, so the cards follow the order of the
  // items. Items of tech, content and tech again give two cards, tech and then content, and the
  // first holds both tech items.
  const categories = [...new Set(items.map(({ category }) => category))];
  return (
    <div className={styles.checklist}>
      <MediaStatus {...list} />
      {summary && <Progress {...summary} />}
      {categories.map((category) => (
        <ConsoleCard key={category} title={SEO_CHECKLIST_CATEGORY_LABELS.get(category) ?? category}>
          <ul className={styles.items}>
            {items
              .filter((item) => item.category === category)
              .map((item) => (
                <ChecklistRow key={item.id} item={item} list={list} adminToken={adminToken} />
              ))}
          </ul>
        </ConsoleCard>
      ))}
    </div>
  );
}

/**
 * The numbers come from the loaded summary and are not counted from the rows, so they change when
 * the list data does. The block of owner actions is left out when there are none.
 */
function Progress({ done, total, pending, pending_owner_actions }: SeoChecklistSummary) {
  return (
    <section className={`q-card ${styles.progress}`} aria-label="Прогресс чек-листа">
      <p>
        Прогресс: {done}/{total} · осталось {pending}
      </p>
      {pending_owner_actions.length > 0 && (
        <>
          <h2>Что требуется от вас:</h2>
          <ul>
            {pending_owner_actions.map(({ id, title, owner_action }) => (
              <li key={id}>
                <b>{title}:</b> {owner_action}
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  );
}

interface ChecklistRowProps extends SeoChecklistProps {
  item: SeoChecklistItem;
  list: MediaList;
}

/**
 * One item with its mark, texts and link. The texts that are empty or absent leave no paragraph
 * behind.
 */
function ChecklistRow({ item, list, adminToken }: ChecklistRowProps) {
  const { title, description, owner_action, doc_link } = item;
  // isDone is the choice to show for this row, beginning from the item's own is_done. The update
  // sends the whole item with the new is_done in place of the old one.
  const [isDone, setDone] = useRowChoice(list, item, item.is_done, (is_done) =>
    updateSeoChecklistItem(adminToken, { ...item, is_done }),
  );
  // An address that safeExternalUrl does not return is not made a link. The row then shows
  // doc_link as plain text, so that the administrator still sees what was entered; an empty
  // doc_link shows nothing.
  const documentation = safeExternalUrl(doc_link);
  const Mark = isDone ? IconCircleCheckFilled : IconCircle;
  return (
    <li>
      <button
        type="button"
        aria-pressed={isDone}
        aria-label={`Сделано: ${title}`}
        data-one-press
        onClick={() => void setDone(!isDone)}
      >
        <Mark size={24} stroke={1.75} aria-hidden="true" />
      </button>
      <div>
        <h3>{title}</h3>
        {description && <p>{description}</p>}
        {owner_action && <p>Ваши действия: {owner_action}</p>}
        {documentation ? (
          <a href={documentation} target="_blank" rel="noopener noreferrer">
            Документация
          </a>
        ) : (
          doc_link && <p className={styles.unsafe}>Документация: {doc_link}</p>
        )}
      </div>
    </li>
  );
}
