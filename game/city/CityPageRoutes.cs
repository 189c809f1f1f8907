using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>The routes by which the game's --page switch opens the pages of the city's buildings, with the buildings in different states.</summary>
public sealed class CityPageRoutes : IPageRoutes
{
    const string PawnshopId = "pawnshop_path", CottageId = "rent_house_cottage_path",
        TowerId = "rent_house_tower_path", FlowersId = "decoration_flowers_path";

    const string ParkingSpotId = "2_parking_spot";

    public IEnumerable<PageRoute> Routes =>
        [.. BuildingRoutes, .. UpgradeRoutes, .. IncomeAndStateRoutes, .. LotRoutes, .. VisitRoutes, .. TrashRoutes, .. ParkingRoutes];

    // --- buildings

    static PageRoute[] BuildingRoutes =>
    [
        CreateTapRoute(CityPages.BuildingRadialMenu, PawnshopId),
        CreateTapRoute("damaged house", CottageId, SetDamaged),
        CreateTapRoute("decoration", FlowersId),
        CreateTapRoute("own house", "player_house_path"),
        CreateTapRoute("building that rises", PawnshopId, static (_, building) => SetUpgradeRunning(building, minutes: 14)),
        CreateTapRoute(CityPages.BuildingRepair, PawnshopId, static (_, building) => building.cityBuildingStatus = BuildingStatus.BROKEN),
        CreateTapRoute("locked ruin", "airport_path", static (player, building) =>
        {
            building.cityBuildingStatus = BuildingStatus.BROKEN;
            player.playerStatus.level = 9;
        }),
        CreateTapRoute(CityPages.ConstructionTimer, TowerId, static (_, building) => SetUnderConstruction(building, minutes: 50)),
        CreateTapRoute("site without materials", "decoration_wheel_path", static (player, building) =>
        {
            SetUnderConstruction(building, minutes: 0);
            player.playerWallet.RemoveAllMaterials();
        }),
        CreateSelectionRoute(CityPages.BuildingSubMenu, PawnshopId, static () => CityPages.OpenPage(CityPages.BuildingSubMenu)),
        CreateSelectionRoute("about a grown building", PawnshopId, static () => CityPages.OpenPage(CityPages.BuildingSubMenu),
            static (_, building) => SetHighestLevel(building)),
        CreateSelectionRoute(CityPages.BuildingBenefits, PawnshopId, static () => CityPages.OpenPopup(CityPages.BuildingBenefits)),
        CreateSelectionRoute(CityPages.ArchiveWarning, FlowersId, static () => CityPages.OpenPopup(CityPages.ArchiveWarning)),
        CreateSelectionRoute(CityPages.CannotDestroyPopup, CottageId, static () => CityPages.OpenPopup(CityPages.CannotDestroyPopup)),
    ];

    /// <summary>Creates a route to the page that a tap on a building opens.</summary>
    /// <param name="prepare">Changes the building and the player before the city is loaded.</param>
    static PageRoute CreateTapRoute(string name, string configId, Action<PlayerData, BuildingSaveData>? prepare = null) =>
        new(name, () => TapBuilding(configId))
        {
            PrepareTestPlayer = player => ChangeBuilding(player, configId, prepare),
        };

    static Task TapBuilding(string configId)
    {
        FindBuilding(configId).OnTapBuilding();
        return HelperCore.WaitUntil(static () => !HelperCity.IsCityIdle);
    }

    /// <summary>Creates a route to a page about a building. The building is selected without a tap.</summary>
    static PageRoute CreateSelectionRoute(string name, string configId, Action openPage, Action<PlayerData, BuildingSaveData>? prepare = null) =>
        new(name, () => PageRoute.OpenPageWithAction(() =>
        {
            var building = FindBuilding(configId);
            building.SetupSelection();
            openPage();
        }))
        {
            PrepareTestPlayer = player => ChangeBuilding(player, configId, prepare),
        };

    // --- upgrades

