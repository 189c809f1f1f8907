return Bench.Table.Run(args);
