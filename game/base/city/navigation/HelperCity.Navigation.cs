namespace Vantor.Helper;

/// <summary>Takes the player to buildings, lots and other places in the city.</summary>
public static partial class HelperCity
{
    /// <summary>How long a closed menu remains visible.</summary>
    const int RadialMenuFadeMilliseconds = 400, ListFadeMilliseconds = 200;

    static bool IsVisiting => GameData.Player.isVisitingCity;

    static void ChangePage(string page) => Send(new TriggerChangePage(page));

    /// <summary>Returns true while the city's scene is active, and false while the player is in a building's 3D room.</summary>
    public static bool IsOnCityBuilding() => World.Current.Scenes.Find<CitySelectSystem>() is not null;

    /// <summary>Whether the city's scene is active. False while the player is in a building's 3D room.</summary>
    public static bool IsPlayerInCity => IsOnCityBuilding();

    /// <summary>Whether the player is on the main page of their own city, and nothing prevents taps there.</summary>
    public static bool IsCityIdle => GameData.City.isCityLoaded
        && GameData.Pages is { currentPage: CityPages.Main, HasPopupOpen: false } && CitySelectSystem.AcceptsTaps;

    /// <summary>
    /// Returns whether the player is inside a building of this type. Buildings without a type of their own are found by their id, such as "lighthouse_path".
    /// </summary>
    public static bool IsPlayerInside(BuildingType type, string buildingPath = "")
    {
        if (GameData.Pages.currentPage == CityPages.Main)
            return false;

        var openMenus = World.Current.Scenes.FindAll<BaseBuildingMenu>();
        return openMenus.Exists(menu => menu.buildingType == type && menu.buildingPath == buildingPath);
    }

    /// <summary>Runs an action in the city. If the player is in a building's 3D room, takes the player back to the city first.</summary>
    public static void RunInCity(Action action)
    {
        var roomMenu = IsPlayerInCity ? null : FindMenuOfRoom();
        if (roomMenu is null)
        {
            action();
            return;
        }

        // the room's menu sends this event when the city is visible again. Until then, the city's buttons are hidden
        EventManager.Instance.AddListenerOnce<TriggerActionBeforeCloseBuildingMenu>(_ =>
        {
            GoToCityPage();
            action();
        });
        roomMenu.LeaveBuilding();
    }

    /// <summary>Returns the menu of the 3D room that the player is in, or null if the player is in no room.</summary>
    static BaseBuildingMenu? FindMenuOfRoom() =>
        World.Current.Scenes.FindAll<BaseBuildingMenu>(withInactive: true).Find(static menu => menu.fromOutCity);

    /// <summary>Whether the city is only shown for a moment, because the player is on the way from a building's 3D room to another place.</summary>
    public static bool IsPassingThroughCity => EventManager.Instance.HasOneTimeListener<TriggerActionBeforeCloseBuildingMenu>();

    /// <summary>Runs an action for which the player must see the city. Before that, takes the player back to the city and closes pages that hide it.</summary>
    public static void RunWithCityVisible(Action action) => RunInCity(() =>
    {
        if (CityPages.KeepsCityVisible(GameData.Pages.currentPage))
            ClearSelection();
        else
            GoToCityPage();
        HelperCore.ChangeCamera(MyCameraType.CITY, action);
    });

    /// <summary>Deselects the selected building or object, and closes its page, so that another building or object can be opened.</summary>
    public static void ClearSelection()
    {
        if (GameData.City.HasSelectedSomething())
            GoToCityPage();
    }

    // --- buildings

    /// <summary>Takes the player to a building of this type.</summary>
    /// <param name="frameType">The type of vehicle that the workshop assembles. Only used for buildings of the type ASSEMBLE. NONE means VEHICLE.</param>
    public static void GoToBuilding(BuildingType buildingType, FrameType frameType = FrameType.NONE, bool enterBuildingDirectly = false)
    {
        if (buildingType == BuildingType.NONE)
            return;

        var workshopId = buildingType == BuildingType.ASSEMBLE ? FindWorkshopId(frameType) : null;
        if (workshopId is not null)
            GoToBuilding(workshopId, enterBuildingDirectly);
        else
            RunAfterClosingPages(() => GoDirectlyTo(buildingType, moveCamera: true, enterBuildingDirectly));
    }

