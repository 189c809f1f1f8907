using Tests.Game.City;
using Vantor.Tutorial.Requirements;
using CollectionItemOwnedRequirement = Vantor.Tutorial.Requirements.WaitRequirementCollection;
using CollectionItemPlaceableRequirement = Vantor.Tutorial.Requirements.WatiRequirementCollection;

namespace Tests.Game.Tutorial;

/// <summary>Tests each type of condition for which a tutorial can wait, before and after a change that it must notice.</summary>
public sealed class TutorialRequirementTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>These requirements have tests of their own, with the tutorials that use them.</summary>
    static readonly Type[] untestedRequirements = [typeof(WaitRequirementNoLoadingScreen), typeof(WaitRequirementPageOpened),
        typeof(WaitRequirementFreeCity), typeof(WaitRequirementAuctionId), typeof(WaitRequirementNewPowerUp)];

    readonly HashSet<Type> testedRequirements = [];

    /// <summary>Checks that a requirement isn't met at first, but after a change.</summary>
    void AssertBecomesMet(WaitRequirementsBase requirement, Action after) => AssertResultChanges(requirement, isMetBefore: false, after);

    /// <summary>Checks that a requirement is met at first, but not after a change.</summary>
    void AssertStopsBeingMet(WaitRequirementsBase requirement, Action after) => AssertResultChanges(requirement, isMetBefore: true, after);

    /// <summary>Checks that a requirement is met at its first check, but not at the second one, although nothing else has changed.</summary>
    void AssertIsMetOnlyAtFirstCheck(WaitRequirementsBase requirement) => AssertStopsBeingMet(requirement, after: static () => { });

    /// <summary>Checks a requirement before and after a change, which must reverse the result.</summary>
    void AssertResultChanges(WaitRequirementsBase requirement, bool isMetBefore, Action change)
    {
        var levelBefore = Player.playerStatus.level;
        var coinsBefore = Player.playerWallet.Coins;
        var name = requirement.GetType().Name;

        var requirementList = new WaitRequirements { waitRequirements = [requirement] };
        requirementList.Initialize();
        Assert.True(requirement.CheckRequirement() == isMetBefore, $"{name} before the change");
        change();
        Assert.True(requirement.CheckRequirement() != isMetBefore, $"{name} after the change");

        // the inverted requirement must have the opposite result
        requirement.invertRequirement = true;
        Assert.True(requirement.CheckRequirement() == isMetBefore, $"{name} inverted");

        // restores the level and the coins for the next requirement
        Player.playerStatus.level = levelBefore;
        Player.playerWallet.Coins = coinsBefore;
        testedRequirements.Add(requirement.GetType());
    }

    static void SetLevelToOne() => Player.playerStatus.level = 1;

    static void SpendAllCoins() => Player.playerWallet.Coins = 0;

    static T GetContainer<T>() where T : BaseScriptableObject => GameData.Get<T>();

    static List<RuntimeItemData> StoredItems => Player.playerInventory.itemsData;

    static SettingsAuctionData CoastAuction => GetContainer<DatabaseAuctionsScriptable>().GetAuctionById("coast_1")!;

    [Fact]
    public void Each_tutorial_requirement_notices_when_its_condition_changes()
    {
        // the game starts only once for all requirements, because that takes long
        StartInCity();
        var requestRequirement = RunUntilRequestRequirementIsMet();
        TestMapPin();
        TestLevelAndMoney();
        TestProgress();
        TestLeague();
        TestAuctionTasks();
        TestBuildings();
        TestRentHouse();
        TestLotsAndStatues();
        TestWorkshops();
        TestAuctions();
        TestItems();
        TestPages();
        TestPopupsOfOtherFeatures();
        AssertStopsBeingMetIfRequestsFail(requestRequirement);

        // no requirement may be forgotten in this test
        Assert.Empty(ImplementationFinder.FindImplementations<WaitRequirementsBase>().Except(testedRequirements).Except(untestedRequirements));
    }

    /// <summary>Creates a requirement that repeats a request to the server, and waits until it is met, because one request has succeeded.</summary>
    WaitAsyncRequirement RunUntilRequestRequirementIsMet()
    {
        var requirement = new WaitAsyncRequirement { tryRequestTime = 0.1f };
        Assert.False(requirement.CheckRequirement());
        RunUntil(requirement.CheckRequirement);
        return requirement;
    }

    void AssertStopsBeingMetIfRequestsFail(WaitAsyncRequirement requirement)
    {
        // without the collections building, the request can't succeed
        Player.playerCity.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.COLLECTION);

        // the first check still returns the result of the last request, and starts the next one
        Assert.True(requirement.CheckRequirement());
        for (var step = 0; step < 60; step++)
        {
            StepWorld();
            Assert.False(requirement.CheckRequirement());
        }

        testedRequirements.Add(requirement.GetType());
    }

    void TestMapPin()
    {
        WaitForTask(PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map));

        // met when a pin of this type is selected
        var pins = GetContainer<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        var pin = pins.gameplayPins[0];
        var pinType = pin.gameplayPinData.mapPinType;
        AssertBecomesMet(new WatiRequirementGameplayPin { mapPinType = pinType }, after: () => pins.SetSelectedPin(pin));

        pins.ResetSelectedPin();
        GoBackToCity();
    }

    void TestLevelAndMoney()
    {
        // met from level 5 on
        var levelFive = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" };
        AssertStopsBeingMet(new WaitRequirementsSimple { requerements = [levelFive] }, after: SetLevelToOne);

        // met if the player has enough coins for the sum of two costs: 100 coins, and the suggested price of an auction
        const int FixedCost = 100;
        var costRequirement = new WaitRequirementCosts
        {
            waitRequerimentCosts =
            [
                new WaitRequirementCustomCost { costData = [Currencies.CreateCost(CurrencyType.SC, FixedCost)] },
                new WaitRequirementAuctionCost { auctionId = CoastAuction.id },
            ],
        };
        AssertStopsBeingMet(costRequirement, after: LeaveOneCoinTooFew);

        static void LeaveOneCoinTooFew() => Player.playerWallet.Coins = FixedCost + CoastAuction.suggestPrice - 1;
    }

    void TestProgress()
    {
        // met if the player has completed both tutorials
        AssertStopsBeingMet(new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.College, TutorialStageType.Gallery] },
            after: static () => Player.playerTutorials.GetTutorialStageData(TutorialStageType.Gallery).hasComplete = false);

        // met until the player has used the one operation that is free of charge
        AssertStopsBeingMet(new WaitRequerimentFreeCostTutorial { checkFreeCostTutoriaList = [TutorialFreeChargeType.CollegeHurryUp] },
            after: static () => Player.playerTutorials.GetTutorialFreeChargeData(TutorialFreeChargeType.CollegeHurryUp).used = true);

        // these four are met if the player's level is high enough for the feature
        AssertStopsBeingMet(new WaitRequirementPowerUp { powerUpId = "kick" }, after: SetLevelToOne);
        AssertStopsBeingMet(new WaitRequirementsRanking(), after: SetLevelToOne);
        AssertStopsBeingMet(new WaitRequirementTasks { taskConfigType = TaskConfigType.DAILY }, after: SetLevelToOne);
        AssertStopsBeingMet(new WatiRequirementUnlockedCityVisit(), after: SetLevelToOne);

        // met while the mission is in progress
        var mission = Player.playerMission;
        mission.goal = 5;
        mission.status = MissionStatus.ONGOING;
        AssertStopsBeingMet(new WatiRequirementMission(), after: () => mission.status = MissionStatus.ENDED);

        // met while any chapter of missions is locked
        AssertStopsBeingMet(new WaitRequirementChaptersLocked(), after: CompleteAllChapters);

        void CompleteAllChapters()
        {
            const int HigherThanLastChapter = 99;
            mission.chapterOrder = HigherThanLastChapter;
            mission.status = MissionStatus.ENDED;
        }
    }

    void TestLeague()
    {
        // met while the player can join the current league week, which is possible for one more hour here
        var league = GetContainer<RuntimeLeagueScriptable>().Data;
        var now = GameTimeController.GetServerCurrentTime();
        league.SetPlayerLeague(new());
        league.league.startDate = now.AddDays(-1);
        league.league.lateRegistrationDate = now.AddHours(1);
        league.league.endDate = now.AddDays(1);
        AssertStopsBeingMet(new WaitRequirementLeague(), after: () => league.league.lateRegistrationDate = now);
    }

    void TestAuctionTasks()
    {
        const int SecondAuction = 2;
        var tasksOfAllPlaces = Player.playerAuctionsBigTasks;
        var selectedPlace = tasksOfAllPlaces.info[0];
        tasksOfAllPlaces.selectedTabBigTasksId = selectedPlace.gameplayPinId;

        // the selected place has a single task, which unlocks its second auction
        selectedPlace.auctionOrder = SecondAuction;
        selectedPlace.bigTasks = [new()];
        var task = selectedPlace.bigTasks[0];

        // the auction is unlocked when the player collects the task's reward
        var secondAuctionIsUnlocked = new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCK_AUCTION, order = SecondAuction };
        AssertBecomesMet(secondAuctionIsUnlocked, after: () => task.collected = true);

        // then the place gets the tasks for its next auction
        var nextAuctionHasTasks = new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.COMPLETE, order = SecondAuction };
        AssertBecomesMet(nextAuctionHasTasks, after: () => selectedPlace.auctionOrder = SecondAuction + 1);

        var anyPlaceHasTasks = new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCKED };
        AssertStopsBeingMet(anyPlaceHasTasks, after: tasksOfAllPlaces.info.Clear);
    }

    void TestBuildings()
    {
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        var upgradingBuilding = GetContainer<RuntimeUpgradingBuildingScriptable>().Data;

        // met when the storage is selected
        AssertBecomesMet(new WaitRequirementBuildingSelected { buildingType = BuildingType.DEPOSIT },
            after: () => City.SetSelectedBuilding(storage, changeCityStatus: true));

        // met when a building is selected for an upgrade, and the player can pay for its next level
        AssertBecomesMet(new WaitRequirementBuildingUpgrade(), after: () => upgradingBuilding.SetSelectedSaveBuilding(storage.buildingSaveData));

        // before the next major level, the player must buy all minor levels of the current one
        var buildingWithMinorLevels = Player.playerCity.buildingsData.Find(IsNextLevelMinor)!;
        upgradingBuilding.SetSelectedSaveBuilding(buildingWithMinorLevels);
        AssertBecomesMet(new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MAJOR_LEVELS },
            after: BuyAllMinorLevels);

        static bool IsNextLevelMinor(BuildingSaveData building) => building.IsDoingMinorLevels() && !building.IsMaxLevel();

        void BuyAllMinorLevels() => buildingWithMinorLevels.minorLevel = buildingWithMinorLevels.GetBuildingData()!.GetLastMinorLevel();
    }

    void TestRentHouse()
    {
        // met if the player can build a rent house and pay for it
        var affordableRentHouse = new WaitBuildingRequirements
        {
            buildingTargetId = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE },
            buildingChecksRequerimentsBase = [new BuildingCheckRequirements(), new BuildingCheckInitialCost()],
        };
        AssertStopsBeingMet(affordableRentHouse, after: SpendAllCoins);
    }

    void TestLotsAndStatues()
    {
        // met if any lot is free, which is only the case without the rent houses
        AssertBecomesMet(new WaitRequirementFreeLot(), after: static () => RemoveBuildings(BuildingType.RENT_HOUSE));

        // met if there is a statue on each square; the change removes all statues
        AssertStopsBeingMet(new WaitRequirementSquareStatueComplete(), after: Player.playerCity.statueSquareData.Clear);

        // met if there is a square without a statue; the change removes the squares, too
        AssertStopsBeingMet(new WaitRequirementEmptySquareStatue(), after: static () => RemoveBuildings(BuildingType.STATUE_SQUARE));

        // met if the player has completed a collection whose statue stands on no square yet
        AssertStopsBeingMet(new WaitRequirementStatue(), after: static () =>
        {
            foreach (var collection in GetContainer<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData)
                collection.timesCompleted = 0;
        });

        static void RemoveBuildings(BuildingType type) => Player.playerCity.buildingsData.RemoveAll(building => building.buildingType == type);
    }

    void TestWorkshops()
    {
        // met when the slot with the number 1 is empty in the pawnshop
        AssertBecomesMet(new WaitRequirementPawnshop { slots = [1] }, after: EmptyAllPawnshopSlots);

        // met while all slots of a workshop are empty; by default, this workshop is the college
        AssertStopsBeingMet(new WaitRequirementSlotManagerData(), after: PutItemIntoCollege);

        static void EmptyAllPawnshopSlots()
        {
            foreach (var slot in GetContainer<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!)
                slot.item = null;
        }

        static void PutItemIntoCollege() => GetContainer<RuntimeCollegeScriptable>().Data.slots[0].item = StoredItems[0];
    }

    void TestAuctions()
    {
        // "FTUE" in a name means that it belongs to the tutorial
        var hasCoinsForSecondAuction = new WaitRequirementAuctionFTUE { auctionFtueType = AuctionFTUE.SECOND_AUCTION_FTUE };
        AssertStopsBeingMet(hasCoinsForSecondAuction, after: SpendAllCoins);

        // met when the player has just entered a classic auction; each auction is checked only once
        var gameplay = GetContainer<RuntimeGameplayScriptable>().Data;
        gameplay.selectedAuction = CoastAuction;
        gameplay.hasEntered = true;
        gameplay.auctionUnitsData = new();
        AssertIsMetOnlyAtFirstCheck(new WaitRequirementsAuction { gameplayTypeList = [GameplayType.CLASSIC] });

        // met when a storage unit contains the item that the tutorial explains; each unit is checked only once
        var tutorialItem = new RuntimeItemData { ftueItem = true };
        gameplay.auctionUnitModels = [new ClassicAuctionUnitModel([tutorialItem], itemViews: null!, unitIndex: 0)];
        AssertIsMetOnlyAtFirstCheck(new WatiRequirementAuctionUnit());

        // met when the player has won an item in the auction
        var wonItems = GetContainer<RuntimeHaulScriptable>().Data.allItems;
        AssertBecomesMet(new WaitRequirementHaul { minItems = 1 }, after: () => wonItems.Add(StoredItems[0]));
    }

    void TestItems()
    {
        var collectionItem = StoredItems.Find(static item => item is { state: ItemState.NORMAL } && item.Definition.HasCollection())!;
        var validators = CreateValidatorsFor(collectionItem);
        TestItemValidators(validators, collectionItem);

        // met if the player owns an item that all these validators accept
        AssertStopsBeingMet(new WaitRequirementsInventory { minItems = 1, validatorList = validators },
            after: () => StoredItems.RemoveAll(item => item.itemConfigId == collectionItem.itemConfigId));

        // met if the player owns an item that belongs to a collection
        var itemsBefore = StoredItems.ToArray();
        AssertStopsBeingMet(new CollectionItemOwnedRequirement(), after: StoredItems.Clear);

        // met if the player owns an item for which a collection still has room
        StoredItems.AddRange(itemsBefore);
        AssertStopsBeingMet(new CollectionItemPlaceableRequirement { itemTargetType = ItemTargetType.ANY_ITEM }, after: StoredItems.Clear);
    }

    /// <summary>Tests the validators, each of which says whether an item has a certain property.</summary>
    /// <param name="suitableValidators">Validators that must accept the item.</param>
    static void TestItemValidators(List<ItemValidatorBase> suitableValidators, RuntimeItemData collectionItem)
    {
        Assert.All(suitableValidators, validator => Assert.True(validator.ItemIsValid(collectionItem), validator.GetType().Name));

        // ANY_ITEM names no certain kind of item, so this validator must accept none
        Assert.False(new ItemConfigIdValidator { itemTargetType = ItemTargetType.ANY_ITEM }.ItemIsValid(collectionItem));

        // this validator must only accept the frame of a car
        var vehicleFrame = StoredItems.Find(static item => item.GetFrameType() == FrameType.VEHICLE)!;
        var frameValidator = new ItemFrameTypeValidator { itemFrameTypeList = [FrameType.VEHICLE] };
        Assert.True(frameValidator.ItemIsValid(vehicleFrame));
        Assert.False(frameValidator.ItemIsValid(collectionItem));
    }

    /// <summary>Creates a validator of each type that accepts this item, except for the one that only accepts frames.</summary>
    static List<ItemValidatorBase> CreateValidatorsFor(RuntimeItemData item) =>
    [
        new StateItemValidator { itemStatesList = [item.state] },
        new CollectionItemValidator(),
        new ItemTypeValidator { itemTypeList = [item.Definition.itemType] },
        new ItemConfigIdValidator { itemTargetType = ItemTargetType.LOCAL_ITEM, itemConfigIdList = [item.itemConfigId] },
        new AppraisalStatusItemValidator { appraisalStatusList = [item.appraisalStatus] },
    ];

    void TestPages()
    {
        // met while the city's main page is open without a popup above it
        AssertStopsBeingMet(new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true },
            after: static () => Pages.popupStack.Push("window"));

        // met while this popup is open
        AssertStopsBeingMet(new WaitRequirementPopup { popupName = "window" }, after: static () => Pages.popupStack.Clear());

        // met while this sub-page is open
        AssertBecomesMet(new WaitRequirementSubPage { currentSubPage = "part" }, after: static () => Pages.currentSubPage = "part");

        // met when this event has been sent
        AssertBecomesMet(new WaitRequirementGameEvent { gameEventName = typeof(TriggerNetworthIgnoreTutorial).FullName! },
            after: static () => Send(new TriggerNetworthIgnoreTutorial()));
    }

    /// <summary>Tests the requirements that wait until the popup of another feature is closed.</summary>
    void TestPopupsOfOtherFeatures()
    {
        // both are met while no popup about a new level is waiting
        AssertStopsBeingMet(new WaitLevelUp(),
            after: static () => GetContainer<RuntimeLevelUpScriptable>().Data.SetLevelUp(new(newLevel: 51, oldLevel: 50, [])));
        AssertStopsBeingMet(new WaitNetworthUp(),
            after: static () => GetContainer<RuntimeNetworthLevelUpScriptable>().Data.SetLevelUp(new(newLevel: 2, oldLevel: 1)));

        // met while the popup about rating the game is closed
        AssertStopsBeingMet(new WaitInGameReview(), after: static () => GetContainer<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen = true);

        // met while the notice board shows a mission as its pinned goal
        var tasks = GetContainer<RuntimeHubTasksScriptable>().Data;
        tasks.currentPinnedToast = ToastNotificationType.MISSIONS;
        AssertStopsBeingMet(new WaitRequirementPinnedToast { toastNotificationType = ToastNotificationType.MISSIONS },
            after: () => tasks.currentPinnedToast = ToastNotificationType.TASKS);

        // met while the popup about new collections is closed
        AssertStopsBeingMet(new WatiRequirementUnlockedCollection(), after: static () => RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true);

        // the flag is static, so it would also change later tests
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = false;
    }
}
