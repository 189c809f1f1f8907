using Bench;

if (args is [nameof(MemoryTour), var server, var folder, var rounds])
{
    MemoryTour.Run(new(server), folder, int.Parse(rounds));
    return 0;
}
return FigureTable.Run(args);
