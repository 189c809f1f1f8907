namespace Vantor.Helper;

/// <summary>Brings the player to places of the city.</summary>
public static partial class HelperCity
{
    const int RadialMenuMilliseconds = 400, ListMilliseconds = 200;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    static bool IsVisiting => Player.isVisitingCity;

    static void ChangePage(string page) => Send(new TriggerChangePage(page));

    /// <summary>The city is in view: it may also rest behind a room.</summary>
    public static bool IsOnCityBuilding() => World.Current.Scenes.Find<CitySelectSystem>() is not null;

    /// <summary>The player is at home, and nothing keeps him from anything.</summary>
    public static bool IsCityFree => City.isCityLoaded && Containers.Get<RuntimePagesScriptable>().Data is { currentPage: CityPages.Main, HasPopupOpen: false } && CitySelectSystem.AcceptsTaps;

    /// <summary>The player stands in a building of this type, or of this path when it has no type of its own.</summary>
    public static bool IsInside(BuildingType type, string path = "") => Containers.Get<RuntimePagesScriptable>().Data.currentPage != CityPages.Main
        && World.Current.Scenes.FindAll<BaseBuildingMenu>().Exists(menu => (menu.buildingType, menu.buildingPath) == (type, path));

    /// <summary>All ways begin in the town: whoever stands in a room leaves it first.</summary>
    public static void FromTown(Action go)
    {
        if (IsOnCityBuilding() || World.Current.Scenes.FindAll<BaseBuildingMenu>(withInactive: true).Find(static menu => menu.fromOutCity) is not { } room)
        {
            go();
            return;
        }
        EventManager.Instance.AddListenerOnce<TriggerActionBeforeCloseBuildingMenu>(_ => go());
        room.Leave();
    }

    /// <summary>The player has left a room for somewhere else: the town is only on his way.</summary>
    public static bool IsPassingThrough => EventManager.Instance.IsAwaited<TriggerActionBeforeCloseBuildingMenu>();

    /// <summary>The same for what is in the town itself, which comes into view first: no page stays over it, nor that of the map.</summary>
    public static void InTown(Action go) => FromTown(() =>
    {
        if (CityPages.IsBesideTown(Containers.Get<RuntimePagesScriptable>().Data.currentPage))
            LetGo();
        else
            GoToCityPage();
        HelperCore.ChangeCamera(MyCameraType.CITY, go);
    });

    /// <summary>Whoever looks at a thing of the town lets go of it before he goes to another one.</summary>
    public static void LetGo()
    {
        if (City.HasSelectedSomething())
            GoToCityPage();
    }

    // --- buildings

    /// <summary>To the first building of a type.</summary>
    /// <param name="frameType">Which of the workshops for vehicles is meant; that for cars when none is.</param>
    public static void GoToBuilding(BuildingType buildingType, FrameType frameType = FrameType.NONE, bool enterBuildingDirectly = false)
    {
        if (buildingType == BuildingType.ASSEMBLE && City.GetAssembleBuildingViewByFrame(frameType == FrameType.NONE ? FrameType.VEHICLE : frameType)?.GetPlayerBuildingId() is { } workshop)
            GoToBuilding(workshop, enterBuildingDirectly);
        else if (buildingType != BuildingType.NONE)
            GoTo(() => GoDirectlyTo(buildingType, true, enterBuildingDirectly));
    }

    public static void GoToBuilding(string playerBuildingId, bool enterBuildingDirectly = false) => GoTo(() => GoDirectlyTo(playerBuildingId, true, enterBuildingDirectly));

