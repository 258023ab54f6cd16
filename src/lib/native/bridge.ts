import { isRecord } from '@/lib/wire/record';

// The only module that knows the plugins of the native shell. Each is loaded on first use, so that browsers never pay for them.
// A plugin object answers to every property name, `then` included: never return one from an async function, it would be
// taken for a promise and wait for ever.

/** What the shell itself says about the platform: "ios", "android" or, in a browser, "web"; "" without a shell. Never loads a plugin. */
export function nativePlatformName(): string {
  const platform = askShell('getPlatform');
  return typeof platform === 'string' ? platform.trim().toLowerCase() : '';
}

/** True when the shell's own window object reports a native platform. Most callers want `isNativeShell`, which also knows the shell's addresses. */
export function bridgeReportsNative(): boolean {
  return askShell('isNativePlatform') === true;
}

function askShell(question: 'getPlatform' | 'isNativePlatform'): unknown {
  if (typeof window === 'undefined') return undefined;
  try {
    const shell: unknown = Reflect.get(window, 'Capacitor');
    const answer = isRecord(shell) ? shell[question] : undefined;
    return typeof answer === 'function' ? answer.call(shell) : undefined;
  } catch {
    return undefined;
  }
}

export interface NativeAnswer {
  status: number;
  /** Parsed JSON, or text when the answer is not JSON. */
  data: unknown;
}

interface NativeRequest {
  url: string;
  headers: Record<string, string>;
  /** Holds for connecting and for reading, each. */
  timeoutMs: number;
}

export async function nativePost({
  url,
  headers,
  data,
  timeoutMs,
}: NativeRequest & { data: unknown }): Promise<NativeAnswer> {
  const { CapacitorHttp } = await import('@capacitor/core');
  return CapacitorHttp.post({ url, headers, data, connectTimeout: timeoutMs, readTimeout: timeoutMs });
}

export async function nativeGet({ url, headers, timeoutMs }: NativeRequest): Promise<NativeAnswer> {
  const { CapacitorHttp } = await import('@capacitor/core');
  return CapacitorHttp.get({ url, headers, connectTimeout: timeoutMs, readTimeout: timeoutMs });
}

/** Writes a file into the application's cache, with the folders it needs, and gives its address on the device. */
export async function writeCacheFile(path: string, base64: string): Promise<string> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  const { uri } = await Filesystem.writeFile({ path, data: base64, directory: Directory.Cache, recursive: true });
  return uri;
}

/** Offers a file through the system's share sheet. Closing the sheet without a choice is no failure. */
export async function openShareSheet(sheet: { title: string; dialogTitle: string; fileUri: string }): Promise<void> {
  const { Share } = await import('@capacitor/share');
  try {
    await Share.share({ title: sheet.title, dialogTitle: sheet.dialogTitle, files: [sheet.fileUri] });
  } catch (failure) {
    if (!(failure instanceof Error && failure.message === 'Share canceled')) throw failure;
  }
}

export interface NativeAppInfo {
  version: string;
  build: string;
  id: string;
}

export async function readNativeAppInfo(): Promise<NativeAppInfo> {
  const { App } = await import('@capacitor/app');
  return App.getInfo();
}

/** Calls back whenever the application returns to the foreground. Gives the function that ends it. */
export function onAppForeground(callback: () => void): () => void {
  let stopped = false;
  const listening = import('@capacitor/app').then(({ App }) =>
    App.addListener('appStateChange', ({ isActive }) => {
      if (isActive && !stopped) callback();
    }),
  );
  listening.catch(() => {
    // Without the plugin the application is simply never told.
  });
  return () => {
    stopped = true;
    listening.then((listener) => listener.remove()).catch(() => {});
  };
}

/** A text from the device's key store; null when nothing is stored under the key. Fails when the store cannot be read. */
export async function readNativeSecret(key: string): Promise<string | null> {
  const { SecureStoragePlugin } = await import('capacitor-secure-storage-plugin');
  const { value: keys } = await SecureStoragePlugin.keys();
  if (!keys.includes(key)) return null;
  const { value } = await SecureStoragePlugin.get({ key });
  return value;
}

/** Stores a text in the device's key store, or removes the key when it is null. */
export async function writeNativeSecret(key: string, text: string | null): Promise<void> {
  const { SecureStoragePlugin } = await import('capacitor-secure-storage-plugin');
  if (text !== null) {
    await SecureStoragePlugin.set({ key, value: text });
    return;
  }
  const { value: keys } = await SecureStoragePlugin.keys();
  if (keys.includes(key)) await SecureStoragePlugin.remove({ key });
}

export type PushPermission = 'prompt' | 'prompt-with-rationale' | 'granted' | 'denied';

export async function readPushPermission(): Promise<PushPermission> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  return (await PushNotifications.checkPermissions()).receive;
}

export async function requestPushPermission(): Promise<PushPermission> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  return (await PushNotifications.requestPermissions()).receive;
}

/** Asks the device for a push token. It arrives through `onToken` of the push listeners. */
export async function registerForPush(): Promise<void> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  await PushNotifications.register();
}

export interface PushListeners {
  onToken: (token: string) => void;
  onTokenError: (error: unknown) => void;
  /** A tap on a notification, with the data that the back end put into it. */
  onTap: (data: unknown) => void;
}

export async function addPushListeners({ onToken, onTokenError, onTap }: PushListeners): Promise<void> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  await PushNotifications.addListener('registration', ({ value }) => onToken(value));
  await PushNotifications.addListener('registrationError', onTokenError);
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    onTap(notification.data),
  );
}

export async function removePushListeners(): Promise<void> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  await PushNotifications.removeAllListeners();
}
