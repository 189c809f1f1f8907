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
            var haveAllBeenChosen = others.TrueForAll(visit.alreadyVisitedPlayerIds.Contains);
            if (haveAllBeenChosen)
                visit.alreadyVisitedPlayerIds.Clear();
            if (others.Count == 0)
                return null;

            var candidates = others.FindAll(id => !visit.alreadyVisitedPlayerIds.Contains(id));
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
        public Task<bool> VisitCityAndReload() => RunBehindGates(async () =>
        {
            if (!await visit.VisitCity())
                return false;

            await ReloadCityBuilding();
            HelperCity.GoToCityPage();

            // the popup that offered the visit disappears before the gates open
            const float popupExitSeconds = 0.3f;
            Send(new TriggerClosePopup(closeAllPopups: true));
            await Wait.Seconds(popupExitSeconds);
            return true;
        });

        /// <summary>Loads the city of another player, and stores it as the city that is shown. Returns false if the server refused the visit.</summary>
        async Task<bool> VisitCity()
        {
            var requestedCity = await visit.RequestCity();
            if (requestedCity is null)
                return false;

            // the tutorial always shows the same city, unless the player has chosen another one in the ranking
            var isTutorialCity = visit.origin != CityVisitOrigin.RANKING && HelperCore.CheckTutorial(TutorialStageType.CityVisit);
            var shownCity = isTutorialCity ? GetTutorialCityWithTrashOf(requestedCity) : requestedCity;
            visit.CopyCityFrom(shownCity);
            visit.ShowVisitedCity();

            // the tutorial's city is already complete
            if (!isTutorialCity)
                foreach (var preparation in ImplementationFinder.CreateAll<ICityVisitPreparation>())
                    await preparation.PrepareVisitedCity(visit);
            return true;
        }

        /// <summary>Requests the city of another player, for which the server takes a ticket. Returns null if the request failed.</summary>
        async Task<VisitCityData?> RequestCity()
        {
            // a request after a failed one has the same id, so that the server takes only one ticket for both
            if (!HasFailedVisitRequest)
                PendingVisitId = Guid.NewGuid().ToString("N");

            var result = await CityBuildingRequests.VisitCity(visit.playerId, PendingVisitId);
            if (!result.TryGetResponse(out var response) || response.cityVisit is null)
                return null;

            PendingVisitId = "";
            return response.cityVisit;
        }

        /// <summary>Copies the city that the player visits now, with all data of its owner.</summary>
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

        /// <summary>Makes the city's scene show the visited city when it is loaded the next time.</summary>
        void ShowVisitedCity()
        {
            LinkToSettings(visit.playerCity);

            // the scene reads these data instead of the player's own ones while isVisiting is true
            GameData.Player.otherCity = visit.playerCity;
            GameData.Player.otherSkins = visit.playerSkins;
            SetVisitedCollections(visit.collections);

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

    /// <summary>Stores the collections of the city's owner. Visitors only look at them, so the id of the building and its scout aren't needed.</summary>
    static void SetVisitedCollections(List<CollectionSaveData> collections)
    {
        var visitedCollections = GameData.Get<RuntimeCollectionsScriptable>().OtherData;
        visitedCollections.FillBuildingRuntimeData(playerBuildingId: "", collections, scout: null);
    }

    /// <summary>Adds the settings of all buildings, lots, statues and vehicles, because the server has only sent their ids.</summary>
    static void LinkToSettings(PlayerCityData city)
    {
        city.LinkToSettings(
            GameData.Get<DatabaseBuildingsScriptable>(), GameData.Get<DatabaseLotsScriptable>(), GameData.Get<DatabaseStatueBuildingsScriptable>());
        city.UpdateParkingSpotsSaveData(city.parkingSpotsSaveData, GameData.Items);
    }

    static Task ReturnToOwnCity() => RunBehindGates(static async () =>
    {
        await ReloadCityBuilding();
        HelperCity.GoToCityPage();
        return true;
    });

    /// <summary>
    /// Keeps the gates, a loading overlay, closed until the task has ended. Otherwise, they would open between two steps of the task.
    /// </summary>
    static async Task<bool> RunBehindGates(Func<Task<bool>> task)
    {
        HelperCore.StartLoading(LoadingScreenType.GATE_TRANSITION);
        try
        {
            return await task();
        }
        finally
        {
            // the player may have closed the game meanwhile
            if (World.IsRunning)
                HelperCore.FinishLoading(LoadingScreenType.GATE_TRANSITION);
        }
    }

    /// <summary>Shows a message after a visit that failed.</summary>
    /// <param name="mustReturnHome">True if the player has already left another city for this visit, and returns to the own city now.</param>
    public static async Task ExplainFailedVisit(bool mustReturnHome)
    {
        if (mustReturnHome)
            await ReturnToOwnCity();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerOpenPopup(CityVisitFailedPopup.PageName));
    }

    /// <summary>Returns the city that the player visits in the tutorial. Only the trash on its roads is that of the city from the server.</summary>
    static VisitCityData GetTutorialCityWithTrashOf(VisitCityData requestedCity)
    {
        // uses a copy, because the visit changes the data of the city
        var city = GameJson.Deserialize<VisitCityData>(GameJson.Serialize(GameData.Get<SettingsDefaultCityVisitScriptable>().Data))!;
        city.maintenancePoints = requestedCity.maintenancePoints;
        return city;
    }

    /// <summary>Loads the scene of the city anew. It then shows the visited city, or the player's own one after the visit.</summary>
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
