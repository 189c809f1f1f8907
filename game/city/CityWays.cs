using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Page routes to the pages of buildings, with buildings in many different states.</summary>
public sealed class CityWays : IPageWays
{
    const string Pawnshop = "pawnshop_path", Cottage = "rent_house_cottage_path", Tower = "rent_house_tower_path", Flowers = "decoration_flowers_path";

    public IEnumerable<PageWay> Ways =>
    [
        Tap(CityPages.RadialMenu, Pawnshop),
        Tap("damaged house", Cottage, Damage),
        Tap("decoration", Flowers),
        Tap("own house", "player_house_path"),
        Tap("building that rises", Pawnshop, static (_, building) => Rise(building, 14)),
        Tap(CityPages.Repair, Pawnshop, static (_, building) => building.cityBuildingStatus = BuildingStatus.BROKEN),
        Tap("locked ruin", "airport_path", static (player, building) => (building.cityBuildingStatus, player.playerStatus.level) = (BuildingStatus.BROKEN, 9)),
        Tap(CityPages.BuildTimer, Tower, static (_, building) => Build(building, 50)),
        Tap("site without materials", "decoration_wheel_path", static (player, building) =>
        {
            Build(building, 0);
            player.playerWallet.RemoveAllMaterials();
        }),
        Select(CityPages.SubMenu, Pawnshop, static () => CityPages.Open(CityPages.SubMenu)),
        Select("about a grown building", Pawnshop, static () => CityPages.Open(CityPages.SubMenu), static (_, building) => (building.level, building.minorLevel) = (6, 10)),
        Select(CityPages.Benefits, Pawnshop, static () => CityPages.OpenPopup(CityPages.Benefits)),
        Select(CityPages.ArchiveWarning, Flowers, static () => CityPages.OpenPopup(CityPages.ArchiveWarning)),
        Select(CityPages.CannotDestroy, Cottage, static () => CityPages.OpenPopup(CityPages.CannotDestroy)),
        Upgrade("upgrade in small steps", Pawnshop, static (_, building) => (building.level, building.minorLevel) = (3, 1)),
        Upgrade(CityPages.Upgrade, Pawnshop, static (_, building) => BeforeRise(building)),
        Upgrade("upgrade without materials", Pawnshop, static (player, building) =>
        {
            BeforeRise(building);
            player.playerWallet.RemoveAllMaterials();
        }),
        Upgrade("upgrade with requirement", Pawnshop, static (player, building) => (building.level, building.minorLevel, player.playerStatus.level) = (4, 4, 9)),
        Upgrade("upgrade after another", "repairshop_path", static (player, building) =>
        {
            (building.cityBuildingStatus, building.endDateTime, building.level, building.minorLevel, player.playerStatus.level) = (BuildingStatus.NORMAL, null, 3, 4, 12);
            player.playerCity.buildingsData.Find(static one => one.buildingConfigId == "cleaning_path")!.level = 1;
        }),
        Upgrade("upgrade that runs", Pawnshop, static (_, building) => Rise(building, 14)),
        Select("highest level", Pawnshop, static () =>
        {
            Containers.Get<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(Find(Pawnshop).buildingSaveData);
            CityPages.Open(CityPages.BuildingUpgrade);
            CityPages.OpenPopup(CityPages.Upgrade);
        }, static (_, building) => (building.level, building.minorLevel) = (6, 10)),
        new(CityPages.UpgradeCompleted, static () =>
        {
            Find(Pawnshop).OnTapBuilding();
            return HelperCore.WaitUntil(static () => Pages.GetCurrentPopup() == CityPages.UpgradeCompleted);
        }) { Prepare = static player => Change(player, Pawnshop, static (_, building) => Rise(building, -1)) },
        Select(PlainBuildingMenu.PageName, "airport_path", static () => CityPages.Open(PlainBuildingMenu.PageName)),
        new("first income", static () =>
        {
            CityPages.Open(CityPages.Incomes);
            return Task.CompletedTask;
        })
        {
            Prepare = static player => player.playerCity.buildingsData.FindAll(static one => one.buildingConfigId != Cottage && (one.collectDataStartTime is not null || one.buildingType == BuildingType.STATUE_SQUARE))
                .ForEach(static one => one.cityBuildingStatus = BuildingStatus.BROKEN),
        },
        new("building states", static () => Task.CompletedTask) { Prepare = ShowStates },
        new(CityPages.Placement, Place) { Prepare = FreeALot },
        new(CityPages.BuildMenu, static () => TapLot(static lot => lot.unlocked && !lot.LotIsInUse())) { Prepare = FreeALot },
        new(CityPages.BuyLot, static () => TapLot(static lot => !lot.unlocked && !lot.settingsLot.Data.locked))
        {
            Prepare = static player =>
            {
                FreeALot(player);
                var free = player.playerCity.GetFreeLotView();
                player.playerCity.lotsData.RemoveAll(lot => lot.lotConfigId == free);
            },
        },
        new(CityPages.Info, async static () =>
        {
            await TapLot(static lot => lot.unlocked && !lot.LotIsInUse());
            await HelperCore.WaitUntil(static () => World.Current.Scenes.FindAll<BuildingButton>().Count > 0);
            World.Current.Scenes.FindAll<BuildingButton>()[0].OnClick();
        }) { Prepare = FreeALot },
        new(CityPages.Visit, static async () =>
        {
            World.Current.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
            await HelperCore.WaitUntil(static () => Pages.GetCurrentPopup() == CityPages.PopupVisit);
            await Wait.Seconds(1);
            World.Current.Scenes.Find<PopupVisitCity>()!.costButton.Object.GetInBranch<Button>()!.Click();
            await HelperCore.WaitUntil(static () => Pages.currentPage == CityPages.Visit && City.isCityLoaded && !WaitRequirementScreen.IsCovered);
            await Wait.Seconds(1);
        }),
        new("trash", static () => Task.CompletedTask) { Prepare = ScatterTrash },
        new(CityPages.RoadTrash, static () =>
        {
            World.Current.Scenes.Find<RoadTrashMaintenanceSystem>()!.currentRoadMaintenances[0].maintenanceCityObjView!.OnInteractableObj();
            return Task.CompletedTask;
        }) { Prepare = ScatterTrash },
        Parking("parking spot for sale", static _ => { }),
        Parking("free parking spot", static player => player.playerCity.parkingSpotsSaveData.Add(new() { id = Spot })),
        Parking(CityPages.ParkingSpot, static player => player.playerCity.parkingSpotsSaveData.Add(new()
        {
            id = Spot,
            vehicle = new() { itemConfigId = "camper_van", playerItemId = "parked", networth = 40, price = 900 },
        })),
    ];

