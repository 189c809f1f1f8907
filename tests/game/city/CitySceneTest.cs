namespace Tests.Game.City;

/// <summary>Base class for tests of the 3D city alone. The city is built from a player's data, without a server, and tapped with simulated touches.</summary>
public abstract class CitySceneTest : Engine.WorldTest
{
    protected static PlayerData Player => GameData.Player;

    protected static CityReferencesData City => GameData.City;

    /// <summary>The time in the game when <see cref="LoadCity"/> shows the city: noon on 1 May 2030.</summary>
    protected static DateTime LoadTime => new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>Creates the record of a building, such as "pawnshop_path".</summary>
    protected static BuildingSaveData CreateBuilding(string buildingConfigId, BuildingStatus status, string lotId, int level = 1) =>
        new() { buildingConfigId = buildingConfigId, level = level, minorLevel = 0, cityBuildingStatus = status, lotConfigId = lotId };

    protected static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>Returns a list to which all events of this type are added from now on.</summary>
    protected static List<T> RecordEvents<T>() where T : GameEvent
    {
        var events = new List<T>();
        EventManager.Instance.AddListener<T>(events.Add);
        return events;
    }

    /// <summary>Adds a page without any content, in the place of the real one.</summary>
    protected void AddEmptyPage(string name, bool isPopup = false) =>
        ScenePages.AddPage(World, new(name, canvas => new SceneObject(name, canvas).Add<UIPage>()) { IsPopup = isPopup });

    /// <summary>Shows a city with these buildings, at the time <see cref="LoadTime"/>. The player owns the lots on which they stand.</summary>
    protected void LoadCity(params List<BuildingSaveData> buildings)
    {
        GameTimeController.SetServerCurrentTime(LoadTime);
        var city = Player.playerCity;
        city.buildingsData = buildings;
        city.lotsData.AddRange(buildings.Select(static building => new LotSaveData { lotConfigId = building.lotConfigId! }));

        // a lot without settings must not prevent the city from loading
        city.lotsData.Add(new() { lotConfigId = "no_such_lot" });

        // this feature adds the city's statues and skins
        new DecorationFeature().AddTo(World);

        // gives each record the settings of its building or lot
        SampleCity.LinkToSettings(city);

        // the city must have loaded within a second
        World.Scenes.Register("city", static _ => CityScene.BuildScene());
        World.Scenes.Load("city");
        for (var step = 0; step < GameTime.StepsPerSecond && !City.isCityLoaded; step++)
            StepWorld();
        Assert.True(City.isCityLoaded);
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
    }

    /// <summary>Taps an object, if possible at a point that no other object covers.</summary>
    protected void Tap(SceneObject target)
    {
        var collider = target.GetInBranch<BoxCollider>()!;
        var centre = World.Cameras.WorldToScreen(collider.WorldBounds.Centre);
        World.Tap(FindUncoveredPixel(collider) ?? centre);
    }

    /// <summary>Returns a pixel where an object is the nearest one. Tries five points from its centre down to its bottom; null if all are covered.</summary>
    Vector3? FindUncoveredPixel(BoxCollider collider)
    {
        var bounds = collider.WorldBounds;
        for (var step = 0; step < 5; step++)
        {
            var height = float.Lerp(bounds.Centre.Y, bounds.Min.Y, step / 4f);
            var pixel = World.Cameras.WorldToScreen(bounds.Centre with { Y = height });
            var isInFrontOfCamera = pixel.Z > 0;
            if (isInFrontOfCamera && FindNearestColliderAt(pixel) == collider)
                return pixel;
        }

        return null;
    }

    BoxCollider? FindNearestColliderAt(Vector3 pixel)
    {
        var ray = World.Cameras.GetRay(new(pixel.X, pixel.Y));
        return World.Colliders.CastRayAtModels(ray)?.Collider;
    }
}

static class WorldTapExtensions
{
    /// <summary>Adds a short tap at a pixel of the screen. The game handles it in its next step.</summary>
    public static void TapAt(this World world, Vector2 pixel)
    {
        foreach (var kind in (InputKind[])[InputKind.PointerDown, InputKind.PointerUp])
            world.Input.AddEvent(new InputEvent(kind, pixel));
    }

    /// <summary>Does the same as <see cref="TapAt"/>, for a pixel that also has a depth. The depth is ignored.</summary>
    public static void Tap(this World world, Vector3 pixel) => world.TapAt(new(pixel.X, pixel.Y));
}
