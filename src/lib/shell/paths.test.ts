/*
 * Checks which paths count as pages of the app and which lead to the not-found page, including
 * letter case, trailing slashes and article names.
 */
import { expect, test } from 'vitest';
import { blogSlugOfPath } from '@/lib/guest/guestRoutes';
import { isKnownAppPath } from './paths';

/**
 * The longest name accepted: one more letter makes the path unknown.
 */
const LONGEST_SLUG = 'a'.repeat(121);

// Letter case is ignored for "/ADMIN/" but not for "/FAQ".
test.each([
  ['/', true],
  ['/index.html', true],
  ['/ADMIN/', true],
  ['/admin/users', false],
  ['/Wildberries/', true],
  ['/wildberries/items', false],
  ['/red-returns', true],
  ['/faq//', true],
  ['/FAQ', false],
  ['/perevozka-moskva-kaliningrad/', true],
  ['/uslugi/sbornye-gruzy', false],
  ['/Blog/Road-Guide_2', true],
  ['/blog/', true],
  ['/blog/-x', false],
  ['/blog/a/b', false],
  ['/blog/some post', false],
  [`/blog/${LONGEST_SLUG}`, true],
  [`/blog/${LONGEST_SLUG}a`, false],
])('%s is a page of ours: %s', (path, isKnown) => {
  expect(isKnownAppPath(path)).toBe(isKnown);
});

test('an article is named in lower case', () => {
  expect(blogSlugOfPath('/Blog/My-Article_2')).toBe('my-article_2');
});