    static PageRoute[] UpgradeRoutes =>
    [
        CreateUpgradeRoute("upgrade in small steps", PawnshopId, static (_, building) => SetLevel(building, level: 3, minorLevel: 1)),
        CreateUpgradeRoute(CityPages.UpgradePopup, PawnshopId, static (_, building) => SetReadyForUpgrade(building)),
        CreateUpgradeRoute("upgrade without materials", PawnshopId, static (player, building) =>
        {
            SetReadyForUpgrade(building);
            player.playerWallet.RemoveAllMaterials();
        }),
        CreateUpgradeRoute("upgrade with requirement", PawnshopId, static (player, building) =>
        {
            SetLevel(building, level: 4, minorLevel: 4);
            player.playerStatus.level = 9;
        }),
        CreateUpgradeRoute("upgrade after another", "repairshop_path", RequireUpgradeOfLaundry),
        CreateUpgradeRoute("upgrade that runs", PawnshopId, static (_, building) => SetUpgradeRunning(building, minutes: 14)),
        CreateSelectionRoute("highest level", PawnshopId, OpenPawnshopUpgrade, static (_, building) => SetHighestLevel(building)),
        new(CityPages.UpgradeCompleted, TapUpgradedBuilding)
        {
            PrepareTestPlayer = static player => ChangeBuilding(player, PawnshopId, static (_, building) => SetUpgradeRunning(building, minutes: -1)),
        },
    ];

    /// <summary>Creates a route to the upgrade page of a building.</summary>
    static PageRoute CreateUpgradeRoute(string name, string configId, Action<PlayerData, BuildingSaveData> prepare) => new(name, async () =>
    {
        await TapBuilding(configId);
        await Wait.Seconds(1);
        World.Current.Scenes.Find<CityRadialSubMenuView>()!.EnterUpgrade();
    })
    {
        PrepareTestPlayer = player => ChangeBuilding(player, configId, prepare),
    };

    /// <summary>Changes the levels of two buildings so that the laundry must be upgraded before the repair shop.</summary>
    static void RequireUpgradeOfLaundry(PlayerData player, BuildingSaveData repairShop)
    {
        // after the last small step of level 3, the repair shop can only get level 4
        repairShop.cityBuildingStatus = BuildingStatus.NORMAL;
        repairShop.endDateTime = null;
        SetLevel(repairShop, level: 3, minorLevel: 4);

        // this needs a laundry at level 3; the player's own level is high enough
        player.playerStatus.level = 12;
        var laundry = player.playerCity.buildingsData.Find(static building => building.buildingConfigId == "cleaning_path")!;
        laundry.level = 1;
    }

    static void OpenPawnshopUpgrade()
    {
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(FindBuilding(PawnshopId).buildingSaveData);
        CityPages.OpenPage(CityPages.UpgradeBackground);
        CityPages.OpenPopup(CityPages.UpgradePopup);
    }

    /// <summary>Taps a building whose upgrade has just ended, and waits until the popup about its new level opens.</summary>
    static Task TapUpgradedBuilding()
    {
        FindBuilding(PawnshopId).OnTapBuilding();
        return HelperCore.WaitUntil(static () => GameData.Pages.IsTopPopup(CityPages.UpgradeCompleted));
    }

    // --- incomes and states of buildings

    static PageRoute[] IncomeAndStateRoutes =>
    [
        CreateSelectionRoute(FallbackBuildingMenu.PageName, "airport_path", static () => CityPages.OpenPage(FallbackBuildingMenu.PageName)),
        new("first income", static () => PageRoute.OpenPageWithAction(static () => CityPages.OpenPage(CityPages.CityIncome)))
        {
            PrepareTestPlayer = LeaveOneIncome,
        },
        new("building states", static () => Task.CompletedTask) { PrepareTestPlayer = PrepareBuildingStates },
    ];

    /// <summary>Leaves only the income of the cottages. All other buildings that have an income become ruins.</summary>
    static void LeaveOneIncome(PlayerData player)
    {
        foreach (var building in player.playerCity.buildingsData)
        {
            // a statue square has an income without a start time
            var hasIncome = building.collectDataStartTime is not null || building.buildingType == BuildingType.STATUE_SQUARE;
            var isCottage = building.buildingConfigId == CottageId;
            if (hasIncome && !isCottage)
                building.cityBuildingStatus = BuildingStatus.BROKEN;
        }
    }

    // --- lots

    static PageRoute[] LotRoutes =>
    [
        new(CityPages.BuildingPlacement, ShowPlacement) { PrepareTestPlayer = EnsureFreeLot },
        new(CityPages.BuildMenu, TapFreeLot) { PrepareTestPlayer = EnsureFreeLot },
        new(CityPages.BuyLot, static () => TapLot(static lot => !lot.unlocked && !lot.settingsLot.Data.locked)) { PrepareTestPlayer = TakeLotFromPlayer },
        new(CityPages.BuildingInfo, OpenFirstCard) { PrepareTestPlayer = EnsureFreeLot },
    ];

    /// <summary>Removes one of the player's lots, so that the player can buy it.</summary>
    static void TakeLotFromPlayer(PlayerData player)
    {
        EnsureFreeLot(player);
        var freeLotId = player.playerCity.GetFreeLotView();
        player.playerCity.lotsData.RemoveAll(lot => lot.lotConfigId == freeLotId);
    }

