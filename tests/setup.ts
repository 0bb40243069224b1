import '../src/engine/node-host';
