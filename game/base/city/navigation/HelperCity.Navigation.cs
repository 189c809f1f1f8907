namespace Vantor.Helper;

/// <summary>Brings the player to buildings, lots and other places of the city.</summary>
public static partial class HelperCity
{
    const int RadialMenuMilliseconds = 400, ListMilliseconds = 200;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    static bool IsVisiting => Player.isVisitingCity;

    static void ChangePage(string page) => Send(new TriggerChangePage(page));

    /// <summary>Returns whether the city is active. While the player is in a room, the city is still loaded, but inactive.</summary>
    public static bool IsOnCityBuilding() => World.Current.Scenes.Find<CitySelectSystem>() is not null;

    /// <summary>Whether the player is on the main page of their own city and can tap anything there.</summary>
    public static bool IsCityIdle => City.isCityLoaded
        && DataContainers.Get<RuntimePagesScriptable>().Data is { currentPage: CityPages.Main, HasPopupOpen: false } && CitySelectSystem.AcceptsTaps;

    /// <summary>Returns whether the player is inside a building of this type or, if it has no type of its own, with this path id.</summary>
    public static bool IsPlayerInside(BuildingType type, string path = "") => DataContainers.Get<RuntimePagesScriptable>().Data.currentPage != CityPages.Main
        && World.Current.Scenes.FindAll<BaseBuildingMenu>().Exists(menu => (menu.buildingType, menu.buildingPath) == (type, path));

    /// <summary>Runs an action in the city. If the player is in a room, leaves the room first.</summary>
    public static void RunInCity(Action go)
    {
        if (IsOnCityBuilding() || World.Current.Scenes.FindAll<BaseBuildingMenu>(withInactive: true).Find(static menu => menu.fromOutCity) is not { } room)
        {
            go();
            return;
        }
        EventManager.Instance.AddListenerOnce<TriggerActionBeforeCloseBuildingMenu>(_ => go());
        room.Leave();
    }

    /// <summary>Whether the player has left a room to go somewhere else, and is only passing through the city.</summary>
    public static bool IsPassingThroughCity => EventManager.Instance.IsAwaited<TriggerActionBeforeCloseBuildingMenu>();

    /// <summary>Runs an action that needs a view of the city: leaves any room, closes pages that cover the city, and returns from the map first.</summary>
    public static void RunInCityView(Action go) => RunInCity(() =>
    {
        if (CityPages.KeepsCityVisible(DataContainers.Get<RuntimePagesScriptable>().Data.currentPage))
            EndSelection();
        else
            GoToCityPage();
        HelperCore.ChangeCamera(MyCameraType.CITY, go);
    });

    /// <summary>Ends the selection, so that the player can go to another building or lot.</summary>
    public static void EndSelection()
    {
        if (City.HasSelectedSomething())
            GoToCityPage();
    }

    // --- buildings

    /// <summary>Goes to the first building of a type.</summary>
    /// <param name="frameType">For the type ASSEMBLE, the vehicles that the workshop assembles. NONE is the same as VEHICLE.</param>
    public static void GoToBuilding(BuildingType buildingType, FrameType frameType = FrameType.NONE, bool enterBuildingDirectly = false)
    {
        if (buildingType == BuildingType.ASSEMBLE
            && City.GetAssembleBuildingViewByFrame(frameType == FrameType.NONE ? FrameType.VEHICLE : frameType)?.GetPlayerBuildingId() is { } workshop)
            GoToBuilding(workshop, enterBuildingDirectly);
        else if (buildingType != BuildingType.NONE)
            GoTo(() => GoDirectlyTo(buildingType, true, enterBuildingDirectly));
    }

    public static void GoToBuilding(string playerBuildingId, bool enterBuildingDirectly = false) =>
        GoTo(() => GoDirectlyTo(playerBuildingId, true, enterBuildingDirectly));

