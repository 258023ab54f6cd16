import { type SelectorComponent, transform } from 'lightningcss';

/**
 * The rules of a style sheet that can apply to a page as it is written, to stand in the page itself: it is then painted
 * with the first bytes. The kit's layer is left out, since its controls come with the application.
 */
export function stylesInUse(styles: string, page: string): string {
  const classes = new Set([...page.matchAll(/ class="([^"]*)"/g)].flatMap(([, names = '']) => names.split(' ')));
  const tags = new Set([...page.matchAll(/<([a-z]\w*)/g)].map(([, name]) => name));
  const canMatch = (part: SelectorComponent) => {
    if (part.type === 'class') return classes.has(part.name);
    return part.type !== 'type' || tags.has(part.name);
  };
  const { code } = transform({
    filename: 'page.css',
    code: Buffer.from(styles),
    minify: true,
    visitor: {
      Rule: {
        'layer-block': ({ value }) => (value.name?.join('.') === 'mantine' ? [] : undefined),
        style: ({ value }) => (value.selectors.some((selector) => selector.every(canMatch)) ? undefined : []),
      },
    },
  });
  return code.toString();
}
