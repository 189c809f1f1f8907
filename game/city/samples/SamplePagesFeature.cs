namespace Vantor;

/// <summary>The city's pages and popups in the states that are worth a look.</summary>
public sealed class SamplePagesFeature : IFeature
{
    const string Pawnshop = "pawnshop_path", Cottage = "rent_house_cottage_path", Tower = "rent_house_tower_path", Flowers = "decoration_flowers_path", Bandstand = "012_bandstand";

    public void AddTo(World world)
    {
        Page(CityPages.RadialMenu, Pawnshop, BuildingStatus.NORMAL);
        Page("damaged house", Cottage, BuildingStatus.MAINTENANCE, CityPages.RadialMenu, Damage);
        Page("decoration", Flowers, BuildingStatus.NORMAL, CityPages.RadialMenu);
        Page("building that rises", Pawnshop, BuildingStatus.NORMAL, CityPages.RadialMenu,
            static (_, building) => (building.minorLevel, building.endDateTime) = (4, GameTimeController.GetServerCurrentTime().AddMinutes(14)));
        Page(CityPages.SubMenu, Pawnshop, BuildingStatus.NORMAL);
        Page("about a damaged house", Cottage, BuildingStatus.MAINTENANCE, CityPages.SubMenu, Damage);
        Page(CityPages.Repair, Pawnshop, BuildingStatus.BROKEN);
        Page("ruin of a poor player", Pawnshop, BuildingStatus.BROKEN, CityPages.Repair, static (player, _) => player.playerWallet.sc = 120);
        Page("locked ruin", "airport_path", BuildingStatus.BROKEN, CityPages.Repair);
        Page(CityPages.BuildTimer, Tower, BuildingStatus.BUILDING, prepare: static (_, building) =>
        {
            building.endDateTime = GameTimeController.GetServerCurrentTime().AddMinutes(50);
            Containers.Get<RuntimeAdsStateScriptable>().Data.hasRewardedAdAvailable = true;
        });
        Page("site without materials", "decoration_wheel_path", BuildingStatus.BUILDING, CityPages.BuildTimer, static (player, building) =>
        {
            building.endDateTime = GameTimeController.GetServerCurrentTime();
            player.playerWallet.RemoveAllMaterials();
        });
        Popup(CityPages.Benefits, Pawnshop);
        Popup(CityPages.ArchiveWarning, Flowers);
        Popup(CityPages.CannotDestroy, Pawnshop);
        SamplePage.Register(world, "building states", ShowStates, static () => { });
        Parking(FrameType.VEHICLE, "red_roadster", "camper_van", "town_scooter");
        Parking(FrameType.WATERCRAFT, "lake_motorboat", "island_sailboat");
        Parking(FrameType.AIRCRAFT, "barnstormer_biplane", "bubble_helicopter");
        SamplePage.Register(world, CityPages.BuyLot, SellALot, static () => Array.Find(Containers.Get<RuntimeCityReferencesScriptable>().Data.LotsView, static lot => !lot.unlocked && !lot.settingsLot.Data.locked)?.OnTapLot());
        SamplePage.Register(world, "winter", static _ => { }, static () =>
        {
            var skins = World.Current.Scenes.Find<CitySkinSystem>()!;
            skins.EditSkinCity("skin_winter_town");
            skins.ShowCityCamera();
        });
        SamplePage.Register(world, CityPages.Visit, static player =>
        {
            Experienced(player);
            (player.cityVisit.username, player.cityVisit.avatarIndex, player.cityVisit.networth) = ("Harbour Hannah", 1, 128_400);
        }, static () => Send(new TriggerChangePage(CityPages.Visit)));
        SamplePage.Register(world, CityPages.RoadTrash, ScatterTrash, static () => World.Current.Scenes.Find<CityMaintenanceSystem>()!.StartRoutine(ShowTrash()));
        SamplePage.Register(world, "trash", ScatterTrash, static () => World.Current.Scenes.Find<CityMaintenanceSystem>()!.LoadMaintenances());
        SamplePage.Register(world, "haul car", Experienced, static () => Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION))));
        SamplePage.Register(world, "visiting van", Experienced, static () => Send(new TriggerLoadObjCity(CityObjects.Visitor)));
        SamplePage.Register(world, "free reward", Experienced, static () =>
        {
            var ads = Containers.Get<RuntimeAdsStateScriptable>().Data;
            ads.hasRewardedAdAvailable = true;
            ads.rewardedAdStates = [new() { adControlId = "CityBuilding~CityFreeReward", config = new() { active = true, rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.HC, value = 5 }] } }];
            Send(new TriggerChangePage(CityPages.Main));
        });
        SamplePage.Register(world, CityPages.BuildMenu, static player => player.playerStatus.level = 6, TapFreeLot);
        SamplePage.Register(world, "build menu of a new player", static _ => { }, TapFreeLot);
        SamplePage.Register(world, CityPages.Info, static player => player.playerStatus.level = 9, static () => ShowInfo().Forget());
        SamplePage.Register(world, CityPages.Placement, static _ => { }, static () => Place().Forget());

        void Page(string name, string path, BuildingStatus status, string? page = null, Action<PlayerData, BuildingSaveData>? prepare = null) =>
            SamplePage.Register(world, name, path, status, () => CityPages.Open(page ?? name), prepare);

        void Parking(FrameType kind, params string[] vehicles) =>
            SamplePage.Register(world, $"parking {kind}".ToLowerInvariant(), static player => player.playerStatus.level = 9, () => FillParking(kind, vehicles));

        void Popup(string name, string path) => SamplePage.Register(world, name, path, BuildingStatus.NORMAL, () => Send(new TriggerOpenPopup(name)));
    }

    /// <summary>Gives a lot that nothing stands on back to the town.</summary>
    static void SellALot(PlayerData player)
    {
        var free = player.playerCity.GetFreeLotView();
        player.playerCity.lotsData.RemoveAll(lot => lot.lotConfigId == free);
    }

    /// <summary>Lets vehicles stand on the first spots of a kind; the next one is free, and the others are for sale.</summary>
    static void FillParking(FrameType kind, string[] vehicles)
    {
        var settings = Containers.Get<SettingsCityParkingSpotsScriptable>().Data;
        var spots = World.Current.Scenes.FindAll<ParkingSpotView>().FindAll(spot => settings.GetParkingSpotsData(spot.id)?.type == kind);
        for (var index = 0; index < spots.Count; index++)
            spots[index].Fill(settings.GetParkingSpotsData(spots[index].id)!, index > vehicles.Length ? null : new()
            {
                id = spots[index].id,
                vehicle = index < vehicles.Length ? new() { itemConfigId = vehicles[index], playerItemId = "1" } : null,
            });
        Send(new TriggerChangeSecondaryVirtualCamera(spots[1].camera));
    }

    /// <summary>Gives the buildings around the square all states that a building can have.</summary>
    static void ShowStates(PlayerData player)
    {
        var city = player.playerCity;
        city.buildingsData.ForEach(static building => building.cityBuildingStatus = BuildingStatus.NORMAL);
        Put("pawnshop_path", BuildingStatus.NORMAL, 0.4);
        Put("collection_path", BuildingStatus.NORMAL, 1);
        Put("cleaning_path", BuildingStatus.BUILDING, 0.1);
        Put("repairshop_path", BuildingStatus.BUILDING, 0.4);
        Put("college_path", BuildingStatus.BUILDING, 0.8);
        Put("maingallery_path", BuildingStatus.BUILDING, 1);
        Put("fleamarket_path", BuildingStatus.BROKEN);
        Put("cassino_path", BuildingStatus.MAINTENANCE);
        player.playerMission = new() { chapterOrder = 1, type = MissionType.REFORM_BUIDING_X, @params = ["collection_path"], goal = 1, status = MissionStatus.ONGOING };
        Put("locksmith_path", BuildingStatus.NORMAL, house: Cottage);
        Put("globalmarket_path", BuildingStatus.BUILDING, 0.5, Tower);
        SampleCity.Link(city);

        void Put(string path, BuildingStatus status, double? done = null, string? house = null)
        {
            var building = city.buildingsData.Find(one => one.buildingConfigId == path)!;
            building.cityBuildingStatus = status;
            building.buildingConfigId = house ?? path;
            SampleCity.Link(city);
            var now = GameTimeController.GetServerCurrentTime();
            building.collectDataStartTime = now.AddDays(-1);
            building.endDateTime = done is { } share ? now.AddSeconds((building.GetBuildingData()?.secondsToBuild ?? 60) * (1 - share) - 1) : null;
        }
    }

    static void Damage(PlayerData player, BuildingSaveData building)
    {
        building.playerBuildingId = "building_1";
        player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = building.playerBuildingId }];
    }

    static async Task ShowInfo()
    {
        var button = BuildingCards.Template.Take(Canvas.Create("sample button", -1000).Object);
        button.Fill(Bandstand);
        while (button.GetLoadedIcon() is null)
            await HelperCore.WaitAtLeastOneFrame();
        button.OnClick();
    }

    static void Experienced(PlayerData player) => player.playerStatus.level = 9;

    /// <summary>Each kind of trash on a spot of its own.</summary>
    static void ScatterTrash(PlayerData player)
    {
        Experienced(player);
        var later = GameTimeController.GetServerCurrentTime().AddYears(1);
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

    static IEnumerator ShowTrash()
    {
        var system = World.Current.Scenes.Find<CityMaintenanceSystem>()!;
        system.LoadMaintenances();
        yield return new WaitSeconds(0.5f);
        system.currentRoadMaintenances[0].SetSelectedMaintenance();
        CityPages.Open(CityPages.RoadTrash);
    }

    static void TapFreeLot() => Array.Find(Containers.Get<RuntimeCityReferencesScriptable>().Data.LotsView, static lot => lot.unlocked && !lot.LotIsInUse())?.OnTapLot();

    /// <summary>Shows a building on a free lot without asking for it to be built.</summary>
    static async Task Place()
    {
        var references = Containers.Get<RuntimeCityReferencesScriptable>();
        var free = Array.Find(references.Data.LotsView, static lot => lot.unlocked && !lot.LotIsInUse());
        references.Data.SetSelectedLot(free);
        free?.HideAllNotifications();
        var system = World.Current.Scenes.Find<CityEditSystem>()!;
        system.previewBuilding = references.CreateView(BuildingType.DECORATION, system.Object);
        system.previewBuilding.CreatePreviewBuilding(null, Bandstand, null);
        await HelperCore.WaitAtLeastOneFrame();
        system.previewBuilding.FocusCityCamera(null, zoomEffect: true);
        CityPages.Open(CityPages.Placement);
    }
}