    /// <summary>To the collections, at the tab on which one of them stands.</summary>
    public static void GoToCollection(CollectionData collection)
    {
        var collections = Containers.Get<RuntimeCollectionsScriptable>().CurrentData;
        (collections.selectedTab, collections.selectedSubTab) = (collection.collectionType, collection.collectionSubType ?? "");
        GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true);
    }

    /// <summary>Nothing lies over the town while it comes into view.</summary>
    static void GoTo(Action building) => FromTown(() =>
    {
        LetGo();
        ChangePage(CityPages.Transition);
        HelperCore.ChangeCamera(MyCameraType.CITY, building);
    });

    /// <summary>From a list to one of its buildings, without entering it.</summary>
    public static async Task LeaveListFor(string playerBuildingId)
    {
        ChangePage(CityPages.Transition);
        await Wait.Milliseconds(ListMilliseconds);
        GoToBuilding(playerBuildingId);
    }

    /// <summary>To the highest building of a path; to a lot for it when the player has none.</summary>
    public static void GoToBuildingByPath(string buildingPath, bool enterBuildingDirectly = false)
    {
        if (City.GetBuildingViewByBuildingConfigId(buildingPath, prioritizeHighestLevel: true)?.GetPlayerBuildingId() is { } id)
            GoToBuilding(id, enterBuildingDirectly);
        else
            GoToAnyLot(true);
    }

    /// <summary>Does what a building's page has left behind for the time after it.</summary>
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

    /// <summary>Taps the workshop for a kind of vehicle.</summary>
    public static void GoToAssembleType(FrameType frameType, CityReferencesData city) => city.GetAssembleBuildingViewByFrame(frameType)?.OnTapBuilding();

    /// <summary>Under this id the city is told to let the player's haul car drive.</summary>
    public static string GetPlayerCarAnimationPosition(PlayerCarPosition position) => $"{CityAdressableObjectType.PLAYER_CAR}_{position}";

    // --- lots

    public static void GoToLot(string lotId, bool moveCamera) => InTown(() =>
    {
        ChangePage("");
        Send(new TriggerOpenLot(lotId, moveCamera));
    });

    public static void GoToAnyLot(bool moveCamera)
    {
        if (GetAnyLotId() is { Length: > 0 } lot)
            GoToLot(lot, moveCamera);
    }

    /// <summary>Shows whether a lot belongs to the player. The town may have fewer lots than his record.</summary>
    public static void SetUnlockLot(LotView? lot, bool unlock, bool doFeedback)
    {
        if (lot is null)
            Log.Warning("Some LOTView was null! This is a error!");
        else
            lot.UnlockLot(unlock, doFeedback);
    }

    public static bool HasAnyLot() => GetAnyLotId().Length > 0;

    /// <summary>The first free lot of the player, or one that he could buy; empty when there is neither.</summary>
    public static string GetAnyLotId()
    {
        var city = Player.currentCity;
        var free = Containers.Get<DatabaseLotsScriptable>().Containers.Select(static lot => lot.Data).Where(lot => !lot.locked && !city.CheckLotIsInUse(lot.id)).ToList();
        return free.Find(lot => city.HasLotSaveData(lot.id))?.id
            ?? AnyOf(free.FindAll(lot => Player.playerStatus.CheckRequirements(lot.requirementsData)))?.id
            ?? "";
    }

    static T? AnyOf<T>(List<T> all) where T : class => all.Count == 0 ? null : all[World.Current.Random.Next(all.Count)];

    // --- parking spots

    public static void GoToEmptyOrRandomParkingSpot(FrameType frameType) => InTown(() => Send(new TriggerOpenParkingSpot(GetParkingSpotId(frameType), true)));

    public static bool HasAnyParkingSpot() => GetParkingSpotId(FrameType.NONE).Length > 0;

    static string GetParkingSpotId(FrameType frameType) => GetAnyEmptySlotId(frameType) is { Length: > 0 } empty ? empty : GetAnyAvaliableParkingSpot(frameType);

    /// <summary>The player's first spot on which nothing is parked.</summary>
    /// <param name="frameType">NONE for any kind of vehicle.</param>
    public static string GetAnyEmptySlotId(FrameType frameType) => Player.currentCity.parkingSpotsSaveData
        .Where(static spot => !spot.HasItem())
        .Select(static spot => ParkingSpots.GetParkingSpotsData(spot.id))
        .FirstOrDefault(spot => spot is not null && Takes(spot, frameType))?.id ?? "";

    /// <summary>The first spot that the player could buy.</summary>
    public static string GetAnyAvaliableParkingSpot(FrameType frameType) => Array.Find(ParkingSpots.parkingSpotsData, spot =>
        Takes(spot, frameType) && !Player.currentCity.parkingSpotsSaveData.Exists(owned => owned.id == spot.id) && Player.playerStatus.CheckRequirements(spot.requirements))?.id ?? "";

    static CityParkingSpotsData ParkingSpots => Containers.Get<SettingsCityParkingSpotsScriptable>().Data;

    static bool Takes(ParkingSpotData spot, FrameType frameType) => frameType == FrameType.NONE || spot.type == frameType;

    // --- statue squares

    /// <summary>To a square without a statue; when there is none, any square is shown.</summary>
    public static void GoToEmptyOrRandomSquareStatue(bool enterBuildingDirectly)
    {
        if (GetEmptySquareStatue() is { Length: > 0 } empty)
            GoToBuilding(empty, enterBuildingDirectly);
        else if (GetRandomSquareStatue() is { Length: > 0 } any && City.GetBuildingViewByPlayerBuildingId(any) is { } square)
            InTown(() => HelperCore.GoToTarget(square.Object));
    }

    public static string GetEmptySquareStatue() => Player.currentCity.GetEmptySquareStatue()?.playerBuildingId ?? "";

    /// <summary>Empty when the game has no squares, none when the player has none.</summary>
    public static string? GetRandomSquareStatue() =>
        AnyOf([.. Containers.Get<DatabaseBuildingsScriptable>().GetAllBuildingsPathByBuildingType(BuildingType.STATUE_SQUARE) ?? []]) is { } path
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

    /// <summary>Hides all pages and ends the upgrade.</summary>
    public static void TriggerCompleteUpgrade()
    {
        ChangePage("");
        Send(new TriggerUpgradeCompleteBuilding());
    }

    /// <summary>Awaited between closing a screen and leaving for somewhere else.</summary>
    public static Task WaitForRadialMenu() => Wait.Milliseconds(RadialMenuMilliseconds);
}
