// A bad line to a relay:  node bad-line.mjs RELAY_PORT DELAY JITTER LOSS
// Prints its own port. Each way takes half of the delay and up to the jitter more (ms), and loses so many percent.
import dgram from 'node:dgram';

const [relay, delay, jitter, loss] = process.argv.slice(2).map(Number);
const front = dgram.createSocket('udp4');
const lines = new Map();  // by the port of the caller

function pass(deed) {
  if (Math.random() * 100 >= loss) setTimeout(deed, delay / 2 + Math.random() * jitter);
}

function lineOf(caller) {
  if (!lines.has(caller)) {
    const line = dgram.createSocket('udp4');
    line.on('message', (data) => pass(() => front.send(data, caller, '127.0.0.1')));
    lines.set(caller, line);
  }
  return lines.get(caller);
}

front.on('message', (data, from) => pass(() => lineOf(from.port).send(data, relay, '127.0.0.1')));
front.bind(0, '127.0.0.1', () => console.log(front.address().port));
