/*
 * Stacks the orders and the acts and adds the order dialog while the catalog says that it is open.
 * The parts share the state in the props and this component holds none of its own. The dialog is
 * mounted only while it is open, so its period and contract are not carried over from one opening
 * to the next.
 */
import { CustomerLine } from '../CustomerLine';
import type { PaperSectionProps } from '../papers/PaperList';
import { SverkaActs } from './SverkaActs';
import { SverkaOrderModal } from './SverkaOrderModal';
import { SverkaRequests } from './SverkaRequests';
import styles from './SverkiSection.module.css';
import type { SverkiCatalog } from './useSverkiCatalog';

/** What the company has ordered stands above the acts. */
export function SverkiSection(props: PaperSectionProps & SverkiCatalog) {
  const { inn, customerName } = props.sverkiOrderer;
  return (
    <>
      <section className={styles.part}>
        <h2>Заявки</h2>
        {props.effectiveServiceMode && inn && <CustomerLine inn={inn} name={customerName} />}
        <SverkaRequests {...props} />
      </section>
      <section className={styles.part}>
        <h2>Акты</h2>
        <SverkaActs {...props} />
      </section>
      {props.sverkiOrderModalOpen && (
        <SverkaOrderModal
          {...props.sverkiOrderer}
          onClose={props.closeSverkiOrderModal}
          onOrdered={props.onSverkaOrdered}
        />
      )}
    </>
  );
}