    /// <summary>Goes to the collections and opens the tab that contains this one.</summary>
    public static void GoToCollection(CollectionData collection)
    {
        var collections = DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData;
        (collections.selectedTab, collections.selectedSubTab) = (collection.collectionType, collection.collectionSubType ?? "");
        GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true);
    }

    /// <summary>Runs an action after leaving any room and closing all pages over the city.</summary>
    static void GoTo(Action building) => RunInCity(() =>
    {
        EndSelection();
        ChangePage(CityPages.Transition);
        HelperCore.ChangeCamera(MyCameraType.CITY, building);
    });

    /// <summary>Closes a list of buildings and goes to one of them, without entering it.</summary>
    public static async Task GoToBuildingFromList(string playerBuildingId)
    {
        ChangePage(CityPages.Transition);
        await Wait.Milliseconds(ListMilliseconds);
        GoToBuilding(playerBuildingId);
    }

    /// <summary>Goes to the player's building with the highest level of a path. If there is none, goes to a lot where it can be built.</summary>
    public static void GoToBuildingByPath(string buildingPath, bool enterBuildingDirectly = false)
    {
        if (City.GetBuildingViewByBuildingConfigId(buildingPath, prioritizeHighestLevel: true)?.GetPlayerBuildingId() is { } id)
            GoToBuilding(id, enterBuildingDirectly);
        else
            GoToAnyLot(true);
    }

    /// <summary>Runs the action that was stored for the time after a building's page was closed.</summary>
    public static void DoActionBeforeCloseBuildingMenu(ActionBeforeClose action)
    {
        if (action.actionBeforeClose == ActionBeforeCloseBuildingMenuType.SEND_TO_BUILDING)
            GoToBuildingByPath(action.parameterString);
    }

    public static void GoDirectlyTo(BuildingType buildingType, bool moveCamera, bool enterBuildingDirectly)
    {
        ChangePage(CityPages.Transition);
        Send(new TriggerOpenBuilding(buildingType, moveCamera, enterBuildingDirectly));
    }

    public static void GoDirectlyTo(string playerBuildingId, bool moveCamera, bool openBuildingDirectly)
    {
        ChangePage(CityPages.Transition);
        Send(new TriggerOpenBuilding(playerBuildingId, moveCamera, openBuildingDirectly));
    }

    /// <summary>Opens the workshop for a type of vehicle, as a tap on it does.</summary>
    public static void GoToAssembleType(FrameType frameType, CityReferencesData city) => city.GetAssembleBuildingViewByFrame(frameType)?.OnTapBuilding();

    /// <summary>Returns the id that starts the drive of the player's haul car when it is sent with <see cref="TriggerLoadObjCity"/>.</summary>
    public static string GetPlayerCarAnimationPosition(PlayerCarPosition position) => $"{CityAdressableObjectType.PLAYER_CAR}_{position}";

    // --- lots

    public static void GoToLot(string lotId, bool moveCamera) => RunInCityView(() =>
    {
        ChangePage("");
        Send(new TriggerOpenLot(lotId, moveCamera));
    });

    public static void GoToAnyLot(bool moveCamera)
    {
        if (GetAnyLotId() is { Length: > 0 } lot)
            GoToLot(lot, moveCamera);
    }

    /// <summary>Shows whether a lot belongs to the player. The lot is null if the save data names one that the city doesn't have.</summary>
    public static void SetUnlockLot(LotView? lot, bool unlock, bool doFeedback)
    {
        if (lot is null)
            Log.Warning("Some LOTView was null! This is a error!");
        else
            lot.UnlockLot(unlock, doFeedback);
    }

    public static bool HasAnyLot() => GetAnyLotId().Length > 0;

    /// <summary>
    /// Returns the id of an empty lot that the player owns or, if there is none, of a random one that is for sale. Empty if there is neither.
    /// </summary>
    public static string GetAnyLotId()
    {
        var city = Player.currentCity;
        var free = DataContainers.Get<DatabaseLotsScriptable>().Containers.Select(static lot => lot.Data)
            .Where(lot => !lot.locked && !city.CheckLotIsInUse(lot.id)).ToList();
        return free.Find(lot => city.HasLotSaveData(lot.id))?.id
            ?? AnyOf(free.FindAll(lot => Player.playerStatus.CheckRequirements(lot.requirementsData)))?.id
            ?? "";
    }

    static T? AnyOf<T>(List<T> all) where T : class => all.Count == 0 ? null : all[World.Current.Random.Next(all.Count)];

    // --- parking spots

    public static void GoToEmptyOrRandomParkingSpot(FrameType frameType) =>
        RunInCityView(() => Send(new TriggerOpenParkingSpot(GetParkingSpotId(frameType), true)));

    public static bool HasAnyParkingSpot() => GetParkingSpotId(FrameType.NONE).Length > 0;

    static string GetParkingSpotId(FrameType frameType) =>
        GetAnyEmptySlotId(frameType) is { Length: > 0 } empty ? empty : GetAnyAvaliableParkingSpot(frameType);

    /// <summary>Returns the id of the first parking spot that the player owns and that is empty. Empty if there is none.</summary>
    /// <param name="frameType">NONE for any kind of vehicle.</param>
    public static string GetAnyEmptySlotId(FrameType frameType) => Player.currentCity.parkingSpotsSaveData
        .Where(static spot => !spot.HasItem())
        .Select(static spot => ParkingSpots.GetParkingSpotsData(spot.id))
        .FirstOrDefault(spot => spot is not null && Takes(spot, frameType))?.id ?? "";

    /// <summary>Returns the id of the first parking spot that the player can buy. Empty if there is none.</summary>
    public static string GetAnyAvaliableParkingSpot(FrameType frameType) => Array.Find(ParkingSpots.parkingSpotsData, spot =>
        Takes(spot, frameType) && !Player.currentCity.parkingSpotsSaveData.Exists(owned => owned.id == spot.id)
        && Player.playerStatus.CheckRequirements(spot.requirements))?.id ?? "";

    static CityParkingSpotsData ParkingSpots => DataContainers.Get<SettingsCityParkingSpotsScriptable>().Data;

    static bool Takes(ParkingSpotData spot, FrameType frameType) => frameType == FrameType.NONE || spot.type == frameType;

    // --- statue squares

    /// <summary>Goes to a statue square without a statue. If there is none, moves the camera to a random square.</summary>
    public static void GoToEmptyOrRandomSquareStatue(bool enterBuildingDirectly)
    {
        if (GetEmptySquareStatue() is { Length: > 0 } empty)
            GoToBuilding(empty, enterBuildingDirectly);
        else if (GetRandomSquareStatue() is { Length: > 0 } any && City.GetBuildingViewByPlayerBuildingId(any) is { } square)
            RunInCityView(() => HelperCore.GoToTarget(square.Object));
    }

    public static string GetEmptySquareStatue() => Player.currentCity.GetEmptySquareStatue()?.playerBuildingId ?? "";

    /// <summary>Returns the id of a random statue square. Empty if the game has no squares, null if the player doesn't own the chosen one.</summary>
    public static string? GetRandomSquareStatue() =>
        AnyOf([.. DataContainers.Get<DatabaseBuildingsScriptable>().GetAllBuildingsPathByBuildingType(BuildingType.STATUE_SQUARE) ?? []]) is { } path
            ? Player.currentCity.GetBuildingSaveData(BuildingType.STATUE_SQUARE, buildingPath: path.Data.id)?.playerBuildingId
            : "";

    // --- back to the city

    public static void GoToCityPage() => ChangePage(IsVisiting ? CityPages.Visit : CityPages.Main);

    public static void ReturnCity(RuntimeCityReferencesScriptable references, Action? callback)
    {
        ReturnCameraToCity();
        ReturnToMainMenu(references);
        callback?.Invoke();
    }

    public static void ReturnCameraToCity() => Send(new TriggerChangeSecondaryVirtualCamera());

    public static void ReturnToMainMenu(RuntimeCityReferencesScriptable references)
    {
        ChangePage(CityPages.Main);
        references.Data.SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    /// <summary>Hides all pages and completes the upgrade.</summary>
    public static void TriggerCompleteUpgrade()
    {
        ChangePage("");
        Send(new TriggerUpgradeCompleteBuilding());
    }

    /// <summary>Waits a moment between closing a page and going somewhere else.</summary>
    public static Task WaitForRadialMenu() => Wait.Milliseconds(RadialMenuMilliseconds);
}
