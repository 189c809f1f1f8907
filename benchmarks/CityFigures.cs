using System.Diagnostics;

namespace Bench;

/// <summary>Measures the speed and memory of the player's city when it is completely built.</summary>
static class CityFigures
{
    const int BuildingCount = 150, Frames = 90, SettlingFrames = 240;

    public static IEnumerable<Figure> All =>
    [
        new("city", $"loading a city of {BuildingCount} buildings", "ms", 1500, static () => MeasureInCity(null, static (_, taken) => taken)),
        new("city", $"city of {BuildingCount} buildings: bytes allocated in an idle frame", "B", 0,
            static () => MeasureInCity(FigureRunner.OpenWindow(), static (frame, _) => FigureRunner.MeasureAllocation(Frames, frames =>
            {
                for (; frames > 0; frames--)
                    frame();
            }))),
        new("city", $"city of {BuildingCount} buildings: frame time at low quality", "ms", 33.3,
            static () => MeasureInCity(FigureRunner.OpenWindow(), static (frame, _) => FigureRunner.MeasureMedian(Frames, () =>
            {
                var start = Stopwatch.GetTimestamp();
                frame();
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("city", $"city of {BuildingCount} buildings: processor time of a frame, all cores", "ms", 133,
            static () => MeasureInCity(FigureRunner.OpenWindow(), static (frame, _) => FigureRunner.MeasureProcessorTime(Frames, frame))),
        new("city", "  without drawing", "ms", 8,
            static () => MeasureInCity(FigureRunner.OpenWindow(), static (frame, _) => FigureRunner.MeasureProcessorTime(Frames, frame), FrameParts.Step)),
        new("city", "  without drawing the city", "ms", 25, static () => MeasureInCity(FigureRunner.OpenWindow(),
            static (frame, _) => FigureRunner.MeasureProcessorTime(Frames, frame), FrameParts.Step | FrameParts.Interface)),
        new("city", "  without drawing the interface", "ms", 120, static () => MeasureInCity(FigureRunner.OpenWindow(),
            static (frame, _) => FigureRunner.MeasureProcessorTime(Frames, frame), FrameParts.Step | FrameParts.Town)),
    ];

    /// <param name="device">The window in which the city is drawn. If this is null, only the loading time is measured.</param>
    /// <param name="measure">Receives an action that runs a frame, and the milliseconds that it took to load the city.</param>
    /// <param name="parts">The parts that the action runs.</param>
    static double MeasureInCity(WindowDevice? device, Func<Action, double, double> measure, FrameParts parts = FrameParts.All)
    {
        using var window = device;
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        PreparePlayer(GameData.Player);
        var loadingTime = MeasureLoading(world);
        if (device is null)
            return measure(static () => { }, loadingTime);

        world.Scenes.Find<CityMaintenanceSystem>()!.LoadMaintenances();
        EventManager.Instance.DispatchEvent(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        for (var frame = 0; frame < SettlingFrames; frame++)
            Frame();
        return measure(Frame, loadingTime);

        void Frame()
        {
            world.Step();
            device.BeginFrame();
            if (parts.HasFlag(FrameParts.Town))
                world.Cameras.Draw(device);
            if (parts.HasFlag(FrameParts.Interface))
                world.Ui.Renderer.Draw(device);
            device.EndFrame();
            world.EndFrame();
        }
    }

    static void PreparePlayer(PlayerData player)
    {
        AddBuildings(player.playerCity);
        AddDecorations(player);
        AddTrash(player);
    }

    /// <summary>Loads the city, and returns how many milliseconds this took.</summary>
    static double MeasureLoading(World world)
    {
        world.Scenes.Register("city", static _ => CityScene.BuildScene());
        var start = Stopwatch.GetTimestamp();
        world.Scenes.Load("city");
        while (!GameData.City.isCityLoaded)
        {
            world.Step();
            world.EndFrame();
        }

        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Adds four statues, an unfinished and a finished monument, skins for everything, and the lantern decoration of the whole city.</summary>
    static void AddDecorations(PlayerData player)
    {
        AddMonument(player.playerCity, "lost_temple", "73_lot", isFinished: false);
        AddMonument(player.playerCity, "little_realm", "74_lot", isFinished: true);
        AddStatues(player.playerCity);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetCollectionInfo);

        SampleCity.LinkToSettings(player.playerCity);
        SampleCity.ApplySkins(player);
        var wholeCity = RuntimePlayerSkinsScriptable.GetPlacement(SkinType.CITY, SkinSubType.MAIN_CITY, "");
        player.playerSkins.ReplaceSkin(SkinType.CITY, wholeCity, "skin_lantern_town");
    }

    /// <summary>Adds a monument, and the collection of items that belongs to it.</summary>
    static void AddMonument(PlayerCityData city, string id, string lotId, bool isFinished)
    {
        var collection = new CollectionSaveData { collectionId = id, placedItemsSlot = [1, 3, 5], timesCompleted = isFinished ? 1 : 0 };
        RuntimeCollectionScriptableData.AddSettingsTo(collection);
        GameData.Collections.collectionsSaveData.Add(collection);

        var status = isFinished ? BuildingStatus.NORMAL : BuildingStatus.BROKEN;
        city.statuesData.Add(new() { statueConfigId = id, lotConfigId = lotId, cityBuildingStatus = status });
    }

    /// <summary>Puts a statue of the highest level on each of the first four statue squares.</summary>
    static void AddStatues(PlayerCityData city)
    {
        string[] statueIds = ["garage_band", "nursery_heroes", "analog_age", "summer_break"];
        var squares = city.buildingsData.Where(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        foreach (var (square, statueId) in squares.Zip(statueIds))
        {
            square.cityBuildingStatus = BuildingStatus.NORMAL;
            city.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = statueId, level = 3 });
        }
    }

    /// <summary>Adds the largest possible amount of trash.</summary>
    static void AddTrash(PlayerData player)
    {
        player.playerStatus.level = 20;

        // no further trash appears during the measurement
        var tomorrow = DateTime.UtcNow.AddDays(1);
        player.playerCityMaintenance.rentHouse.nextOccurrence = tomorrow;
        player.playerCityMaintenance.statueSquare.nextOccurrence = tomorrow;

        var trashCount = GameData.Get<SettingsCityMaintenanceScriptable>().Data.roadTrash.maxLimit;
        player.playerCityMaintenance.roadTrash = new()
        {
            nextOccurrence = tomorrow,
            activeMaintenance = [.. Enumerable.Range(1, trashCount).Select(static spot => new ActiveRoadMaintenance
            {
                id = $"{spot}",
                trashType = (RoadTrashMaintenanceType)(spot - 1),
                costReward = "road_small",
            })],
        };
    }

    /// <summary>Adds buildings of every type in every state. There are more buildings than lots.</summary>
    static void AddBuildings(PlayerCityData city)
    {
        GameTimeController.SetServerCurrentTime(DateTime.UtcNow);
        var lots = GameData.Get<DatabaseLotsScriptable>().RecordContainers;
        var paths = GameData.Get<DatabaseBuildingsScriptable>().RecordContainers;
        city.lotsData = [.. lots.Select(static lot => new LotSaveData { lotConfigId = lot.Data.id })];
        city.buildingsData = [.. Enumerable.Range(0, BuildingCount).Select(index => new BuildingSaveData
        {
            buildingConfigId = paths[index % paths.Count].Data.id,
            level = 1,
            minorLevel = 0,
            lotConfigId = lots[index % lots.Count].Data.id,
            cityBuildingStatus = GetStatus(index),
            collectDataStartTime = DateTime.UtcNow,
        })];
        SampleCity.LinkToSettings(city);
    }

    /// <summary>Returns the status of a building, so that a few buildings are broken or under construction.</summary>
    static BuildingStatus GetStatus(int index)
    {
        if (index % 5 == 0)
            return BuildingStatus.BROKEN;
        return index % 17 == 0 ? BuildingStatus.BUILDING : BuildingStatus.NORMAL;
    }

    /// <summary>The parts of a frame that can be measured separately.</summary>
    [Flags]
    enum FrameParts { Step = 1, Town = 2, Interface = 4, All = Step | Town | Interface }
}
