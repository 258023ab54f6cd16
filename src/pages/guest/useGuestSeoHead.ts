/*
 * Keeps the document head in step with the public page on show. The effect hands each value to
 * small setters that look a tag up first and create it when it is missing, so repeated runs
 * overwrite tags and add no duplicates. Structured data is handled differently: the old script
 * under the fixed id is removed and a new one appended, and the effect's cleanup takes it out
 * again.
 */
import { useEffect } from 'react';
import { siteUrl } from '@/lib/guest/guestRoutes';
import type { GuestScreenSeo } from './guestSeo';

const JSON_LD_ID = 'quarn-guest-jsonld';

export function setHeadMeta(key: string, value: string, attribute: 'name' | 'property' = 'name'): void {
  let meta = document.head.querySelector(`meta[${attribute}="${key}"]`);
  if (!meta) {
    meta = document.createElement('meta');
    meta.setAttribute(attribute, key);
    document.head.append(meta);
  }
  meta.setAttribute('content', value);
}

export function setHeadLink(rel: string, href: string): void {
  let link = document.head.querySelector(`link[rel="${rel}"]`);
  if (!link) {
    link = document.createElement('link');
    link.setAttribute('rel', rel);
    document.head.append(link);
  }
  link.setAttribute('href', href);
}

export function removeElementById(id: string): void {
  document.getElementById(id)?.remove();
}

export function setJsonLdScript(id: string, value: unknown): void {
  removeElementById(id);
  const script = document.createElement('script');
  script.id = id;
  script.type = 'application/ld+json';
  script.textContent = JSON.stringify(value);
  document.head.append(script);
}

/**
 * Writes the head of a public page into the tags that are there, those of a pre-rendered copy included.
 * Hand over the same `jsonLd` object while the page stays: a new one rewrites the head.
 */
export function useGuestSeoHead(seo: GuestScreenSeo | null): void {
  // With null every field is undefined, so the effect stops at its first check and the title and
  // tags keep their last values.
  const { title, description, path, noindex, jsonLd } = seo ?? {};
  useEffect(() => {
    if (title === undefined || description === undefined || path === undefined) return;
    document.title = title;
    setHeadMeta('description', description);
    setHeadLink('canonical', siteUrl(path));
    const robots = noindex ? 'noindex, nofollow' : 'index, follow';
    // A page that leaves noindex undefined counts as open to indexing, and the three names get the
    // same directive.
    for (const crawler of ['robots', 'googlebot', 'yandex']) setHeadMeta(crawler, robots);
    setHeadMeta('og:title', title, 'property');
    setHeadMeta('og:description', description, 'property');
    setHeadMeta('og:url', siteUrl(path), 'property');
    setHeadMeta('og:type', 'website', 'property');
    if (jsonLd) setJsonLdScript(JSON_LD_ID, jsonLd);
    else removeElementById(JSON_LD_ID);
    // Runs before the next effect and on unmount, so the structured data of one page does not
    // outlive it.
    return () => removeElementById(JSON_LD_ID);
  }, [title, description, path, noindex, jsonLd]);
}
