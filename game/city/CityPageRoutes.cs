using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>The routes by which the game's --page switch opens the pages of the city's buildings, with the buildings in different states.</summary>
public sealed class CityPageRoutes : IPageRoutes
{
    const string PawnshopPath = "pawnshop_path", CottagePath = "rent_house_cottage_path",
        TowerPath = "rent_house_tower_path", FlowersPath = "decoration_flowers_path";

    public IEnumerable<PageRoute> Routes =>
    [
        CreateTapRoute(CityPages.BuildingRadialMenu, PawnshopPath),
        CreateTapRoute("damaged house", CottagePath, SetDamaged),
        CreateTapRoute("decoration", FlowersPath),
        CreateTapRoute("own house", "player_house_path"),
        CreateTapRoute("building that rises", PawnshopPath, static (_, building) => SetUpgradeRunning(building, 14)),
        CreateTapRoute(CityPages.BuildingRepair, PawnshopPath, static (_, building) => building.cityBuildingStatus = BuildingStatus.BROKEN),
        CreateTapRoute("locked ruin", "airport_path",
            static (player, building) => (building.cityBuildingStatus, player.playerStatus.level) = (BuildingStatus.BROKEN, 9)),
        CreateTapRoute(CityPages.ConstructionTimer, TowerPath, static (_, building) => SetUnderConstruction(building, 50)),
        CreateTapRoute("site without materials", "decoration_wheel_path", static (player, building) =>
        {
            SetUnderConstruction(building, 0);
            player.playerWallet.RemoveAllMaterials();
        }),
        CreateSelectionRoute(CityPages.BuildingSubMenu, PawnshopPath, static () => CityPages.OpenPage(CityPages.BuildingSubMenu)),
        CreateSelectionRoute("about a grown building", PawnshopPath, static () => CityPages.OpenPage(CityPages.BuildingSubMenu),
            static (_, building) => (building.level, building.minorLevel) = (6, 10)),
        CreateSelectionRoute(CityPages.BuildingBenefits, PawnshopPath, static () => CityPages.OpenPopup(CityPages.BuildingBenefits)),
        CreateSelectionRoute(CityPages.ArchiveWarning, FlowersPath, static () => CityPages.OpenPopup(CityPages.ArchiveWarning)),
        CreateSelectionRoute(CityPages.CannotDestroyPopup, CottagePath, static () => CityPages.OpenPopup(CityPages.CannotDestroyPopup)),
        CreateUpgradeRoute("upgrade in small steps", PawnshopPath, static (_, building) => (building.level, building.minorLevel) = (3, 1)),
        CreateUpgradeRoute(CityPages.UpgradePopup, PawnshopPath, static (_, building) => SetReadyForUpgrade(building)),
        CreateUpgradeRoute("upgrade without materials", PawnshopPath, static (player, building) =>
        {
            SetReadyForUpgrade(building);
            player.playerWallet.RemoveAllMaterials();
        }),
        CreateUpgradeRoute("upgrade with requirement", PawnshopPath,
            static (player, building) => (building.level, building.minorLevel, player.playerStatus.level) = (4, 4, 9)),
        CreateUpgradeRoute("upgrade after another", "repairshop_path", static (player, building) =>
        {
            building.cityBuildingStatus = BuildingStatus.NORMAL;
            building.endDateTime = null;
            building.level = 3;
            building.minorLevel = 4;
            player.playerStatus.level = 12;
            player.playerCity.buildingsData.Find(static one => one.buildingConfigId == "cleaning_path")!.level = 1;
        }),
        CreateUpgradeRoute("upgrade that runs", PawnshopPath, static (_, building) => SetUpgradeRunning(building, 14)),
        CreateSelectionRoute("highest level", PawnshopPath, static () =>
        {
            GameData.UpgradingBuilding.SetSelectedSaveBuilding(FindBuilding(PawnshopPath).buildingSaveData);
            CityPages.OpenPage(CityPages.UpgradeBackground);
            CityPages.OpenPopup(CityPages.UpgradePopup);
        }, static (_, building) => (building.level, building.minorLevel) = (6, 10)),
        new(CityPages.UpgradeCompleted, static () =>
        {
            FindBuilding(PawnshopPath).OnTapBuilding();
            return HelperCore.WaitUntil(static () => GameData.Pages.IsTopPopup(CityPages.UpgradeCompleted));
        }) { PrepareTestPlayer = static player => ChangeBuilding(player, PawnshopPath, static (_, building) => SetUpgradeRunning(building, -1)) },
        CreateSelectionRoute(FallbackBuildingMenu.PageName, "airport_path", static () => CityPages.OpenPage(FallbackBuildingMenu.PageName)),
        new("first income", static () =>
        {
            CityPages.OpenPage(CityPages.CityIncome);
            return Task.CompletedTask;
        })
        {
            PrepareTestPlayer = static player => player.playerCity.buildingsData.FindAll(static one => one.buildingConfigId != CottagePath
                && (one.collectDataStartTime is not null || one.buildingType == BuildingType.STATUE_SQUARE))
                .ForEach(static one => one.cityBuildingStatus = BuildingStatus.BROKEN),
        },
        new("building states", static () => Task.CompletedTask) { PrepareTestPlayer = PrepareBuildingStates },
        new(CityPages.BuildingPlacement, ShowPlacement) { PrepareTestPlayer = EnsureFreeLot },
        new(CityPages.BuildMenu, static () => TapLot(static lot => lot.unlocked && !lot.LotIsInUse())) { PrepareTestPlayer = EnsureFreeLot },
        new(CityPages.BuyLot, static () => TapLot(static lot => !lot.unlocked && !lot.settingsLot.Data.locked))
        {
            PrepareTestPlayer = static player =>
            {
                EnsureFreeLot(player);
                var free = player.playerCity.GetFreeLotView();
                player.playerCity.lotsData.RemoveAll(lot => lot.lotConfigId == free);
            },
        },
        new(CityPages.BuildingInfo, async static () =>
        {
            await TapLot(static lot => lot.unlocked && !lot.LotIsInUse());
            await HelperCore.WaitUntil(static () => World.Current.Scenes.FindAll<BuildingButton>().Count > 0);
            World.Current.Scenes.FindAll<BuildingButton>()[0].OnClick();
        }) { PrepareTestPlayer = EnsureFreeLot },
        new(CityPages.VisitedCity, static async () =>
        {
            World.Current.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
            await HelperCore.WaitUntil(static () => GameData.Pages.IsTopPopup(CityPages.VisitPopup));
            await Wait.Seconds(1);
            World.Current.Scenes.Find<PopupVisitCity>()!.costButton.Object.GetInBranch<Button>()!.Click();
            await HelperCore.WaitUntil(static () => GameData.Pages.currentPage == CityPages.VisitedCity
                && GameData.City.isCityLoaded && !WaitRequirementNoLoadingScreen.IsLoadingScreenShown);
            await Wait.Seconds(1);
        }),
        new("trash", static () => Task.CompletedTask) { PrepareTestPlayer = ScatterTrash },
        new(CityPages.RoadTrash, static () =>
        {
            World.Current.Scenes.Find<RoadTrashMaintenanceSystem>()!.currentRoadMaintenances[0].maintenanceCityObjView!.OnInteractableObj();
            return Task.CompletedTask;
        }) { PrepareTestPlayer = ScatterTrash },
        CreateParkingRoute("parking spot for sale", static _ => { }),
        CreateParkingRoute("free parking spot", static player => player.playerCity.parkingSpotsSaveData.Add(new() { id = ParkingSpotId })),
        CreateParkingRoute(CityPages.ParkingSpot, static player => player.playerCity.parkingSpotsSaveData.Add(new()
        {
            id = ParkingSpotId,
            vehicle = new() { itemConfigId = "camper_van", playerItemId = "parked", networth = 40, price = 900 },
        })),
    ];

