using Bench;

if (args is [nameof(Tour), var server, var folder, var rounds])
{
    Tour.Run(new(server), folder, int.Parse(rounds));
    return 0;
}
return Table.Run(args);
