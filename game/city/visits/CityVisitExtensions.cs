using static Vantor.UI.UILoadingScreen;

namespace Vantor.RuntimeData;

/// <summary>Steps of a visit to another player's city. They continue even if the scene in which the visit began is unloaded.</summary>
public static class CityVisitExtensions
{
    /// <summary>Id of the player's last request to visit a city, as long as this request hasn't succeeded; otherwise empty.</summary>
    static string PendingVisitId
    {
        get => PlayerPrefs.GetString($"ride_{SaveGameController.UserID}");
        set => PlayerPrefs.SetString($"ride_{SaveGameController.UserID}", value);
    }

    /// <summary>True if the player's last request to visit a city failed. If the server has already taken a ticket for it, the next attempt is free.</summary>
    public static bool HasFailedVisitRequest => PendingVisitId.Length > 0;

    extension(VisitCityData visit)
    {
        // --- choosing a player

        /// <summary>
        /// Returns the id of a random player whose city can be visited, or null if there is none. No player is chosen twice before all others have been chosen.
        /// </summary>
        public async Task<string?> ChooseRandomPlayerId()
        {
            if (visit.visitPlayerIds.Count == 0)
                await visit.LoadVisitPlayerIds();

            var currentlyVisitedId = visit.isVisiting ? visit.playerId : null;
            var others = visit.visitPlayerIds.FindAll(id => id != currentlyVisitedId);
            var candidates = others.FindAll(id => !visit.alreadyVisitedPlayerIds.Contains(id));
            if (candidates.Count == 0)
            {
                // all players have been chosen, so the next round begins
                visit.alreadyVisitedPlayerIds.Clear();
                candidates = others;
            }

            if (candidates.Count == 0)
                return null;

            var chosen = candidates[World.Current.Random.Next(candidates.Count)];
            visit.alreadyVisitedPlayerIds.Add(chosen);
            return chosen;
        }

        async Task LoadVisitPlayerIds()
        {
            var result = await CityBuildingRequests.GetVisitPlayerList();
            if (result.TryGetResponse(out var response))
                visit.visitPlayerIds = response.userIds.FindAll(static id => id != GameData.Player.id);
        }

        // --- going there

        /// <summary>Goes to the city of <see cref="VisitCityData.playerId"/>. Returns false if the visit failed and the player stays.</summary>
        public async Task<bool> VisitCityAndReload()
        {
            HelperCore.StartLoading(LoadingScreenType.GATE_TRANSITION);
            try
            {
                if (!await visit.VisitCity())
                    return false;

                await ReloadCityBuilding();
                HelperCity.GoToCityPage();
                return true;
            }
            finally
            {
                if (World.IsRunning)
                    HelperCore.FinishLoading(LoadingScreenType.GATE_TRANSITION);
            }
        }

        /// <summary>Asks the server for the city of another player, and stores it as the city that is shown. Returns false if the request failed.</summary>
        async Task<bool> VisitCity()
        {
            // a failed request is repeated under the same id, so that the server takes only one ticket for both
            if (!HasFailedVisitRequest)
                PendingVisitId = Guid.NewGuid().ToString("N");
            var result = await CityBuildingRequests.VisitCity(visit.playerId, PendingVisitId);
            if (!result.TryGetResponse(out var response) || response.cityVisit is null)
                return false;

            PendingVisitId = "";

            // a visit that starts from the ranking leads to the chosen player, even during the tutorial
            var isGuided = visit.origin != CityVisitOrigin.RANKING && HelperCore.CheckTutorial(TutorialStageType.CityVisit);

            // the tutorial always shows the same city. Only the trash on its roads comes from the server's response
            var shownCity = isGuided ? GetTutorialCity(trash: response.cityVisit.maintenancePoints) : response.cityVisit;
            visit.CopyCityFrom(shownCity);
            visit.ShowVisitedCity();

            if (!isGuided)
                foreach (var preparation in ImplementationFinder.CreateAll<ICityVisitPreparation>())
                    await preparation.PrepareVisitedCity(visit);
            return true;
        }

        /// <summary>Replaces the data of the visited city by that of another one.</summary>
        void CopyCityFrom(VisitCityData other)
        {
            visit.username = other.username;
            visit.avatarIndex = other.avatarIndex;
            visit.playerId = other.playerId;
            visit.networth = other.networth;
            visit.maintenancePoints = other.maintenancePoints;
            visit.playerCity = other.playerCity;
            visit.playerSkins = other.playerSkins;
            visit.collections = other.collections;
        }

        /// <summary>Replaces the player's own city by the visited one in all data that the city's scene shows.</summary>
        void ShowVisitedCity()
        {
            visit.playerCity.LinkToSettings(GameData.Get<DatabaseBuildingsScriptable>(), GameData.Get<DatabaseLotsScriptable>(),
                GameData.Get<DatabaseStatueBuildingsScriptable>());
            visit.playerCity.UpdateParkingSpotsSaveData(visit.playerCity.parkingSpotsSaveData, GameData.Items);
            GameData.Player.otherCity = visit.playerCity;
            GameData.Player.otherSkins = visit.playerSkins;
            GameData.Get<RuntimeCollectionsScriptable>().OtherData.FillBuildingRuntimeData(playerBuildingId: "", visit.collections, scout: null);

            visit.isVisiting = true;
            visit.hasVisitedGallery = false;
            visit.visitStartTime = GameTimeController.GetServerCurrentTime();
        }

        // --- returning

        public void FinishVisit()
        {
            visit.isVisiting = false;
            var duration = GameTimeController.GetServerCurrentTime() - visit.visitStartTime;
            Send(new OnCityVisitFinished(duration, visit.playerId, visit.origin));
        }

        public async Task FinishVisitAndReload()
        {
            visit.FinishVisit();
            await ReturnToOwnCity();
        }
    }

    static async Task ReturnToOwnCity()
    {
        await ReloadCityBuilding();
        HelperCity.GoToCityPage();
    }

    /// <summary>Shows a message after a visit that failed.</summary>
    /// <param name="wasAway">True if the player was in another city, which has already been left. The player's own city is loaded then.</param>
    public static async Task HandleFailedVisit(bool wasAway)
    {
        if (wasAway)
            await ReturnToOwnCity();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerOpenPopup(CityVisitFailedPopup.PageName));
    }

    /// <summary>Returns the city that the player visits in the tutorial. It is the same for everyone.</summary>
    static VisitCityData GetTutorialCity(ActiveRoadMaintenance[] trash)
    {
        // uses a copy, because the visit changes the data of the city
        var city = GameJson.Deserialize<VisitCityData>(GameJson.Serialize(GameData.Get<SettingsDefaultCityVisitScriptable>().Data))!;
        city.maintenancePoints = trash;
        return city;
    }

    /// <summary>Reloads the scene of the city with the data of the city that is shown now.</summary>
    static async Task ReloadCityBuilding()
    {
        var unload = new TriggerUnloadScene(GameSceneNames.City, LoadingScreenType.GATE_TRANSITION);
        Send(unload);
        await unload.Task;
        var load = new TriggerLoadScene(GameSceneNames.City, LoadSceneMode.Additive, isFirstLoad: false, LoadingScreenType.GATE_TRANSITION);
        Send(load);
        await load.Task;
    }
}
