import { bridgeReportsNative } from '@/lib/native/bridge';
import {
  CONFIGURED_API_ORIGIN,
  HOSTING_PREVIEW_DOMAIN,
  NATIVE_SHELL_SCHEMES,
  PREVIEW_HOST_SUFFIX,
  SECOND_DOMAIN,
  SITE_DOMAIN,
  SITE_ORIGIN,
} from '@/lib/settings';

const ABSOLUTE_URL = /^https?:\/\//i;

/** True when the page runs inside the native mobile application. */
export function isNativeShell(): boolean {
  if (typeof window === 'undefined') return false;
  return NATIVE_SHELL_SCHEMES.includes(window.location.protocol.toLowerCase()) || bridgeReportsNative();
}

/** Scheme, host and port of a configured address, "https" when it names no scheme; "" when it is blank or no address. */
export function normalizeOrigin(configured: string): string {
  const text = withoutTrailingSlashes(configured.trim());
  if (!text) return '';
  const url = parseUrl(ABSOLUTE_URL.test(text) ? text : `https://${text.replace(/^\/+/, '')}`);
  return url ? `${url.protocol}//${url.host}` : '';
}

/** Hosts of the company, and its deployments on the preview host, serve the API themselves. */
export function isOwnHostName(hostName: string): boolean {
  const host = hostName.toLowerCase();
  return (
    isWithinDomain(host, SITE_DOMAIN) ||
    isWithinDomain(host, SECOND_DOMAIN) ||
    (PREVIEW_HOST_SUFFIX !== '' && host.endsWith(PREVIEW_HOST_SUFFIX))
  );
}

export function isOwnOrigin(address: string): boolean {
  const url = parseUrl(address);
  return url !== null && isOwnHostName(url.hostname);
}

/** The origin before which the paths of the API are put. */
export function getApiBaseUrl(): string {
  const configured = normalizeOrigin(CONFIGURED_API_ORIGIN);
  if (configured) return configured;
  if (typeof window === 'undefined' || isNativeShell()) return SITE_ORIGIN;
  return isHostingPreview() && !isOwnHostName(window.location.hostname) ? SITE_ORIGIN : pageOrigin();
}

/** True on the preview pages of the hosting. */
export function isHostingPreview(): boolean {
  return (
    HOSTING_PREVIEW_DOMAIN !== '' && isWithinDomain(window.location.hostname.toLowerCase(), HOSTING_PREVIEW_DOMAIN)
  );
}

/** The address to request for an API path: the path itself when the page stands on the API origin, else an absolute address. */
export function toApiUrl(pathOrUrl: string): string {
  const text = pathOrUrl.trim();
  if (!text || ABSOLUTE_URL.test(text)) return text;
  const path = text.startsWith('/') ? text : `/${text}`;
  const base = getApiBaseUrl();
  return typeof window !== 'undefined' && pageOrigin() === base ? path : base + path;
}

function pageOrigin(): string {
  return withoutTrailingSlashes(window.location.origin);
}

/** `URL.parse` is missing in the web views of older phones. */
export function parseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}

function isWithinDomain(host: string, domain: string): boolean {
  return host === domain || host.endsWith(`.${domain}`);
}

function withoutTrailingSlashes(text: string): string {
  return text.replace(/\/+$/, '');
}
