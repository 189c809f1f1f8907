namespace Vantor;

/// <summary>Builds the scene of the city: the land with all lots, and the systems that show the player's data on it.</summary>
public static class CityScene
{
    /// <summary>Distance in grid cells from the start of one city block to the start of the next one.</summary>
    const int BlockDistance = 11;

    /// <summary>Width of a lot in grid cells.</summary>
    const int LotWidth = 4;

    public static void BuildScene()
    {
        // resets these containers first, because the objects that are created below register themselves in them
        GameData.Get<RuntimeCityReferencesScriptable>().ResetScriptable();
        GameData.Get<RuntimeCityBuildingDoingFeedbackScriptable>().ResetScriptable();
        GameData.Get<RuntimeUpgradingBuildingScriptable>().ResetScriptable();
        BuildingModelFactory.RegisterModels(World.Current.Assets);
        CityPropBuilder.RegisterPropModels(World.Current.Assets);
        var signs = FloatingSignCanvas.CreateCanvas();
        var city = new SceneObject("city");
        city.Add<CityBuildingRootTag>();
        var land = new SceneObject("land", city);
        CityModelBuilder.BuildPlayerCity(land);
        var lotParent = new SceneObject("lots", land);
        var lots = GameData.Get<DatabaseLotsScriptable>().RecordContainers
            .Select(lot => LotView.Build(lotParent, lot, GetLotPosition(lot.Data.startCell))).ToArray();
        BuildParking(new SceneObject("parking", land));
        CityPropBuilder.BuildProps(land, CityModelBuilder.GetBlockCentre(2, 2));
        var buildings = new SceneObject("buildings", city);
        var systems = new SceneObject("systems", city);
        systems.Add<CityLoadSystem>(load =>
        {
            load.contentBuildings = buildings;
            load.lotsView = lots;
        });
        systems.Add<CitySkinSystem>(skins =>
        {
            skins.defaultCity = land;
            skins.buildings = buildings;
            skins.cityCamera = BuildOverview(land);
        });
        World.Current.GetSingleton<CitySystemRegistry>().CreateAllSystems(systems);
        BuildSounds(systems);
        systems.Add<DynamicResolution>();

        // at its start position, the camera shows the city's most important buildings, where no buttons cover them
        var camera = CityModelBuilder.CreateCamera(new(7, 0, -5));
        camera.Object.Add<CityBuildingRootTag>();
        systems.Add<CameraManager>(manager =>
        {
            var view = new CameraEvent { offsetExtension = camera.cameraZoomControl };
            // switches off the city's objects while the camera shows another place
            foreach (var part in (ReadOnlySpan<SceneObject>)[land, buildings, signs.Object, camera.Object])
                view.OnActiveCameraEvent.Add(part.SetActive);
            view.OnActiveCameraEvent.Add(static _ => World.Current.Cameras.EndBlend());
            manager.cameraDictionary[MyCameraType.CITY] = view;
            manager.defaultCamera = MyCameraType.CITY;
        });
    }

    /// <summary>Builds a camera that shows the whole city.</summary>
    static VirtualCamera BuildOverview(SceneObject parent)
    {
        var position = new Vector3(-62, 92, 128);
        var direction = new Vector3(0.42f, -0.62f, -0.8f);
        var overview = new SceneObject("overview", parent) { LocalPosition = position, LocalRotation = Maths.DirectionToRotation(direction) };
        overview.SetActive(false);
        return overview.Add<VirtualCamera>(static camera => camera.Priority = 10);
    }

    /// <summary>Adds the city's music and ambient sound. The ambient sound stops when the scene is unloaded.</summary>
    static void BuildSounds(SceneObject systems)
    {
        var music = Sound(AudioList.MAIN_BGM, AudioType.BGM);
        var ambience = Sound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        var sounds = systems.Add<PageAudioController>(sounds =>
        {
            sounds.pageAudioDataList = [music, ambience];
            // starts the sounds immediately: if the player returns from a building, the city's page may already be open, and no event would start them
            sounds.onAwakeAudio = true;
            sounds.pageName = CityPages.Main;
        });
        systems.Destroyed += () => sounds.StopAudioEvent(ambience);
        systems.Add<BirdsongPlayer>();

        static PageAudioData Sound(AudioList clip, AudioType type) =>
            new() { pages = [CityPages.Main, CityPages.VisitedCity], audioData = new() { audioClip = clip, audioType = type } };
    }

    /// <summary>Builds the parking spots: cars at the southern edge of the city, boats at the pier and aircraft on the meadow in the north.</summary>
    static void BuildParking(SceneObject parent)
    {
        new SceneObject("car park", parent) { LocalPosition = new(-23, 0, 86) }.Add<ModelView>(static view =>
        {
            view.ModelName = "car_park";
        });
        var count = new int[(int)FrameType.LENGTH];
        foreach (var spot in GameData.Get<SettingsCityParkingSpotsScriptable>().Data.parkingSpotsData
            .Where(static spot => spot.type is >= 0 and < FrameType.LENGTH))
        {
            var index = count[(int)spot.type]++;
            var (position, angle) = spot.type switch
            {
                FrameType.WATERCRAFT => (new Vector3(121, 0, 43 + index * 7), 90f),
                FrameType.AIRCRAFT => (new Vector3(24 + index * 11, 0, -91), 0f),
                _ => (new Vector3(-34 + index * 4.4f, 0, 91.2f), 180f),
            };
            ParkingSpotView.Build(parent, spot.id, spot.type, position, angle);
        }
    }

    /// <summary>Returns the centre of the lot that begins at a grid cell.</summary>
    public static Vector3 GetLotPosition(GridCell cell)
    {
        var block = CityModelBuilder.GetBlockCentre(cell.x / BlockDistance, cell.y / BlockDistance);
        var offset = GetLotOffsetInBlock(cell) * LotView.LotSpacing;
        return block + new Vector3(offset.X, 0.26f, offset.Y);
    }

    /// <summary>Returns the position of a lot in its block: -0.5 or 0.5 lots from the centre in each direction.</summary>
    public static Vector2 GetLotOffsetInBlock(GridCell cell) =>
        new Vector2(cell.x % BlockDistance / LotWidth, cell.y % BlockDistance / LotWidth) - new Vector2(0.5f);
}
