namespace Vantor.Helper;

public static partial class HelperCity
{
    /// <summary>Seconds for which the city ignores taps after opening a page that has nothing to load.</summary>
    const float EmptyPageSeconds = 0.4f;

    /// <summary>Returns whether buildings of this type have a page inside.</summary>
    public static bool IsBuildingEnterable(BuildingType buildingType) =>
        buildingType is not (BuildingType.DECORATION or BuildingType.PLAYER_HOUSE or BuildingType.RENT_HOUSE);

    /// <summary>
    /// Returns the name of the page that opens when the player enters the building. If the settings of the building are incomplete, returns the name that
    /// belongs to its type.
    /// </summary>
    public static string GetPageBuilding(SettingsBuildingScriptable building, DatabaseBuildingsScriptable database)
    {
        try
        {
            // this search fails if the settings are incomplete
            var buildingName = database.GetSuffixBuildingPath(building.Data);
            return $"IN_{buildingName.ToUpperInvariant()}";
        }
        catch (Exception failure)
        {
            VtrLogger.LogException(failure);
            return $"IN_{building.Data.buildingType.ToString().ToUpperInvariant()}";
        }
    }

    /// <summary>Lets the player enter the selected building. The city ignores taps until the building's page is visible.</summary>
    /// <param name="cameraTime">How many seconds the camera moves to the building before its page opens. Most pages wait for the camera themselves.</param>
    public static void EnterBuilding(CityReferencesData city, RuntimeCityDoingFeedbackData doingFeedback, float cameraTime = 0)
    {
        // houses and decorations, for example, have no page inside
        var building = city.SelectedBuilding;
        if (building is null || !IsBuildingEnterable(building.GetBuildingType()))
        {
            Log.Error("Error: can't enter in a decoration building");
            return;
        }

        World.Current.Routines.Start(AnimateEntering(building, city, doingFeedback, cameraTime));
    }

    static IEnumerator MoveCameraToBuilding(BuildingView building, float seconds)
    {
        var hasArrived = false;
        var screenCentre = new Vector2(0.5f);
        HelperCore.ShowSecondaryCamera(building.modelComponent?.buildingCamera, screenCentre, secondsUntilArrival: seconds,
            onArrived: () => hasArrived = true);
        yield return new WaitUntil(() => building.IsDestroyed || hasArrived);
    }

    /// <summary>Moves the camera to the building, and then opens the building's page. The city ignores taps meanwhile.</summary>
    static IEnumerator AnimateEntering(BuildingView building, CityReferencesData city, RuntimeCityDoingFeedbackData doingFeedback, float cameraTime)
    {
        city.SetEnteringBuilding(true);
        doingFeedback.SetDoingFeedback(true);
        try
        {
            // hide the city's page while the camera moves
            ChangePage("");
            yield return new WaitUntil(() => building.IsDestroyed || building.IsBuildingLoaded());

            // the storage's page opens over the city, and would cover the building before the camera has arrived
            var movesCamera = building.GetBuildingType() != BuildingType.DEPOSIT;
            if (movesCamera)
                yield return MoveCameraToBuilding(building, cameraTime);
            if (building.IsDestroyed)
                yield break;

            // the selection may have changed during the camera movement; restore it, because the page that opens next shows the selected building
            if (city.SelectedBuilding != building)
                city.SetSelectedBuilding(building, changeCityStatus: true);
            ChangePage(building.GetBuildingPage());

            // the city ignores taps until the page has loaded or, if it has nothing to load, for a short time
            if (city.selectedBuildingIsLoading)
                yield return new WaitWhile(() => city.selectedBuildingIsLoading);
            else
                yield return new WaitSeconds(EmptyPageSeconds);
        }
        finally
        {
            doingFeedback.SetDoingFeedback(false);
            city.DeselectBuilding();
            city.SetEnteringBuilding(false);
        }
    }
}
