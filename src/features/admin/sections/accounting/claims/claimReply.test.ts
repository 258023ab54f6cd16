/*
 * Checks the three stages of a reply to a customer: sorting the chosen files, finding a reason not
 * to send, and building the request body. Each case changes a few fields of one blank reply, so
 * its result depends on those fields alone.
 */
import { expect, it } from 'vitest';
import { CLAIM_MAX_FILE_BYTES } from '@/lib/claims/claimModel';
import { buildReplyBody, type ClaimReply, replyFault, sortReplyFiles } from './claimReply';

/**
 * The comment and the link are single spaces, so these cases also show that blanks count as empty.
 */
const NOTHING: ClaimReply = { role: 'manager', comment: ' ', photos: [], documents: [], videoLink: ' ' };
const file = (name: string, type = '', size = 1) => new File([new Uint8Array(size)], name, { type });

it('takes images and PDF files, also PDF files without a type', () => {
  // 'C.PDF' has no type and is known by its extension, in capitals; 'd.docx' fits neither list and
  // is dropped.
  const [photo, pdf, scan, letter] = [
    file('a.png', 'image/png'),
    file('b', 'application/pdf'),
    file('C.PDF'),
    file('d.docx', 'application/msword'),
  ];
  expect(sortReplyFiles([photo, pdf, scan, letter])).toEqual({ photos: [photo], documents: [pdf, scan] });
});

// The limit itself still passes and one byte more fails, but only for documents: the photo of the
// same size is accepted.
it.each<[string, Partial<ClaimReply>, string | null]>([
  ['nothing at all', {}, 'Добавьте комментарий или хотя бы один файл/видео-ссылку'],
  ['a link alone', { videoLink: 'https://video.example/1' }, null],
  ['a large photo', { photos: [file('a.png', 'image/png', CLAIM_MAX_FILE_BYTES + 1)] }, null],
  ['a PDF of just the limit', { documents: [file('b.pdf', '', CLAIM_MAX_FILE_BYTES)] }, null],
  [
    'a large PDF',
    { documents: [file('b.pdf', '', CLAIM_MAX_FILE_BYTES + 1)] },
    'Документ «b.pdf» превышает лимит 5 МБ',
  ],
])('%s', (_, reply, fault) => {
  expect(replyFault({ ...NOTHING, ...reply })).toBe(fault);
});

it('speaks in the name of the chosen role', async () => {
  const link = { ...NOTHING, videoLink: ' https://video.example/1 ' };
  const url = 'https://video.example/1';
  expect(await buildReplyBody(7, link)).toEqual({
    action: 'upload_documents',
    claimId: 7,
    actorRole: 'manager',
    photos: [],
    documents: [],
    videoLinks: [{ url, title: 'Видео от менеджера' }],
    managerNote: '',
    enqueuePush: false,
  });
  // The file holds a single zero byte, hence 'AA=='; its missing MIME type is filled in.
  const leader = await buildReplyBody(7, { ...link, role: 'leader', comment: ' Да ', documents: [file('C.PDF')] });
  expect(leader).toMatchObject({
    leaderComment: 'Да',
    documents: [{ fileName: 'C.PDF', mimeType: 'application/pdf', docType: 'other', base64: 'AA==' }],
    videoLinks: [{ url, title: 'Видео от руководителя' }],
  });
  // `toMatchObject` ignores extra keys, so the absence of the manager's note needs a check of its
  // own.
  expect(leader).not.toHaveProperty('managerNote');
});
