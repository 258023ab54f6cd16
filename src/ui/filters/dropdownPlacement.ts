const MARGIN = 8;
const GAP = 4;
const MIN_WIDTH = 160;
const MIN_HEIGHT = 160;
/** With this much room below nobody looks above. */
const ENOUGH_BELOW = 220;

interface Box {
  left: number;
  top: number;
  bottom: number;
  width: number;
}

/** Style of a layer beside its button, in window coordinates. It opens upwards where there is more room. */
export function placeDropdown(trigger: Box, layerWidth: number, view: { width: number; height: number }) {
  const below = Math.max(0, view.height - trigger.bottom - MARGIN - GAP);
  const above = Math.max(0, trigger.top - MARGIN - GAP);
  const opensDown = below >= ENOUGH_BELOW || below >= above;
  const cap = Math.floor(view.height * 0.7);
  const maxHeight = Math.max(MIN_HEIGHT, Math.min(opensDown ? below : above, cap));
  const rightmost = view.width - MARGIN - layerWidth;
  return {
    left: `${Math.max(MARGIN, Math.min(trigger.left, rightmost))}px`,
    // Opened upwards it hangs by its lower edge, so that a short list stays at its button.
    top: opensDown ? `${trigger.bottom + GAP}px` : 'auto',
    bottom: opensDown ? 'auto' : `${view.height - Math.max(MARGIN + maxHeight, trigger.top - GAP)}px`,
    'min-width': `${Math.max(trigger.width, MIN_WIDTH)}px`,
    'max-height': `${maxHeight}px`,
  };
}
