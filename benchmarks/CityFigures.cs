using System.Diagnostics;

namespace Bench;

/// <summary>Measures the speed and memory of the player's city when it is completely built.</summary>
static class CityFigures
{
    const int BuildingCount = 150, Frames = 90;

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

    static double MeasureInCity(WindowDevice? device, Func<Action, double, double> measure, FrameParts parts = FrameParts.All)
    {
        using var window = device;
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        var player = GameData.Player;
        AddBuildings(player.playerCity);
        AddDecorations(player);
        AddTrash(player);
        world.Scenes.Register("city", static _ => CityScene.BuildScene());
        var start = Stopwatch.GetTimestamp();
        world.Scenes.Load("city");
        while (!GameData.City.isCityLoaded)
        {
            world.Step();
            world.EndFrame();
        }

        var taken = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (device is null)
            return measure(static () => { }, taken);

        world.Scenes.Find<CityMaintenanceSystem>()!.LoadMaintenances();
        EventManager.Instance.DispatchEvent(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        for (var frame = 0; frame < 240; frame++)
            Frame();
        return measure(Frame, taken);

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

    /// <summary>Adds four statues, an unfinished and a finished monument, skins for everything, and the lantern decoration of the whole city.</summary>
    static void AddDecorations(PlayerData player)
    {
        var city = player.playerCity;
        (string Id, string Lot)[] monuments = [("lost_temple", "73_lot"), ("little_realm", "74_lot")];
        string[] sets = ["garage_band", "nursery_heroes", "analog_age", "summer_break"];
        var collections = GameData.Collections;
        foreach (var (index, (id, lot)) in monuments.Index())
        {
            var save = new CollectionSaveData { collectionId = id, placedItemsSlot = [1, 3, 5], timesCompleted = index };
            RuntimeCollectionScriptableData.AddSettingsTo(save);
            collections.collectionsSaveData.Add(save);
            city.statuesData.Add(
                new() { statueConfigId = id, lotConfigId = lot, cityBuildingStatus = index == 0 ? BuildingStatus.BROKEN : BuildingStatus.NORMAL });
        }
        foreach (var (square, id) in city.buildingsData.Where(static one => one.buildingType == BuildingType.STATUE_SQUARE).Zip(sets))
        {
            square.cityBuildingStatus = BuildingStatus.NORMAL;
            city.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = id, level = 3 });
        }
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetCollectionInfo);
        SampleCity.LinkToSettings(city);
        SampleCity.ApplySkins(player);
        player.playerSkins.ReplaceSkin(SkinType.CITY, RuntimePlayerSkinsScriptable.GetPlacement(SkinType.CITY, SkinSubType.MAIN_CITY, ""), "skin_lantern_town");
    }

    /// <summary>Adds the largest possible amount of trash.</summary>
    static void AddTrash(PlayerData player)
    {
        player.playerStatus.level = 20;
        var tomorrow = DateTime.UtcNow.AddDays(1);
        player.playerCityMaintenance.rentHouse.nextOccurrence = tomorrow;
        player.playerCityMaintenance.statueSquare.nextOccurrence = tomorrow;
        player.playerCityMaintenance.roadTrash = new()
        {
            nextOccurrence = tomorrow,
            activeMaintenance = [.. Enumerable.Range(1, GameData.Get<SettingsCityMaintenanceScriptable>().Data.roadTrash.maxLimit)
                .Select(static spot => new ActiveRoadMaintenance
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
            buildingConfigId = paths[index % paths.Count].Data.id, level = 1, minorLevel = 0, lotConfigId = lots[index % lots.Count].Data.id,
            cityBuildingStatus = index % 5 == 0 ? BuildingStatus.BROKEN : index % 17 == 0 ? BuildingStatus.BUILDING : BuildingStatus.NORMAL,
            collectDataStartTime = DateTime.UtcNow,
        })];
        SampleCity.LinkToSettings(city);
    }

    /// <summary>The parts of a frame that can be measured separately.</summary>
    [Flags]
    enum FrameParts { Step = 1, Town = 2, Interface = 4, All = Step | Town | Interface }
}
