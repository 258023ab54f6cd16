/*
 * Checks the table of answer pages: lookup by path, links between the pages, and the lengths of
 * their texts.
 */
import { describe, expect, it } from 'vitest';
import { CONTENT_MATERIALS, contentMaterialByPath } from './contentMaterials';

describe('the answer pages', () => {
  it('are found by their exact path', () => {
    expect(contentMaterialByPath('/faq')?.id).toBe('P07');
    expect(contentMaterialByPath('/perevozka-moskva-kaliningrad')?.id).toBe('P01');
    // A trailing slash is enough to miss, so callers have to tidy the path first.
    expect(contentMaterialByPath('/kalkulyator/')).toBeUndefined();
  });

  it('link only to pages that exist', () => {
    // A set drops repeats, so the size check also proves that the eight ids are distinct.
    const ids = new Set(CONTENT_MATERIALS.map(({ id }) => id));
    expect(ids.size).toBe(8);
    // Collects links to unknown pages or to the page itself; the id passed to expect names the
    // page that failed.
    for (const { id, related_materials } of CONTENT_MATERIALS) {
      expect(
        related_materials.filter((related) => !ids.has(related) || related === id),
        id,
      ).toEqual([]);
    }
  });

  // Search results cut a longer description, and a longer lead pushes the calculator off a phone's first screen.
  it.each(CONTENT_MATERIALS)('$id keeps its lengths', ({ title, seo_title, description, answer }) => {
    expect(seo_title).toBe(`${title} | QUARN`);
    expect(description.length).toBeGreaterThanOrEqual(120);
    expect(description.length).toBeLessThanOrEqual(145);
    expect(answer.length).toBeGreaterThanOrEqual(230);
    expect(answer.length).toBeLessThanOrEqual(270);
  });
});
