using System.Diagnostics;
using Vantor.UI;

namespace Bench;

/// <summary>Measures the menus for building and upgrading, and how fast another player's city loads.</summary>
static class CityMenuFigures
{
    const int Frames = 200;

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    static readonly (string Name, Action Open)[] menus =
    [
        ("the building menu", static () => City.GetLotView(DataContainers.Get<RuntimePlayerCityScriptable>().Data.GetFreeLotView())!.OnTapLot()),
        ("the upgrade menu", static () =>
        {
            var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
            City.SetSelectedBuilding(storage, true);
            DataContainers.Get<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(storage.buildingSaveData);
            EventManager.Instance.DispatchEvent(new TriggerChangePage(CityPages.BuildingUpgrade));
            EventManager.Instance.DispatchEvent(new TriggerOpenPopup(CityPages.Upgrade));
        }),
        ("the list of incomes", static () => CityPages.Open(CityPages.Incomes)),
        ("the list of upgrades", static () => CityPages.Open(CityPages.Upgrades)),
    ];

    public static IEnumerable<Figure> All =>
    [
        .. menus.Select(static menu => new Figure("menus", $"longest frame while {menu.Name} opens for the first time", "ms", 50,
            () => FigureTable.MeasureMedian(3, () => Run(city =>
            {
                menu.Open();
                return city.Longest();
            })))),
        new("menus", "longest frame while a tab of the building menu changes", "ms", 16, static () => Run(static city =>
        {
            menus[0].Open();
            city.Longest();
            var tabs = city.World.Scenes.Find<CityBuildingSelectionView>()!.listTabsComponent.Object.GetAllInBranch<Button>();
            var next = 0;
            return FigureTable.MeasureMedian(5, () =>
            {
                tabs[++next % tabs.Count].Click();
                return city.Longest();
            });
        })),
        .. menus.Select(static menu => new Figure("menus", $"bytes allocated in an idle frame with {menu.Name} open", "B", 0, () => Run(city =>
        {
            menu.Open();
            city.Longest();
            city.Longest();
            // takes the median, because a countdown changes its text once a second
            return FigureTable.MeasureMedian(Frames, city.Allocated);
        }))),
        new("menus", "loading another player's city, without the gate animation", "ms", 500, static () => FigureTable.MeasureMedian(3, MeasureVisit)),
    ];

    /// <summary>Runs a city and its interface frame by frame, without drawing the 3D scene.</summary>
    internal sealed class Town(World world, ManualClock clock)
    {
        readonly HeadlessDevice device = new();

        public World World => world;

        public void Frame()
        {
            Advance();
            Draw();
        }

        void Advance() => clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));

        void Draw()
        {
            world.Step();
            device.BeginFrame();
            world.Ui.Renderer.Draw(device);
            world.EndFrame();
        }

        public double Longest() => Enumerable.Range(0, Frames).Max(_ => Time());

        public double Time()
        {
            var start = Stopwatch.GetTimestamp();
            Frame();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        public double Allocated()
        {
            Advance();
            var before = GC.GetAllocatedBytesForCurrentThread();
            Draw();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        /// <returns>The milliseconds of computing time until the scene is loaded.</returns>
        public double Load(string scene)
        {
            var start = Stopwatch.GetTimestamp();
            world.Scenes.Load(scene);
            do
                Frame();
            while (!City.isCityLoaded || world.Scenes.Find(scene) is null || City.BuildingsView.Count == 0
                || !City.BuildingsView.TrueForAll(static building => building.IsBuildingLoaded()));
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }

    internal static double Run(Func<Town, double> measure)
    {
        var clock = new ManualClock();
        using var world = new World(clock, seed: 1);
        Features.AddAllTo(world);
        StandaloneScenes.RegisterCityScene(world, "growing city", static player =>
        {
            (player.playerStatus.level, player.playerWallet.sc, player.playerWallet.hc) = (20, 90_000, 500);
            SampleCity.AddBuildings(player.playerCity, 30);
        });
        // prevents the newspaper from opening, because it would cover the city
        world.GetSingleton<PopupNews.Opening>().alreadyQueuedOpening = true;
        var city = new Town(world, clock);
        city.Load("growing city");
        HelperCity.GoToCityPage();
        city.Longest();
        return measure(city);
    }

    static double MeasureVisit() => Run(static city =>
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Load();
        var neighbours = new CityVisitFactory(settings);
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        player.cityVisit.playerCity = player.otherCity = GameJson.Read<PlayerCityData>(
            GameJson.Write(neighbours.Create(settings.Bots.Neighbours[^1], new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc)).playerCity))!;
        SampleCity.Link(player.otherCity);
        player.cityVisit.isVisiting = true;
        city.World.Scenes.Unload("growing city").Forget();
        city.Frame();
        return city.Load(GameScenes.City);
    });
}
