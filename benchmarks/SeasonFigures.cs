using Vantor.UI;

namespace Bench;

/// <summary>Measures how fast the season's house opens with all its residents, and how smoothly the player can look around in it.</summary>
static class SeasonFigures
{
    const int Frames = 60;

    public static IEnumerable<Figure> All =>
    [
        new("season", "until a house full of people stands", "ms", 500, static () => CityMenuFigures.Run(static town => Open(town))),
        new("season", "until the longest packing list stands", "ms", 500, static () => CityMenuFigures.Run(static town => OpenList(town, "silver_box"))),
        new("season", "the longest frame while one scrolls through the house", "ms", 33, static () => CityMenuFigures.Run(static town =>
        {
            Open(town);
            town.Longest();
            var view = town.World.Scenes.Find<SeasonPassScrollView>()!.scrollRect;
            var step = 0;
            return Enumerable.Range(0, Frames).Max(_ =>
            {
                view.Position = new(0, 1 - ++step / (float)Frames);
                return town.Time();
            });
        })),
        new("season", "the longest frame while the lantern sinks", "ms", 33, static () => CityMenuFigures.Run(static town =>
        {
            Open(town);
            town.Longest();
            var house = town.World.Scenes.Find<SeasonPassScrollView>()!;
            house.SetLantern(0);
            house.MoveLantern(20);
            return town.Longest();
        })),
        new("season", "bytes allocated in a quiet frame of the house", "B", 0, static () => CityMenuFigures.Run(static town =>
        {
            Open(town);
            town.Longest();
            town.Longest();
            return FigureTable.MeasureMedian(Frames, town.Allocated);
        })),
    ];

    static double OpenList(CityMenuFigures.Town town, string box)
    {
        EventManager.Instance.DispatchEvent(new TriggerMysteryBoxInfo(box));
        return town.Longest();
    }

    static double Open(CityMenuFigures.Town town)
    {
        var (seasons, pass) = (CurrentSeason.Settings, CurrentSeason.Pass);
        var season = seasons.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!;
        (pass.id, pass.premium, pass.points) = (season.id, true, season.maxPoints);
        (pass.rewardsCollected, pass.premiumCollected) =
            ([.. season.milestones.Select(static one => one.level)], [.. season.milestones.Select(static one => one.level)]);
        CityPages.Open(CurrentSeason.Page);
        return town.Time();
    }
}