    /// <summary>Returns the id of the player's workshop that assembles this type of vehicle, or null if there is none.</summary>
    static string? FindWorkshopId(FrameType frameType)
    {
        var assembledType = frameType == FrameType.NONE ? FrameType.VEHICLE : frameType;
        return GameData.City.GetAssembleBuildingViewByFrame(assembledType)?.GetPlayerBuildingId();
    }

    public static void GoToBuilding(string playerBuildingId, bool enterBuildingDirectly = false) =>
        RunAfterClosingPages(() => GoDirectlyTo(playerBuildingId, moveCamera: true, enterBuildingDirectly));

    /// <summary>Takes the player into the building of the collections and opens the tab with this collection.</summary>
    public static void GoToCollection(CollectionData collection)
    {
        var collections = GameData.Collections;
        collections.selectedTab = collection.collectionType;
        collections.selectedSubTab = collection.collectionSubType ?? "";
        GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true);
    }

    /// <summary>Takes the player out of a building's 3D room, closes the pages above the city, and then runs the action.</summary>
    static void RunAfterClosingPages(Action action) => RunInCity(() =>
    {
        ClearSelection();
        ChangePage(CityPages.EmptyPage);
        HelperCore.ChangeCamera(MyCameraType.CITY, action);
    });

    /// <summary>Closes the page that lists the buildings, and takes the player to one of them without entering it.</summary>
    public static async Task GoToBuildingFromList(string playerBuildingId)
    {
        ChangePage(CityPages.EmptyPage);
        await Wait.Milliseconds(ListFadeMilliseconds);
        GoToBuilding(playerBuildingId);
    }

    /// <summary>
    /// Takes the player to the building with this id, such as "pawnshop_path". If the player doesn't have it, goes to a lot where it can be built.
    /// </summary>
    public static void GoToBuildingByPath(string buildingPath, bool enterBuildingDirectly = false)
    {
        var building = GameData.City.GetBuildingViewByBuildingConfigId(buildingPath, prioritizeHighestLevel: true);
        if (building?.GetPlayerBuildingId() is { } playerBuildingId)
            GoToBuilding(playerBuildingId, enterBuildingDirectly);
        else
            GoToAnyLot(moveCamera: true);
    }

    /// <summary>Called when the player leaves a building's page. Takes the player to another building if this action requests it.</summary>
    public static void DoActionBeforeCloseBuildingMenu(ActionBeforeClose action)
    {
        if (action.actionBeforeClose == ActionBeforeCloseBuildingMenuType.SEND_TO_BUILDING)
            GoToBuildingByPath(action.parameterString);
    }

    /// <summary>Opens a building of this type. The player must already see the city.</summary>
    public static void GoDirectlyTo(BuildingType buildingType, bool moveCamera, bool enterBuildingDirectly)
    {
        ChangePage(CityPages.EmptyPage);
        Send(new TriggerOpenBuilding(buildingType, moveCamera, enterBuildingDirectly));
    }

    /// <summary>Opens the building with this id. The player must already see the city.</summary>
    public static void GoDirectlyTo(string playerBuildingId, bool moveCamera, bool openBuildingDirectly)
    {
        ChangePage(CityPages.EmptyPage);
        Send(new TriggerOpenBuilding(playerBuildingId, moveCamera, openBuildingDirectly));
    }

    /// <summary>Takes the player to the workshop that assembles this type of vehicle, as if the player had tapped the workshop.</summary>
    public static void GoToAssembleType(FrameType frameType, CityReferencesData city) => city.GetAssembleBuildingViewByFrame(frameType)?.OnTapBuilding();

    /// <summary>
    /// Returns the id of an animation of the player's haul car, such as its drive home after an auction. Sending <see cref="TriggerLoadObjCity"/> with this id
    /// starts the animation.
    /// </summary>
    public static string GetPlayerCarAnimationPosition(PlayerCarPosition position) => $"{CityAdressableObjectType.PLAYER_CAR}_{position}";

    // --- lots

    /// <summary>Takes the player to the city and opens a lot there, as if the player had tapped it.</summary>
    public static void GoToLot(string lotId, bool moveCamera) => RunWithCityVisible(() =>
    {
        ChangePage("");
        Send(new TriggerOpenLot(lotId, moveCamera));
    });

    /// <summary>Takes the player to a lot where something can be built. Does nothing if there is none.</summary>
    public static void GoToAnyLot(bool moveCamera)
    {
        var lotId = GetAnyLotId();
        if (lotId.Length > 0)
            GoToLot(lotId, moveCamera);
    }

    /// <summary>Shows whether a lot belongs to the player. Only logs a warning if the lot is null.</summary>
    public static void SetUnlockLot(LotView? lot, bool unlock, bool doFeedback)
    {
        if (lot is null)
            Log.Warning("Some LOTView was null! This is a error!");
        else
            lot.UnlockLot(unlock, doFeedback);
    }

    public static bool HasAnyLot() => GetAnyLotId().Length > 0;

    /// <summary>Returns the id of an empty lot of the player. If there is none, returns a random lot that the player can buy, or an empty string.</summary>
    public static string GetAnyLotId()
    {
        var city = GameData.PlayerCity;
        var allLots = GameData.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data);

        // locked lots are only a part of the landscape
        var emptyLots = allLots.Where(lot => !lot.locked && !city.CheckLotIsInUse(lot.id)).ToList();

        var ownLot = emptyLots.Find(lot => city.HasLotSaveData(lot.id));
        if (ownLot is not null)
            return ownLot.id;

        var lotsForSale = emptyLots.FindAll(lot => GameData.PlayerStatus.CheckRequirements(lot.requirementsData));
        var chosenLot = ChooseRandom(lotsForSale);
        return chosenLot?.id ?? "";
    }

    /// <summary>Returns a random element, or null if the list is empty.</summary>
    static T? ChooseRandom<T>(List<T> list) where T : class => list.Count == 0 ? null : list[World.Current.Random.Next(list.Count)];

    // --- parking spots

    /// <summary>Takes the player to an empty parking spot. If the player has none, goes to one that the player can buy.</summary>
    public static void GoToEmptyOrRandomParkingSpot(FrameType frameType) =>
        RunWithCityVisible(() => Send(new TriggerOpenParkingSpot(GetParkingSpotId(frameType), moveCamera: true)));

    public static bool HasAnyParkingSpot() => GetParkingSpotId(FrameType.NONE).Length > 0;

    /// <summary>Returns the id of an empty parking spot or, if the player has none, of one for sale. Empty if there is neither.</summary>
    static string GetParkingSpotId(FrameType frameType)
    {
        var emptySpotId = GetAnyEmptySlotId(frameType);
        return emptySpotId.Length > 0 ? emptySpotId : GetAnyAvaliableParkingSpot(frameType);
    }

    /// <summary>Returns the id of the first empty parking spot of the player, or an empty string if there is none.</summary>
    /// <param name="frameType">The type of vehicle that fits the parking spot; NONE for any type.</param>
    public static string GetAnyEmptySlotId(FrameType frameType) => GameData.PlayerCity.parkingSpotsSaveData
        .Where(static spot => !spot.HasItem())
        .Select(static spot => ParkingSpots.GetParkingSpotsData(spot.id))
        .FirstOrDefault(spot => spot is not null && AcceptsVehicle(spot, frameType))?.id ?? "";

    /// <summary>Returns the id of the first parking spot that the player can buy, or an empty string if there is none.</summary>
    public static string GetAnyAvaliableParkingSpot(FrameType frameType)
    {
        var ownSpots = GameData.PlayerCity.parkingSpotsSaveData;
        var spotForSale = Array.Find(ParkingSpots.parkingSpotsData, spot =>
            AcceptsVehicle(spot, frameType)
            && !ownSpots.Exists(ownSpot => ownSpot.id == spot.id)
            && GameData.PlayerStatus.CheckRequirements(spot.requirements));
        return spotForSale?.id ?? "";
    }

    static CityParkingSpotsData ParkingSpots => GameData.Get<SettingsCityParkingSpotsScriptable>().Data;

    static bool AcceptsVehicle(ParkingSpotData spot, FrameType frameType) => frameType == FrameType.NONE || spot.type == frameType;

    // --- statue squares

    /// <summary>Takes the player to a statue square without a statue. If there is none, only moves the camera to a random statue square.</summary>
    public static void GoToEmptyOrRandomSquareStatue(bool enterBuildingDirectly)
    {
        var emptySquareId = GetEmptySquareStatue();
        if (emptySquareId.Length > 0)
        {
            GoToBuilding(emptySquareId, enterBuildingDirectly);
            return;
        }

        var randomSquareId = GetRandomSquareStatue();
        var ownsSquare = !string.IsNullOrEmpty(randomSquareId);
        if (!ownsSquare)
            return;

        var square = GameData.City.GetBuildingViewByPlayerBuildingId(randomSquareId);
        if (square is not null)
            RunWithCityVisible(() => HelperCore.GoToTarget(square.Object));
    }

    /// <summary>Returns the id of a statue square without a statue, or an empty string if the player has none.</summary>
    public static string GetEmptySquareStatue() => GameData.PlayerCity.GetEmptySquareStatue()?.playerBuildingId ?? "";

    /// <summary>Chooses one of the game's statue squares at random. Returns its id in the player's city; null or empty if the player doesn't own it.</summary>
    public static string? GetRandomSquareStatue()
    {
        var allSquares = GameData.Get<DatabaseBuildingsScriptable>().GetAllBuildingsPathByBuildingType(BuildingType.STATUE_SQUARE);
        var chosenSquare = ChooseRandom([.. allSquares ?? []]);
        if (chosenSquare is null)
            return "";

        var ownSquare = GameData.PlayerCity.GetBuildingSaveData(BuildingType.STATUE_SQUARE, buildingPath: chosenSquare.Data.id);
        return ownSquare?.playerBuildingId;
    }

    // --- back to the city

    /// <summary>Opens the main page of the city that is shown. This also closes other pages, and deselects the selected building or object.</summary>
    public static void GoToCityPage() => ChangePage(IsVisiting ? CityPages.VisitedCity : CityPages.Main);

    /// <summary>
    /// Hides all pages while something happens in the city. In the player's own city, the top bar stays visible, because payments and rewards change its
    /// balances meanwhile.
    /// </summary>
    public static void HidePagesExceptTopBar()
    {
        ChangePage(CityPages.EmptyPage);
        if (!IsVisiting)
            ShowTopBar();
    }

    /// <summary>Shows the bar with the player's balances, until the next page opens.</summary>
    public static void ShowTopBar()
    {
        var balances = GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;
        var coins = balances.GetValueOrDefault(CurrencyType.SC)?.gameObject.NullIfDestroyed();
        coins?.GetInParents<UIPage>()?.SetPageEnableStatus(doEnable: true);
    }

    /// <summary>Moves the camera back from a building, opens the city's main page, and then runs the callback.</summary>
    public static void ReturnCity(RuntimeCityReferencesScriptable references, Action? callback)
    {
        ReturnCameraToCity();
        ReturnToMainMenu(references);
        callback?.Invoke();
    }

    /// <summary>Moves the camera back from the close-up of a building to the view of the whole city.</summary>
    public static void ReturnCameraToCity() => HelperCore.ReturnToMainCamera();

    /// <summary>Opens the main page of the player's city, where the player can do anything again.</summary>
    public static void ReturnToMainMenu(RuntimeCityReferencesScriptable references)
    {
        ChangePage(CityPages.Main);
        references.Data.SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    /// <summary>Hides all pages, and then completes the upgrade of the building that the player has selected.</summary>
    public static void TriggerCompleteUpgrade()
    {
        ChangePage("");
        Send(new TriggerUpgradeCompleteBuilding());
    }

    /// <summary>Waits long enough for a closed page or radial menu to disappear. Call this before taking the player to another place in the city.</summary>
    public static Task WaitForRadialMenu() => Wait.Milliseconds(RadialMenuFadeMilliseconds);
}
