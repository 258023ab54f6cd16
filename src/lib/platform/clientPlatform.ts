import { nativePlatformName } from '@/lib/native/bridge';
import { getWebApp } from './messengerHost';

export interface ClientPlatform {
  platform: 'ios' | 'android' | 'desktop' | 'unknown';
  source: 'telegram' | 'max' | 'native' | 'user-agent' | 'unknown';
  /** The text that told it. */
  raw?: string;
}

type Phone = 'ios' | 'android';

const DESKTOP_HOSTS = ['macos', 'tdesktop', 'web', 'weba'];
const DESKTOP_WIDTH = 768;
const RAW_LIMIT = 120;

/** The device and the host that the page runs on. */
export function detectClientPlatform(): ClientPlatform {
  if (typeof window === 'undefined') return { platform: 'unknown', source: 'unknown' };

  const hostText = getWebApp()?.platform ?? '';
  const hostKind = hostPlatformKind(hostText);
  // Only Telegram names its desktop programs, so "desktop" is taken for its word even inside MAX.
  if (hostKind === 'desktop') return { platform: hostKind, source: 'telegram', raw: hostText };
  if (hostKind) return { platform: hostKind, source: window.Telegram?.WebApp ? 'telegram' : 'max', raw: hostText };

  const shell = nativePlatformName();
  if (isPhone(shell)) return { platform: shell, source: 'native', raw: shell };

  const { userAgent } = navigator;
  const phone = userAgentPlatform(userAgent);
  if (phone) return { platform: phone, source: 'user-agent', raw: userAgent };

  if (window.innerWidth >= DESKTOP_WIDTH) return { platform: 'desktop', source: 'user-agent' };
  return { platform: 'unknown', source: 'unknown' };
}

/** What a messenger's own name for its platform stands for. */
export function hostPlatformKind(text: string): Phone | 'desktop' | undefined {
  const name = text.trim().toLowerCase();
  if (isPhone(name)) return name;
  return DESKTOP_HOSTS.includes(name) ? 'desktop' : undefined;
}

/** The phone or tablet that a user-agent text names. An iPad calls itself a Macintosh; touch gives it away. */
export function userAgentPlatform(text: string, touchPoints = navigator.maxTouchPoints): Phone | undefined {
  if (/android/i.test(text)) return 'android';
  if (/iphone|ipad|ipod/i.test(text) || (/macintosh/i.test(text) && touchPoints > 1)) return 'ios';
  return undefined;
}

/** Writes the platform on the document, where styles and support can read it. */
export function markClientPlatform(): ClientPlatform {
  const client = detectClientPlatform();
  const { dataset } = document.documentElement;
  dataset.clientPlatform = client.platform;
  dataset.clientPlatformSource = client.source;
  if (client.raw) dataset.clientPlatformRaw = client.raw.slice(0, RAW_LIMIT);
  else delete dataset.clientPlatformRaw;
  return client;
}

function isPhone(name: string): name is Phone {
  return name === 'ios' || name === 'android';
}
