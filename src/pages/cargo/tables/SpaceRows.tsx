import styles from './tables.module.css';

/** Stands for rows that are not drawn because they are far from the window. */
export function SpaceRows({ height, columns }: { height: number; columns: number }) {
  if (height <= 0) return null;
  return (
    <tbody aria-hidden="true" className={styles.space}>
      <tr>
        <td colSpan={columns} style={{ height }} />
      </tr>
    </tbody>
  );
}
