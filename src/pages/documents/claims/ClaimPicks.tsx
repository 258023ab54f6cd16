/*
 * Offers the pickers for a claim's photos, for photos of its signs and for its PDF documents,
 * which all write to the same form state. Choosing files replaces the earlier list, while the
 * camera adds to it. A change hands over the new list together with the fault found in it, if
 * there is one, so the list reaches the form even when something is wrong with it.
 */
import { CLAIM_MAX_PHOTOS } from '@/lib/claims/claimModel';
import { FilePick } from '@/ui/forms/FilePick';
import styles from './ClaimPicks.module.css';
import { pdfSizeFault, photoCountFault, photoSizeFault } from './claimFileFaults';
import { PickGroup } from './FieldGroup';
import { PickedFiles } from './PickedFiles';
import type { ClaimFormState } from './useClaimForm';

interface ClaimPicksProps {
  state: ClaimFormState;
}

/**
 * Where both checks are made, the count comes first: ?? moves on to the size when the count gives
 * null or undefined, so one message is reported at a time.
 */
export function PhotoPicks({ state: { form, change } }: ClaimPicksProps) {
  const { photos, signPhotos } = form;
  return (
    <div data-field="photos">
      <PickGroup
        title="Фото (до 10 файлов, до 5MB каждый)"
        count={photos.length}
        most={CLAIM_MAX_PHOTOS - signPhotos.length}
      >
        <PhotoButtons
          hasPhotos={photos.length > 0}
          onChoose={(files) => change({ photos: files }, photoCountFault(files) ?? photoSizeFault(files))}
          onShoot={(files) => {
            // Kept uncut for the count check, as a list already sliced could not exceed the
            // maximum. With a maximum of 10, 9 photos and 2 new shots give 11 to check and 10 to
            // keep.
            const all = [...photos, ...files];
            // The slice keeps the beginning of the list, so earlier photos stay and the latest
            // shots are dropped. Only the new shots are checked for size here.
            change({ photos: all.slice(0, CLAIM_MAX_PHOTOS) }, photoCountFault(all) ?? photoSizeFault(files));
          }}
        />
        <PickedFiles
          files={photos}
          onChange={(files) => change({ photos: files }, photoCountFault(files) ?? photoSizeFault(files))}
        />
      </PickGroup>
    </div>
  );
}

/**
 * The photos are listed by name as plain text, with no way to remove a single one; choosing again
 * replaces them all.
 */
export function SignPhotoPicks({ state: { form, change } }: ClaimPicksProps) {
  const { signPhotos } = form;
  return (
    <div data-field="signPhotos">
      <PickGroup title="Фото манипуляционных знаков (до 5MB каждый)" count={signPhotos.length}>
        <PhotoButtons
          hasPhotos={signPhotos.length > 0}
          onChoose={(files) => change({ signPhotos: files }, photoSizeFault(files))}
          onShoot={(files) => change({ signPhotos: [...signPhotos, ...files] }, photoSizeFault(files))}
        />
        {signPhotos.length > 0 && (
          <p className={styles.names}>Выбрано фото: {signPhotos.map(({ name }) => name).join(', ')}</p>
        )}
      </PickGroup>
    </div>
  );
}

interface PhotoButtonsProps {
  /**
   * Turns on the hint that a new choice takes the place of the photos already there.
   */
  hasPhotos: boolean;
  /** These take the place of the earlier ones. */
  onChoose: (files: File[]) => void;
  /** The phone's camera adds a photo. */
  onShoot: (files: File[]) => void;
}

function PhotoButtons({ hasPhotos, onChoose, onShoot }: PhotoButtonsProps) {
  return (
    <div className={styles.pair}>
      <FilePick
        label="Выбрать фото"
        hint={hasPhotos ? INSTEAD : undefined}
        accept="image/*"
        multiple
        onPick={onChoose}
      />
      <FilePick label="Сделать фото" accept="image/*" capture="environment" onPick={onShoot} />
    </div>
  );
}

/**
 * Shared by the photo and the PDF pickers. It may stand below PhotoButtons because it is read
 * during rendering, when the module has already been evaluated.
 */
const INSTEAD = 'вместо этих';

/**
 * The file dialog is told both the MIME type and the extension, so a PDF can be matched by either.
 * Removing a file also runs the size check again, on the files that remain.
 */
export function DocumentPicks({ state: { form, change } }: ClaimPicksProps) {
  const { documents } = form;
  return (
    <div data-field="documents">
      <PickGroup title="PDF документы (до 5MB каждый)" count={documents.length}>
        <FilePick
          label="Выбрать PDF"
          hint={documents.length > 0 ? INSTEAD : undefined}
          accept="application/pdf,.pdf"
          multiple
          onPick={(files) => change({ documents: files }, pdfSizeFault(files))}
        />
        <PickedFiles files={documents} onChange={(files) => change({ documents: files }, pdfSizeFault(files))} />
      </PickGroup>
    </div>
  );
}
