// node load.mjs ADDRESS PLAYERS SECONDS [EVERY [BYTES]]: measures response times while PLAYERS, each with BYTES of data,
// write every EVERY seconds.
import { randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { Agent, request } from 'node:http';

const [address, players = 1000, seconds = 30, every = 3, bytes = 45_000] = process.argv.slice(2).map((text, index) => index ? Number(text) : text);
const agent = new Agent({ keepAlive: true, maxSockets: 200 });
const sleep = time => new Promise(done => setTimeout(done, time));

function ask(method, path, body, token) {
  return new Promise((done, fail) => {
    const headers = { 'X-Parse-Application-Id': 'quenvel', 'Content-Type': 'application/json', ...(token && { 'X-Parse-Session-Token': token }) };
    const asked = request(address + path, { method, headers, agent }, response => {
      const parts = [];
      response.on('data', part => parts.push(part)).on('end', () => {
        const text = Buffer.concat(parts).toString();
        response.statusCode < 300 ? done(JSON.parse(text)) : fail(new Error(`${response.statusCode} ${text}`));
      });
    });
    asked.on('error', fail).end(JSON.stringify(body));
  });
}

const all = [];
const began = Date.now();
await Promise.all(Array.from({ length: 16 }, async () => {
  while (all.length < players) {
    const id = randomBytes(14).toString('hex');
    const player = { id };
    all.push(player);
    player.token = (await ask('POST', '/users', { objectId: id, username: `${id}@device.invalid`, password: id })).sessionToken;
    const values = Math.round(bytes / 130);
    const data = Object.fromEntries(Array.from({ length: values }, (_, index) =>
      [`data.userdata/booksSaves/saves/book_${index % 10}/SomeValue${index}/`, `{"ID":"${randomBytes(24).toString('hex')}"}`]));
    await ask('PUT', `/classes/Player/${id}`, { ...data, seen: 0, revision: { __op: 'Increment', amount: 1 } }, player.token);
  }
}));
console.log(`${players} players signed up and sent ${bytes} bytes each in ${(Date.now() - began) / 1000} s`);

const worked = () => process.env.SERVER ? readFileSync(`/proc/${process.env.SERVER}/stat`, 'utf8').split(' ').slice(13, 15).reduce((sum, part) => sum + part / 100, 0) : 0;
const workedBefore = worked();
const times = [];
let failures = 0;
const end = Date.now() + seconds * 1000;
await Promise.all(all.map(async player => {
  await sleep(Math.random() * every * 1000);
  for (let step = 0; Date.now() < end; ++step) {
    const asked = performance.now();
    const change = { 'data.userdata/currencyData/DiamondsAmount/': `${step}`, 'data.userdata/booksSaves/saves/book_1/Line/': `${step}`, 'data.userdata/readerData/Count/': `${step}` };
    await ask('PUT', `/classes/Player/${player.id}`, { ...change, 'taken.device': `${step}`, seen: step + 1, revision: { __op: 'Increment', amount: 1 } }, player.token)
      .catch(error => { if (!failures++) console.log(error.message); });
    times.push(performance.now() - asked);
    await sleep(Math.max(0, every * 1000 - (performance.now() - asked)));
  }
}));
times.sort((a, b) => a - b);
const share = part => times[Math.floor(times.length * part)].toFixed(1);
console.log(`${(times.length / seconds).toFixed(0)} writes a second, ${failures} failures; half took ${share(.5)} ms at most, 95 % ${share(.95)} ms, 99 % ${share(.99)} ms`);
if (workedBefore) console.log(`the server process worked ${((worked() - workedBefore) * 1000 / times.length).toFixed(2)} ms for each`);
process.exit(0);
