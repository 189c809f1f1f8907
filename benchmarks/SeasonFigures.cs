using Vantor.UI;

namespace Bench;

/// <summary>Measures how fast the season pass opens with all its residents, and how smoothly the player can look around in it.</summary>
static class SeasonFigures
{
    const int Frames = 60;

    public static IEnumerable<Figure> All =>
    [
        new("season", "opening the season pass", "ms", 500, static () => CityMenuFigures.MeasureInCity(static city => MeasureOpening(city))),
        new("season", "opening the longest list of a mystery box's contents", "ms", 500,
            static () => CityMenuFigures.MeasureInCity(static city => MeasureOpeningBoxList(city, "silver_box"))),
        new("season", "longest frame while the season pass scrolls", "ms", 33, static () => CityMenuFigures.MeasureInCity(static city =>
        {
            MeasureOpening(city);
            city.RunFrames();
            var view = city.World.Scenes.Find<SeasonPassScrollView>()!.scrollRect;
            var step = 0;
            return Enumerable.Range(0, Frames).Max(_ =>
            {
                view.ScrollPosition = new(0, 1 - ++step / (float)Frames);
                return city.MeasureFrameTime();
            });
        })),
        new("season", "longest frame while the progress lantern moves", "ms", 33, static () => CityMenuFigures.MeasureInCity(static city =>
        {
            MeasureOpening(city);
            city.RunFrames();
            var house = city.World.Scenes.Find<SeasonPassScrollView>()!;
            house.SetLanternPosition(0);
            house.AnimateLanternTo(20);
            return city.GetLongestFrameTime();
        })),
        new("season", "bytes allocated in an idle frame of the season pass", "B", 0, static () => CityMenuFigures.MeasureInCity(static city =>
        {
            MeasureOpening(city);
            city.RunFrames(400);
            return FigureRunner.MeasureMedian(Frames, city.MeasureFrameAllocation);
        })),
    ];

    static double MeasureOpeningBoxList(CityMenuFigures.BenchmarkCity city, string box)
    {
        EventManager.Instance.DispatchEvent(new TriggerMysteryBoxInfo(box));
        return city.GetLongestFrameTime();
    }

    /// <summary>Opens a season pass whose rewards are all collected, and returns the milliseconds of the first frame.</summary>
    static double MeasureOpening(CityMenuFigures.BenchmarkCity city)
    {
        var season = CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!;
        var pass = CurrentSeason.PlayerPass;
        pass.id = season.id;
        pass.premium = true;
        pass.points = season.maxPoints;
        pass.rewardsCollected = [.. season.milestones.Select(static milestone => milestone.level)];
        pass.premiumCollected = [.. season.milestones.Select(static milestone => milestone.level)];
        CityPages.OpenPage(CurrentSeason.SeasonPageName);
        return city.MeasureFrameTime();
    }
}
