namespace Tests.Game.City;

/// <summary>A player in his own city, with a server that really answers, and his finger.</summary>
public abstract class CityGameTest(SampleProgress progress = SampleProgress.New) : GameTest(isServerSteppedToo: true, progress)
{
    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    protected static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    protected static bool IsCityFree => City.isCityLoaded && Pages.currentPage == CityPages.Main && !Pages.HasPopupOpen && CitySelectSystem.AcceptsTaps;

    protected void Begin()
    {
        World.Slot<AddressOpener>().Launch = static _ => true;
        // who rises by leaps here has been told about upkeep
        PlayerPrefs.SetInt("first_time_player_city_maintenance", 1);
        Start();
        RunUntilCityIsFree();
    }

    protected void RunUntilCityIsFree()
    {
        RunUntilCity();
        RunUntil(static () => IsCityFree);
    }

    /// <summary>Taps a building where it is seen; the camera goes there first.</summary>
    protected void Tap(BuildingView building)
    {
        HelperCore.GoToTarget(building.Object);
        Step(120);
        World.Tap(World.Cameras.ToScreen(building.modelComponent!.mainCollider!.Bounds.Centre));
        Step(2);
    }

    protected void Press(Component button)
    {
        World.Tap(new Vector3(button.Rect.World.Centre, 0));
        Step(2);
    }

    protected void GoBack()
    {
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
            World.Input.Add(new InputEvent(kind, default, Key: Key.Escape));
        Rest(150);
    }

    /// <summary>Leaves the server time to answer.</summary>
    protected void Rest(int steps) => RunUntil(() => steps-- <= 0);

    protected void WaitFor(string page)
    {
        RunUntil(() => Pages.currentPage == page && !Pages.HasPopupOpen);
        Step(60);
    }
}
