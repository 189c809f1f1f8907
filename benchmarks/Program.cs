using Bench;

if (args is [nameof(MemoryTour), var server, var folder, var rounds])
{
    MemoryTour.VisitAllPlaces(new(server), folder, int.Parse(rounds));
    return 0;
}
return FigureRunner.MeasureGroups(args);