    /// <summary>Opens the build menu, and taps its first card.</summary>
    static async Task OpenFirstCard()
    {
        await TapFreeLot();
        await HelperCore.WaitUntil(static () => World.Current.Scenes.FindAll<BuildingButton>().Count > 0);
        World.Current.Scenes.FindAll<BuildingButton>()[0].OnClick();
    }

    static Task TapFreeLot() => TapLot(IsFreeLot);

    static bool IsFreeLot(LotView lot) => lot.unlocked && !lot.LotIsInUse();

    // --- visits, trash and parking spots

    static PageRoute[] VisitRoutes => [new(CityPages.VisitedCity, VisitOtherCity)];

    /// <summary>Takes the bus to another city, and waits until the player has arrived there.</summary>
    static async Task VisitOtherCity()
    {
        World.Current.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
        await HelperCore.WaitUntil(static () => GameData.Pages.IsTopPopup(CityPages.VisitPopup));

        // the popup's buttons ignore taps at first
        await Wait.Seconds(1);
        World.Current.Scenes.Find<PopupVisitCity>()!.costButton.Object.GetInBranch<Button>()!.Click();
        await HelperCore.WaitUntil(static () => GameData.Pages.currentPage == CityPages.VisitedCity
            && GameData.City.isCityLoaded && !WaitRequirementNoLoadingScreen.IsLoadingScreenShown);
        await Wait.Seconds(1);
    }

    static PageRoute[] TrashRoutes =>
    [
        new("trash", static () => Task.CompletedTask) { PrepareTestPlayer = ScatterTrash },
        new(CityPages.RoadTrash, static () => PageRoute.OpenPageWithAction(TapFirstTrash)) { PrepareTestPlayer = ScatterTrash },
    ];

    static void TapFirstTrash()
    {
        var firstSpot = World.Current.Scenes.Find<RoadTrashMaintenanceSystem>()!.currentRoadMaintenances[0];
        firstSpot.maintenanceCityObjView!.OnInteractableObj();
    }

    static PageRoute[] ParkingRoutes =>
    [
        CreateParkingRoute("parking spot for sale", ownedSpot: null),
        CreateParkingRoute("free parking spot", new() { id = ParkingSpotId }),
        CreateParkingRoute(CityPages.ParkingSpot, new()
        {
            id = ParkingSpotId,
            vehicle = new() { itemConfigId = "camper_van", playerItemId = "parked", networth = 40, price = 900 },
        }),
    ];

    /// <summary>Creates a route to the page of a parking spot.</summary>
    /// <param name="ownedSpot">Record of the spot; null if it is still for sale.</param>
    static PageRoute CreateParkingRoute(string name, ParkingSpotSaveData? ownedSpot) => new(name, static () => PageRoute.OpenPageWithAction(static () =>
        GameData.City.GetParkingSpotView(ParkingSpotId)!.OnTapParkingSpot()))
    {
        PrepareTestPlayer = player =>
        {
            player.playerCity.parkingSpotsSaveData.RemoveAll(static spot => spot.id == ParkingSpotId);
            if (ownedSpot is not null)
                player.playerCity.parkingSpotsSaveData.Add(ownedSpot);
        },
    };

    // --- common steps

    static BuildingView FindBuilding(string configId) =>
        PageRoute.GetOrThrowIfNull(GameData.City.BuildingsView.Find(view => view.buildingSaveData?.buildingConfigId == configId));

    static void ChangeBuilding(PlayerData player, string configId, Action<PlayerData, BuildingSaveData>? prepare)
    {
        var building = PageRoute.GetOrThrowIfNull(player.playerCity.buildingsData.Find(building => building.buildingConfigId == configId));
        // removes the building's accumulated income, because a tap would otherwise collect it instead of opening the page
        building.collectDataStartTime = ServerTime;
        prepare?.Invoke(player, building);
    }

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    static void SetLevel(BuildingSaveData building, int level, int minorLevel)
    {
        building.level = level;
        building.minorLevel = minorLevel;
    }

    /// <summary>Gives a building the last of its minor levels, so that the next major level follows.</summary>
    static void SetReadyForUpgrade(BuildingSaveData building) => SetLevel(building, level: 2, minorLevel: 4);

    static void SetHighestLevel(BuildingSaveData building) => SetLevel(building, level: 6, minorLevel: 10);

    /// <param name="minutes">Remaining time; negative for an upgrade that has ended.</param>
    static void SetUpgradeRunning(BuildingSaveData building, double minutes)
    {
        SetReadyForUpgrade(building);
        building.endDateTime = ServerTime.AddMinutes(minutes);
    }

