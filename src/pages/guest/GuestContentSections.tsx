/*
 * Renders the body of an answer page from the content table: text sections, optional questions,
 * links to related pages and an editorial line. The path picks the entry, and the ids stored in
 * that entry pick the related ones from the same table.
 */
import { IconArrowUpRight, IconChevronDown } from '@tabler/icons-react';
import { CONTENT_MATERIALS, contentMaterialByPath } from './contentMaterials';
import styles from './GuestContentSections.module.css';
import { tie } from './typography';

interface GuestContentSectionsProps {
  /** The canonical path of the answer page. */
  path: string;
  /**
   * True when left out. The FAQ page passes false because it shows question cards of its own.
   */
  questions?: boolean;
}

/**
 * Section ids become element ids, so they can serve as link anchors and must be unique on the
 * page. A blank line in a text parts paragraphs: 'A\n\nB' gives two, while 'A\nB' stays one.
 * Paragraphs are keyed by their own text, so a section should not repeat one word for word.
 */
export function GuestContentSections({ path, questions = true }: GuestContentSectionsProps) {
  const material = contentMaterialByPath(path);
  // An unknown path renders nothing at all, not even the navigation.
  if (!material) return null;
  // Goes through the ids first to keep the order the entry gives them. Ids b, x, a with no entry x
  // give the links b, a; an unknown id drops out silently.
  const related = material.related_materials.flatMap((id) => CONTENT_MATERIALS.filter((other) => other.id === id));
  return (
    <div className={styles.article}>
      {material.sections.map(({ id, title, text }) => (
        <section key={id} id={id} className={styles.section}>
          <h2>{tie(title)}</h2>
          <div className={styles.text}>
            {text.split('\n\n').map((paragraph) => (
              <p key={paragraph}>{tie(paragraph)}</p>
            ))}
          </div>
        </section>
      ))}
      {questions && (
        <section className={styles.section}>
          <h2>{tie('Вопросы перед отправкой')}</h2>
          <div>
            {material.questions.map(({ question, answer }) => (
              <details key={question} className={styles.question}>
                <summary>
                  {tie(question)}
                  <IconChevronDown size={20} stroke={1.75} aria-hidden="true" />
                </summary>
                <p>{tie(answer)}</p>
              </details>
            ))}
          </div>
        </section>
      )}
      <nav className={styles.related} aria-label="Полезные страницы">
        {related.map(({ id, canonical_path, title }) => (
          <a key={id} href={canonical_path} className="q-card">
            {tie(title)}
            <IconArrowUpRight size={20} stroke={1.75} aria-hidden="true" />
          </a>
        ))}
      </nav>
      <p className={styles.review}>Редакция QUARN · Проверено 1 октября 2026</p>
    </div>
  );
}
