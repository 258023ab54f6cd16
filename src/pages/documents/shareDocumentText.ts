import { shareText } from '@/lib/browser/shareText';

/** Offers a document's description to other people; lines that are empty or missing are left out. */
export async function shareDocumentText(title: string, lines: readonly (string | false | null | undefined)[]) {
  await shareText({ title, text: lines.filter(Boolean).join('\n') });
}
