import { contentMaterialByPath } from './contentMaterials';

/** The questions of the "/faq" answer page, as its cards show them. */
export const GUEST_FAQ_ITEMS: readonly { q: string; a: string }[] = (
  contentMaterialByPath('/faq')?.questions ?? []
).map(({ question, answer }) => ({ q: question, a: answer }));
