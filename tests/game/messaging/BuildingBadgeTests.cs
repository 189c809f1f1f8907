using Tests.Game.Workshops;

namespace Tests.Game.Messaging;

/// <summary>Tests the badges of every building, each for the condition under which it must appear.</summary>
public sealed class BuildingBadgeTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    /// <summary>The items that the player owns at the start.</summary>
    readonly List<RuntimeItemData> initialItems = [];

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    /// <summary>Remembers which offers and items the player has already seen, so that they cause no more badges.</summary>
    static OneTimeNotificationsData SeenNotifications => GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data;

    [Fact]
    public void Each_building_badge_appears_only_under_its_own_condition()
    {
        changesOnlyClientData = true; // the test changes the data of nearly all buildings, but only in the game
        StartInCity();
        initialItems.AddRange(StoredItems);

        // each method changes the game's data, and checks which badges of one building are shown then
        CheckLaundryBadges();
        CheckRepairShopBadges();
        CheckCollegeBadges();
        CheckAssemblyHallBadges();
        CheckScrapyardBadge();
        CheckStorageBadge();
        CheckPawnshopBadge();
        CheckFleaMarketBadges();
        CheckGlobalMarketBadge();
        CheckDumpsterBadges();
        CheckCollectionBadge();
        CheckGalleryBadges();
        CheckHaulShopBadge();
        CheckStatueSquareBadges();
    }

    void CheckLaundryBadges()
    {
        var slots = GameData.Get<RuntimeCleaningScriptable>().Data.slots;
        var dirtyItem = FindInitialItem(static item => item.state == ItemState.DIRTY);
        CheckWorkshopBadges<CleaningHasCompletedItemNotificationComponent, CleaningHasItemNotificationComponent,
            CleaningHasItemButNotSlotNotificationComponent>(slots, dirtyItem);
    }

    void CheckRepairShopBadges()
    {
        var slots = GameData.Get<RuntimeRepairShopScriptable>().Data.slots;
        var brokenItem = FindInitialItem(static item => item.state == ItemState.BROKEN);
        CheckWorkshopBadges<RepairHasCompletedItemNotificationComponent, RepairshopHasItemNotificationComponent,
            RepairshopHasItemButNotSlotNotificationComponent>(slots, brokenItem);
    }

    void CheckCollegeBadges()
    {
        var slots = GameData.Get<RuntimeCollegeScriptable>().Data.slots;
        var cleanItem = FindInitialItem(static item => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED });
        CheckWorkshopBadges<CollegeHasCompletedItemNotificationComponent, CollegeHasItemNotificationComponent,
            CollegeHasItemButNotSlotNotificationComponent>(slots, cleanItem);

        // a dirty item must be cleaned before it can be appraised
        SetStoredItems(FindInitialItem(static item => item is { state: ItemState.DIRTY, AppraisalStatus: AppraisalStatus.UNAPPRAISED }));
        AssertBadgeHidden<CollegeHasItemNotificationComponent>();
        AssertBadgeShown<CollegeHasItemButNotSlotNotificationComponent>();
    }

    /// <summary>Checks the three badges that every workshop has.</summary>
    /// <typeparam name="TFinished">The badge for a finished item.</typeparam>
    /// <typeparam name="TItemForFreeSlot">The badge for an item in the storage, if a slot is free.</typeparam>
    /// <typeparam name="TItemInStorage">The badge for an item in the storage, even if no slot is free.</typeparam>
    /// <param name="item">An item that the workshop accepts.</param>
    static void CheckWorkshopBadges<TFinished, TItemForFreeSlot, TItemInStorage>(IReadOnlyList<WorkshopSlotData> slots, RuntimeItemData item)
        where TFinished : BuildingBaseNotificationComponent
        where TItemForFreeSlot : BuildingBaseNotificationComponent
        where TItemInStorage : BuildingBaseNotificationComponent
    {
        // all machines are working, and the storage is empty
        foreach (var slot in slots)
        {
            slot.item = item;
            slot.endTime = Now.AddHours(1);
        }

        SetStoredItems();
        AssertBadgeHidden<TFinished>();
        AssertBadgeHidden<TItemForFreeSlot>();
        AssertBadgeHidden<TItemInStorage>();

        // the storage contains another item
        SetStoredItems(item);
        AssertBadgeHidden<TFinished>();
        AssertBadgeHidden<TItemForFreeSlot>();
        AssertBadgeShown<TItemInStorage>();

        // a machine has finished its work
        slots[0].endTime = Now.AddHours(-1);
        AssertBadgeShown<TFinished>();
        AssertBadgeHidden<TItemForFreeSlot>();
        AssertBadgeShown<TItemInStorage>();

        // this machine is empty
        slots[0].item = null;
        AssertBadgeHidden<TFinished>();
        AssertBadgeShown<TItemForFreeSlot>();
        AssertBadgeShown<TItemInStorage>();

        // this machine was rented, and the rent has expired
        slots[0].rentedUntil = Now.AddHours(-1);
        AssertBadgeHidden<TFinished>();
        AssertBadgeHidden<TItemForFreeSlot>();
        AssertBadgeShown<TItemInStorage>();
    }

    void CheckAssemblyHallBadges()
    {
        var hall = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).Data;
        var tools = Player.playerWallet.materialsWallet.materialsData.Find(static material => material.currencyType == CurrencyType.TOOL)!;
        var frame = FindCarFrame();
        var requiredPart = frame.Definition.assemblyItemData!.parts[0];

        // the only slot is free, and the storage contains a frame for it
        SetStoredItems(frame);
        hall.slots = [new()];
        AssertOnlyHallBadge(typeof(AssembleHasItemNotificationComponent));

        // the slot contains a frame without parts, and the storage contains another frame
        hall.slots = [new() { frame = frame, parts = [new() { itemConfigId = requiredPart.itemConfigId }] }];
        AssertOnlyHallBadge(typeof(AssembleHasAnotherToBuildNotificationComponent));

        // the storage contains a part that the frame needs
        SetStoredItems(FindInitialItem(item => item.itemConfigId == requiredPart.itemConfigId));
        AssertOnlyHallBadge(typeof(AssembleHasItemNotificationComponent));

        // the frame has all its parts, and the player has enough tools
        SetStoredItems();
        hall.slots[0].parts = [new() { itemConfigId = requiredPart.itemConfigId, amount = requiredPart.amount }];
        tools.value = 10_000;
        AssertOnlyHallBadge(typeof(AssembleHasEnoughToolsNotificationComponent));

        // the player has no tools
        tools.value = 0;
        AssertOnlyHallBadge(typeof(AssembleMissingToolsNotificationComponent));

        // the vehicle is being assembled
        hall.slots[0].assembleEndTime = Now.AddHours(1);
        AssertOnlyHallBadge(shownBadge: null);

        // the vehicle is finished
        hall.slots[0].assembleEndTime = Now.AddHours(-1);
        AssertOnlyHallBadge(typeof(AssembleHasCompletedItemNotificationComponent));
    }

    /// <summary>Checks that only this badge of the assembly hall is shown, or none if it is null.</summary>
    static void AssertOnlyHallBadge(Type? shownBadge)
    {
        AssertBadge<AssembleHasCompletedItemNotificationComponent>();
        AssertBadge<AssembleHasEnoughToolsNotificationComponent>();
        AssertBadge<AssembleMissingToolsNotificationComponent>();
        AssertBadge<AssembleHasItemNotificationComponent>();
        AssertBadge<AssembleHasAnotherToBuildNotificationComponent>();

        void AssertBadge<T>() where T : BuildingBaseNotificationComponent
        {
            if (typeof(T) == shownBadge)
                AssertBadgeShown<T>();
            else
                AssertBadgeHidden<T>();
        }
    }

    void CheckScrapyardBadge()
    {
        var scrapyard = GameData.Get<RuntimeDismantleScriptable>().Data.playerDismantle!;

        // a press is working
        var press = new DismantleItemSlot { item = FindCarFrame(), endTime = Now.AddHours(1), rewards = [new() { amount = 3 }] };
        scrapyard.itemDismantle!.slots = [press];
        scrapyard.frameDismantle!.slots = [];
        AssertBadgeHidden<DismantleCollectNotificationComponent>();

        // the press has finished its work
        press.endTime = Now.AddHours(-1);
        AssertBadgeShown<DismantleCollectNotificationComponent>();
    }

    void CheckStorageBadge()
    {
        AssertBadgeHidden<DepositFullNotificationComponent>();

        // the storage is full
        StoredItems.AddRange(Enumerable.Repeat(FindCarFrame(), Player.playerInventory.itemsLimitCount));
        AssertBadgeShown<DepositFullNotificationComponent>();
        SetStoredItems();
    }

    void CheckPawnshopBadge()
    {
        const string BuyerId = "a buyer";

        // a buyer is waiting whom the player hasn't seen yet
        var pawnshop = GameData.Pawnshop.playerPawnshop!;
        pawnshop.pawnshopSlots = [new() { item = FindCarFrame(), offer = new() { offerId = BuyerId, endTime = Now.AddHours(1) } }];
        SeenNotifications.pawnshopDeals.Clear();
        AssertBadgeShown<PawnshopHasOfferNotificationComponent>();

        // the player has seen the buyer
        SeenNotifications.UpdateDeals(pawnshop.pawnshopSlots[0].slotNumber, BuyerId);
        AssertBadgeHidden<PawnshopHasOfferNotificationComponent>();
    }

    static void CheckFleaMarketBadges()
    {
        const string OfferId = "a lamp";

        // the market is closed until it has new offers
        var market = GameData.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData!;
        market.slots = [new() { offerId = OfferId }];
        market.nextResetAt = Now.AddHours(5);
        AssertBadgeHidden<FleaMarketNewOfferNotification>();
        AssertBadgeHidden<FleaMarketHasCompletedOfferComponent>();
        AssertBadgeShown<FleaMarketHasWaitingNewOffersComponent>();

        // the market has an offer
        market.slots[0].offer = [new()];
        AssertBadgeShown<FleaMarketNewOfferNotification>();
        AssertBadgeShown<FleaMarketHasCompletedOfferComponent>();
        AssertBadgeHidden<FleaMarketHasWaitingNewOffersComponent>();

        // the player has seen this offer
        SeenNotifications.fleaMarketOffers.Add(OfferId);
        AssertBadgeHidden<FleaMarketNewOfferNotification>();
        AssertBadgeShown<FleaMarketHasCompletedOfferComponent>();
        AssertBadgeHidden<FleaMarketHasItemToAddComponent>();
    }

    void CheckGlobalMarketBadge()
    {
        var market = GameData.Get<RuntimeGlobalMarketScriptable>().Data;
        var deal = new NegotiationSaveData { itemData = FindCarFrame(), endDateTime = Now.AddHours(1) };
        market.globalMarketSlots = [new() { negotiationSaveData = deal }];

        // the item was sold
        deal.successful = true;
        AssertBadgeShown<GlobalMarketNecessaryInteractionNotificationComponent>();

        // the item is still waiting for a buyer
        deal.successful = false;
        AssertBadgeHidden<GlobalMarketNecessaryInteractionNotificationComponent>();

        // the deal has ended without a buyer
        deal.endDateTime = Now.AddHours(-1);
        AssertBadgeShown<GlobalMarketNecessaryInteractionNotificationComponent>();
    }

    static void CheckDumpsterBadges()
    {
        // the first bin of the day is free
        var dumpster = GameData.Get<RuntimeDumpsterScriptable>().Data;
        dumpster.rewards = [new()];
        dumpster.nextDailyReset = Now.AddHours(5);
        AssertBadgeShown<DumpsterIsAvailableNotification>();
        AssertBadgeHidden<DumpsterCooldownNotification>();

        // the player has opened it
        dumpster.rewards[0].collected = true;
        AssertBadgeHidden<DumpsterIsAvailableNotification>();
        AssertBadgeShown<DumpsterCooldownNotification>();

        // the next day has begun, but the game hasn't loaded the new bins yet
        dumpster.nextDailyReset = Now.AddHours(-1);
        AssertBadgeHidden<DumpsterCooldownNotification>();
    }

    void CheckCollectionBadge()
    {
        AssertBadgeHidden<CollectionHasItemNotificationComponent>();

        // the storage contains items for collections
        StoredItems.AddRange(initialItems);
        AssertBadgeShown<CollectionHasItemNotificationComponent>();
    }

    void CheckGalleryBadges()
    {
        // the storage contains items that are worth more than those in the gallery
        SeenNotifications.galleryItems.Clear();
        AssertBadgeShown<GalleryItemWithMoreNWNotificationComponent>();

        // the player has already seen these items
        SeenNotifications.galleryItems.AddRange(initialItems.ConvertAll(static item => item.playerItemId));
        AssertBadgeHidden<GalleryItemWithMoreNWNotificationComponent>();

        // the player visits another city, and hasn't seen its gallery yet
        Player.cityVisit.hasVisitedGallery = false;
        AssertBadgeShown<GalleryCityVisitNotificationComponent>();

        // the player has seen the gallery of the other city
        Player.cityVisit.hasVisitedGallery = true;
        AssertBadgeHidden<GalleryCityVisitNotificationComponent>();
    }

    static void CheckHaulShopBadge()
    {
        // the player can pay for more space on a car
        var ownedCars = GameData.Get<RuntimePlayerHaulShopScriptable>().Data.ownedHaulCars;
        Player.playerWallet.Coins = 1_000_000_000;
        ownedCars[0].slots = 0;
        SeenNotifications.haulCars.Clear();
        AssertBadgeShown<HaulshopHasAnythingToBuyNotificationComponent>();

        // the player has seen this offer
        SeenNotifications.haulCars.AddRange(ownedCars.ConvertAll(static car => car.haulShopCarConfigId));
        AssertBadgeHidden<HaulshopHasAnythingToBuyNotificationComponent>();
    }

    void CheckStatueSquareBadges()
    {
        // a statue can be upgraded until its level is as high as the number of times that its collection was completed
        var square = FindSquareWithStatue();
        var statue = square.squareStatueSaveData!;
        GameData.Collections.GetCollectionSaveByCollectionId(statue.statueConfigId)!.timesCompleted = 2;
        statue.level = 1;
        AssertBadgeShown<SquareStatueHasUpgradeComponent>(square);
        statue.level = 2;
        AssertBadgeHidden<SquareStatueHasUpgradeComponent>(square);

        // the statue's net worth can be collected when the waiting time has ended
        square.buildingSaveData!.endDateTime = Now.AddHours(-1);
        AssertBadgeShown<SquareStatueHasCollectComponent>(square);
        square.buildingSaveData.endDateTime = Now.AddHours(1);
        AssertBadgeHidden<SquareStatueHasCollectComponent>(square);

        // the last badge is only for a square without a statue
        AssertBadgeHidden<SquareStatueHasStatueComponent>(square);
    }

    RuntimeItemData FindInitialItem(Predicate<RuntimeItemData> condition) => initialItems.Find(condition)!;

    RuntimeItemData FindCarFrame() => FindInitialItem(static item => item.Definition.assemblyItemData is { frameType: FrameType.VEHICLE });

    SquareStatueBuildingView FindSquareWithStatue() =>
        World.Scenes.FindAll<SquareStatueBuildingView>().Find(static square => square.squareStatueSaveData is not null)!;

    static void SetStoredItems(params RuntimeItemData[] items)
    {
        StoredItems.Clear();
        StoredItems.AddRange(items);
    }

    /// <summary>Checks that a building shows a badge for this reason, and that the pictures on the badge exist.</summary>
    /// <param name="building">Needed only if there are several buildings of this type.</param>
    static void AssertBadgeShown<T>(BuildingView? building = null) where T : BuildingBaseNotificationComponent
    {
        var check = FindBadgeCheck<T>(building);
        Assert.True(check.CheckActiveNotification(), $"{typeof(T).Name} isn't shown");

        var hasLargeBadge = check.notificationIndicatorType != NotificationIndicatorType.NONE;
        if (hasLargeBadge)
            Assert.True(Icons.HasPortrait(check.largeBadgePicture), $"{typeof(T).Name} has no picture \"{check.largeBadgePicture}\"");

        // without a large badge, an empty name means that there is no small one either
        if (hasLargeBadge || check.smallBadgeIcon.Length > 0)
            Assert.True(Icons.HasIcon(check.smallBadgeIcon), $"{typeof(T).Name} has no icon \"{check.smallBadgeIcon}\"");
    }

    static void AssertBadgeHidden<T>(BuildingView? building = null) where T : BuildingBaseNotificationComponent =>
        Assert.False(FindBadgeCheck<T>(building).CheckActiveNotification(), $"{typeof(T).Name} is shown without a reason");

    static T FindBadgeCheck<T>(BuildingView? building) where T : BuildingBaseNotificationComponent =>
        World.Current.Scenes.FindAll<T>(withInactive: true).Find(check => building is null || GetBadge(check).uiBuildingView!.buildingView == building)!;

    /// <summary>Returns the badge to which a check belongs. It shows the most urgent of several reasons.</summary>
    static BuildingNotificationsTriggerComponent GetBadge(BuildingBaseNotificationComponent check) =>
        check.Object.Get<BuildingNotificationsTriggerComponent>()!;

    [Fact]
    public void City_badges_update_when_a_countdown_ends_or_a_task_is_completed()
    {
        changesOnlyClientData = true; // the server doesn't know the countdowns and tasks of this test
        StartInCity();

        // the laundry finishes an item
        var laundry = GameData.Get<RuntimeCleaningScriptable>().Data;
        var dirtyItem = StoredItems.Find(static item => item.state == ItemState.DIRTY)!;
        SetStoredItems();
        laundry.slots.ForEach(static slot => slot.item = null);
        laundry.slots[0].item = dirtyItem;
        var laundryBadge = GetBadge(FindBadgeCheck<CleaningHasCompletedItemNotificationComponent>(building: null));
        CheckBadgeAppearsAfterCountdown(laundryBadge, endTime => laundry.slots[0].endTime = endTime);

        // the net worth of a statue can be collected; the statue has its highest level, so that there is no badge for an upgrade
        var square = FindSquareWithStatue();
        square.squareStatueSaveData!.level = (int)StatuesLevel.LENGTH;
        var squareBadge = GetBadge(FindBadgeCheck<SquareStatueHasCollectComponent>(square));
        CheckBadgeAppearsAfterCountdown(squareBadge, endTime => square.buildingSaveData!.endDateTime = endTime);

        // the fifth completed season task earns a mystery box, which must add one to the number on the notice board
        var season = Player.playerTasks.season;
        season.tasks = [];
        season.amountCompleted = 4;
        season.lastCollectedDate = null;
        var numberBefore = UpdateAndReadNoticeBoardNumber();
        season.amountCompleted++;
        Assert.Equal(numberBefore + 1, UpdateAndReadNoticeBoardNumber());
    }

    /// <summary>Starts a countdown of five seconds. The badge must appear at its end, and not before.</summary>
    void CheckBadgeAppearsAfterCountdown(BuildingNotificationsTriggerComponent badge, Action<DateTime> setEndTime)
    {
        setEndTime(Now.AddSeconds(5));
        badge.ForceUpdateNotification();
        RunSeconds(2);
        Assert.False(badge.notificationIsActive);
        RunSeconds(5);
        Assert.True(badge.notificationIsActive);
    }

    int UpdateAndReadNoticeBoardNumber()
    {
        Send(new OnPlayerDataChanged());
        RunSteps(2);
        var noticeBoardButton = World.Scenes.Find<HubTasksIconController>()!.Object;
        foreach (var text in noticeBoardButton.GetAllInBranch<Text>())
            if (int.TryParse(text.Content, out var number))
                return number;
        return 0;
    }

    [Fact]
    public void Each_large_badge_opens_the_page_of_its_building()
    {
        StartInCity();

        // all buildings that can have a large badge
        var buildingIds = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
            .FindAll(static badge => badge.buildingBaseNotificationComponent.Any(CanShowLargeBadge))
            .ConvertAll(static badge => badge.BuildingId);
        foreach (var buildingId in buildingIds)
        {
            // finds the badge again, because the city is loaded anew after each visit to a building
            var badge = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().Find(badge => badge.BuildingId == buildingId)!;
            var expectedPage = badge.uiBuildingView!.buildingView.GetBuildingPage();
            badge.EnterBuilding();
            RunUntil(() => Pages.currentPage == expectedPage);
            RunSeconds(1);
            ReturnToCity();
        }

        static bool CanShowLargeBadge(BuildingBaseNotificationComponent check) =>
            !check.isVisitNotification && check.notificationIndicatorType != NotificationIndicatorType.NONE;
    }
}
