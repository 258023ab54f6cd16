/**
 * Paths of the back end's endpoints, each with a leading slash and without a host. Where the API
 * lives on another origin, a path has to be joined to that first.
 */
export const PEREVOZKI_PATH = '/api/perevozki';
/** One shipment with its history and goods. */
export const CARGO_DETAIL_PATH = '/api/getperevozka';
export const INVOICES_PATH = '/api/invoices';
export const ACTS_PATH = '/api/acts';
export const ORDERS_PATH = '/api/orders';
export const SENDINGS_PATH = '/api/sendings';
export const CARGO_TRANSPORT_FILTER_PATH = '/api/cargo-transport-filter';
export const DOWNLOAD_PATH = '/api/download';
export const CARGO_TIMELINE_REPORT_PATH = '/api/cargo-timeline-report';
export const EXPENSE_REQUESTS_WEBHOOK_PATH = '/api/expense-requests-webhook';
