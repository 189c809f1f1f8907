using System.Diagnostics;
using Vantor.UI;

namespace Bench;

/// <summary>Measures the menus for building and upgrading, and how fast another player's city loads.</summary>
static class CityMenuFigures
{
    const int Frames = 200;

    static readonly (string Name, Action Open)[] menus =
    [
        ("the building menu", static () => GameData.City.GetLotView(GameData.PlayerCity.GetFreeLotView())!.OnTapLot()),
        ("the upgrade menu", static () =>
        {
            var storage = GameData.City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
            GameData.City.SelectBuilding(storage);
            GameData.UpgradingBuilding.SetSelectedSaveBuilding(storage.buildingSaveData);
            EventManager.Instance.DispatchEvent(new TriggerChangePage(CityPages.UpgradeBackground));
            EventManager.Instance.DispatchEvent(new TriggerOpenPopup(CityPages.UpgradePopup));
        }),
        ("the list of incomes", static () => CityPages.OpenPage(CityPages.CityIncome)),
        ("the list of upgrades", static () => CityPages.OpenPage(CityPages.CityUpgrades)),
    ];

    public static IEnumerable<Figure> All =>
    [
        .. menus.Select(static menu => new Figure("menus", $"longest frame while {menu.Name} opens for the first time", "ms", 50,
            () => FigureRunner.MeasureMedian(3, () => MeasureInCity(city =>
            {
                menu.Open();
                return city.GetLongestFrameTime();
            })))),
        new("menus", "longest frame while a tab of the building menu changes", "ms", 16, static () => MeasureInCity(static city =>
        {
            menus[0].Open();
            city.RunFrames();
            var tabs = city.World.Scenes.Find<CityBuildingSelectionView>()!.listTabsComponent.Object.GetAllInBranch<Button>();
            var next = 0;
            return FigureRunner.MeasureMedian(5, () =>
            {
                tabs[++next % tabs.Count].Click();
                return city.GetLongestFrameTime();
            });
        })),
        .. menus.Select(static menu => new Figure("menus", $"bytes allocated in an idle frame with {menu.Name} open", "B", 0, () => MeasureInCity(city =>
        {
            menu.Open();
            city.RunFrames(2 * Frames);

            // takes the median, because a countdown changes its text once a second
            return FigureRunner.MeasureMedian(Frames, city.MeasureFrameAllocation);
        }))),
        new("menus", "loading another player's city, without the gate animation", "ms", 500, static () => FigureRunner.MeasureMedian(3, MeasureVisitLoading)),
    ];

    /// <summary>Measures in a city that is still growing, after its page has come to rest. The player can afford the next buildings.</summary>
    internal static double MeasureInCity(Func<BenchmarkCity, double> measure)
    {
        var clock = new ManualClock();
        using var world = new World(clock, seed: 1);
        FeatureLoader.AddAllFeatures(world);
        StandaloneScenes.RegisterCityScene(world, "growing city", static player =>
        {
            player.playerStatus.level = 20;
            player.playerWallet.Coins = 90_000;
            player.playerWallet.Gems = 500;
            SampleCity.AddBuildings(player.playerCity, 30);
        });

        // prevents the newspaper from opening, because it would cover the city
        world.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = true;
        var city = new BenchmarkCity(world, clock);
        city.LoadScene("growing city");
        HelperCity.GoToCityPage();
        city.RunFrames();
        return measure(city);
    }

    static double MeasureVisitLoading() => MeasureInCity(static city =>
    {
        SelectNeighboursCity(GameData.Player);
        city.World.Scenes.Unload("growing city").Forget();
        city.RunFrame();
        return city.LoadScene(GameSceneNames.City);
    });

    /// <summary>Lets the player visit the city of a neighbour, which the server's code creates.</summary>
    static void SelectNeighboursCity(PlayerData player)
    {
        var settings = BenchmarkSettings.ReadSettings();
        var now = new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        var visit = new CityVisitFactory(settings).CreateVisit(settings.Bots.NeighbourBots[^1], now);

        // the client gets a copy, as if it had received the city from the server
        var neighboursCity = GameJson.Deserialize<PlayerCityData>(GameJson.Serialize(visit.playerCity))!;
        SampleCity.LinkToSettings(neighboursCity);
        player.cityVisit.playerCity = neighboursCity;
        player.cityVisit.isVisiting = true;

        // during a visit, the city's scene shows this city and not the player's own one
        player.otherCity = neighboursCity;
    }

    /// <summary>Runs a city and its interface frame by frame, without drawing the 3D scene.</summary>
    internal sealed class BenchmarkCity(World world, ManualClock clock)
    {
        readonly HeadlessDevice device = new();

        public World World => world;

        public void RunFrame()
        {
            AdvanceClock();
            StepAndDraw();
        }

        void AdvanceClock() => clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));

        void StepAndDraw()
        {
            world.Step();
            device.BeginFrame();
            world.Ui.Renderer.Draw(device);
            world.EndFrame();
        }

        /// <summary>Runs frames without measuring them, for example until a page has come to rest.</summary>
        public void RunFrames(int count = Frames)
        {
            for (; count > 0; count--)
                RunFrame();
        }

        public double GetLongestFrameTime() => Enumerable.Range(0, Frames).Max(_ => MeasureFrameTime());

        /// <summary>Runs at least one frame, and then more until the condition is true. Returns the milliseconds of all frames.</summary>
        public double MeasureUntil(Func<bool> isDone)
        {
            var milliseconds = 0.0;
            do
                milliseconds += MeasureFrameTime();
            while (!isDone());
            return milliseconds;
        }

        public double MeasureFrameTime()
        {
            var start = Stopwatch.GetTimestamp();
            RunFrame();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        public double MeasureFrameAllocation()
        {
            AdvanceClock();
            var before = GC.GetAllocatedBytesForCurrentThread();
            StepAndDraw();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        /// <returns>The milliseconds of computing time until the scene is loaded.</returns>
        public double LoadScene(string scene)
        {
            var start = Stopwatch.GetTimestamp();
            world.Scenes.Load(scene);
            do
                RunFrame();
            while (!IsCityLoaded(scene));
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        /// <summary>Returns whether the scene has its city, and all buildings of the city have their models.</summary>
        bool IsCityLoaded(string scene)
        {
            if (!GameData.City.isCityLoaded || world.Scenes.Find(scene) is null)
                return false;

            var buildings = GameData.City.BuildingsView;
            return buildings.Count > 0 && buildings.TrueForAll(static building => building.IsBuildingLoaded());
        }
    }
}