    const string ParkingSpotId = "2_parking_spot";


    /// <summary>Creates a route to the page that a tap on a building opens.</summary>
    static PageRoute CreateTapRoute(string name, string path, Action<PlayerData, BuildingSaveData>? prepare = null) => new(name, () =>
    {
        FindBuilding(path).OnTapBuilding();
        return HelperCore.WaitUntil(static () => !HelperCity.IsCityIdle);
    })
    { PrepareTestPlayer = player => ChangeBuilding(player, path, prepare) };

    static PageRoute CreateSelectionRoute(string name, string path, Action openPage, Action<PlayerData, BuildingSaveData>? prepare = null) => new(name, () =>
    {
        var building = FindBuilding(path);
        building.Select();
        openPage();
        return Task.CompletedTask;
    })
    { PrepareTestPlayer = player => ChangeBuilding(player, path, prepare) };

    static PageRoute CreateUpgradeRoute(string name, string path, Action<PlayerData, BuildingSaveData> prepare)
    {
        var tap = CreateTapRoute(name, path, prepare);
        return tap with
        {
            OpenPage = async () =>
            {
                await tap.OpenPage!();
                await Wait.Seconds(1);
                World.Current.Scenes.Find<CityRadialSubMenuView>()!.EnterUpgrade();
            },
        };
    }

