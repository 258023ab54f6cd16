import { inject } from 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    /** When the tests of a process or a page begin, in local time; vitest.config.ts says on which day. */
    beginning: string;
  }
}

// Time passes as usual, only on another day. Tests set a time of their own with `vi.useFakeTimers`; `vi.setSystemTime`
// alone would end in the real day. Rules share their process, whose clock the first of them has moved.
if (Date === Date.prototype.constructor) {
  const { now } = Date;
  const shift = Date.parse(inject('beginning')) - now();
  Date.now = () => now() + shift;
  globalThis.Date = new Proxy(Date, {
    construct: (platform, given, asked) => Reflect.construct(platform, given.length ? given : [now() + shift], asked),
  });
}
