import { formatCalcFetchError } from '@/lib/calculator/client';

/** Waits for a request of the calculator; its failure carries a text for the customer, "" when there is nothing to say. */
export async function worded<T>(request: Promise<T>, fallback = ''): Promise<T> {
  try {
    return await request;
  } catch (failure) {
    throw new Error(formatCalcFetchError(failure, fallback));
  }
}
