// node check_token.mjs ADDRESS TOKEN ACCOUNT: verifies a token as other services do, knowing only the server's address.
import { createRequire } from 'node:module';

const require = createRequire(new URL('../../cloud/', import.meta.url));
const { decode, verify } = require('jsonwebtoken');
const [address, token, account] = process.argv.slice(2);
const keys = require('jwks-rsa')({ jwksUri: `${address}/keys` });
const key = await keys.getSigningKey(decode(token, { complete: true }).header.kid);
try {
  const { sub, exp } = verify(token, key.getPublicKey(), { algorithms: ['ES256'], issuer: 'quenvel', maxAge: '10m' });
  process.exit(sub === account && exp > Date.now() / 1000 ? 0 : 1);
} catch {
  process.exit(1);
}
