import { SITE_DOMAIN, setting } from '@/lib/settings';

// What the console's hints say about the installation behind the API.

export const BACKEND_SERVER_NAME = setting('BACKEND_SERVER_NAME', `api.${SITE_DOMAIN}`);
export const BACKEND_SERVICE_NAME = setting('BACKEND_SERVICE_NAME', 'quarn-api');
export const BACKEND_FOLDER = setting('BACKEND_FOLDER', '/opt/quarn-api');

/** Where the report of a finished mailing goes. */
export const MAILING_REPORT_EMAIL = setting('MAILING_REPORT_EMAIL', `reports@${SITE_DOMAIN}`);
