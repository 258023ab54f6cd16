// Shows web push notifications and opens their target. Served as it is: no imports, no build step.

self.addEventListener('push', (event) => {
  if (!event.data) return;
  const { title, body, url, tag } = readMessage(event.data);
  event.waitUntil(
    self.registration.showNotification(title || 'QUARN', {
      body: body || '',
      icon: '/pwa-192.png',
      badge: '/pwa-192.png',
      data: { url: url || '/' },
      tag: tag || 'quarn-notification',
      renotify: true,
    }),
  );
});

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(openTarget(event.notification.data?.url || '/'));
});

function readMessage(data) {
  try {
    const message = data.json();
    if (message && typeof message === 'object') return message;
  } catch {
    // Plain text is the notification itself.
  }
  return { body: data.text() };
}

async function openTarget(url) {
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  const open = windows.find((client) => client.url && 'focus' in client);
  if (open) {
    try {
      const moved = await open.navigate(url);
      await (moved ?? open).focus();
      return;
    } catch {
      // Browsers refuse to move a window that this worker does not control.
    }
  }
  await self.clients.openWindow?.(url);
}
