/** A login that goes on in a second line after its "@", where the first has no room for all of it. */
export function LoginText({ login }: { login: string }) {
  const domain = login.indexOf('@') + 1;
  return (
    <>
      {login.slice(0, domain)}
      <wbr />
      {login.slice(domain)}
    </>
  );
}
