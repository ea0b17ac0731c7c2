// One server process. It keeps nothing itself: start as many as are needed on one database, behind any load balancer.
//     DATABASE    postgres://name:password@machine/database?max=40 (connections)
//     SOCKET      in place of the machine: the folder of a database on this one
//     HOST, PORT  where it listens
//     PROXIES     addresses of the load balancers, whose word on a phone's address is taken
//     MOST        sign-ups, and sign-ins, from one address in a minute; a phone may ask four times as often
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { randomBytes } from 'node:crypto';
import express from 'express';
import { schema } from './schema.mjs';
import { makeToken, publicKeys } from './tokens.mjs';

process.env.PARSE_SERVER_LOGS_FOLDER = 'null';  // else it begins a log of its own
const { ParseServer } = await import('parse-server');
const { PostgresStorageAdapter } = await import('parse-server/lib/Adapters/Storage/Postgres/PostgresStorageAdapter.js');

const { DATABASE, SOCKET, PORT = '1337', HOST = '127.0.0.1', PROXIES, MOST = '30' } = process.env;
const perMinute = (requestPath, times, others) => ({ requestPath, requestCount: times * MOST, requestTimeWindow: 60_000, includeInternalRequests: true, ...others });

// The log tells of faults and where they happened, never what players wrote.
class Log {
  log(level, text, fault) {
    if (level !== 'error' || !/^(Uncaught|connect E[A-Z]+ |Connection terminated)/.test(text)) return;
    if (fault?.code === 'P0001') return;  // what guard.sql refuses is none
    console.error(new Date().toISOString(), text, fault?.code ?? '', `${fault?.stack ?? ''}`.match(/^ +at .*/gm)?.slice(0, 5).join('\n') ?? '');
  }
}

// While the disk is full, or the database a standby, phones shall try again later. Where an answer has a code, they look
// for the fault in what they send.
class Database extends PostgresStorageAdapter {
  async findOneAndUpdate(...change) {
    return super.findOneAndUpdate(...change).catch(fault => {
      if (!/^(25006|53|57|58)/.test(fault.code)) throw fault;
      console.error(new Date().toISOString(), 'The database takes nothing', fault.code);
      throw Object.assign(new Error('later'), { status: 503 });
    });
  }
}

// Else it waits for ever for a machine that has lost its power.
const databaseOptions = { keepAlive: true, keepAliveInitialDelayMillis: 10_000 };
if (SOCKET) databaseOptions.host = SOCKET;
const database = new Database({ uri: DATABASE, databaseOptions, collectionPrefix: '' });
const parse = new ParseServer({
  appId: 'quenvel',
  masterKey: randomBytes(32).toString('hex'),  // for this process alone
  masterKeyIps: [],
  serverURL: `http://127.0.0.1:${PORT}/parse`,
  // No files are kept.
  filesAdapter: { createFile() {}, deleteFile() {}, getFileData() {}, getFileLocation() {} },
  databaseAdapter: database,
  directAccess: true,
  schema,
  cloud: () => import('./rules.mjs'),
  allowCustomObjectId: true,  // a phone may begin without a network
  allowClientClassCreation: false,
  enforcePrivateUsers: true,
  enableAnonymousUsers: false,
  enableInsecureAuthAdapters: false,
  encodeParseObjectInCloudFunction: true,
  maxUploadSize: '2mb',
  fileUpload: { enableForPublic: false, enableForAnonymousUser: false, enableForAuthenticatedUser: false },
  rateLimit: [
    perMinute('/*', 1000),
    perMinute('/login', 1),
    perMinute('/users', 1),
    perMinute('/classes/*', 4, { zone: 'session' }),
    perMinute('/functions/signIn', 1),
    perMinute('/functions/link', 1),
    perMinute('/functions/*', 1, { zone: 'session' }),
  ],
  extendSessionOnUse: true,
  loggerAdapter: new Log(),
});
await parse.start();

await database._client.multi(await readFile('guard.sql', 'utf8'));

Parse.Cloud.define('token', ({ user }) => makeToken(database._client, user.id), { requireUser: true });

// What phones ask for. All else that Parse Server offers is shut, and these have one address each, so that the limits
// hold. They remember each session that is named: it stands in a header, and is short.
const open = /^(GET \/config|POST \/(login|users|functions\/\w+)|DELETE \/users\/\w+|(GET|PUT) \/classes\/Player\/\w+(\?keys=[\w,]+)?)$/;
const isOpen = request => open.test(`${request.method} ${request.url}`)
  && request.get('X-Parse-Application-Id') === 'quenvel' && (request.get('X-Parse-Session-Token') ?? '').length < 50;
const short = express.json({ type: '*/*', limit: '10kb' }), long = express.json({ type: '*/*', limit: '2mb' });
const maxRemoved = 300;  // the database copies all of a player's data for each

const app = express();
app.set('trust proxy', PROXIES ?? false);
app.get('/parse/keys', async (_, answer) => answer.json(await publicKeys(database._client)));
app.use('/parse', (request, answer, next) => {
  if (!isOpen(request)) return answer.status(404).end();
  (request.method === 'PUT' ? long : short)(request, answer, next);
}, (request, answer, next) => {
  if (Object.values(request.body ?? {}).filter(value => value?.__op).length <= maxRemoved) return next();
  answer.status(413).json({ code: 413, error: 'too much at once' });
});
app.use('/parse', parse.app);
app.use((fault, _, answer, __) => answer.status(fault.status ?? 500).end());

const server = createServer(app).listen(Number(PORT), HOST, () => console.log(`The cloud listens on http://${HOST}:${server.address().port}/parse`));
server.on('error', fault => {
  console.error(fault.code === 'EADDRINUSE' ? `Another program listens on port ${PORT}` : `${fault}`);
  process.exit(1);
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.close(() => process.exit()));
