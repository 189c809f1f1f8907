using Vantor.UI;

namespace Bench;

/// <summary>Measures how fast the season pass opens with all its residents, and how smoothly the player can look around in it.</summary>
static class SeasonFigures
{
    const int Frames = 60;

    public static IEnumerable<Figure> All =>
    [
        new("season", "opening the season pass", "ms", 500, static () => CityMenuFigures.Run(static city => Open(city))),
        new("season", "opening the longest list of a mystery box's contents", "ms", 500,
            static () => CityMenuFigures.Run(static city => OpenList(city, "silver_box"))),
        new("season", "longest frame while the season pass scrolls", "ms", 33, static () => CityMenuFigures.Run(static city =>
        {
            Open(city);
            city.Longest();
            var view = city.World.Scenes.Find<SeasonPassScrollView>()!.scrollRect;
            var step = 0;
            return Enumerable.Range(0, Frames).Max(_ =>
            {
                view.Position = new(0, 1 - ++step / (float)Frames);
                return city.Time();
            });
        })),
        new("season", "longest frame while the progress lantern moves", "ms", 33, static () => CityMenuFigures.Run(static city =>
        {
            Open(city);
            city.Longest();
            var house = city.World.Scenes.Find<SeasonPassScrollView>()!;
            house.SetLantern(0);
            house.MoveLantern(20);
            return city.Longest();
        })),
        new("season", "bytes allocated in an idle frame of the season pass", "B", 0, static () => CityMenuFigures.Run(static city =>
        {
            Open(city);
            city.Longest();
            city.Longest();
            return FigureTable.MeasureMedian(Frames, city.Allocated);
        })),
    ];

    static double OpenList(CityMenuFigures.Town city, string box)
    {
        EventManager.Instance.DispatchEvent(new TriggerMysteryBoxInfo(box));
        return city.Longest();
    }

    static double Open(CityMenuFigures.Town city)
    {
        var (seasons, pass) = (CurrentSeason.Settings, CurrentSeason.Pass);
        var season = seasons.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!;
        (pass.id, pass.premium, pass.points) = (season.id, true, season.maxPoints);
        (pass.rewardsCollected, pass.premiumCollected) =
            ([.. season.milestones.Select(static one => one.level)], [.. season.milestones.Select(static one => one.level)]);
        CityPages.Open(CurrentSeason.Page);
        return city.Time();
    }
}
