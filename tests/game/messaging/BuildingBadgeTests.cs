using Tests.Game.Workshops;

namespace Tests.Game.Messaging;

/// <summary>Tests the badges of every building, each for the condition under which it must appear.</summary>
public sealed class BuildingBadgeTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    static DateTime Now => GameTimeController.GetServerCurrentTime();

    [Fact]
    public void Each_building_badge_appears_only_under_its_own_condition()
    {
        changesOnlyClientData = true;
        StartInCity();
        var all = StoredItems.ToList();
        var seenNotifications = DataContainers.Get<RuntimeOneTimeNotificationsScriptable>().Data;
        var (laundry, shop, college) = (DataContainers.Get<RuntimeCleaningScriptable>().Data,
            DataContainers.Get<RuntimeRepairShopScriptable>().Data, DataContainers.Get<RuntimeCollegeScriptable>().Data);

        CheckWorkshopBadges<CleaningHasCompletedItemNotificationComponent, CleaningHasItemNotificationComponent, CleaningHasItemButNotSlotNotificationComponent>(
            laundry.slots, Item(static item => item.state == ItemState.DIRTY));
        CheckWorkshopBadges<RepairHasCompletedItemNotificationComponent, RepairshopHasItemNotificationComponent, RepairshopHasItemButNotSlotNotificationComponent>(
            shop.slots, Item(static item => item.state == ItemState.BROKEN));
        CheckWorkshopBadges<CollegeHasCompletedItemNotificationComponent, CollegeHasItemNotificationComponent, CollegeHasItemButNotSlotNotificationComponent>(
            college.slots, Item(static item => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED }));

        // stores a dirty item, which must be cleaned before it can be appraised
        SetStoredItems(Item(static item => item.state == ItemState.DIRTY && item.AppraisalStatus == AppraisalStatus.UNAPPRAISED));
        Assert.Equal((false, true), (IsBadgeActive<CollegeHasItemNotificationComponent>(), IsBadgeActive<CollegeHasItemButNotSlotNotificationComponent>()));

        // tests the badges of the assembly halls
        var hall = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).Data;
        var frame = Item(static item => item.Definition.assemblyItemData is { frameType: FrameType.VEHICLE });
        var part = frame.Definition.assemblyItemData!.parts[0];
        var needed = new FramePart { itemConfigId = part.itemConfigId, amount = part.amount };
        var tools = Player.playerWallet.materialsWallet.materialsData.Find(static material => material.currencyType == CurrencyType.TOOL)!;
        SetStoredItems(frame);
        hall.slots = [new()];
        CheckHall(fits: true);
        hall.slots = [new() { frame = frame, parts = [new() { itemConfigId = part.itemConfigId }] }];
        CheckHall(waits: true);
        SetStoredItems(Item(item => item.itemConfigId == part.itemConfigId));
        CheckHall(fits: true);
        SetStoredItems();
        hall.slots[0].parts = [needed];
        tools.value = 10_000;
        CheckHall(canBegin: true);
        tools.value = 0;
        CheckHall(lacksTools: true);
        hall.slots[0].assembleEndTime = Now.AddHours(1);
        CheckHall();
        hall.slots[0].assembleEndTime = Now.AddHours(-1);
        CheckHall(isDone: true);

        // tests the badges of the scrapyard and the storage
        var yard = DataContainers.Get<RuntimeDismantleScriptable>().Data.playerDismantle!;
        (yard.itemDismantle!.slots, yard.frameDismantle!.slots) = ([new() { item = frame, endTime = Now.AddHours(1), rewards = [new() { amount = 3 }] }], []);
        CheckBadge<DismantleCollectNotificationComponent>(() => yard.itemDismantle.slots[0].endTime = Now.AddHours(-1));
        CheckBadge<DepositFullNotificationComponent>(() => StoredItems.AddRange(Enumerable.Repeat(frame, Player.playerInventory.itemsLimitCount)));

        // tests the badges of the pawnshop and the markets
        SetStoredItems();
        var pawnshop = DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop!;
        pawnshop.pawnshopSlots = [new() { item = frame, offer = new() { offerId = "a buyer", endTime = Now.AddHours(1) } }];
        seenNotifications.pawnshopDeals.Clear();
        CheckBadge<PawnshopHasOfferNotificationComponent>(() => { }, () => seenNotifications.UpdateDeals(pawnshop.pawnshopSlots[0].slotNumber, "a buyer"));
        var stalls = DataContainers.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData!;
        (stalls.slots, stalls.nextResetAt) = ([new() { offerId = "a lamp" }], Now.AddHours(5));
        Assert.Equal((false, false, true),
            (IsBadgeActive<FleaMarketNewOfferNotification>(), IsBadgeActive<FleaMarketHasCompletedOfferComponent>(),
                IsBadgeActive<FleaMarketHasWaitingNewOffersComponent>()));
        stalls.slots[0].offer = [new()];
        Assert.Equal((true, true, false),
            (IsBadgeActive<FleaMarketNewOfferNotification>(), IsBadgeActive<FleaMarketHasCompletedOfferComponent>(),
                IsBadgeActive<FleaMarketHasWaitingNewOffersComponent>()));
        seenNotifications.fleaMarketOffers.Add("a lamp");
        Assert.Equal((false, true, false),
            (IsBadgeActive<FleaMarketNewOfferNotification>(), IsBadgeActive<FleaMarketHasCompletedOfferComponent>(),
                IsBadgeActive<FleaMarketHasItemToAddComponent>()));
        var market = DataContainers.Get<RuntimeGlobalMarketScriptable>().Data;
        var deal = new NegotiationSaveData { itemData = frame, endDateTime = Now.AddHours(1) };
        market.globalMarketSlots = [new() { negotiationSaveData = deal }];
        CheckBadge<GlobalMarketNecessaryInteractionNotificationComponent>(() => deal.successful = true, () => deal.successful = false);
        CheckBadge<GlobalMarketNecessaryInteractionNotificationComponent>(() => deal.endDateTime = Now.AddHours(-1));
        var bins = DataContainers.Get<RuntimeDumpsterScriptable>().Data;
        (bins.rewards, bins.nextDailyReset) = ([new()], Now.AddHours(5));
        Assert.Equal((true, false), (IsBadgeActive<DumpsterIsAvailableNotification>(), IsBadgeActive<DumpsterCooldownNotification>()));
        bins.rewards[0].collected = true;
        Assert.Equal((false, true), (IsBadgeActive<DumpsterIsAvailableNotification>(), IsBadgeActive<DumpsterCooldownNotification>()));
        bins.nextDailyReset = Now.AddHours(-1);
        Assert.False(IsBadgeActive<DumpsterCooldownNotification>());

        // tests the badges of collections, the gallery and the car dealer
        CheckBadge<CollectionHasItemNotificationComponent>(() => StoredItems.AddRange(all));
        seenNotifications.galleryItems.Clear();
        CheckBadge<GalleryItemWithMoreNWNotificationComponent>(() => { },
            () => seenNotifications.galleryItems.AddRange(all.ConvertAll(static item => item.playerItemId)));
        CheckBadge<GalleryCityVisitNotificationComponent>(() => Player.cityVisit.hasVisitedGallery = false, () => Player.cityVisit.hasVisitedGallery = true);
        Player.playerWallet.sc = 1_000_000_000;
        var cars = DataContainers.Get<RuntimePlayerHaulShopScriptable>().Data.ownedHaulCars;
        cars[0].slots = 0;
        seenNotifications.haulCars.Clear();
        CheckBadge<HaulshopHasAnythingToBuyNotificationComponent>(() => { },
            () => seenNotifications.haulCars.AddRange(cars.ConvertAll(static car => car.haulShopCarConfigId)));

        // tests the badges of statue squares
        var square = World.Scenes.FindAll<SquareStatueBuildingView>().Find(static square => square.squareStatueSaveData is not null)!;
        var statue = square.squareStatueSaveData!;
        DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.GetCollectionSaveByCollectionId(statue.statueConfigId)!.timesCompleted = 2;
        (statue.level, square.buildingSaveData!.endDateTime) = (2, Now.AddHours(1));
        CheckBadge<SquareStatueHasUpgradeComponent>(() => statue.level = 1, () => statue.level = 2, square);
        CheckBadge<SquareStatueHasCollectComponent>(() => square.buildingSaveData.endDateTime = Now.AddHours(-1),
            () => square.buildingSaveData.endDateTime = Now.AddHours(1), square);
        Assert.False(IsBadgeActive<SquareStatueHasStatueComponent>(square));

        void CheckHall(bool isDone = false, bool canBegin = false, bool lacksTools = false, bool fits = false, bool waits = false) =>
            Assert.Equal((isDone, canBegin, lacksTools, fits, waits),
                (IsBadgeActive<AssembleHasCompletedItemNotificationComponent>(),
                    IsBadgeActive<AssembleHasEnoughToolsNotificationComponent>(), IsBadgeActive<AssembleMissingToolsNotificationComponent>(),
                    IsBadgeActive<AssembleHasItemNotificationComponent>(), IsBadgeActive<AssembleHasAnotherToBuildNotificationComponent>()));

        RuntimeItemData Item(Predicate<RuntimeItemData> condition) => all.Find(condition)!;
    }

    static void SetStoredItems(params RuntimeItemData[] items)
    {
        StoredItems.Clear();
        StoredItems.AddRange(items);
    }

    static void CheckWorkshopBadges<TCompleted, TItem, TNoSlot>(IEnumerable<WorkshopSlotData> slots, RuntimeItemData item)
        where TCompleted : BuildingBaseNotificationComponent where TItem : BuildingBaseNotificationComponent where TNoSlot : BuildingBaseNotificationComponent
    {
        foreach (var slot in slots)
            (slot.item, slot.endTime) = (item, Now.AddHours(1));
        SetStoredItems();
        AssertSays(false, false, false);
        SetStoredItems(item);
        AssertSays(false, false, true);
        slots.First().endTime = Now.AddHours(-1);
        AssertSays(true, false, true);
        slots.First().item = null;
        AssertSays(false, true, true);
        slots.First().rentedUntil = Now.AddHours(-1);
        AssertSays(false, false, true);

        static void AssertSays(bool isDone, bool fits, bool waits) =>
            Assert.Equal((typeof(TItem).Name, isDone, fits, waits),
                (typeof(TItem).Name, IsBadgeActive<TCompleted>(), IsBadgeActive<TItem>(), IsBadgeActive<TNoSlot>()));
    }

    /// <summary>
    /// Checks the badge of one condition. It must appear after the first action, and disappear after the second one, or else not be there before the first.
    /// </summary>
    static void CheckBadge<T>(Action showBadge, Action? hideBadge = null, BuildingView? building = null) where T : BuildingBaseNotificationComponent
    {
        if (hideBadge is null)
            Assert.False(IsBadgeActive<T>(building), $"{typeof(T).Name} is active before its condition is met");
        showBadge();
        Assert.True(IsBadgeActive<T>(building), typeof(T).Name);
        hideBadge?.Invoke();
        Assert.True(hideBadge is null || !IsBadgeActive<T>(building), $"{typeof(T).Name} stays active after its condition has ended");
    }

    static bool IsBadgeActive<T>(BuildingView? building = null) where T : BuildingBaseNotificationComponent
    {
        var condition = World.Current.Scenes.FindAll<T>(withInactive: true).Find(badgeCondition => building is null
            || badgeCondition.Object.Get<BuildingNotificationsTriggerComponent>()!.uiBuildingView!.buildingView == building)!;
        if (!condition.CheckActiveNotification())
            return false;
        Assert.True(condition.notificationIndicatorType == NotificationIndicatorType.NONE
            ? condition.smallBadgeIcon.Length == 0 || Icons.HasIcon(condition.smallBadgeIcon)
            : Icons.HasPortrait(condition.largeBadgePicture) && Icons.HasIcon(condition.smallBadgeIcon),
            $"{typeof(T).Name} shows {condition.largeBadgePicture}{condition.smallBadgeIcon}");
        return true;
    }

    [Fact]
    public void City_badges_update_when_a_countdown_ends_or_a_task_is_completed()
    {
        changesOnlyClientData = true;
        StartInCity();
        var laundry = DataContainers.Get<RuntimeCleaningScriptable>().Data;
        var shirt = StoredItems.Find(static item => item.state == ItemState.DIRTY)!;
        SetStoredItems();
        laundry.slots.ForEach(static slot => slot.item = null);
        laundry.slots[0].item = shirt;
        Watch(FindBadge<CleaningHasCompletedItemNotificationComponent>(), end => laundry.slots[0].endTime = end);

        var square = World.Scenes.FindAll<SquareStatueBuildingView>().Find(static square => square.squareStatueSaveData is not null)!;
        square.squareStatueSaveData!.level = (int)StatuesLevel.LENGTH;
        Watch(FindBadge<SquareStatueHasCollectComponent>(square), end => square.buildingSaveData!.endDateTime = end);

        // completes a season task, so that its mystery box can be collected; this must add one to the number on the notice board
        var (season, board) = (Player.playerTasks.season, World.Scenes.Find<HubTasksIconController>()!);
        (season.tasks, season.amountCompleted, season.lastCollectedDate) = ([], 4, null);
        var before = Count();
        season.amountCompleted++;
        Assert.Equal(before + 1, Count());

        void Watch(BuildingNotificationsTriggerComponent badge, Action<DateTime> setEndTime)
        {
            setEndTime(Now.AddSeconds(5));
            badge.ForceUpdateNotification();
            RunSteps(120);
            Assert.False(badge.notificationIsActive);
            RunSteps(300);
            Assert.True(badge.notificationIsActive);
        }

        int Count()
        {
            Send(new OnPlayerDataChanged());
            RunSteps(2);
            return int.TryParse(board.Object.GetAllInBranch<Text>().Select(static text => text.Content)
                .FirstOrDefault(static text => int.TryParse(text, out _)), out var count) ? count : 0;
        }
    }

    static BuildingNotificationsTriggerComponent FindBadge<T>(BuildingView? building = null) where T : BuildingBaseNotificationComponent =>
        World.Current.Scenes.FindAll<T>(withInactive: true)
            .ConvertAll(static condition => condition.Object.Get<BuildingNotificationsTriggerComponent>()!).Find(badge =>
                building is null || badge.uiBuildingView!.buildingView == building)!;

    [Fact]
    public void Each_large_badge_opens_the_page_of_its_building()
    {
        StartInCity();
        foreach (var type in World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().FindAll(static badge => badge.buildingBaseNotificationComponent
            .Any(static condition => condition is { isVisitNotification: false, notificationIndicatorType: not NotificationIndicatorType.NONE }))
            .ConvertAll(static badge => badge.BuildingId))
        {
            // finds the badge again, because the city is loaded anew after each visit to a building
            var badge = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().Find(badge => badge.BuildingId == type)!;
            var page = badge.uiBuildingView!.buildingView.GetBuildingPage();
            badge.EnterBuilding();
            RunUntil(() => Pages.currentPage == page);
            RunSteps(60);
            for (var steps = 0; !IsCityIdle; steps++)
            {
                Assert.True(steps < 8, $"no way back from {page}, popup {Pages.GetCurrentPopup()}, back {Pages.GetBackButtonUI()?.Object.Name} {Pages.GetBackButtonUI()?.button.CanBeTapped}, lock {DataContainers.Get<RuntimeInputStateScriptable>().Data.lockInputs} {Pages.currentPage}");
                GoBack();
            }
        }
    }
}
