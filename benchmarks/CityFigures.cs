using System.Diagnostics;

namespace Bench;

/// <summary>Measures the speed and memory of the player's city when it is completely built.</summary>
static class CityFigures
{
    const int BuildingCount = 150, Frames = 90, SettlingFrames = 240;

    /// <summary>The number of steps after which the player's truck has left the city again.</summary>
    const int StepsUntilTruckIsGone = 80 * 60;

    public static IEnumerable<Figure> All =>
    [
        new("city", $"loading a city of {BuildingCount} buildings", "ms", 1500, MeasureLoading),
        new("city", $"city of {BuildingCount} buildings: bytes allocated in an idle frame", "B", 0,
            static () => MeasureInCity(static runFrame => FigureRunner.MeasureAllocation(Frames, frames =>
            {
                for (; frames > 0; frames--)
                    runFrame();
            }), stepsBefore: StepsUntilTruckIsGone)),
        new("city", $"city of {BuildingCount} buildings: frame time at low quality", "ms", 33.3,
            static () => MeasureInCity(static runFrame => BenchmarkGame.MeasureFrameTime(Frames, runFrame))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("city", $"city of {BuildingCount} buildings: processor time of a frame, all cores", "ms", 133, static () => MeasureProcessorTime(DrawnParts.All)),
        new("city", "  without drawing", "ms", 8, static () => MeasureProcessorTime(DrawnParts.None)),
        new("city", "  without drawing the city", "ms", 25, static () => MeasureProcessorTime(DrawnParts.Interface)),
        new("city", "  without drawing the interface", "ms", 120, static () => MeasureProcessorTime(DrawnParts.City)),
    ];

    static double MeasureLoading()
    {
        using var world = new World(seed: 1);
        return LoadCity(world);
    }

    static double MeasureProcessorTime(DrawnParts drawnParts) =>
        MeasureInCity(static runFrame => FigureRunner.MeasureProcessorTime(Frames, runFrame), drawnParts);

    /// <summary>Measures in a window that shows the city, after the camera has stopped.</summary>
    /// <param name="measure">Receives an action that runs a frame.</param>
    /// <param name="drawnParts">The parts of the picture that the action draws.</param>
    /// <param name="stepsBefore">The number of steps that the city runs before. Only a few of them are drawn.</param>
    static double MeasureInCity(Func<Action, double> measure, DrawnParts drawnParts = DrawnParts.All, int stepsBefore = 0)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        LoadCity(world);
        ShowTrashAndTruck(world);
        for (var step = 0; step < stepsBefore; step++)
        {
            // sends each mesh that passes by to the graphics card, so that this doesn't happen while measuring
            const int stepsBetweenPictures = 20;
            if (step % stepsBetweenPictures == 0)
                RunFrame();
            else
                RunStep();
        }

        for (var frame = 0; frame < SettlingFrames; frame++)
            RunFrame();
        return measure(RunFrame);

        void RunStep()
        {
            world.Step();
            world.EndFrame();
        }

        void RunFrame()
        {
            world.Step();
            device.BeginFrame();
            if (drawnParts.HasFlag(DrawnParts.City))
                world.Cameras.Draw(device);
            if (drawnParts.HasFlag(DrawnParts.Interface))
                world.Ui.Renderer.Draw(device);
            device.EndFrame();
            world.EndFrame();
        }
    }

    /// <summary>Shows the trash on the roads, and lets the player's truck drive home from an auction.</summary>
    static void ShowTrashAndTruck(World world)
    {
        world.Scenes.Find<CityMaintenanceSystem>()!.LoadMaintenances();
        EventManager.Instance.DispatchEvent(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
    }

    /// <summary>Loads the city of a player who has built everything. Returns the milliseconds that the loading took.</summary>
    static double LoadCity(World world)
    {
        FeatureLoader.AddAllFeatures(world);
        AddBuildings(GameData.Player.playerCity);
        AddDecorations(GameData.Player);
        AddTrash(GameData.Player);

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

        // monuments wait for the player's collections, which no server sends here
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetCollectionInfo);

        SampleCity.LinkToSettings(player.playerCity);
        SampleCity.ApplySkins(player);
        var wholeCity = RuntimePlayerSkinsScriptable.GetPlacement(SkinType.CITY, SkinSubType.MAIN_CITY, info: "");
        player.playerSkins.ReplaceSkin(SkinType.CITY, wholeCity, "skin_lantern_town");
    }

    /// <summary>Adds a monument, and the collection that belongs to it. Some of the collection's slots are filled.</summary>
    static void AddMonument(PlayerCityData city, string id, string lotId, bool isFinished)
    {
        int[] filledSlots = [1, 3, 5];
        var collection = new CollectionSaveData { collectionId = id, placedItemsSlot = filledSlots, timesCompleted = isFinished ? 1 : 0 };
        RuntimeCollectionScriptableData.LinkToSettings(collection);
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
        // trash appears only from a certain level on
        player.playerStatus.level = 20;

        // no further trash appears during the measurement
        var tomorrow = DateTime.UtcNow.AddDays(1);
        player.playerCityMaintenance.rentHouse.nextOccurrence = tomorrow;
        player.playerCityMaintenance.statueSquare.nextOccurrence = tomorrow;

        var trashCount = GameData.Get<SettingsCityMaintenanceScriptable>().Data.roadTrash.maxLimit;
        player.playerCityMaintenance.roadTrash = new()
        {
            nextOccurrence = tomorrow,
            activeMaintenance = [.. Enumerable.Range(0, trashCount).Select(static index => new ActiveRoadMaintenance
            {
                id = $"{index + 1}",
                trashType = (RoadTrashMaintenanceType)index,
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

    /// <summary>The parts of the picture whose drawing can be measured separately.</summary>
    [Flags]
    enum DrawnParts { None = 0, City = 1, Interface = 2, All = City | Interface }
}