    static PageRoute CreateParkingRoute(string name, Action<PlayerData> prepare) => new(name, static () =>
    {
        GameData.City.GetParkingSpotView(ParkingSpotId)!.OnTapParkingSpot();
        return Task.CompletedTask;
    })
    {
        PrepareTestPlayer = player =>
        {
            player.playerCity.parkingSpotsSaveData.RemoveAll(static spot => spot.id == ParkingSpotId);
            prepare(player);
        },
    };

    static BuildingView FindBuilding(string path) =>
        PageRoute.GetOrThrowIfNull(GameData.City.BuildingsView.Find(view => view.buildingSaveData?.buildingConfigId == path));

    static void ChangeBuilding(PlayerData player, string path, Action<PlayerData, BuildingSaveData>? prepare)
    {
        var building = PageRoute.GetOrThrowIfNull(player.playerCity.buildingsData.Find(one => one.buildingConfigId == path));
        // removes the building's accumulated income, because a tap would otherwise collect it instead of opening the page
        building.collectDataStartTime = ServerTime;
        prepare?.Invoke(player, building);
    }

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    static void SetReadyForUpgrade(BuildingSaveData building) => (building.level, building.minorLevel) = (2, 4);

    static void SetUpgradeRunning(BuildingSaveData building, double minutes)
    {
        SetReadyForUpgrade(building);
        building.endDateTime = ServerTime.AddMinutes(minutes);
    }

    static void SetUnderConstruction(BuildingSaveData building, double minutes) =>
        (building.cityBuildingStatus, building.endDateTime) = (BuildingStatus.BUILDING, ServerTime.AddMinutes(minutes));

    static void SetDamaged(PlayerData player, BuildingSaveData building)
    {
        building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
        player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = building.playerBuildingId }];
    }

    /// <summary>Makes sure that the player has a free lot. Removes a decoration if necessary.</summary>
    static void EnsureFreeLot(PlayerData player)
    {
        var city = player.playerCity;
        if (city.GetFreeLotView() is null)
            city.buildingsData.Remove(city.buildingsData.FindLast(static building => building.buildingType == BuildingType.DECORATION)!);
    }

    static Task TapLot(Predicate<LotView> filter)
    {
        Array.Find(GameData.City.LotsView, filter)!.OnTapLot();
        return HelperCore.WaitUntil(static () => !HelperCity.IsCityIdle);
    }

    /// <summary>Shows the preview of a new building on a free lot, in the state before the player confirms the purchase.</summary>
    static async Task ShowPlacement()
    {
        var lot = Array.Find(GameData.City.LotsView, static lot => lot.unlocked && !lot.LotIsInUse())!;
        GameData.City.SetSelectedLot(lot);
        lot.HideAllNotifications();
        var system = World.Current.Scenes.Find<CityEditSystem>()!;
        system.previewBuilding = GameData.Get<RuntimeCityReferencesScriptable>().CreateBuildingView(BuildingType.DECORATION, system.Object);
        system.previewBuilding.CreatePreviewBuilding(null, "012_bandstand", null);
        await HelperCore.WaitAtLeastOneFrame();
        system.previewBuilding.FocusCityCamera();
        CityPages.OpenPage(CityPages.BuildingPlacement);
    }

    /// <summary>Puts several buildings into different states, so that one picture shows all these states.</summary>
    static void PrepareBuildingStates(PlayerData player)
    {
        Put("pawnshop_path", BuildingStatus.NORMAL, 0.4);
        Put("collection_path", BuildingStatus.NORMAL, 1);
        Put("cleaning_path", BuildingStatus.BUILDING, 0.1);
        Put("repairshop_path", BuildingStatus.BUILDING, 0.4);
        Put("college_path", BuildingStatus.BUILDING, 0.8);
        Put("maingallery_path", BuildingStatus.BUILDING, 1);
        Put("fleamarket_path", BuildingStatus.BROKEN);

        void Put(string path, BuildingStatus status, double? progress = null)
        {
            var building = player.playerCity.buildingsData.Find(one => one.buildingConfigId == path)!;
            building.cityBuildingStatus = status;
            building.collectDataStartTime = ServerTime.AddDays(-1);
            building.endDateTime = progress is { } value ? ServerTime.AddSeconds(3600 * (1 - value) - 1) : null;
        }
    }

    /// <summary>Puts one piece of each type of trash on the streets.</summary>
    static void ScatterTrash(PlayerData player)
    {
        var later = ServerTime.AddYears(1);
        player.playerCityMaintenance = new()
        {
            rentHouse = new() { nextOccurrence = later },
            statueSquare = new() { nextOccurrence = later },
            roadTrash = new()
            {
                nextOccurrence = later,
                activeMaintenance = [.. Enumerable.Range(1, 10).Select(static spot =>
                    new ActiveRoadMaintenance { id = $"{spot}", trashType = (RoadTrashMaintenanceType)(spot - 1), costReward = "road_small" })],
            },
        };
    }
}
