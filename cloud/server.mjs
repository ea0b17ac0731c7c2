// A stateless server process. Any number of them can share a database, behind any load balancer. Environment variables:
//     DATABASE    postgres://user:password@host/database?max=40, where `max` limits the connections of this process
//     SOCKET      the folder of the database's Unix socket, used instead of the host in DATABASE
//     HOST, PORT  the address and port to listen on
//     PROXIES     addresses of the load balancers; their X-Forwarded-For headers are trusted
//     MOST        sign-ups, and also sign-ins, allowed per minute from one IP address. A signed-in device can read and
//                 write its player's data four times as often.
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { randomBytes } from 'node:crypto';
import express from 'express';
import { schema } from './schema.mjs';
import { makeToken, publicKeys } from './tokens.mjs';

process.env.PARSE_SERVER_LOGS_FOLDER = 'null';  // otherwise Parse Server writes its own log files
const { ParseServer } = await import('parse-server');
const { PostgresStorageAdapter } = await import('parse-server/lib/Adapters/Storage/Postgres/PostgresStorageAdapter.js');

const { DATABASE, SOCKET, PORT = '1337', HOST = '127.0.0.1', PROXIES, MOST = '30' } = process.env;
const limitPerMinute = (requestPath, factor, options) => ({ requestPath, requestCount: factor * MOST, requestTimeWindow: 60_000, includeInternalRequests: true, ...options });

// Logs errors and where they occurred, but never players' data.
class Log {
  log(level, message, error) {
    if (level !== 'error' || !/^(Uncaught|connect E[A-Z]+ |Connection terminated)/.test(message)) return;
    if (error?.code === 'P0001') return;  // guard.sql has refused a change, as intended
    console.error(new Date().toISOString(), message, error?.code ?? '', `${error?.stack ?? ''}`.match(/^ +at .*/gm)?.slice(0, 5).join('\n') ?? '');
  }
}

// Makes devices retry later while the database rejects writes, because its disk is full or it is a standby. The
// response must not contain an error code, because devices would take that as a refusal of their data.
class Database extends PostgresStorageAdapter {
  async findOneAndUpdate(...args) {
    return super.findOneAndUpdate(...args).catch(error => {
      if (!/^(25006|53|57|58)/.test(error.code)) throw error;
      console.error(new Date().toISOString(), 'The database rejects writes:', error.code);
      throw Object.assign(new Error('try again later'), { status: 503 });
    });
  }
}

// Without keep-alive, queries would wait forever if the database's machine loses power.
const databaseOptions = { keepAlive: true, keepAliveInitialDelayMillis: 10_000 };
if (SOCKET) databaseOptions.host = SOCKET;
const database = new Database({ uri: DATABASE, databaseOptions, collectionPrefix: '' });
const parse = new ParseServer({
  appId: 'quenvel',
  masterKey: randomBytes(32).toString('hex'),  // known only to this process
  masterKeyIps: [],
  serverURL: `http://127.0.0.1:${PORT}/parse`,
  // The server stores no files.
  filesAdapter: { createFile() {}, deleteFile() {}, getFileData() {}, getFileLocation() {} },
  databaseAdapter: database,
  directAccess: true,
  schema,
  cloud: () => import('./rules.mjs'),
  allowCustomObjectId: true,  // devices create the account's ID, because they may start offline
  allowClientClassCreation: false,
  enforcePrivateUsers: true,
  enableAnonymousUsers: false,
  enableInsecureAuthAdapters: false,
  encodeParseObjectInCloudFunction: true,
  maxUploadSize: '2mb',
  fileUpload: { enableForPublic: false, enableForAnonymousUser: false, enableForAuthenticatedUser: false },
  rateLimit: [
    limitPerMinute('/*', 1000),
    limitPerMinute('/login', 1),
    limitPerMinute('/users', 1),
    limitPerMinute('/classes/*', 4, { zone: 'session' }),
    limitPerMinute('/functions/signIn', 1),
    limitPerMinute('/functions/link', 1),
    limitPerMinute('/functions/*', 1, { zone: 'session' }),
  ],
  extendSessionOnUse: true,
  loggerAdapter: new Log(),
});

// Processes that start at the same time must not create the same tables.
const setup = await database._client.connect();
await setup.any('SELECT pg_advisory_lock(1)');
await parse.start();
await setup.multi(await readFile('guard.sql', 'utf8'));
await setup.any('SELECT pg_advisory_unlock(1)');
setup.done();

Parse.Cloud.define('token', ({ user }) => makeToken(database._client, user.id), { requireUser: true });

// The requests that devices send. Everything else that Parse Server offers is blocked. Each request has only one valid
// URL, so that the rate limits can't be bypassed. The limits keep every session token in memory, so tokens must be
// short. The application ID must be in a header, because otherwise Parse Server also accepts tokens in the body.
const allowedRequests = /^(GET \/config|POST \/(login|users|functions\/\w+)|DELETE \/users\/\w+|(GET|PUT) \/classes\/Player\/\w+(\?keys=[\w,]+)?)$/;
const isAllowed = request => allowedRequests.test(`${request.method} ${request.url}`)
  && request.get('X-Parse-Application-Id') === 'quenvel' && (request.get('X-Parse-Session-Token') ?? '').length < 50;

// Compressed bodies are refused, because a few bytes could keep the process busy for long.
const parseSmallBody = express.json({ type: '*/*', limit: '10kb', inflate: false });
const parseLargeBody = express.json({ type: '*/*', limit: '2mb', inflate: false });

// Sign-ups and sign-ins contain nothing else. Parse Server would also accept identities of other services.
const accountFields = ['username', 'password', 'objectId'];
const isAccount = body => Object.entries(body).every(([name, value]) => accountFields.includes(name) && typeof value === 'string');

// Reduces changes of a player's data to simple values, and returns false if there is anything else: Parse Server would
// insert names of incremented values into SQL unescaped, and spend minutes on names with many dots. Removed values
// become null, which guard.sql removes all at once. Parse Server would copy all of the player's data for each.
const maxChanges = 10_000;
function simplifyChanges(body) {
  const changes = Object.entries(body);
  return changes.length <= maxChanges && changes.every(([name, value]) => {
    if (!/^\w+(\.[^.]+)?$/.test(name)) return false;
    if (value?.__op === 'Delete') body[name] = null;
    else if (name === 'revision' && value?.__op === 'Increment' && typeof value.amount === 'number') body[name] = { __op: 'Increment', amount: value.amount };
    else return typeof value !== 'object' || value === null;
    return true;
  });
}

const isValidBody = ({ method, url, body = {} }) => method === 'PUT' ? simplifyChanges(body) : url.startsWith('/functions/') || isAccount(body);

const app = express();
app.set('trust proxy', PROXIES ?? false);
app.get('/parse/keys', async (_, response) => response.json(await publicKeys(database._client)));
app.use('/parse', (request, response, next) => {
  if (!isAllowed(request)) return response.status(404).end();
  (request.method === 'PUT' ? parseLargeBody : parseSmallBody)(request, response, next);
}, (request, response, next) => {
  if (isValidBody(request)) return next();
  response.status(400).json({ code: 400, error: 'invalid request' });
});
app.use('/parse', parse.app);
app.use((error, _, response, __) => response.status(error.status ?? 500).end());

const server = createServer(app).listen(Number(PORT), HOST, () => console.log(`The server is listening on http://${HOST}:${server.address().port}/parse`));
server.on('error', error => {
  console.error(error.code === 'EADDRINUSE' ? `Port ${PORT} is already in use` : `${error}`);
  process.exit(1);
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.close(() => process.exit()));