    static void SetUnderConstruction(BuildingSaveData building, double minutes)
    {
        building.cityBuildingStatus = BuildingStatus.BUILDING;
        building.endDateTime = ServerTime.AddMinutes(minutes);
    }

    static void SetDamaged(PlayerData player, BuildingSaveData building)
    {
        building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
        player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = building.playerBuildingId }];
    }

    /// <summary>Makes sure that the player has a free lot. Removes a decoration if necessary.</summary>
    static void EnsureFreeLot(PlayerData player)
    {
        var city = player.playerCity;
        if (city.GetFreeLotView() is not null)
            return;

        // the lot on which this decoration stands is free afterwards
        var lastDecoration = city.buildingsData.FindLast(static building => building.buildingType == BuildingType.DECORATION)!;
        city.buildingsData.Remove(lastDecoration);
    }

    static Task TapLot(Predicate<LotView> filter)
    {
        Array.Find(GameData.City.LotsView, filter)!.OnTapLot();
        return HelperCore.WaitUntil(static () => !HelperCity.IsCityIdle);
    }

    /// <summary>Shows a new building on a free lot, and the page on which the player confirms the purchase.</summary>
    static async Task ShowPlacement()
    {
        var lot = Array.Find(GameData.City.LotsView, IsFreeLot)!;
        GameData.City.SetSelectedLot(lot);
        lot.HideAllNotifications();

        var preview = CreatePreviewOnSelectedLot(decorationId: "012_bandstand");
        await HelperCore.WaitAtLeastOneFrame();
        preview.FocusCityCamera();
        CityPages.OpenPage(CityPages.BuildingPlacement);
    }

    static BuildingView CreatePreviewOnSelectedLot(string decorationId)
    {
        var system = World.Current.Scenes.Find<CityEditSystem>()!;
        var preview = GameData.Get<RuntimeCityReferencesScriptable>().CreateBuildingView(BuildingType.DECORATION, system.Object);
        system.previewBuilding = preview;
        preview.CreatePreviewBuilding(callbackEndLoadModel: null, decorationId, playerBuildingId: null);
        return preview;
    }

    /// <summary>Puts several buildings into different states, so that one picture shows all these states.</summary>
    static void PrepareBuildingStates(PlayerData player)
    {
        SetState("pawnshop_path", BuildingStatus.NORMAL, progress: 0.4);
        SetState("collection_path", BuildingStatus.NORMAL, progress: 1);
        SetState("cleaning_path", BuildingStatus.BUILDING, progress: 0.1);
        SetState("repairshop_path", BuildingStatus.BUILDING, progress: 0.4);
        SetState("college_path", BuildingStatus.BUILDING, progress: 0.8);
        SetState("maingallery_path", BuildingStatus.BUILDING, progress: 1);
        SetState("fleamarket_path", BuildingStatus.BROKEN, progress: null);

        // progress is the completed fraction of an upgrade or a construction, or null if the building has neither
        void SetState(string configId, BuildingStatus status, double? progress)
        {
            var building = player.playerCity.buildingsData.Find(building => building.buildingConfigId == configId)!;
            building.cityBuildingStatus = status;
            building.endDateTime = progress is null ? null : GetEndOfWork(progress.Value);

            // the income of one day is waiting in the building
            building.collectDataStartTime = ServerTime.AddDays(-1);
        }
    }

    /// <summary>Returns the end of an upgrade or a construction that takes one hour in total.</summary>
    /// <param name="progress">The completed fraction. 1 means that the work has just ended.</param>
    static DateTime GetEndOfWork(double progress)
    {
        var remainingTime = TimeSpan.FromHours(1 - progress) - TimeSpan.FromSeconds(1);
        return ServerTime + remainingTime;
    }

    /// <summary>Puts ten pieces of trash on the streets, each of another type.</summary>
    static void ScatterTrash(PlayerData player)
    {
        var trash = new List<ActiveRoadMaintenance>();
        for (var type = RoadTrashMaintenanceType.BIG_DUMPSTER; type <= RoadTrashMaintenanceType.MISC; type++)
        {
            // the places for trash are numbered from 1
            var place = trash.Count + 1;
            trash.Add(new() { id = $"{place}", trashType = type, costReward = "road_small" });
        }

        // nothing else gets dirty or damaged while the page is open
        var later = ServerTime.AddYears(1);
        player.playerCityMaintenance = new()
        {
            rentHouse = new() { nextOccurrence = later },
            statueSquare = new() { nextOccurrence = later },
            roadTrash = new() { nextOccurrence = later, activeMaintenance = [.. trash] },
        };
    }
}
