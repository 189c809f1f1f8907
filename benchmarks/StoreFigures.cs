using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of the store while the player moves through its sections.</summary>
static class StoreFigures
{
    const int Frames = 200;

    public static IEnumerable<Figure> All =>
    [
        new("store", "opening the store with all its sections", "ms", 500, static () => CityMenuFigures.MeasureInCity(static city => MeasureOpening(city))),
        new("store", "longest frame while the store scrolls", "ms", 33, static () => CityMenuFigures.MeasureInCity(static city =>
        {
            MeasureOpening(city);
            city.RunFrames();
            var scrollView = city.World.Scenes.Find<StoreController>()!.scrollView;
            return Enumerable.Range(0, Frames).Max(step =>
            {
                scrollView.ScrollOffset = new(step * 18, 0);
                return city.MeasureFrameTime();
            });
        })),
        new("store", "bytes allocated in an idle frame of the store", "B", 0, static () => CityMenuFigures.MeasureInCity(static city =>
        {
            MeasureOpening(city);
            city.RunFrames(2 * Frames);
            return FigureRunner.MeasureMedian(Frames, city.MeasureFrameAllocation);
        })),
    ];

    /// <summary>Opens the store, and returns the milliseconds of all frames until its last section exists.</summary>
    static double MeasureOpening(CityMenuFigures.BenchmarkCity city)
    {
        EventManager.Instance.DispatchEvent(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true));
        return city.MeasureUntil(() => city.World.Scenes.FindAll<StoreGroup>().Exists(static group => group.GroupData.groupId == "ResourcePackages"));
    }
}
