using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of statues and skins in a large city at the lowest quality.</summary>
static class DecorationFigures
{
    const int Frames = 90;

    // The limit of 133 ms of processor time is the time of four cores for a thirtieth of a second. It hardly depends on other programs.
    public static IEnumerable<Figure> All =>
    [
        new("decoration", "opening the skins of a building", "ms", 500, static () => MeasureInCity(static city =>
        {
            GameData.City.SelectBuilding(GameData.City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE));
            return city.OpenPage(CityPages.BuildingSkins, () => city.World.Scenes.Find<BuildingSkinsMenuView>()?.skinsMenu.selectedTabId > SkinSubType.NONE);
        })),
        new("decoration", "opening the menu of a statue square", "ms", 500, static () => MeasureInCity(static city =>
        {
            GameData.City.SelectBuilding(GameData.City.GetBuildingViewByType(BuildingType.STATUE_SQUARE));
            return city.OpenPage(BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE),
                () => city.World.Scenes.Find<SquareStatueBuildingMenu>() is { Object.IsActiveInHierarchy: true });
        })),
        new("decoration", "processor time of a frame while the whole city changes its skin", "ms", 133, static () => MeasureInCity(static city =>
        {
            city.World.Scenes.Find<CitySkinSystem>()!.EditSkinCity("skin_autumn_town");
            return FigureRunner.MeasureProcessorTime(Frames, city.RunFrame);
        })),
        new("decoration", "processor time of a frame while a statue appears", "ms", 133, static () => MeasureInCity(static city =>
        {
            ((SquareStatueBuildingView)GameData.City.GetBuildingViewByType(BuildingType.STATUE_SQUARE)!).EditSquareStatue("analog_age", null);
            return FigureRunner.MeasureProcessorTime(Frames, city.RunFrame);
        })),
        new("decoration", "bytes allocated in an idle frame with the lantern skin", "B", 0, static () => MeasureInCity(static city =>
        {
            city.World.Scenes.Find<CitySkinSystem>()!.EditSkinCity("skin_lantern_town");
            city.RunFrames(3 * Frames);

            // takes the median, because a bird's song allocates memory now and then
            return FigureRunner.MeasureFrameAllocation(Frames, city.RunFrame);
        })),
    ];

    /// <summary>Measures in a large city whose buildings all have a skin.</summary>
    static double MeasureInCity(Func<TestCity, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        StandaloneScenes.RegisterCityScene(world, "city", static player =>
        {
            // monuments wait for the player's collections, which no server sends here
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetCollectionInfo);
            SampleCity.AddBuildings(player.playerCity, 60);
            SampleCity.ApplySkins(player);
        });

        world.Scenes.Load("city");
        var city = new TestCity(world, device);
        city.RunUntil(static () => GameData.City.isCityLoaded);
        city.RunFrames(2 * Frames);
        return measure(city);
    }

    /// <summary>Runs a city in a window.</summary>
    sealed class TestCity(World world, WindowDevice device)
    {
        public World World => world;

        public void RunFrame() => FigureRunner.RunFrame(world, device);

        public void RunFrames(int count)
        {
            for (; count > 0; count--)
                RunFrame();
        }

        public void RunUntil(Func<bool> isDone)
        {
            for (var frame = 0; !isDone(); frame++)
            {
                if (frame > 1000)
                    throw new InvalidOperationException("the page never opened");
                RunFrame();
            }
        }

        /// <returns>The milliseconds until the whole page is loaded.</returns>
        public double OpenPage(string page, Func<bool> isThere) => FigureRunner.MeasureMilliseconds(() =>
        {
            EventManager.Instance.DispatchEvent(new TriggerChangePage(page));
            RunUntil(isThere);
        });
    }
}
