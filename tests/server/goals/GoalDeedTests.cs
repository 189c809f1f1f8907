using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>What a player does counts once for every goal that means it, whoever has set it.</summary>
public sealed class GoalDeedTests : OperationsTest
{
    const int Far = 1_000_000;

    /// <summary>What counts for an auction in which both units are won, and for a sale.</summary>
    const string Won = "season HAUL_X_ITEMS_CATEGORY 2, season HAUL_X_ITEMS_RARITY 2, season HAUL_X_ITEMS_STATE 2, season PLAY_AUCTION_WIN_X_UNITS 2, season PLAY_AUCTION_X, season PLAY_AUCTION_X_FINISH_1_PLACE, "
        + "today PLAY_AUCTION_WIN_X_ITEMS all, today PLAY_AUCTION_WIN_X_UNITS 2, today PLAY_AUCTION_X",
        Sold = "season SELL_X_ITEMS_CATEGORY, season SELL_X_ITEMS_PROFIT, season SELL_X_ITEMS_RARITY, today SELL_X_ITEMS_PAWNSHOP";

    static SettingsTaskData Rules => settings.Get<SettingsTaskScriptable>().Data;

    /// <summary>In the lot that he has played for.</summary>
    int finds;

    /// <summary>Sets a mission or a great find's task, and beside it a task of every kind that is about nothing in particular.</summary>
    void Set(Enum goal, string about)
    {
        var parameters = about.Split('~', StringSplitOptions.RemoveEmptyEntries);
        Player.Set(new PlayerMissionData { chapterOrder = 1, missionOrder = 1, goal = Far, type = goal as MissionType? ?? MissionType.NONE, @params = parameters, status = MissionStatus.ONGOING });
        foreach (var set in Player.Get<PlayerAuctionsBigTasksData>().info)
            set.bigTasks = goal is BigTaskType type && set == Player.Get<PlayerAuctionsBigTasksData>().info[0] ? [new() { id = "find", bigTaskType = type, parameters = parameters, goal = Far * 100 }] : [];
        Player.Get<PlayerDailyTasksData>().tasks = [.. Enum.GetValues<DailyTaskType>().Where(static type => GoalCounts.Has(type))
            .Select(static type => new DailyTaskSaveData { id = $"{type}", type = type, goal = Far, @params = [], status = DailyTaskStatus.ONGOING })];
        Player.Get<PlayerTaskData>().season.tasks = [.. Rules.tasksData.Where(static task => GoalCounts.Has(task.type)).DistinctBy(static task => task.type)
            .Select(static task => new TaskSaveData { id = task.id, taskConfigId = task.id, goal = Far })];
    }

    /// <summary>How far every goal has come.</summary>
    Dictionary<string, int> Look()
    {
        var progress = Player.Get<PlayerDailyTasksData>().tasks.ToDictionary(static task => $"today {task.type}", static task => task.progress);
        foreach (var task in Player.Get<PlayerTaskData>().season.tasks)
            progress[$"season {Rules.GetTaskConfigDataById(task.taskConfigId)!.type}"] = task.progress;
        progress["mission"] = Player.Get<PlayerMissionData>().progress;
        progress["great find"] = Player.Get<PlayerAuctionsBigTasksData>().info.Sum(static set => set.bigTasks.Sum(static task => task.progress));
        return progress;
    }

