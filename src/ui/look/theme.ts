/*
 * Fits Mantine to the portal's own `--q-` custom properties, in two layers. The theme holds the
 * fixed palettes, sizes and breakpoints, and gives single components their heights and borders
 * through `vars` and `styles`. The resolver then replaces Mantine's general colour variables,
 * which components without an entry here read as well.
 */
import {
  type ButtonProps,
  type CSSVariablesResolver,
  createTheme,
  type InputProps,
  type MantineTheme,
} from '@mantine/core';

/**
 * Sizes with a height of their own. One that is missing here gets `--q-control` in the `vars` of
 * Button.
 */
const BUTTON_HEIGHTS: Record<string, string> = { xs: 'var(--q-control-small)', lg: 'var(--q-control-large)' };

/** Mantine theme of the portal. Colours that follow the theme come from tokens.css. */
export const theme = createTheme({
  primaryColor: 'brand',
  primaryShade: 6,
  colors: {
    brand: [
      '#f0f3ff',
      '#dfe5ff',
      '#c1ccff',
      '#9dadff',
      '#788bff',
      '#5570ff',
      '#3655ff',
      '#2b45dc',
      '#2237ae',
      '#1a2a80',
    ],
    gray: [
      '#f7f8fb',
      '#eef1f9',
      '#ebeef5',
      '#e2e6ef',
      '#828ba7',
      '#616a87',
      '#4c5572',
      '#3a4260',
      '#232a45',
      '#12182d',
    ],
    dark: [
      '#eceffa',
      '#c3cae0',
      '#a9b2cd',
      '#8b95b4',
      '#384262',
      '#273050',
      '#141928',
      '#0b0e18',
      '#191f31',
      '#06080f',
    ],
  },
  fontFamily: 'var(--q-font)',
  fontFamilyMonospace: 'var(--q-font-code)',
  headings: { fontFamily: 'var(--q-font)', fontWeight: '700' },
  fontSizes: { xs: '0.75rem', sm: '0.875rem', md: '1rem', lg: '1.0625rem', xl: '1.25rem' },
  radius: { xs: '0.25rem', sm: '0.375rem', md: '0.5rem', lg: '0.75rem', xl: '1rem' },
  spacing: { xs: '0.25rem', sm: '0.5rem', md: '0.75rem', lg: '1rem', xl: '1.5rem' },
  breakpoints: { xs: '40em', sm: '48em', md: '64em', lg: '80em', xl: '90em' },
  respectReducedMotion: true,
  components: {
    Button: {
      // `size` is optional: without it the lookup asks for 'undefined', finds nothing and falls
      // back to `--q-control`, as 'md' does. With 'lg' the button gets `--q-control-large`.
      vars: (_theme: MantineTheme, { size }: ButtonProps) => ({
        root: { '--button-height': BUTTON_HEIGHTS[String(size)] ?? 'var(--q-control)' },
      }),
    },
    ActionIcon: {
      defaultProps: { variant: 'subtle', color: 'gray' },
      // The `size` prop is not read, so it does not change how large the button is.
      vars: () => ({ root: { '--ai-size': 'var(--q-icon-button)' } }),
    },
    Input: {
      // With an error the border variable is left undefined, so that Mantine's own error colour
      // shows. Set here, it would stand inline on the wrapper and win over that colour.
      vars: (_theme: MantineTheme, props: InputProps) => ({
        wrapper: {
          '--input-height': 'var(--q-control)',
          '--input-fz': 'var(--q-field-size)',
          '--input-bd': props.error ? undefined : 'var(--q-field-line)',
        },
      }),
    },
    PasswordInput: {
      // Within the field's border.
      vars: () => ({ root: { '--psi-button-size': 'calc(var(--q-control) - 0.25rem)' } }),
    },
    InputWrapper: {
      styles: {
        label: {
          marginBottom: 'var(--q-space-1)',
          color: 'var(--q-text-2)',
          fontSize: 'var(--q-size-table)',
          fontWeight: 'var(--q-weight-regular)',
        },
      },
    },
    Modal: { defaultProps: { radius: 'xl' } },
    Paper: { defaultProps: { radius: 'lg', withBorder: true } },
    Text: { defaultProps: { size: 'sm' } },
  },
});

/**
 * References, not colours: when a `--q-` property changes, Mantine's colour follows without a new
 * theme. A Mantine variable that is not listed keeps its default.
 */
const tokens = {
  '--mantine-color-body': 'var(--q-surface)',
  '--mantine-color-text': 'var(--q-text)',
  '--mantine-color-dimmed': 'var(--q-text-2)',
  '--mantine-color-placeholder': 'var(--q-text-3)',
  '--mantine-color-anchor': 'var(--q-accent-text)',
  '--mantine-color-error': 'var(--q-danger-text)',
  '--mantine-color-success': 'var(--q-success-text)',
  '--mantine-color-default': 'var(--q-surface)',
  '--mantine-color-default-color': 'var(--q-text)',
  '--mantine-color-default-hover': 'var(--q-hover)',
  '--mantine-color-default-border': 'var(--q-line-strong)',
  '--mantine-color-disabled': 'var(--q-neutral-bg)',
  '--mantine-color-disabled-color': 'var(--q-text-3)',
  '--mantine-color-brand-light': 'var(--q-accent-soft)',
  '--mantine-color-brand-light-color': 'var(--q-accent-text)',
  '--mantine-color-red-filled': 'var(--q-danger-fill)',
  '--mantine-color-red-filled-hover': 'var(--q-danger-fill-hover)',
};

/**
 * The same table goes to both schemes, not to `variables`: Mantine sets its default colours per
 * scheme, under a more specific selector, and those would win over general ones.
 */
export const resolveVariables: CSSVariablesResolver = () => ({ variables: {}, light: tokens, dark: tokens });
