namespace Vantor;

/// <summary>Builds the scene of the city: the land with all lots, and the systems that show the player's data on it.</summary>
public static class CityScene
{
    /// <summary>Distance in grid cells from the start of one city block to the start of the next one.</summary>
    const int BlockDistance = 11;

    /// <summary>Width of a lot in grid cells.</summary>
    const int LotWidth = 4;

    /// <summary>Height of a lot's surface above the streets, in metres.</summary>
    const float LotHeight = 0.26f;

    /// <summary>Builds the city: the land with its lots, the parent of the buildings, the systems with the rules of the city, and the camera.</summary>
    public static void BuildScene()
    {
        ResetSceneData();
        BuildingModelFactory.RegisterModels(World.Current.Assets);
        CityPropBuilder.RegisterPropModels(World.Current.Assets);

        var signs = FloatingSignCanvas.CreateCanvas();
        var city = new SceneObject("city");
        city.Add<CityBuildingRootTag>();
        var land = new SceneObject("land", city);
        var lots = BuildLand(land);
        // CityLoadSystem adds the player's buildings to this object later
        var buildings = new SceneObject("buildings", city);

        var systems = new SceneObject("systems", city);
        AddSystems(systems, land, lots, buildings);
        BuildSounds(systems);
        systems.Add<DynamicResolution>();
        AddCamera(systems, visibleObjects: [land, buildings, signs.Object]);
    }

    /// <summary>Resets the data about the scene. Runs before the scene is built, because its objects register themselves in this data.</summary>
    static void ResetSceneData()
    {
        GameData.Get<RuntimeCityReferencesScriptable>().ResetScriptable();
        GameData.Get<RuntimeCityBuildingDoingFeedbackScriptable>().ResetScriptable();
        GameData.Get<RuntimeUpgradingBuildingScriptable>().ResetScriptable();
    }

    /// <summary>Builds everything except the player's buildings, and returns the lots on which they stand.</summary>
    static LotView[] BuildLand(SceneObject land)
    {
        CityModelBuilder.BuildPlayerCity(land);
        var lotParent = new SceneObject("lots", land);
        var lotSettings = GameData.Get<DatabaseLotsScriptable>().RecordContainers;
        LotView[] lots = [.. lotSettings.Select(lot => LotView.Build(lotParent, lot, GetLotPosition(lot.Data.startCell)))];

        BuildParking(new SceneObject("parking", land));
        var plazaPosition = CityModelBuilder.GetBlockCentre(2, 2);
        CityPropBuilder.BuildProps(land, plazaPosition);

        // the birds are silent while the player looks at the map, because the land is switched off then
        land.Add<BirdsongPlayer>();
        return lots;
    }

    static void AddSystems(SceneObject parent, SceneObject land, LotView[] lots, SceneObject buildings)
    {
        parent.Add<CityLoadSystem>(load =>
        {
            load.contentBuildings = buildings;
            load.lotsView = lots;
        });
        parent.Add<CitySkinSystem>(skins =>
        {
            skins.defaultCity = land;
            skins.buildings = buildings;
            skins.cityCamera = BuildOverview(land);
        });

        // the other systems have been registered by the features
        World.Current.GetSingleton<CitySystemRegistry>().CreateAllSystems(parent);
    }

    /// <summary>Adds the camera of the city.</summary>
    /// <param name="visibleObjects">Objects that are switched off while the camera shows another place.</param>
    static void AddCamera(SceneObject systems, SceneObject[] visibleObjects)
    {
        // at its start position, the camera shows the city's most important buildings, where no buttons cover them
        var startPosition = new Vector3(7, 0, -5);
        var cameraControl = CityModelBuilder.CreateCamera(startPosition);
        cameraControl.Object.Add<CityBuildingRootTag>();

        var cityView = CreateCityView(cameraControl, visibleObjects);
        systems.Add<CameraManager>(manager =>
        {
            manager.cameraDictionary[MyCameraType.CITY] = cityView;
            manager.defaultCamera = MyCameraType.CITY;
        });
    }

