/** Opens a local object database with one store, which is created on first use. Fails where the browser forbids storage. */
export async function openObjectDb(name: string, storeName: string): Promise<IDBDatabase> {
  const request = indexedDB.open(name, 1);
  request.onupgradeneeded = () => request.result.createObjectStore(storeName);
  return resultOf(request);
}

/** Does the work on a database that is being opened, and closes it. */
export async function whileOpen<T>(opening: Promise<IDBDatabase>, work: (db: IDBDatabase) => Promise<T>): Promise<T> {
  const db = await opening;
  try {
    return await work(db);
  } finally {
    db.close();
  }
}

export function resultOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/**
 * Runs the work in one transaction on the database's store and waits until it is written. The work may await requests of
 * that store only: the transaction ends by itself as soon as it has nothing to do.
 */
export async function inTransaction<T>(
  db: IDBDatabase,
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => Promise<T>,
): Promise<T> {
  const [storeName = ''] = db.objectStoreNames;
  const transaction = db.transaction(storeName, mode);
  const written = new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
  });
  const [result] = await Promise.all([work(transaction.objectStore(storeName)), written]);
  return result;
}
