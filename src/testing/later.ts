/** An answer that arrives when the test says so. */
export function later<T = void>() {
  let arrive: (answer: T) => void = () => undefined;
  const answer = new Promise<T>((resolve) => {
    arrive = resolve;
  });
  return { answer, arrive };
}