    /// <summary>Creates the view of the city. The game can replace it by the view of another place.</summary>
    static CameraEvent CreateCityView(CityCameraController cameraControl, SceneObject[] visibleObjects)
    {
        var shiftableCamera = cameraControl.cameraZoomControl;
        var cityView = new CameraEvent { offsetExtension = shiftableCamera };

        // called with true when the game shows the city, and with false when it shows another place
        var onSwitch = cityView.OnActiveCameraEvent;
        foreach (var visibleObject in visibleObjects)
            onSwitch.Add(visibleObject.SetActive);
        onSwitch.Add(cameraControl.Object.SetActive);

        // shows the new place at once, without moving the camera there
        onSwitch.Add(static _ => World.Current.Cameras.EndBlend());
        return cityView;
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
        var music = CreateCitySound(AudioList.MAIN_BGM, AudioType.BGM);
        var ambience = CreateCitySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        var sounds = systems.Add<PageAudioController>(sounds =>
        {
            sounds.pageAudioDataList = [music, ambience];
            // starts the sounds at once if this page is already open, because no event would start them then
            sounds.onAwakeAudio = true;
            sounds.pageName = CityPages.Main;
        });
        systems.Destroyed += () => sounds.StopAudioEvent(ambience);
    }

    /// <summary>Creates a sound that is played on the main pages of the player's own city and of visited ones.</summary>
    static PageAudioData CreateCitySound(AudioList clip, AudioType type) =>
        new() { pages = [CityPages.Main, CityPages.VisitedCity], audioData = new() { audioClip = clip, audioType = type } };

    /// <summary>Builds the parking spots: cars at the southern edge of the city, boats at the pier and aircraft on the meadow in the north.</summary>
    static void BuildParking(SceneObject parent)
    {
        var carPark = new SceneObject("car park", parent) { LocalPosition = new(-23, 0, 86) };
        carPark.Add<ModelView>(static view => view.ModelName = "car_park");

        // the spots for the same type of vehicle lie side by side, so they are counted by type
        var spotCounts = new int[(int)FrameType.LENGTH];
        foreach (var spot in GameData.Get<SettingsCityParkingSpotsScriptable>().Data.parkingSpotsData)
        {
            var isKnownType = spot.type is >= 0 and < FrameType.LENGTH;
            if (!isKnownType)
                continue;

            var (position, angle) = GetParkingPlace(spot.type, previousSpots: spotCounts[(int)spot.type]);
            ParkingSpotView.Build(parent, spot.id, spot.type, position, angle);
            spotCounts[(int)spot.type]++;
        }
    }

    /// <summary>Returns where the next parking spot for a type of vehicle lies, and the angle of a vehicle on it in degrees.</summary>
    /// <param name="previousSpots">Number of spots for the same type of vehicle that are already built.</param>
    static (Vector3 Position, float Angle) GetParkingPlace(FrameType type, int previousSpots) => type switch
    {
        FrameType.WATERCRAFT => (new(121, 0, 43 + previousSpots * 7), 90),
        FrameType.AIRCRAFT => (new(24 + previousSpots * 11, 0, -91), 0),
        _ => (new(-34 + previousSpots * 4.4f, 0, 91.2f), 180),
    };

    /// <summary>Returns the centre of the lot that begins at a grid cell.</summary>
    public static Vector3 GetLotPosition(GridCell cell)
    {
        var block = CityModelBuilder.GetBlockCentre(cell.x / BlockDistance, cell.y / BlockDistance);
        var offset = GetLotOffsetInBlock(cell) * LotView.LotSpacing;
        return block + new Vector3(offset.X, LotHeight, offset.Y);
    }

    /// <summary>Returns the position of a lot in its block: -0.5 or 0.5 lots from the centre in each direction.</summary>
    public static Vector2 GetLotOffsetInBlock(GridCell cell)
    {
        // 0 or 1, because a block has two lots in each direction
        var column = cell.x % BlockDistance / LotWidth;
        var row = cell.y % BlockDistance / LotWidth;
        return new Vector2(column, row) - new Vector2(0.5f);
    }
}
