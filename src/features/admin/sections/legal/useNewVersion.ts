import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { fetchLegalPublic } from '@/lib/legal/legalClient';
import { readPresent } from '../../mergeEdits';
import { LEGAL_DATA, type LegalDocument, publishLegalDocument } from './legalVersionsApi';

interface Draft {
  /** Counts how often the form was opened, for either document. */
  opening: number;
  label: string;
  /** What has been typed since, or nothing after a publication; null as long as the field was left alone. */
  typed: string | null;
  /** Which version was in force when the typing began: its id, or "" for none. */
  basis: string;
}

const NOTHING_WRITTEN = { label: '', typed: null, basis: '' };

interface NewVersionProps {
  adminToken: string;
  document: LegalDocument;
  /** The form is on the screen. */
  isOpen: boolean;
}

/** The next version of a document, which begins with the text in force. */
export function useNewVersion({ adminToken, document, isOpen }: NewVersionProps) {
  const [draft, setDraft] = useState<Draft>({ opening: 0, ...NOTHING_WRITTEN });
  const [error, setError] = useState<string | null>(null);
  const [published, setPublished] = useState<string | null>(null);
  const { busyKey, run } = useAction(setError);
  const inForce = useLatestLoad(isOpen ? fetchLegalPublic : null, [draft.opening], [], LEGAL_DATA);
  const found = inForce.data?.[document];
  const text = draft.typed ?? found?.body_text ?? '';
  const basis = draft.typed ? draft.basis : (found?.id ?? '');
  const isUnknown = draft.typed === null && inForce.data === null;
  const isBegun = Boolean(draft.label.trim() || draft.typed?.trim());
  useUnsavedWork(isBegun);

  const publish = async () => {
    setPublished(null);
    const version_label = draft.label.trim();
    if (!version_label || !text.trim()) {
      setError('Укажите метку редакции и полный текст');
      return;
    }
    setError(null);
    const named = `${document === 'offer' ? 'оферты' : 'согласия'} «${version_label}»`;
    const question = `Утвердить новую редакцию ${named}? Все пользователи должны будут принять её при следующем входе.`;
    await run(
      'publish',
      async () => {
        const present = (await readPresent(fetchLegalPublic))[document];
        const isOutdated = present !== null && basis !== present.id;
        const warning = `Пока вы писали, утверждена редакция «${present?.version_label}». Её изменений в вашем тексте нет.`;
        if (!askUser(isOutdated ? `${warning}\n\n${question}` : question)) return;
        await publishLegalDocument(adminToken, { document_type: document, version_label, body_text: text });
        setDraft((now) => ({ ...now, label: '', typed: '' }));
        setPublished(`Утверждена редакция ${named}.`);
      },
      'Ошибка',
      LEGAL_DATA,
    );
  };

  return {
    label: draft.label,
    setLabel: (label: string) => setDraft((now) => ({ ...now, label })),
    text,
    setText: (typed: string) => setDraft((now) => ({ ...now, typed, basis })),
    /** The text in force is on its way into the field, or could not be loaded: until then nobody writes on. */
    isUnknown,
    fillingError: draft.typed === null ? inForce.error : null,
    fillAgain: inForce.reload,
    publish,
    publishing: busyKey !== null,
    error,
    /** Says what was published last. */
    published,
    /** Something was written that is not published. */
    isBegun,
    /** Before the form shows another document, or is left or opened again. */
    startAnew: () => {
      setDraft(({ opening }) => ({ opening: opening + 1, ...NOTHING_WRITTEN }));
      setError(null);
      setPublished(null);
    },
  };
}

export type NewVersionState = ReturnType<typeof useNewVersion>;
