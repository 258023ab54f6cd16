import { textsOf } from '@/lib/wire/record';

// A sign-out ends the portal in every window. What would be lost in the others is asked about in the one where it was
// pressed: the browser answers the questions of a hidden window with "no", unseen. Windows ask by a login, "" for all, and
// answer with a list.

const CHANNEL = 'quarn.unsavedWork';
/** A window that the browser has put to sleep does not answer. */
const PATIENCE_MS = 400;

/** Null where the browser forbids storage, and with it the talk between windows. */
function openChannel(): BroadcastChannel | null {
  try {
    return new BroadcastChannel(CHANNEL);
  } catch {
    return null;
  }
}

/** Lets other windows know what this one would have to ask. Gives the function that ends it. */
export function answerOtherWindows(questions: (login: string) => string[]): () => void {
  const channel = openChannel();
  channel?.addEventListener('message', ({ data }) => {
    if (typeof data === 'string') channel.postMessage(questions(data));
  });
  return () => channel?.close();
}

/** What all other windows would have to ask. */
export async function questionsElsewhere(login = ''): Promise<string[]> {
  const channel = openChannel();
  if (!channel) return [];
  const questions: string[] = [];
  channel.addEventListener('message', ({ data }) => questions.push(...textsOf(data)));
  channel.postMessage(login);
  await new Promise((resolve) => setTimeout(resolve, PATIENCE_MS));
  channel.close();
  return questions;
}
