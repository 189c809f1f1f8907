using Vantor.UI;

namespace Bench;

/// <summary>Measures the store while the player moves through its shops.</summary>
static class StoreFigures
{
    const int Frames = 200;

    public static IEnumerable<Figure> All =>
    [
        new("store", "until all shops of the store stand", "ms", 500, static () => CityMenuFigures.Run(static town => Open(town))),
        new("store", "the longest frame of a swipe along the passage", "ms", 33, static () => CityMenuFigures.Run(static town =>
        {
            Open(town);
            town.Longest();
            var passage = town.World.Scenes.Find<StoreController>()!.scrollView;
            return Enumerable.Range(0, Frames).Max(step =>
            {
                passage.Offset = new(step * 18, 0);
                return town.Time();
            });
        })),
        new("store", "bytes allocated in a quiet frame of the store", "B", 0, static () => CityMenuFigures.Run(static town =>
        {
            Open(town);
            town.Longest();
            town.Longest();
            return FigureTable.MeasureMedian(Frames, town.Allocated);
        })),
    ];

    static double Open(CityMenuFigures.Town town)
    {
        EventManager.Instance.DispatchEvent(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true));
        var sum = 0.0;
        do
            sum += town.Time();
        while (!town.World.Scenes.FindAll<StoreGroup>().Exists(static group => group.GroupData.groupId == "ResourcePackages"));
        return sum;
    }
}
