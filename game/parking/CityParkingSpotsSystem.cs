namespace Vantor;

/// <summary>
/// Shows the parking spots and the parked vehicles in the player's own city and in visited cities. In the player's own city, the parking spots only appear once
/// the player has reached a certain level.
/// </summary>
public sealed class CityParkingSpotsSystem : Component
{
    const string FIRST_TIME_PLAYER_CITY_PARKING_SPOT = "first_time_player_city_parking_spot";

    readonly Listeners listeners = new();

    /// <summary>All parking spots in the city, whether the player owns them or not.</summary>
    public List<ParkingSpotView> parkingSpotsPosition = [];

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    static CityParkingSpotsData Settings => DataContainers.Get<SettingsCityParkingSpotsScriptable>().Data;

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    protected override void OnCreated() => listeners.Add<OnStatusUpdated>(_ =>
    {
        // shows the parking spots as soon as the player has reached the required level
        if (City.ParkingSpotView.Count == 0 && parkingSpotsPosition.Count > 0 && CanInstantiate())
            LoadParkingSpots();
    });

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => StartRoutine(LoadOnMainPage());

    IEnumerator LoadOnMainPage()
    {
        parkingSpotsPosition = World.Scenes.FindAll<ParkingSpotView>();
        if (!CanInstantiate())
            yield break;
        yield return new WaitUntil(IsMainPage);
        yield return null;
        LoadParkingSpots();
    }

    public static bool CanInstantiate() => Player.isVisitingCity || Player.playerStatus.level >= Settings.unlockLevel;

    static bool IsMainPage() =>
        DataContainers.Get<RuntimePagesScriptable>().Data.currentPage == (Player.isVisitingCity ? CityPages.VisitedCity : CityPages.Main);

    public void LoadParkingSpots()
    {
        SetParkingSpots();
        CheckHowToPlay();
    }

    void SetParkingSpots()
    {
        foreach (var spot in parkingSpotsPosition)
        {
            if (Settings.GetParkingSpotsData(spot.id) is not { } settings)
            {
                spot.SetParkingSpotActive(false);
                Log.Warning($"Not found config to parking spot id: {spot.id}");
                continue;
            }

            spot.Fill(settings, Player.currentCity.GetParkingSpotSaveData(spot.id, DataContainers.Get<DatabaseItemsScriptable>()));
            if (!City.ParkingSpotView.Contains(spot))
                City.AddParkingSpot(spot);
        }
    }

    static void CheckHowToPlay()
    {
        if (PlayerPrefs.GetInt(FIRST_TIME_PLAYER_CITY_PARKING_SPOT) == 0)
            PlayerPrefs.SetInt(FIRST_TIME_PLAYER_CITY_PARKING_SPOT, 1);
    }
}
