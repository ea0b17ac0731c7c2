// Tokens prove to other services who a player is (JWT, ES256). The public keys for verification are at /parse/keys (JWKS).
// All processes sign with the newest key in the database, and create a new one when it has expired.
import { createPublicKey, generateKeyPairSync, randomUUID, sign } from 'node:crypto';

const lifetime = 600;  // seconds
const encode = object => Buffer.from(JSON.stringify(object)).toString('base64url');

const keys = database => database.any(
  `SELECT id, key, until > now() AS signs FROM token_keys WHERE until > now() - interval '1 day' ORDER BY until DESC`);

async function signingKey(database) {
  const [newest] = await keys(database);
  if (newest?.signs) return newest;
  const key = generateKeyPairSync('ec', { namedCurve: 'P-256' }).privateKey.export({ type: 'pkcs8', format: 'pem' });
  await database.none(`INSERT INTO token_keys VALUES ($1, $2, now() + interval '90 days')`, [randomUUID(), key]);
  return signingKey(database);
}

export async function makeToken(database, account) {
  const { id, key } = await signingKey(database);
  const now = Math.floor(Date.now() / 1000);
  const text = `${encode({ alg: 'ES256', typ: 'JWT', kid: id })}.${encode({ iss: 'quenvel', sub: account, iat: now, exp: now + lifetime })}`;
  return `${text}.${sign('sha256', Buffer.from(text), { key, dsaEncoding: 'ieee-p1363' }).toString('base64url')}`;
}

export async function publicKeys(database) {
  return { keys: (await keys(database)).map(({ id, key }) => ({ ...createPublicKey(key).export({ format: 'jwk' }), kid: id, alg: 'ES256', use: 'sig' })) };
}