    const string Spot = "2_parking_spot";

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    /// <summary>Creates a route to the page that a tap on a building opens.</summary>
    static PageWay Tap(string name, string path, Action<PlayerData, BuildingSaveData>? prepare = null) => new(name, () =>
    {
        Find(path).OnTapBuilding();
        return HelperCore.WaitUntil(static () => !HelperCity.IsCityFree);
    }) { Prepare = player => Change(player, path, prepare) };

    static PageWay Select(string name, string path, Action open, Action<PlayerData, BuildingSaveData>? prepare = null) => new(name, () =>
    {
        var building = Find(path);
        City.SetSelectedBuilding(building, true);
        Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(building.buildingSaveData);
        open();
        return Task.CompletedTask;
    }) { Prepare = player => Change(player, path, prepare) };

    static PageWay Upgrade(string name, string path, Action<PlayerData, BuildingSaveData> prepare)
    {
        var tap = Tap(name, path, prepare);
        return tap with
        {
            Go = async () =>
            {
                await tap.Go!();
                await Wait.Seconds(1);
                World.Current.Scenes.Find<CityRadialSubMenuView>()!.EnterUpgrade();
            },
        };
    }

    static PageWay Parking(string name, Action<PlayerData> prepare) => new(name, static () =>
    {
        City.GetParkingSpotView(Spot)!.OnTapParkingSpot();
        return Task.CompletedTask;
    })
    {
        Prepare = player =>
        {
            player.playerCity.parkingSpotsSaveData.RemoveAll(static spot => spot.id == Spot);
            prepare(player);
        },
    };

