using System.Diagnostics;
using Vantor.UI;

namespace Bench;

/// <summary>Measures statues and skins in a large city at the lowest quality.</summary>
static class DecorationFigures
{
    const int Frames = 90;

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    // The limit of 133 ms of processor time is four cores for a thirtieth of a second. Other programs hardly change it.
    public static IEnumerable<Figure> All =>
    [
        new("decoration", "from a tap to a building's skins", "ms", 500, static () => Visit(static city =>
        {
            City.SetSelectedBuilding(City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE), true);
            return city.Open(CityPages.Skins, () => city.World.Scenes.Find<BuildingSkinsMenuView>()?.skinsMenu.selectedTabId > SkinSubType.NONE);
        })),
        new("decoration", "from a tap to a square's statue", "ms", 500, static () => Visit(static city =>
        {
            City.SetSelectedBuilding(City.GetBuildingViewByType(BuildingType.STATUE_SQUARE), true);
            return city.Open(BuildingInteriors.GetPageName(BuildingType.STATUE_SQUARE),
                () => city.World.Scenes.Find<SquareStatueBuildingMenu>() is { Object.ActiveInHierarchy: true });
        })),
        new("decoration", "processor time of a frame while the whole town changes", "ms", 133, static () => Visit(static city =>
        {
            city.World.Scenes.Find<CitySkinSystem>()!.EditSkinCity("skin_autumn_town");
            return FigureTable.MeasureProcessorTime(Frames, () => city.Frame());
        })),
        new("decoration", "processor time of a frame while a statue is unveiled", "ms", 133, static () => Visit(static city =>
        {
            ((SquareStatueBuildingView)City.GetBuildingViewByType(BuildingType.STATUE_SQUARE)!).EditSquareStatue("analog_age", null);
            return FigureTable.MeasureProcessorTime(Frames, () => city.Frame());
        })),
        new("decoration", "bytes allocated in a quiet frame on the evening of lanterns", "B", 0, static () => Visit(static city =>
        {
            city.World.Scenes.Find<CitySkinSystem>()!.EditSkinCity("skin_lantern_town");
            for (var frame = 0; frame < 3 * Frames; frame++)
                city.Frame();
            // a bird's song allocates memory now and then, so the median counts
            return FigureTable.MeasureFrameAllocation(Frames, () => city.Frame());
        })),
    ];

    /// <summary>Runs a city in a window.</summary>
    sealed class TestCity(World world, WindowDevice device)
    {
        public World World => world;

        public double Frame()
        {
            var start = Stopwatch.GetTimestamp();
            FigureTable.RunFrame(world, device);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        public void StepUntil(Func<bool> isDone)
        {
            for (var frame = 0; !isDone(); frame++)
            {
                if (frame > 1000)
                    throw new InvalidOperationException("it never came");
                Frame();
            }
        }

        /// <returns>The milliseconds until the whole page is loaded.</returns>
        public double Open(string page, Func<bool> isThere)
        {
            var start = Stopwatch.GetTimestamp();
            EventManager.Instance.DispatchEvent(new TriggerChangePage(page));
            StepUntil(isThere);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }

    static double Visit(Func<TestCity, double> measure)
    {
        using var device = FigureTable.OpenWindow();
        using var world = new World(seed: 1);
        Features.AddAllTo(world);
        StandaloneScenes.RegisterCityScene(world, "city", static player =>
        {
            DataContainers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetCollectionInfo);
            SampleCity.AddBuildings(player.playerCity, 60);
            SampleCity.ApplySkins(player);
        });
        world.Scenes.Load("city");
        var stay = new TestCity(world, device);
        stay.StepUntil(static () => City.isCityLoaded);
        for (var frame = 0; frame < 2 * Frames; frame++)
            stay.Frame();
        return measure(stay);
    }
}
