import { type RefCallback, useCallback } from 'react';

/** For the element around a page and its `PageHead`: tells the styles below how high the head is, as `--page-head`. */
export function usePageHeadHeight(): RefCallback<HTMLElement> {
  return useCallback((page: HTMLElement | null) => {
    const head = page?.firstElementChild;
    if (!page || !head) return;
    const sizes = new ResizeObserver(() => {
      page.style.setProperty('--page-head', `${head.getBoundingClientRect().height}px`);
    });
    sizes.observe(head);
    return () => sizes.disconnect();
  }, []);
}