    static BuildingView Find(string path) => PageWay.Need(City.BuildingsView.Find(view => view.buildingSaveData?.buildingConfigId == path));

    static void Change(PlayerData player, string path, Action<PlayerData, BuildingSaveData>? prepare)
    {
        var building = PageWay.Need(player.playerCity.buildingsData.Find(one => one.buildingConfigId == path));
        // otherwise the tap would collect the building's income
        building.collectDataStartTime = Now;
        prepare?.Invoke(player, building);
    }

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    static void BeforeRise(BuildingSaveData building) => (building.level, building.minorLevel) = (2, 4);

    static void Rise(BuildingSaveData building, double minutes)
    {
        BeforeRise(building);
        building.endDateTime = Now.AddMinutes(minutes);
    }

    static void Build(BuildingSaveData building, double minutes) =>
        (building.cityBuildingStatus, building.endDateTime) = (BuildingStatus.BUILDING, Now.AddMinutes(minutes));

    static void Damage(PlayerData player, BuildingSaveData building)
    {
        building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
        player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = building.playerBuildingId }];
    }

    /// <summary>Removes a decoration if the player has no free lot.</summary>
    static void FreeALot(PlayerData player)
    {
        var city = player.playerCity;
        if (city.GetFreeLotView() is null)
            city.buildingsData.Remove(city.buildingsData.FindLast(static building => building.buildingType == BuildingType.DECORATION)!);
    }

    static Task TapLot(Predicate<LotView> filter)
    {
        Array.Find(City.LotsView, filter)!.OnTapLot();
        return HelperCore.WaitUntil(static () => !HelperCity.IsCityFree);
    }

    /// <summary>Shows the preview of a building on a free lot, as before the player confirms its purchase.</summary>
    static async Task Place()
    {
        var lot = Array.Find(City.LotsView, static lot => lot.unlocked && !lot.LotIsInUse())!;
        City.SetSelectedLot(lot);
        lot.HideAllNotifications();
        var system = World.Current.Scenes.Find<CityEditSystem>()!;
        system.previewBuilding = Containers.Get<RuntimeCityReferencesScriptable>().CreateView(BuildingType.DECORATION, system.Object);
        system.previewBuilding.CreatePreviewBuilding(null, "012_bandstand", null);
        await HelperCore.WaitAtLeastOneFrame();
        system.previewBuilding.FocusCityCamera(null, zoomEffect: true);
        CityPages.Open(CityPages.Placement);
    }

    /// <summary>Puts the buildings around the square into different states, so that one picture shows them all.</summary>
    static void ShowStates(PlayerData player)
    {
        Put("pawnshop_path", BuildingStatus.NORMAL, 0.4);
        Put("collection_path", BuildingStatus.NORMAL, 1);
        Put("cleaning_path", BuildingStatus.BUILDING, 0.1);
        Put("repairshop_path", BuildingStatus.BUILDING, 0.4);
        Put("college_path", BuildingStatus.BUILDING, 0.8);
        Put("maingallery_path", BuildingStatus.BUILDING, 1);
        Put("fleamarket_path", BuildingStatus.BROKEN);

        void Put(string path, BuildingStatus status, double? done = null)
        {
            var building = player.playerCity.buildingsData.Find(one => one.buildingConfigId == path)!;
            building.cityBuildingStatus = status;
            building.collectDataStartTime = Now.AddDays(-1);
            building.endDateTime = done is { } share ? Now.AddSeconds(3600 * (1 - share) - 1) : null;
        }
    }

    /// <summary>Puts one piece of each type of trash on the streets.</summary>
    static void ScatterTrash(PlayerData player)
    {
        var later = Now.AddYears(1);
        player.playerCityMaintenance = new()
        {
            rentHouse = new() { nextOccurrence = later },
            statueSquare = new() { nextOccurrence = later },
            roadTrash = new()
            {
                nextOccurrence = later,
                activeMaintenance = [.. Enumerable.Range(1, 10).Select(static spot => new ActiveRoadMaintenance { id = $"{spot}", trashType = (RoadTrashMaintenanceType)(spot - 1), costReward = "road_small" })],
            },
        };
    }
}
