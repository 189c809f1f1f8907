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

    static CityParkingSpotsData Settings => GameData.Get<SettingsCityParkingSpotsScriptable>().Data;

    protected override void OnCreated() => listeners.Add<OnStatusUpdated>(_ => LoadParkingSpotsAfterLevelUp());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => StartRoutine(LoadOnMainPage());

    /// <summary>Finds the parking spots. If the player may see them already, shows them as soon as the city's main page is open.</summary>
    IEnumerator LoadOnMainPage()
    {
        parkingSpotsPosition = World.Scenes.FindAll<ParkingSpotView>();
        if (!CanPlayerSeeSpots)
            yield break;

        yield return new WaitUntil(IsMainPage);
        yield return null; // waits for one more frame
        LoadParkingSpots();
    }

    /// <summary>Shows the parking spots if they are still missing and the player has reached the required level now.</summary>
    void LoadParkingSpotsAfterLevelUp()
    {
        var areShown = GameData.City.ParkingSpotView.Count > 0;
        var hasFoundSpots = parkingSpotsPosition.Count > 0;
        if (!areShown && hasFoundSpots && CanPlayerSeeSpots)
            LoadParkingSpots();
    }

    static bool CanPlayerSeeSpots => CanInstantiate();

    /// <summary>Returns whether the player may see the parking spots: always in a visited city, and from a certain level in the own city.</summary>
    public static bool CanInstantiate() => GameData.Player.isVisitingCity || GameData.PlayerStatus.level >= Settings.unlockLevel;

    static bool IsMainPage()
    {
        var mainPage = GameData.Player.isVisitingCity ? CityPages.VisitedCity : CityPages.Main;
        return GameData.Pages.currentPage == mainPage;
    }

    public void LoadParkingSpots()
    {
        SetParkingSpots();
        CheckHowToPlay();
    }

    /// <summary>Fills each parking spot with its settings and the parked vehicle. Parking spots without settings can't be tapped.</summary>
    void SetParkingSpots()
    {
        foreach (var spot in parkingSpotsPosition)
        {
            var settings = Settings.GetParkingSpotsData(spot.id);
            if (settings is null)
            {
                spot.SetParkingSpotActive(false);
                Log.Warning($"Not found config to parking spot id: {spot.id}");
                continue;
            }

            // null if the player hasn't bought the parking spot
            var saveData = GameData.PlayerCity.GetParkingSpotSaveData(spot.id, GameData.Items);
            spot.Fill(settings, saveData);

            var isAlreadyInCity = GameData.City.ParkingSpotView.Contains(spot);
            if (!isAlreadyInCity)
                GameData.City.AddParkingSpot(spot);
        }
    }

    /// <summary>Stores on the device that the player has seen the parking spots. Nothing reads this value.</summary>
    static void CheckHowToPlay()
    {
        if (PlayerPrefs.GetInt(FIRST_TIME_PLAYER_CITY_PARKING_SPOT) == 0)
            PlayerPrefs.SetInt(FIRST_TIME_PLAYER_CITY_PARKING_SPOT, 1);
    }
}