    public static TheoryData<Enum, string, string, Action<GoalDeedTests>> Deeds => new()
    {
        { MissionType.CLEAN_X_ITEMS, "", "mission, season CLEAN_X_ITEMS, today CLEAN_X_ITEMS", static test => test.Work("cleaning_path", ItemState.DIRTY, PostAddItemCleaning, PostHurryUpCleaning, PostCollectCleaning) },
        { MissionType.APPRAISE_X_ITEMS_COLLEGE, "", "mission, season COLLEGE_DISCOVER_X_ITEMS, today COLLEGE_DISCOVER_X_ITEMS", static test => test.Work("college_path", ItemState.NORMAL, PostItemToCollege, PostCollegeHurryUpItem, PostCollegeCollectItem) },
        { MissionType.REPAIR_X_ITEMS, "", "mission, season COMPLETE_REPAIR_X_ITEMS, season START_REPAIR_X_ITEMS, today START_REPAIR_X_ITEMS", static test => test.Work("repairshop_path", ItemState.BROKEN, PostItemToRepairShop, PostRepairHurryUpItem, PostRepairResult, PostRepairCollectItem) },
        { MissionType.DISMANTLE_X_ITEMS, "", "mission, season DISMANTLE_COLLECT_X_MATERIALS, season DISMANTLE_X_ITEMS, today DISMANTLE_X_ITEMS", static test => test.Dismantle() },
        { MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y, "NORMAL", $"mission, {Sold}", static test => test.Sell() },
        { MissionType.PLAY_AUCTION_ID_X, "Auction_Core_1", "mission, season PLAY_AUCTION_X, today PLAY_AUCTION_X", static test => test.Play(bid: 0) },
        { MissionType.GET_X_AUCTION_ITEMS_STATE_Y, "", $"mission all, {Won}", static test => test.Play(bid: 5000) },
        { MissionType.START_X_ASSEMBLE, "ASSEMBLE_VEHICLE", "mission, season ASSEMBLE_X_VEHICLES", static test => test.Assemble() },
        { MissionType.COMPLETE_ASSEMBLE, "", "mission, season ASSEMBLE_X_VEHICLES", static test => test.Assemble() },
        { MissionType.OWN_X_VEHICLES, "", "mission, season ASSEMBLE_X_VEHICLES", static test => test.Assemble() },
        { MissionType.VISIT_X_CITIES, "", "mission", static test => test.Ask<VisitCityResponse>(PostVisitCity, new { playerId = test.Ask<VisitPlayerListResponse>(GetVisitPlayerList).userIds[0] }) },
        { MissionType.USE_COLLECTOR_SCOUT, "", "mission", static test => test.Ask<ResponseBuyScoutCollector>(PostPurchaseScout, new { scoutType = ScoutType.COLLECTION, scoutSubType = "garage_band" }) },
        { MissionType.REFORM_BUIDING_X, "haulshop_path", "mission", static test =>
        {
            var building = test.Building("haulshop_path").playerBuildingId;
            test.Ask<object>(PostRepairBuilding, new { playerBuildingId = building });
            test.Now = test.Now.AddHours(5);
            test.Ask<object>(PostCompleteBuilding, new { playerBuildingId = building });
        } },
        { MissionType.OWN_LOT_AMOUNT_X, "", "mission", static test => test.Ask<object>(PostUnlockLot, new LotRequest { lotConfigId = "29_lot" }) },
        { MissionType.NONE, "", "season TRADE_WITH_X_ITEMS, season TRADE_WITH_X_ITEMS_RARITY, season TRADE_X_TIMES, today TRADE_X_TIMES", static test => test.Bargain(EnumType.ITEM, test.Find("wing_armchair").playerItemId) },
        { MissionType.NONE, "", "season TRADE_WITH_X_MATERIAL 20, season TRADE_X_TIMES, today TRADE_X_TIMES", static test => test.Bargain(EnumType.MATERIAL, "BRICK") },
        { MissionType.OWN_DECORATION_X_AMOUNT_Y, "decoration_flowers_path", "mission", static test => test.Build("decoration_flowers_path") },
        { MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, "deposit_path", "mission", static test => test.Upgrade("deposit_path") },
        { MissionType.EARN_X_SC_RENTHOUSE, "", "mission much, season COLLECT_X_TIMES_RENTAL_HOUSE", static test => test.CollectRent() },
        { MissionType.PLAY_AUCTION_TYPE_X, "STORAGE~LOW", "mission, season PLAY_AUCTION_X, today PLAY_AUCTION_X", static test => test.Play(bid: 0) },
        { MissionType.EARN_X_SC_AUCTION_TYPE_Y, "STORAGE", $"mission much, {Won}", static test => test.Play(bid: 1) },
        { MissionType.OWN_X_CATALOG_ITEMS, "", $"mission 2, {Won}", static test => test.Play(bid: 5000) },
        { MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y, "AUTHENTIC", $"mission, {Sold}", static test => test.Sell(AppraisalStatus.AUTHENTIC) },
        { MissionType.EARN_X_SC_PAWNSHOP, "", $"mission much, {Sold}", static test => test.Sell() },
        { MissionType.HAVE_X_ITEMS_COLLECTION_Y, "garage_band", "mission", static test => test.Complete("garage_band", pieces: 1) },
        { MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES, "garage_band", "mission", static test => test.Complete("garage_band") },
        { MissionType.GALLERY_WITH_X_ITEMS, "", "mission 2", static test => test.Exhibit() },
        { MissionType.REACH_X_NW_GALLERY, "", "mission much", static test => test.Exhibit() },
        { MissionType.OWN_X_ROOMS_GALLERY, "", "mission 2", static test =>
        {
            var playerBuildingId = test.Open("gallery_path", level: 2);
            test.Ask<GalleryResponse>(PostGalleryBuyRoom, new { playerBuildingId, roomNumber = 2 });
        } },
        { MissionType.OWN_X_VEHICLES_TYPE_Y_HOUSE, "VEHICLE", "mission", static test => test.Park() },
        { MissionType.OWN_X_VEHICLES_TYPE_Y_GARAGE, "VEHICLE", "mission", static test => test.Park() },
        { MissionType.NONE, "", "season VISIT_X_GALLERIES", static test =>
        {
            test.Open("gallery_path");
            test.Ask<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet" });
        } },
        { MissionType.NONE, "", "today IAP_PURCHASE_X_TIMES", static test =>
        {
            var receipt = test.Ask<PayResponse>("store/pay", new PayRequest { storeProductId = "hc_pack_1" }).order!.receipt;
            foreach (var _ in (int[])[1, 2])
                test.Ask<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = "hc_pack_1", receipt = receipt });
        } },
        { MissionType.NONE, "", "today DIRECT_AD_CONTROL", static test => test.Ask<GetCleaningResponse>(PostRentSlotCleaning, new { playerBuildingId = test.Open("cleaning_path") }) },
        { BigTaskType.OWN_N_VEHICLES_TYPE_X, "VEHICLE", "great find, season ASSEMBLE_X_VEHICLES", static test => test.Assemble() },
        { BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X, "1", "great find", static test => test.Complete("garage_band") },
        { BigTaskType.OWN_X_SC, "", $"great find much, {Sold}", static test => test.Sell() },
        { BigTaskType.OWN_N_CATALOG_ITEMS, "", $"great find 2, {Won}", static test => test.Play(bid: 5000) },
        { BigTaskType.REACH_N_NW_MILESTONE_LEVEL, "", "great find 18", static test => test.Exhibit() },
    };

    [Fact]
    public void Every_kind_of_goal_has_its_deed()
    {
        var rows = Deeds.ToArray();
        var counted = string.Join(", ", rows.Select(static row => row.Data.Item3)) + ",";
        Assert.Equal(Enum.GetValues<MissionType>().Order(), rows.Select(static row => row.Data.Item1).OfType<MissionType>().Distinct().Order());
        Assert.Equal(Enum.GetValues<BigTaskType>().Where(static type => type >= 0).Order(), rows.Select(static row => row.Data.Item1).OfType<BigTaskType>().Distinct().Order());
        Assert.All(Enum.GetValues<TaskType>().Where(static type => type >= 0), type => Assert.Matches($"season {type}[ ,]", counted));
        // whoever asks for goals has come
        Assert.All(Enum.GetValues<DailyTaskType>().Where(static type => type > DailyTaskType.DAILY_LOGIN), type => Assert.Matches($"today {type}[ ,]", counted));
    }

    [Theory]
    [MemberData(nameof(Deeds))]
    public void A_deed_counts_for_every_goal_that_means_it(Enum goal, string about, string expected, Action<GoalDeedTests> deed)
    {
        Enrich();
        (Player.Wallet.busTicket, Player.Wallet.energy) = (100, 100);
        Ask<GameResponseBase>(PostCollectAllDailyTask);
        Set(goal, about);
        Ask<GameResponseBase>(PostCollectAllDailyTask);
        var before = Look();
        deed(this);
        Assert.Equal(expected, string.Join(", ", Look().Select(one => (one.Key, Steps: one.Value - before[one.Key])).Where(static one => one.Steps > 0)
            .OrderBy(static one => one.Key, StringComparer.Ordinal).Select(one => one.Steps == 1 ? one.Key : $"{one.Key} {(one.Steps == finds ? "all" : one.Steps > 60 ? "much" : one.Steps)}")));
    }

    /// <summary>Everything is asked for twice.</summary>
    void Work(string path, ItemState state, params EndpointType[] steps)
    {
        var request = new { playerBuildingId = Open(path), slotNumber = 1, Find("tin_robot", state).playerItemId, id = "coins", boughtHC = true, payToCollect = true };
        foreach (var step in steps)
        {
            Ask<object>(step, request);
            if (step != steps[^1])
                Ask<object>(step, request);
        }
    }

    void Dismantle()
    {
        var request = new { playerBuildingId = Open("dismantle_path"), tab = "ITEM", Find("wing_armchair").playerItemId, slotNumber = 1 };
        var slot = Ask<GetDismantleInfoResponse>(PostDismantleAdd, request).playerDismantle.itemDismantle!.slots[0];
        Now = Now.AddHours(1);
        Player.Wallet.RemoveAllMaterials();
        var reward = slot.rewards![0];
        reward.amount = 1;
        Ask<object>(GetDismantleCollectItem, new { request.playerBuildingId, request.tab, request.slotNumber, reward.materialType });
    }

    void Build(string pathId)
    {
        var building = Ask<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId = pathId, lotConfigId = "26_lot" }).buildingData!;
        Now = building.endDateTime ?? Now;
        Ask<ResponsePostCompleteBuilding>(PostCompleteBuilding, new { building.playerBuildingId });
    }

    void Upgrade(string pathId)
    {
        var building = Building(pathId);
        Ask<object>(PostMinorUpgradeBuilding, new { building.playerBuildingId, targetLevel = 10 });
        Ask<object>(PostUpgradeBuilding, new { building.playerBuildingId });
        Now = building.endDateTime ?? Now;
        Ask<object>(PostCompleteUpgradeBuilding, new { building.playerBuildingId });
    }

    void CollectRent()
    {
        Build("rent_house_cottage_path");
        var house = Building("rent_house_cottage_path").playerBuildingId;
        Now = Now.AddHours(5);
        Ask<object>(PostCollectBuilding, new { playerBuildingId = house });
        IsRefused(PostCollectBuilding, new { playerBuildingId = house });
    }

    void Complete(string collectionId, int? pieces = null)
    {
        var playerBuildingId = Open("collection_path");
        foreach (var slot in settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionId)!.slotsData.Take(pieces ?? int.MaxValue))
        {
            Find(slot.itemConfigId);
            Ask<object>(PostCollectionAddItem, new { playerBuildingId, collectionId, slot.slotNumber });
        }
        if (pieces is null)
            Ask<object>(PostCollectionCollectReward, new { playerBuildingId, collectionId });
    }

    void Exhibit() => Ask<GalleryResponse>(PutGallery, new UpdateGalleryRequest
    {
        playerBuildingId = Open("gallery_path"),
        roomNumber = 1,
        itemsData = [.. new[] { "sun_mask", "gold_bar" }.Select((kind, place) => new GalleryItemRequest { itemId = Find(kind).playerItemId, itemPosition = new(place, 0.5f, 0) })],
    });

    void Park()
    {
        Ask<object>(PostParkingSpotBuy, new { parkingSpotId = "1_parking_spot" });
        Ask<object>(PostParkingSpotAddItem, new { Find("red_roadster").playerItemId, parkingSpotId = "1_parking_spot" });
    }

    void Sell(AppraisalStatus status = AppraisalStatus.NONE)
    {
        var (shop, find) = (Open("pawnshop_path"), Find("pocket_watch"));
        if (status != AppraisalStatus.NONE)
            find.appraisalStatus = status;
        Ask<object>(PostPawnshopAddItem, new { playerBuildingId = shop, slotNumber = 1, find.playerItemId });
        Now = Now.AddHours(5);
        var offer = Ask<GetPawnshopResponse>(GetPawnshopInfo, headers: new { playerBuildingId = shop }).playerPawnshop!.pawnshopSlots![0].offer!;
        offer.priceDiff = 0.5f;
        Ask<object>(PostPawnshopAcceptOffer, new { playerBuildingId = shop, slotNumber = 1, offer.offerId });
        Ask<object>(PostPawnshopAcceptOffer, new { playerBuildingId = shop, slotNumber = 1, offer.offerId });
    }

    void Play(int bid)
    {
        var lot = Ask<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = "coast_1", pinConfigId = "Auction_Core_1" });
        finds = lot.units.Sum(static unit => unit.items.Count);
        var report = new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. lot.units.Select(_ => bid > 0 ? 1 : 0)],
            unitsFinalBids = [.. lot.units.Select(_ => bid)],
            chosenItemsData = [.. lot.units.SelectMany(static unit => unit.items).Select(static item => item.playerItemId).Take(2)],
        };
        Ask<object>(PostFinishAuction, report);
        Ask<object>(PostFinishAuction, report);
    }

    void Assemble()
    {
        var request = new { playerBuildingId = Open("assemble_path"), slotNumber = 1, Find("scooter_frame").playerItemId };
        var place = Ask<ResponseGetAssembleInfo>(PostAssembleAddFrame, request).playerAssemble.slots![0];
        foreach (var part in place.parts)
            Ask<object>(PostAssemblePurchasePart, new { request.playerBuildingId, request.slotNumber, partItemConfigId = part.itemConfigId, amount = 9 });
        Ask<object>(PostAssembleStart, request);
        Ask<object>(PostAssembleStart, request);
        Now = Now.AddHours(6);
        Ask<object>(PostAssembleCollectItem, request);
    }

    void Bargain(EnumType type, string what)
    {
        var market = Open("fleamarket_path", level: 5);
        Player.Wallet.RemoveAllMaterials();
        Player.AddToWallet(CurrencyType.BRICK, 20);
        var stall = Ask<ResponseFleaMarket>(GetFleaMarketFair, headers: new { playerBuildingId = market }).playerFleaMarket!.slots![0];
        var done = Ask<ResponseBargainFleaMarket>(PostFleaMarketAttemptBargain, new
        {
            playerBuildingId = market,
            stall.offerId,
            bargain = new[] { new FleaMarketBagainOfferData { bargainType = type, bargainSubType = what, amount = type == EnumType.ITEM ? 1 : 20 } },
        });
        Assert.Equal(BargainState.SUCCESS, done.bargainResult);
    }
}
