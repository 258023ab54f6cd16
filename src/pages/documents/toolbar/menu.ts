/** Open state of one list of the toolbar, as `ChoiceFilter` takes it. */
export interface MenuState {
  open: boolean;
  onOpenChange: (open: boolean) => void;
}

/**
 * Every filter of the toolbar asks it for the state of its list: `<ChoiceFilter {...menu('orderSender')} … />`.
 * One list is open at a time, so names must differ within a tab; "period", "customer", "edoStatus", "vehicle",
 * "billStatus", "cargoStatus" and "route" are the toolbar's own.
 */
export type ToolbarMenu = (name: string) => MenuState;

/** What every tab's filters get besides all that their tab's hook returns. */
export interface TabFiltersFrame {
  menu: ToolbarMenu;
  effectiveServiceMode: boolean;
}
