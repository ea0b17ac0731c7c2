// Tokens (JWT, ES256) prove a player's identity to other services. The public keys for verification are at /parse/keys
// (JWKS). All processes sign with the newest key in the database and create a new one when it has expired.
import { createPublicKey, generateKeyPairSync, randomUUID, sign } from 'node:crypto';

const lifetime = 600;  // seconds
const encode = object => Buffer.from(JSON.stringify(object)).toString('base64url');

// Expired keys stay public for a day, so that tokens that were signed with them remain valid.
const loadKeys = database => database.any(
  `SELECT id, key, until > now() AS valid FROM token_keys WHERE until > now() - interval '1 day' ORDER BY until DESC`);

async function signingKey(database) {
  const [newest] = await loadKeys(database);
  if (newest?.valid) return newest;
  const key = generateKeyPairSync('ec', { namedCurve: 'P-256' }).privateKey.export({ type: 'pkcs8', format: 'pem' });
  await database.none(`INSERT INTO token_keys VALUES ($1, $2, now() + interval '90 days')`, [randomUUID(), key]);
  return signingKey(database);
}

export async function makeToken(database, account) {
  const { id, key } = await signingKey(database);
  const now = Math.floor(Date.now() / 1000);
  const content = `${encode({ alg: 'ES256', typ: 'JWT', kid: id })}.${encode({ iss: 'quenvel', sub: account, iat: now, exp: now + lifetime })}`;
  return `${content}.${sign('sha256', Buffer.from(content), { key, dsaEncoding: 'ieee-p1363' }).toString('base64url')}`;
}

export async function publicKeys(database) {
  return { keys: (await loadKeys(database)).map(({ id, key }) => ({ ...createPublicKey(key).export({ format: 'jwk' }), kid: id, alg: 'ES256', use: 'sig' })) };
}
