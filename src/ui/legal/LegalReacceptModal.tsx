/*
 * Shows a switch for each document still pending and enables the button once all of those are on.
 * The outer component merely derives a key from what is pending; the form beneath it holds the
 * switches. Sending, errors and the documents' texts stay with the parent, reached through the
 * callbacks.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import type { LegalStatus } from '@/lib/legal/legalClient';
import { FormError } from '../forms/FormError';
import { ModalDialog } from '../layers/ModalDialog';
import { DocumentLink } from './DocumentLink';
import { LegalSwitchRow } from './LegalSwitchRow';
import styles from './legal.module.css';

interface LegalReacceptModalProps {
  status: LegalStatus;
  /**
   * An empty label leaves out the note on the version.
   */
  offerLabel: string;
  consentLabel: string;
  accepting: boolean;
  error: string | null;
  onOpenOffer: () => void;
  onOpenConsent: () => void;
  /** Never fails: the reason comes as `error`. */
  onAccept: () => void;
}

/** Blocks the portal until new versions of the documents are accepted. */
export function LegalReacceptModal(props: LegalReacceptModalProps) {
  // Without the key, a switch turned on for one set of documents would still be on for the next.
  const { offer, consent } = props.status.pending;
  // A change of what is pending starts the switches anew.
  return <AcceptanceForm key={`${offer}:${consent}`} {...props} />;
}

function AcceptanceForm(props: LegalReacceptModalProps) {
  const { status, offerLabel, consentLabel, accepting, error, onOpenOffer, onOpenConsent, onAccept } = props;
  const { pending } = status;
  const [offerOn, setOfferOn] = useState(false);
  const [consentOn, setConsentOn] = useState(false);
  // A document that is not pending counts as settled. With the offer alone pending, this comes
  // down to `offerOn`.
  const complete = (!pending.offer || offerOn) && (!pending.consent || consentOn);
  // `onClose` does nothing, so Escape or a press beside the dialog leaves it standing; it goes
  // when the parent stops rendering it.
  return (
    <ModalDialog title="Новая редакция документов" onClose={() => undefined} className={styles.blocker}>
      <h2>Новая редакция документов</h2>
      <p>Для продолжения работы в личном кабинете необходимо принять актуальные редакции.</p>
      {pending.offer && (
        <LegalSwitchRow checked={offerOn} onChange={setOfferOn}>
          Согласие с <DocumentLink onOpen={onOpenOffer}>публичной офертой</DocumentLink>
          {versionNote(offerLabel)}
        </LegalSwitchRow>
      )}
      {pending.consent && (
        <LegalSwitchRow checked={consentOn} onChange={setConsentOn}>
          Согласие на <DocumentLink onOpen={onOpenConsent}>обработку персональных данных</DocumentLink>
          {versionNote(consentLabel)}
        </LegalSwitchRow>
      )}
      <FormError>{error}</FormError>
      <Button fullWidth loading={accepting} disabled={!complete} data-one-press onClick={onAccept}>
        Принять
      </Button>
    </ModalDialog>
  );
}

/**
 * An empty label comes back as it is and draws nothing; `2` gives ` (ред. 2)`, whose leading space
 * parts it from the link.
 */
function versionNote(label: string): string {
  return label && ` (ред. ${label})`;
}
