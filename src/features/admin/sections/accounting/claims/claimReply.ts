/*
 * Prepares a reply to a customer's claim. Chosen files are first sorted into photos and documents,
 * then the reply is checked for a fault, and finally its files are read into the request body. The
 * last step checks nothing itself, so `replyFault` has to be asked before it.
 */
import { isTooLarge, readDocuments, readPhotos, videoLinkOf } from '@/lib/claims/claimFiles';
import { acceptsFile } from '@/ui/forms/acceptsFile';
import type { ClaimReplyBody } from './adminClaimsApi';

/** In whose name the customer is answered. */
export type ReplyRole = ClaimReplyBody['actorRole'];

export interface ClaimReply {
  role: ReplyRole;
  comment: string;
  photos: readonly File[];
  documents: readonly File[];
  videoLink: string;
}

/**
 * Type and extension both stand here because a PDF file may come without a type.
 */
const PDF = 'application/pdf,.pdf';
export const REPLY_FILES = `image/*,${PDF}`;

/** Anything but images and PDF is left out. */
export function sortReplyFiles(files: readonly File[]): Pick<ClaimReply, 'photos' | 'documents'> {
  const photos = files.filter((file) => acceptsFile('image/*', file));
  // A file that was taken as a photo is not offered again as a document.
  return { photos, documents: files.filter((file) => !photos.includes(file) && acceptsFile(PDF, file)) };
}

/** Why the reply can't be sent, or null. */
export function replyFault({ comment, photos, documents, videoLink }: ClaimReply): string | null {
  if (photos.length + documents.length === 0 && !videoLink.trim() && !comment.trim()) {
    return 'Добавьте комментарий или хотя бы один файл/видео-ссылку';
  }
  // Names the first document that is too large; photos are not measured here.
  const document = documents.find(isTooLarge);
  return document ? `Документ «${document.name}» превышает лимит 5 МБ` : null;
}

export async function buildReplyBody(claimId: number, reply: ClaimReply): Promise<ClaimReplyBody> {
  const { role } = reply;
  const comment = reply.comment.trim();
  // Only the chosen role's note is a key of the body, as '' when the comment is blank.
  return {
    action: 'upload_documents',
    claimId,
    actorRole: role,
    photos: await readPhotos(reply.photos, ''),
    documents: await readDocuments(reply.documents),
    videoLinks: videoLinkOf(reply.videoLink, role === 'leader' ? 'Видео от руководителя' : 'Видео от менеджера'),
    ...(role === 'leader' ? { leaderComment: comment } : { managerNote: comment }),
    enqueuePush: false,
  };
}
