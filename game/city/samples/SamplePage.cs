namespace Vantor;

/// <summary>Opens one page over the sample city, to look at it on its own: <c>./play --page NAME</c>.</summary>
public sealed class SamplePage : Component
{
    Action open = null!;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    /// <param name="prepare">Changes the player before his city is built.</param>
    /// <param name="open">Runs as soon as the city stands.</param>
    public static void Register(World world, string name, Action<PlayerData> prepare, Action open) => world.Scenes.Register(name, _ =>
    {
        SampleCity.UseWithoutPlayer();
        prepare(Containers.Get<RuntimePlayerDataScriptable>().Data);
        CityScene.Build();
        LastingSystems.BuildAll(new SceneObject("lasting systems"));
        new SceneObject("sample page").Add<SamplePage>(sample => sample.open = open);
    });

    /// <summary>A page about the city's first building.</summary>
    /// <param name="prepare">Makes the building what the page is about.</param>
    public static void Register(World world, string name, string path, BuildingStatus status, Action open, Action<PlayerData, BuildingSaveData>? prepare = null)
    {
        BuildingSaveData building = null!;
        Register(world, name, player =>
        {
            building = player.playerCity.buildingsData[0];
            building.buildingConfigId = path;
            building.cityBuildingStatus = status;
            building.collectDataStartTime = GameTimeController.GetServerCurrentTime();
            prepare?.Invoke(player, building);
            SampleCity.Link(player.playerCity);
        }, () =>
        {
            City.SetSelectedBuilding(City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId), true);
            Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(building);
            open();
        });
    }

    protected override void OnStarted() => StartRoutine(OpenWhenLoaded());

    IEnumerator OpenWhenLoaded()
    {
        yield return new WaitUntil(static () => City.isCityLoaded);
        open();
    }
}
