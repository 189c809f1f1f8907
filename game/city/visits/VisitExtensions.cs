using static Vantor.UI.UILoadingScreen;

namespace Vantor.RuntimeData;

/// <summary>A visit to another player's city, step by step. The steps run on when the scene goes in which the visit began.</summary>
public static class VisitExtensions
{
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    /// <summary>The ride that was asked for last, as long as it has led nowhere.</summary>
    static string OpenRide
    {
        get => PlayerPrefs.GetString($"ride_{SaveGameController.UserID}");
        set => PlayerPrefs.SetString($"ride_{SaveGameController.UserID}", value);
    }

    /// <summary>Whoever has paid and never arrived rides again.</summary>
    public static bool HasOpenRide => OpenRide.Length > 0;

    extension(VisitCityData visit)
    {
        // --- whom to visit

        /// <summary>Somebody whom the player has not visited yet; when there is nobody left, all of them count again. None when he knows nobody.</summary>
        public async Task<string?> ChooseRandomPlayerId()
        {
            if (visit.visitPlayerIds.Count == 0)
                await visit.LoadVisitPlayerIds();
            // nobody pays for a ride to where he is
            var others = visit.visitPlayerIds.FindAll(id => !visit.isVisiting || id != visit.playerId);
            var candidates = others.FindAll(id => !visit.alreadyVisitedPlayerIds.Contains(id));
            if (candidates.Count == 0)
            {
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
            if (await CityBuildingRequests.GetVisitPlayerList() is { isSuccess: true, Result: { } answer })
                visit.visitPlayerIds = answer.userIds.FindAll(static id => id != Player.id);
        }

        // --- there

        /// <summary>Goes to the city of <see cref="VisitCityData.playerId"/>. False when the player stays where he is.</summary>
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

        async Task<bool> VisitCity()
        {
            if (!HasOpenRide)
                OpenRide = Guid.NewGuid().ToString("N");
            if (await CityBuildingRequests.VisitCity(visit.playerId, OpenRide) is not { isSuccess: true, Result.cityVisit: { } answer })
                return false;
            OpenRide = "";
            // whoever has chosen somebody among the richest gets to him
            var isGuided = visit.origin != CityVisitOrigin.RANKING && HelperCore.CheckTutorial(TutorialStageType.CityVisit);
            if (isGuided)
                answer = GetTutorialCity(answer.maintenancePoints);
            visit.username = answer.username;
            visit.avatarIndex = answer.avatarIndex;
            visit.playerId = answer.playerId;
            visit.networth = answer.networth;
            visit.maintenancePoints = answer.maintenancePoints;
            visit.playerCity = answer.playerCity;
            visit.playerSkins = answer.playerSkins;
            visit.collections = answer.collections;
            visit.playerCity.AdjustReferences(Containers.Get<DatabaseBuildingsScriptable>(), Containers.Get<DatabaseLotsScriptable>(), Containers.Get<DatabaseStatueBuildingsScriptable>());
            visit.playerCity.UpdateParkingSpotsSaveData(visit.playerCity.parkingSpotsSaveData, Containers.Get<DatabaseItemsScriptable>());
            (Player.otherCity, Player.otherSkins) = (visit.playerCity, visit.playerSkins);
            Containers.Get<RuntimeCollectionsScriptable>().OtherData.FillBuildingRuntimeData("", visit.collections, null);
            visit.isVisiting = true;
            visit.hasVisitedGallery = false;
            visit.visitStartTime = GameTimeController.GetServerCurrentTime();
            if (!isGuided)
                foreach (var preparation in Kinds.Make<IVisitPreparation>())
                    await preparation.Prepare(visit);
            return true;
        }

        // --- and back

        public void FinishVisit()
        {
            visit.isVisiting = false;
            Send(new OnCityVisitFinished(GameTimeController.GetServerCurrentTime() - visit.visitStartTime, visit.playerId, visit.origin));
        }

        public async Task FinishVisitAndReload()
        {
            visit.FinishVisit();
            await GoHome();
        }
    }

    static async Task GoHome()
    {
        await ReloadCityBuilding();
        HelperCity.GoToCityPage();
    }

    /// <summary>After a visit that came to nothing. Who was in another city has left that.</summary>
    public static async Task TurnAround(bool wasAway)
    {
        if (wasAway)
            await GoHome();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerOpenPopup(TurnedAroundPopup.PageName));
    }

    /// <summary>While the player learns how visits work, he always meets the same neighbour.</summary>
    static VisitCityData GetTutorialCity(ActiveRoadMaintenance[] trash)
    {
        // a copy: the visit changes the city, and the settings stay as they are
        var city = GameJson.Read<VisitCityData>(GameJson.Write(Containers.Get<SettingsDefaultCityVisitScriptable>().Data))!;
        city.maintenancePoints = trash;
        return city;
    }

    /// <summary>Builds the city anew, as the record in view has it.</summary>
    static async Task ReloadCityBuilding()
    {
        var unload = new TriggerUnloadScene(GameScenes.City, LoadingScreenType.GATE_TRANSITION);
        Send(unload);
        await unload.Task;
        var load = new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: false, LoadingScreenType.GATE_TRANSITION);
        Send(load);
        await load.Task;
    }
}
