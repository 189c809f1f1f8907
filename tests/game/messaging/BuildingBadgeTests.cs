using Tests.Game.Workshops;
using BrokenItemAndFreeSlotBadge = Vantor.RepairshopHasItemNotificationComponent;
using BrokenItemBadge = Vantor.RepairshopHasItemButNotSlotNotificationComponent;
using DirtyItemAndFreeSlotBadge = Vantor.CleaningHasItemNotificationComponent;
using DirtyItemBadge = Vantor.CleaningHasItemButNotSlotNotificationComponent;
using EmptyStatueSquareBadge = Vantor.SquareStatueHasStatueComponent;
using FinishedAppraisalBadge = Vantor.CollegeHasCompletedItemNotificationComponent;
using FinishedCleaningBadge = Vantor.CleaningHasCompletedItemNotificationComponent;
using FinishedRepairBadge = Vantor.RepairHasCompletedItemNotificationComponent;
using FleaMarketOpenOfferBadge = Vantor.FleaMarketHasCompletedOfferComponent;
using UnappraisedItemAndFreeSlotBadge = Vantor.CollegeHasItemNotificationComponent;
using UnappraisedItemBadge = Vantor.CollegeHasItemButNotSlotNotificationComponent;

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
        CheckVehicleHallBadges();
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

        CheckWorkshopBadges<FinishedCleaningBadge, DirtyItemAndFreeSlotBadge, DirtyItemBadge>(slots, dirtyItem);
    }

    void CheckRepairShopBadges()
    {
        var slots = GameData.Get<RuntimeRepairShopScriptable>().Data.slots;
        var brokenItem = FindInitialItem(static item => item.state == ItemState.BROKEN);

        CheckWorkshopBadges<FinishedRepairBadge, BrokenItemAndFreeSlotBadge, BrokenItemBadge>(slots, brokenItem);
    }

    void CheckCollegeBadges()
    {
        var slots = GameData.Get<RuntimeCollegeScriptable>().Data.slots;
        var cleanItem = FindInitialItem(static item => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED });

        CheckWorkshopBadges<FinishedAppraisalBadge, UnappraisedItemAndFreeSlotBadge, UnappraisedItemBadge>(slots, cleanItem);

        // a dirty item can't be put into a free slot, because it must be cleaned first
        slots[0].rentedUntil = null; // this slot is empty, and is now free
        var dirtyItem = FindInitialItem(static item => item is { state: ItemState.DIRTY, AppraisalStatus: AppraisalStatus.UNAPPRAISED });
        SetStoredItems(dirtyItem);
        AssertBadgeHidden<UnappraisedItemAndFreeSlotBadge>();
        AssertBadgeShown<UnappraisedItemBadge>();
    }

    /// <summary>Checks the three badges that every workshop has.</summary>
    /// <typeparam name="TFinished">The badge for a finished item.</typeparam>
    /// <typeparam name="TItemAndFreeSlot">The badge for an item in the storage, if a slot is free.</typeparam>
    /// <typeparam name="TItem">The badge for an item in the storage, even if no slot is free.</typeparam>
    /// <param name="item">An item that the workshop accepts.</param>
    static void CheckWorkshopBadges<TFinished, TItemAndFreeSlot, TItem>(IReadOnlyList<WorkshopSlotData> slots, RuntimeItemData item)
        where TFinished : BuildingBaseNotificationComponent
        where TItemAndFreeSlot : BuildingBaseNotificationComponent
        where TItem : BuildingBaseNotificationComponent
    {
        // all machines are working, and the storage is empty
        foreach (var slot in slots)
        {
            slot.item = item;
            slot.endTime = Now.AddHours(1);
        }

        SetStoredItems();
        AssertBadgeHidden<TFinished>();
        AssertBadgeHidden<TItemAndFreeSlot>();
        AssertBadgeHidden<TItem>();

        // the storage contains another item
        SetStoredItems(item);
        AssertBadgeHidden<TFinished>();
        AssertBadgeHidden<TItemAndFreeSlot>();
        AssertBadgeShown<TItem>();

        // a machine has finished its work
        slots[0].endTime = Now.AddHours(-1);
        AssertBadgeShown<TFinished>();
        AssertBadgeHidden<TItemAndFreeSlot>();
        AssertBadgeShown<TItem>();

        // this machine is empty
        slots[0].item = null;
        AssertBadgeHidden<TFinished>();
        AssertBadgeShown<TItemAndFreeSlot>();
        AssertBadgeShown<TItem>();

        // this machine was rented, and the rent has expired
        slots[0].rentedUntil = Now.AddHours(-1);
        AssertBadgeHidden<TFinished>();
        AssertBadgeHidden<TItemAndFreeSlot>();
        AssertBadgeShown<TItem>();
    }

    void CheckVehicleHallBadges()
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

    /// <summary>Checks that this is the only badge of the assembly hall that is shown. Null means that none may be shown.</summary>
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
        var press = new DismantleItemSlot { item = AnyItem, endTime = Now.AddHours(1), rewards = [new() { amount = 3 }] };
        scrapyard.itemDismantle!.slots = [press];
        scrapyard.frameDismantle!.slots = [];
        AssertBadgeHidden<DismantleCollectNotificationComponent>();

        // the press has finished its work
        press.endTime = Now.AddHours(-1);
        AssertBadgeShown<DismantleCollectNotificationComponent>();
    }

    void CheckStorageBadge()
    {
        // the storage is empty
        SetStoredItems();
        AssertBadgeHidden<DepositFullNotificationComponent>();

        // the storage is full
        var maxItemCount = Player.playerInventory.itemsLimitCount;
        SetStoredItems([.. Enumerable.Repeat(AnyItem, maxItemCount)]);
        AssertBadgeShown<DepositFullNotificationComponent>();

        // empties the storage again for the next checks
        SetStoredItems();
    }

    void CheckPawnshopBadge()
    {
        const string BuyerId = "a buyer";

        // a buyer is waiting whom the player hasn't seen yet
        var pawnshop = GameData.Pawnshop.playerPawnshop!;
        pawnshop.pawnshopSlots = [new() { item = AnyItem, offer = new() { offerId = BuyerId, endTime = Now.AddHours(1) } }];
        SeenNotifications.pawnshopDeals.Clear();
        AssertBadgeShown<PawnshopHasOfferNotificationComponent>();

        // the player has seen the buyer
        SeenNotifications.UpdateDeals(pawnshop.pawnshopSlots[0].slotNumber, BuyerId);
        AssertBadgeHidden<PawnshopHasOfferNotificationComponent>();
    }

    static void CheckFleaMarketBadges()
    {
        const string OfferId = "a lamp";

        // the market has no offer left, so the player must wait for new ones
        var market = GameData.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData!;
        market.slots = [new() { offerId = OfferId }];
        market.nextResetAt = Now.AddHours(5);
        AssertBadgeHidden<FleaMarketNewOfferNotification>();
        AssertBadgeHidden<FleaMarketOpenOfferBadge>();
        AssertBadgeShown<FleaMarketHasWaitingNewOffersComponent>();

        // the market has an offer that the player hasn't seen yet
        market.slots[0].offer = [new()];
        AssertBadgeShown<FleaMarketNewOfferNotification>();
        AssertBadgeShown<FleaMarketOpenOfferBadge>();
        AssertBadgeHidden<FleaMarketHasWaitingNewOffersComponent>();

        // the player has seen this offer
        SeenNotifications.fleaMarketOffers.Add(OfferId);
        AssertBadgeHidden<FleaMarketNewOfferNotification>();
        AssertBadgeShown<FleaMarketOpenOfferBadge>();

        // the market never asks the player for items
        AssertBadgeHidden<FleaMarketHasItemToAddComponent>();
    }

    void CheckGlobalMarketBadge()
    {
        // the player offers an item, which can be bought for another hour
        var market = GameData.Get<RuntimeGlobalMarketScriptable>().Data;
        var deal = new NegotiationSaveData { itemData = AnyItem, endDateTime = Now.AddHours(1) };
        market.globalMarketSlots = [new() { negotiationSaveData = deal }];

        // the item has a buyer, so the player can collect the money
        deal.successful = true;
        AssertBadgeShown<GlobalMarketNecessaryInteractionNotificationComponent>();

        // the item is still waiting for a buyer
        deal.successful = false;
        AssertBadgeHidden<GlobalMarketNecessaryInteractionNotificationComponent>();

        // the hour has ended without a buyer, so the player must decide about the item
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
        // the storage is empty
        SetStoredItems();
        AssertBadgeHidden<CollectionHasItemNotificationComponent>();

        // the storage contains items for collections
        SetStoredItems([.. initialItems]);
        AssertBadgeShown<CollectionHasItemNotificationComponent>();
    }

    void CheckGalleryBadges()
    {
        // the storage contains items that are worth more than those in the gallery, and that the player hasn't seen yet
        SetStoredItems([.. initialItems]);
        SeenNotifications.galleryItems.Clear();
        AssertBadgeShown<GalleryItemWithMoreNWNotificationComponent>();

        // the player has seen these items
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
        // the player can buy space for items in a car, and hasn't seen this offer yet
        var ownedCars = GameData.Get<RuntimePlayerHaulShopScriptable>().Data.ownedHaulCars;
        ownedCars[0].slots = 0;
        Player.playerWallet.Coins = 1_000_000_000;
        SeenNotifications.haulCars.Clear();
        AssertBadgeShown<HaulshopHasAnythingToBuyNotificationComponent>();

        // the player has seen this offer
        SeenNotifications.haulCars.AddRange(ownedCars.ConvertAll(static car => car.haulShopCarConfigId));
        AssertBadgeHidden<HaulshopHasAnythingToBuyNotificationComponent>();
    }

    void CheckStatueSquareBadges()
    {
        // the player has completed the statue's collection twice, so the statue can reach level 2
        var square = FindSquareWithStatue();
        var statue = square.squareStatueSaveData!;
        GameData.Collections.GetCollectionSaveByCollectionId(statue.statueConfigId)!.timesCompleted = 2;
        statue.level = 1;
        AssertBadgeShown<SquareStatueHasUpgradeComponent>(square);
        statue.level = 2;
        AssertBadgeHidden<SquareStatueHasUpgradeComponent>(square);

        // from the end date on, the player can collect the statue's net worth
        var squareRecord = square.buildingSaveData!;
        squareRecord.endDateTime = Now.AddHours(-1);
        AssertBadgeShown<SquareStatueHasCollectComponent>(square);
        squareRecord.endDateTime = Now.AddHours(1);
        AssertBadgeHidden<SquareStatueHasCollectComponent>(square);

        // the square isn't empty
        AssertBadgeHidden<EmptyStatueSquareBadge>(square);
    }

    RuntimeItemData FindInitialItem(Predicate<RuntimeItemData> condition) => initialItems.Find(condition)!;

    RuntimeItemData FindCarFrame() => FindInitialItem(static item => item.Definition.assemblyItemData is { frameType: FrameType.VEHICLE });

    /// <summary>An item for checks in which its kind doesn't matter.</summary>
    RuntimeItemData AnyItem => FindCarFrame();

    SquareStatueBuildingView FindSquareWithStatue() =>
        World.Scenes.FindAll<SquareStatueBuildingView>().Find(static square => square.squareStatueSaveData is not null)!;

    static void SetStoredItems(params RuntimeItemData[] items)
    {
        StoredItems.Clear();
        StoredItems.AddRange(items);
    }

    /// <summary>Checks that the condition for this badge is met, and that the pictures for the badge exist.</summary>
    /// <typeparam name="T">The component that checks the condition.</typeparam>
    /// <param name="building">Needed only if there are several buildings of this type.</param>
    static void AssertBadgeShown<T>(BuildingView? building = null) where T : BuildingBaseNotificationComponent
    {
        var check = FindBadgeCheck<T>(building);
        Assert.True(check.CheckActiveNotification(), $"{typeof(T).Name} isn't shown");

        // a large badge shows a picture
        var hasLargeBadge = check.notificationIndicatorType != NotificationIndicatorType.NONE;
        if (hasLargeBadge)
            Assert.True(Icons.HasModelPicture(check.largeBadgePicture), $"{typeof(T).Name} has no picture \"{check.largeBadgePicture}\"");

        // a large badge always comes with a small one; otherwise, the small badge exists only if it has an icon
        var hasSmallBadge = hasLargeBadge || check.smallBadgeIcon.Length > 0;
        if (hasSmallBadge)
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
        CheckLaundryBadgeAfterCountdown();
        CheckStatueBadgeAfterCountdown();
        CheckNoticeBoardCountsMysteryBox();
    }

    /// <summary>Puts the only item into a machine of the laundry. The badge must appear when the machine has cleaned it.</summary>
    void CheckLaundryBadgeAfterCountdown()
    {
        var laundry = GameData.Get<RuntimeCleaningScriptable>().Data;
        var dirtyItem = StoredItems.Find(static item => item.state == ItemState.DIRTY)!;
        SetStoredItems();
        laundry.slots.ForEach(static slot => slot.item = null);
        laundry.slots[0].item = dirtyItem;

        var badge = GetBadge(FindBadgeCheck<FinishedCleaningBadge>(building: null));
        CheckBadgeAppearsAfterCountdown(badge, endTime => laundry.slots[0].endTime = endTime);
    }

    /// <summary>The badge of a statue must appear when the player can collect the statue's net worth.</summary>
    void CheckStatueBadgeAfterCountdown()
    {
        // at its highest level, the statue can't also have a badge for an upgrade
        const int HighestLevel = (int)StatuesLevel.LENGTH;
        var square = FindSquareWithStatue();
        square.squareStatueSaveData!.level = HighestLevel;

        var badge = GetBadge(FindBadgeCheck<SquareStatueHasCollectComponent>(square));
        CheckBadgeAppearsAfterCountdown(badge, endTime => square.buildingSaveData!.endDateTime = endTime);
    }

    /// <summary>Five completed season tasks earn a mystery box. The fifth one must therefore add one to the number on the notice board.</summary>
    void CheckNoticeBoardCountsMysteryBox()
    {
        var season = Player.playerTasks.season;
        season.tasks = [];
        season.lastCollectedDate = null;
        season.amountCompleted = 4;
        var numberBefore = UpdateAndReadNoticeBoardNumber();
        season.amountCompleted = 5;
        Assert.Equal(numberBefore + 1, UpdateAndReadNoticeBoardNumber());
    }

    /// <summary>Lets a countdown end in five seconds. The badge must appear at its end, and not before.</summary>
    /// <param name="setEndTime">Sets the time at which the countdown ends.</param>
    void CheckBadgeAppearsAfterCountdown(BuildingNotificationsTriggerComponent badge, Action<DateTime> setEndTime)
    {
        setEndTime(Now.AddSeconds(5));
        badge.ForceUpdateNotification();
        RunSeconds(2);
        Assert.False(badge.notificationIsActive);
        RunSeconds(5);
        Assert.True(badge.notificationIsActive);
    }

    /// <summary>Lets the notice board's button update its badge. Returns the number on the badge, or 0 if there is none.</summary>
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
        var largeBadges = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().FindAll(CanBeLarge);
        foreach (var buildingId in largeBadges.ConvertAll(static badge => badge.BuildingId))
        {
            // finds the badge again, because the city is loaded anew after each visit to a building
            var badge = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().Find(badge => badge.BuildingId == buildingId)!;
            var expectedPage = badge.uiBuildingView!.buildingView.GetBuildingPage();

            // does what a tap on the large badge does
            badge.EnterBuilding();
            RunUntil(() => Pages.currentPage == expectedPage);
            RunSeconds(1);
            ReturnToCity();
        }

        // a badge has a check for each possible reason; some reasons make it large
        static bool CanBeLarge(BuildingNotificationsTriggerComponent badge) => badge.buildingBaseNotificationComponent.Any(MakesBadgeLarge);

        // checks for visits only concern the cities of other players
        static bool MakesBadgeLarge(BuildingBaseNotificationComponent check) =>
            !check.isVisitNotification && check.notificationIndicatorType != NotificationIndicatorType.NONE;
    }
}
